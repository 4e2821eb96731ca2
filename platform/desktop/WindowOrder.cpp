#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/WindowPeer.h"

#include <QGuiApplication>
#include <QWidget>
#include <QWindow>

#include <algorithm>

// The desktop doesn't report the stacking order of windows, so it is tracked here.
namespace platform {

namespace {

/// Callers create windows beyond this position, and order them before they have been positioned.
constexpr double kNowhere = -30000;

/// All windows on the screen, from front to back.
std::vector<NSWindow*> gOrder;

/// Regardless of its own level, a child is in front of its parent, and a modal window is in front of floating
/// ones.
int LevelOf(const NSWindow& window)
{
    int level = window.level();
    if (NSApplication::sharedApplication()->IsModal(window))
        level = std::max(level, CGWindowLevelForKey(kCGFloatingWindowLevelKey) + 1);
    const NSWindow* parent = window.parentWindow();
    return parent ? std::max(level, LevelOf(*parent)) : level;
}

/// Applies the order to the windows from here to the front.
void RaiseFrom(std::vector<NSWindow*>::iterator position)
{
    // This platform can't change the order, and prints a warning.
    if (QGuiApplication::platformName() == "offscreen")
        return;
    for (++position; position != gOrder.begin();)
        (*--position)->Widget()->raise();
}

void BringForward(NSWindow& window)
{
    FollowRaise(window);
    RaiseFrom(std::find(gOrder.begin(), gOrder.end(), &window));
}

bool IsOrHasAncestor(const NSWindow* window, const NSWindow& ancestor)
{
    return window && (window == &ancestor || IsOrHasAncestor(window->parentWindow(), ancestor));
}

/// The window that this one has to stay in front of.
NSWindow* WindowBeneath(const NSWindow& window)
{
    if (window.parentWindow())
        return window.parentWindow();
    if (NSWindow* below = NSApplication::sharedApplication()->ModalWindowBelow(window))
        return below;
    const int level = window.level();
    if (level < CGWindowLevelForKey(kCGStatusWindowLevelKey))
        return nullptr;
    // Not another popup, since hiding that would also hide this one.
    const auto beneath = std::find_if(
        gOrder.begin(), gOrder.end(), [&](const NSWindow* each) { return LevelOf(*each) < level; });
    return beneath == gOrder.end() ? nullptr : *beneath;
}

void KeepAbove(NSWindow& window, NSWindow* beneath)
{
    if (!window.Widget()->windowHandle())
        window.Widget()->winId();
    QWindow* handle = window.Widget()->windowHandle();
    QWindow* other = beneath ? beneath->Widget()->windowHandle() : nullptr;
    if (!other || (other != handle && !handle->isAncestorOf(other, QWindow::IncludeTransients)))
        handle->setTransientParent(other);
}

/// Qt forgets this flag when it shows a window that isn't managed by a window manager.
void LetInputThrough(QWindow& handle)
{
    if (!(handle.flags() & Qt::WindowTransparentForInput))
        return;
    handle.setFlag(Qt::WindowTransparentForInput, false);
    handle.setFlag(Qt::WindowTransparentForInput);
}

/// Marks everything for drawing, since nothing is marked while a window is hidden.
void MarkAll(NSView& view)
{
    view.setNeedsDisplay(true);
    for (NSView* subview : view.subviews())
        MarkAll(*subview);
}

} // namespace

std::vector<NSWindow*> NSWindowList()
{
    std::vector<NSWindow*> windows;
    std::copy_if(gOrder.begin(), gOrder.end(), std::back_inserter(windows),
        [](const NSWindow* window) { return window->isVisible(); });
    return windows;
}

void FollowRaise(NSWindow& window)
{
    std::erase(gOrder, &window);
    const auto isBehind = [&](const NSWindow* each) { return LevelOf(*each) <= LevelOf(window); };
    gOrder.insert(std::find_if(gOrder.begin(), gOrder.end(), isBehind), &window);
    for (NSWindow* child : window.childWindows()) {
        if (child->isVisible())
            FollowRaise(*child);
    }
}

NSWindow* WindowAt(const QPoint& point)
{
    const auto found = std::find_if(gOrder.begin(), gOrder.end(), [&](const NSWindow* window) {
        return window->isVisible() && window->Widget()->geometry().contains(point)
            && !(window->Widget()->windowFlags() & Qt::WindowTransparentForInput);
    });
    return found == gOrder.end() ? nullptr : *found;
}

bool NSWindow::isVisible() const
{
    return fIsOnScreen && !isMiniaturized();
}

void NSWindow::Appear()
{
    if (fIsOnScreen || fContentRect.origin.x <= kNowhere)
        return;
    if (!fIsDialog) {
        SetWidgetFlags();
        // Has to be done before there is a native window. After a change of flags, Qt would take the position
        // for that of the frame.
        PlaceWidget();
    }
    KeepAbove(*this, WindowBeneath(*this));
    fIsOnScreen = true;
    if (fContentView) {
        MarkAll(*fContentView);
        fContentView->displayIfNeededIgnoringOpacity();
    }
    // Drawing code may have hidden the window again.
    if (!fIsOnScreen)
        return;
    fPeer->ExpectChanges();
    fRectWhenShown = fContentRect;
    fWidget->show();
    LetInputThrough(*fWidget->windowHandle());
    fPeer->UpdateTaskbars();
    ActivateKeyWindow();
}

void NSWindow::orderFront()
{
    const Kept kept(this);
    Appear();
    if (fIsOnScreen)
        BringForward(*this);
}

void NSWindow::makeKeyAndOrderFront()
{
    const Kept kept(this);
    if (isMiniaturized())
        deminiaturize();
    orderFront();
    makeKeyWindow();
}

void NSWindow::orderOut()
{
    if (!fIsOnScreen)
        return;
    const Kept kept(this);
    fIsOnScreen = false;
    std::erase(gOrder, this);
    for (NSWindow* child : KeptObjects(fChildWindows))
        child->orderOut();
    // The next window is activated first. Otherwise, the desktop could switch to another program.
    ForgetKeyWindow(*this);
    if (!fIsOnScreen)
        fWidget->hide();
}

void NSWindow::orderWindow(NSWindowOrderingMode place, int relativeTo)
{
    if (place == NSWindowOrderingMode::Out)
        return orderOut();
    const NSWindow* other = NSApplication::sharedApplication()->windowWithWindowNumber(relativeTo);
    if (place == NSWindowOrderingMode::Above && !other)
        return orderFront();
    if (other == this)
        return;
    const Kept kept(this);
    Appear();
    if (!fIsOnScreen)
        return;

    std::erase(gOrder, this);
    auto position = std::find(gOrder.begin(), gOrder.end(), other);
    if (position == gOrder.end()) {
        position = std::find_if(gOrder.begin(), gOrder.end(),
            [&](const NSWindow* each) { return LevelOf(*each) < LevelOf(*this); });
    } else if (place == NSWindowOrderingMode::Below)
        ++position;
    RaiseFrom(gOrder.insert(position, this));
}

void NSWindow::setLevel(int level)
{
    if (level == fLevel)
        return;
    fLevel = level;
    if (fIsOnScreen)
        BringForward(*this);
}

void NSPanel::setFloatingPanel(bool floating)
{
    fIsFloating = floating;
    setLevel(floating ? CGWindowLevelForKey(kCGFloatingWindowLevelKey) : 0);
}

void NSWindow::addChildWindow(NSWindow* child, NSWindowOrderingMode)
{
    if (child->fParentWindow == this || IsOrHasAncestor(this, *child))
        return;
    if (child->fParentWindow)
        child->fParentWindow->removeChildWindow(child);
    child->fParentWindow = this;
    fChildWindows.push_back(child);
    if (child->fIsOnScreen)
        KeepAbove(*child, this);
    child->orderFront();
}

void NSWindow::removeChildWindow(NSWindow* child)
{
    if (child->fParentWindow != this)
        return;
    std::erase(fChildWindows, child);
    child->fParentWindow = nullptr;
}

} // namespace platform
