/*
 * Implements windows on top of Qt widgets, including dialogs whose widget is made elsewhere. The
 * position is kept in fContentRect, the content's rectangle with y upwards; the heights of the
 * title and menu bars are added to get the frame. setFrame goes through MoveTo, which stores the
 * rectangle, lays out the content and moves child windows along, and then PlaceWidget, which
 * passes the result to the peer. The peer is told to expect changes before the program makes them.
 * All windows share one title bar height, which is corrected once a real one can be measured.
 */
#include "platform/desktop/NSWindow.h"

#include "platform/controls/NSTextView.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSCursor.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/WindowPeer.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <QApplication>
#include <QDialog>
#include <QWindow>

#include <algorithm>
#include <cmath>
#include <utility>

namespace platform {

namespace {

/// The height of the window manager's title bars. A guess until the first window has one.
double gTitleHeight = 28;

int NextNumber()
{
    static int last = 0;
    return ++last;
}

// Rounds down, also below zero, so -0.5 becomes -1. Sizes are at least 1, so an empty rectangle
// still gives a window of 1 by 1.
NSRect Rounded(const NSRect& rect)
{
    return { { std::floor(rect.origin.x), std::floor(rect.origin.y) },
        { std::max(1.0, std::floor(rect.size.width)), std::max(1.0, std::floor(rect.size.height)) } };
}

/// At scales like 1.75, edges that a window was given can come back one point away.
bool AreTheSameButForRounding(const NSRect& a, const NSRect& b)
{
    const double differences[] = { a.origin.x - b.origin.x, a.origin.y - b.origin.y,
        a.size.width - b.size.width, a.size.height - b.size.height };
    return std::ranges::all_of(differences, [](double difference) { return std::abs(difference) <= 1; });
}

double CommonArea(const NSRect& a, const NSRect& b)
{
    // Negative if there is a gap: 0 to 10 and 15 to 20 give 10 - 15 = -5. Both directions are
    // checked below, since two negative lengths would multiply to a positive area.
    const auto common = [](double start1, double length1, double start2, double length2) {
        return std::min(start1 + length1, start2 + length2) - std::max(start1, start2);
    };
    const double width = common(a.origin.x, a.size.width, b.origin.x, b.size.width);
    const double height = common(a.origin.y, a.size.height, b.origin.y, b.size.height);
    return width > 0 && height > 0 ? width * height : 0;
}

} // namespace

NSWindow::NSWindow(const NSRect& contentRect, uint32_t styleMask)
    : fContentRect(Rounded(contentRect))
    , fNumber(NextNumber())
    , fStyleMask(styleMask)
{
    auto& windows = NSApplication::sharedApplication()->fWindows;
    fWidget = new QWidget;
    fPeer = WindowPeer::Make(*this);
    windows.push_back(this);
    if (NSCursor* cursor = NSCursor::currentCursor())
        cursor->ShowOver(*fWidget);
    // Needs the peer made above. The content isn't laid out until setContentView has a view for
    // it.
    PlaceWidget();

    auto* plain = new NSView;
    setContentView(plain);
    // The window has retained the view, so the reference from `new` is given up.
    plain->release();
}

// Wraps a widget that stays the caller's: the destructor doesn't delete it, and its flags and menu
// bar are left alone.
NSWindow::NSWindow(QWidget* dialog)
    : fWidget(dialog)
    , fNumber(NextNumber())
    , fStyleMask(NSTitledWindowMask | NSClosableWindowMask)
    , fIsDialog(true)
{
    NSApplication::sharedApplication()->fWindows.push_back(this);
    fPeer = WindowPeer::Make(*this);
    fPeer->FollowGeometry();
}

NSWindow::~NSWindow()
{
    // Cleared first, so that the steps below find no delegate to call.
    fDelegate = nullptr;
    orderOut();
    if (fParentWindow)
        fParentWindow->removeChildWindow(this);
    // Every removal has to shrink the list, or this wouldn't end.
    while (!fChildWindows.empty())
        removeChildWindow(fChildWindows.back());
    std::erase(NSApplication::sharedApplication()->fWindows, this);
    fPeer->Leave();
    if (fStandardEditor)
        fStandardEditor->release();
    // Takes the view's widget out of the window's widget. Qt deletes children with their parent,
    // but a view that is retained elsewhere still needs its widget.
    setContentView(nullptr);
    // The window may be destroyed by one of its own controls.
    if (!fIsDialog)
        fWidget->deleteLater();
    setDefaultButtonCell(nullptr);
    if (fGraphicsContext)
        fGraphicsContext->release();
}

void NSWindow::setContentView(NSView* view)
{
    if (view == fContentView)
        return;
    const Kept kept(this);
    if (fContentView)
        ForgetResponder(*fContentView);
    NSView* const old = std::exchange(fContentView, view);
    if (view) {
        const Kept keptView(view);
        // Retained first, since a superview may hold the only reference.
        view->retain();
        view->removeFromSuperview();
        view->Widget()->setParent(fWidget);
        // Laid out immediately, since a click may already be on its way.
        LayOutContent();
        view->Widget()->show();
        FollowContentView();
    }
    // The old view is released last, when fContentView already refers to the new one.
    if (old) {
        old->Widget()->setParent(nullptr);
        old->release();
    }
}

void NSWindow::setStyleMask(uint32_t mask)
{
    if (mask == fStyleMask)
        return;
    fStyleMask = mask;
    fPeer->ExpectChanges();
    SetWidgetFlags();
    // The mask also decides whether the window can be resized and how high its menu bar is, so the
    // geometry is passed on again.
    PlaceWidget();
}

// There are three cases: titled windows get the buttons that their mask asks for, untitled ones at
// or above the status level become tooltips for Qt, and all others are plain frameless windows.
void NSWindow::SetWidgetFlags()
{
    if (fIsDialog)
        return;
    const bool isAboveAll = fLevel >= CGWindowLevelForKey(kCGStatusWindowLevelKey);
    Qt::WindowFlags flags = Qt::Window | Qt::FramelessWindowHint;
    if (fStyleMask & NSTitledWindowMask) {
        const NSApplication& application = *NSApplication::sharedApplication();
        const bool isModal = application.IsModal(*this);
        // Not `Qt::Tool`: that ties palettes to the documents that were open when they appeared, and KDE
        // hides them while another one is in front.
        flags = Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint;
        // This flag keeps palettes in front of all windows, even those of other programs, so it is only set
        // while this program is active.
        flags.setFlag(Qt::WindowStaysOnTopHint,
            isFloatingPanel() && application.isActive() && !application.modalWindow());
        // A modal window gets a close button even if its mask doesn't ask for one.
        flags.setFlag(Qt::WindowCloseButtonHint, fStyleMask & NSClosableWindowMask || isModal);
        flags.setFlag(Qt::WindowMinimizeButtonHint, fStyleMask & NSMiniaturizableWindowMask);
        flags.setFlag(Qt::WindowMaximizeButtonHint, fStyleMask & NSResizableWindowMask);
    } else if (isAboveAll) {
        // Under Wayland, any other type would get the focus, and a position that the desktop chooses.
        flags = Qt::ToolTip | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus;
        // Tips can get in the way of the mouse.
        const bool isTip = !dynamic_cast<NSPanel*>(this);
        flags.setFlag(Qt::WindowTransparentForInput, isTip);
    }
    fPeer->SetFlags(uint32_t(flags.toInt()));
}

void NSWindow::setTitle(const std::string& title)
{
    fTitle = title;
    fWidget->setWindowTitle(QString::fromStdString(title));
}

double NSWindow::ContentTop() const
{
    return fIsDialog ? 0 : MenuBarHeight(fStyleMask);
}

void NSWindow::FollowMainMenu()
{
    if (fIsDialog)
        return;
    fPeer->ExpectChanges();
    PlaceWidget();
}

NSRect NSWindow::frameRectForContentRect(const NSRect& contentRect) const
{
    // The origin is the lower left corner and the bars are at the top, so only the height changes:
    // 300 with a title of 28 and a menu bar of 22 becomes 350.
    const double title = fStyleMask & NSTitledWindowMask ? gTitleHeight : 0;
    return { contentRect.origin, { contentRect.size.width, contentRect.size.height + title + ContentTop() } };
}

NSRect NSWindow::contentRectForFrameRect(const NSRect& frameRect) const
{
    // The frame of an empty content rectangle is as high as the bars alone. A frame lower than
    // that gives a height of 0, which setFrame then rounds up to 1.
    const double above = frameRectForContentRect({}).size.height;
    return { frameRect.origin, { frameRect.size.width, std::max(0.0, frameRect.size.height - above) } };
}

double NSWindow::TitleHeight() const
{
    // Qt's offscreen platform has frames, but no title bars.
    const bool hasTitle = fStyleMask & NSTitledWindowMask && QGuiApplication::platformName() != "offscreen";
    // Qt has no window handle before the native window exists, so the margins are only read while
    // the window is on the screen. Otherwise, or if they are 0, the shared height is used.
    const double height
        = hasTitle && fIsOnScreen && !fIsDialog ? fWidget->windowHandle()->frameMargins().top() : 0;
    return height > 0 ? height : gTitleHeight;
}

void NSWindow::FollowTitleHeight()
{
    const double height = TitleHeight();
    if (height == gTitleHeight)
        return;
    // Taken before the shared height changes, so it is still the frame based on the old one.
    NSRect rect = frame();
    const double gain = std::exchange(gTitleHeight, height) - height;
    // The window manager has already adjusted the window.
    if (!AreTheSameButForRounding(fContentRect, fRectWhenShown))
        return;
    // If the title is 36 high instead of 28, gain is -8. A window of fixed size keeps its content
    // size: its frame grows by 8 at the bottom, and the top edge stays. A resizable one keeps its
    // frame and loses 8 of its content height.
    if (!(fStyleMask & NSResizableWindowMask)) {
        rect.origin.y += gain;
        rect.size.height -= gain;
    }
    setFrame(rect);
}

void NSWindow::setFrame(const NSRect& frame, bool)
{
    const NSRect contentRect = Rounded(contentRectForFrameRect(frame));
    // Compared after rounding, so a frame that differs only by fractions may change nothing, and
    // the peer isn't told to expect changes that won't come.
    if (contentRect == fContentRect)
        return;
    const Kept kept(this);
    fPeer->ExpectChanges();
    MoveTo(contentRect);
    PlaceWidget();
}

void NSWindow::setFrameOrigin(const NSPoint& origin)
{
    setFrame({ origin, frame().size });
}

/// Adopts a new position, whether it was set by us or by the desktop.
void NSWindow::MoveTo(const NSRect& contentRect)
{
    const auto top = [](const NSRect& rect) { return rect.origin.y + rect.size.height; };
    const double right = contentRect.origin.x - fContentRect.origin.x;
    // Children follow the top left corner, not the origin. If the window grows downwards, from y =
    // 100 and height 200 to y = 50 and height 250, the top stays at 300 and they don't move.
    const double up = top(contentRect) - top(fContentRect);
    const Kept kept(this);
    fContentRect = contentRect;
    LayOutContent();
    if (right == 0 && up == 0)
        return;
    for (NSWindow* child : KeptObjects(fChildWindows)) {
        const NSPoint origin = child->frame().origin;
        // This ends up in the child's own MoveTo, so grandchildren move along as well.
        child->setFrameOrigin({ origin.x + right, origin.y + up });
    }
}

void NSWindow::LayOutContent()
{
    if (!fContentView)
        return;
    PlaceMenuBar(*this);
    // A content view has no superview, so it doesn't move its own widget. That is done here, below
    // the menu bar.
    fContentView->Widget()->move(0, int(ContentTop()));
    fContentView->setFrame({ {}, fContentRect.size });
}

void NSWindow::PlaceWidget()
{
    const NSRect& rect = fContentRect;
    // Qt places widgets by their top left corner. The menu bar lies above the content rectangle
    // but inside the widget: with a bar of 22, content 300 high gets a widget that starts 22
    // higher and is 322 high.
    const QPoint topLeft = OnDesktop({ rect.origin.x, rect.origin.y + rect.size.height }).toPoint();
    const int bar = int(ContentTop());
    fPeer->Place({ topLeft.x(), topLeft.y() - bar, int(rect.size.width), int(rect.size.height) + bar },
        fStyleMask & NSResizableWindowMask);
    LayOutContent();
}

NSRect NSWindow::constrainFrameRect(const NSRect& frameRect, const NSScreen& screen) const
{
    const NSRect& area = screen.visibleFrame;
    NSRect rect = frameRect;
    rect.size.height = std::min(rect.size.height, area.size.height);
    // In an area from 0 to 1000, a frame at y = 900 with a height of 300 is 200 too high and moves
    // to 700. Frames that stick out at the sides or the bottom aren't moved.
    const double above = rect.origin.y + rect.size.height - area.origin.y - area.size.height;
    if (above > 0)
        rect.origin.y -= above;
    return rect;
}

void NSWindow::center()
{
    const auto screens = NSScreen::screens();
    if (screens.empty())
        return;
    // A window that is outside all screens is centred on the first one.
    const NSRect& area = screen().value_or(screens.front()).visibleFrame;
    const NSSize size = frame().size;
    // Slightly above the centre, where people look first.
    setFrameOrigin({ area.origin.x + (area.size.width - size.width) / 2,
        area.origin.y + (area.size.height - size.height) * 2 / 3 });
}

std::optional<NSScreen> NSWindow::screen() const
{
    std::optional<NSScreen> best;
    double bestArea = 0;
    for (const NSScreen& screen : NSScreen::screens()) {
        const double area = CommonArea(frame(), screen.frame);
        // With equal areas, the earlier screen wins. Without any overlap, the result stays empty.
        if (area > bestArea) {
            best = screen;
            bestArea = area;
        }
    }
    return best;
}

void NSWindow::close()
{
    // The delegate may release the window, which is still needed for the next step.
    const Kept kept(this);
    NotifyDelegate(*this, [](NSWindowDelegate& delegate) { delegate.windowWillClose(); });
    orderOut();
}

void NSWindow::performClose()
{
    const Kept kept(this);
    // Hiding one menu makes the one that opened it the active popup, so nested menus close from
    // the inside out.
    while (QWidget* const menu = QApplication::activePopupWidget())
        menu->hide();
    // Rejecting a dialog also gives it a result, while other windows get Qt's close event, which
    // can be refused.
    if (auto* const dialog = qobject_cast<QDialog*>(fWidget))
        dialog->reject();
    else
        fWidget->close();
}

bool NSWindow::isMiniaturized() const
{
    return fWidget->isMinimized();
}

void NSWindow::miniaturize()
{
    if (fIsOnScreen)
        fWidget->setWindowState(fWidget->windowState() | Qt::WindowMinimized);
}

void NSWindow::deminiaturize()
{
    fWidget->setWindowState(fWidget->windowState() & ~Qt::WindowMinimized);
}

bool NSWindow::isZoomed() const
{
    const auto area = screen();
    // Only the size counts, so a window as large as the visible area is zoomed wherever it is.
    return fWidget->isMaximized() || (area && frame().size == area->visibleFrame.size);
}

void NSWindow::zoom()
{
    const auto area = screen();
    if (!area)
        return;
    // Brings the shared height up to date before frames are compared and converted.
    gTitleHeight = TitleHeight();
    NSRect target = area->visibleFrame;
    NotifyDelegate(
        *this, [&](NSWindowDelegate& delegate) { target = delegate.windowWillUseStandardFrame(target); });
    // A second zoom goes back: the window already has the standard frame, so the frame saved by
    // the first one becomes the target.
    if (target == frame() && fFrameBeforeZoom)
        target = *fFrameBeforeZoom;
    bool isAllowed = true;
    NotifyDelegate(*this, [&](NSWindowDelegate& delegate) { isAllowed = delegate.windowShouldZoom(target); });
    if (!isAllowed)
        return;
    // Saved only after the delegate has agreed. A window that already counts as zoomed keeps the
    // earlier frame, or there would be no smaller one to return to.
    if (!isZoomed())
        fFrameBeforeZoom = frame();
    // The target is set as an ordinary frame, so Qt's maximized state has to end first.
    fWidget->setWindowState(fWidget->windowState() & ~Qt::WindowMaximized);
    setFrame(target);
}

void NSWindow::setAlphaValue(double alpha)
{
    fWidget->setWindowOpacity(alpha);
}

void NSWindow::setOpaque(bool opaque)
{
    fIsOpaque = opaque;
}

NSPoint NSWindow::convertBaseToScreen(const NSPoint& point) const
{
    // Base space starts at the content's lower left corner. With the content at (100, 50), the
    // base point (5, 5) is (105, 55) on the screen.
    return { fContentRect.origin.x + point.x, fContentRect.origin.y + point.y };
}

NSPoint NSWindow::convertScreenToBase(const NSPoint& point) const
{
    return { point.x - fContentRect.origin.x, point.y - fContentRect.origin.y };
}

} // namespace platform
