/*
 * Keeps a tree of views in step with a tree of Qt widgets, one for each view. Frames are stored in
 * the superview's coordinates, with y upwards unless it is flipped, and become top-down widget
 * positions in PlaceWidget. A new size goes from setFrame to the backing image, then to the
 * subviews, and last to geometryChanged. Unhandled events climb from superview to superview, and a
 * key that reaches the top is offered to the main menu.
 */
#include "platform/desktop/NSView.h"

#include "platform/controls/NSMenu.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

#include <QWidget>

#include <algorithm>

namespace platform {

namespace {

constexpr uint32_t kWidthSizable = 2;
constexpr uint32_t kHeightSizable = 16;
constexpr uint16_t kF10 = 109;

class ViewWidget : public QWidget {
public:
    explicit ViewWidget(NSView& view)
        : view(&view)
    {
        // The window manages the keyboard focus.
        setFocusPolicy(Qt::NoFocus);
    }

    /// Null after the view has been destroyed.
    NSView* view;
};

} // namespace

NSView::NSView(const NSRect& frame)
    : fWidget(new ViewWidget(*this))
    , fFrame(frame)
{
    MakeBackingImage();
    PlaceWidget();
}

NSView::~NSView()
{
    // Each call erases the last entry from fSubviews, which ends the loop.
    while (!fSubviews.empty())
        fSubviews.back()->removeFromSuperview();
    EndBackingImage();
    // The widget lives on until the event loop deletes it. From here on, ViewOfWidget returns null
    // for it instead of a dangling pointer.
    static_cast<ViewWidget*>(fWidget)->view = nullptr;
    // One of the widget's event handlers may be running.
    fWidget->hide();
    fWidget->setParent(nullptr);
    fWidget->deleteLater();
}

NSWindow* NSView::window() const
{
    for (NSWindow* window : NSApplication::sharedApplication()->windows()) {
        if (window->Widget() == fWidget->window())
            return window;
    }
    return nullptr;
}

void NSView::addSubview(NSView* view)
{
    // Retained before it leaves its old superview, whose reference may be the last one. This
    // reference then belongs to the new superview.
    view->retain();
    view->removeFromSuperview();
    view->fSuperview = this;
    fSubviews.push_back(view);
    view->fWidget->setParent(fWidget);
    view->PlaceWidget();
    // Qt hides a widget when its parent changes, so it has to be shown again explicitly.
    view->fWidget->setVisible(!view->fIsHidden);
}

void NSView::removeFromSuperview()
{
    if (!fSuperview)
        return;
    // Has to come before the widget is detached, since window() finds the window through the
    // widget's top-level parent.
    if (NSWindow* window = this->window())
        window->ForgetResponder(*this);
    std::erase(fSuperview->fSubviews, this);
    fSuperview = nullptr;
    fWidget->setParent(nullptr);
    release();
}

void NSView::setFrame(const NSRect& frame)
{
    const Kept kept(this);
    const NSSize oldSize = fFrame.size;
    fFrame = frame;
    PlaceWidget();
    if (fFrame.size == oldSize)
        return;
    ResizeSubviews(oldSize);
    geometryChanged();
}

void NSView::PlaceWidget()
{
    // A content view is positioned by its window.
    if (fSuperview) {
        // A view at y = 10 with a height of 20, in a superview 100 high, starts 70 below the top.
        const double above = fSuperview->fFrame.size.height - fFrame.origin.y - fFrame.size.height;
        fWidget->move(int(fFrame.origin.x), int(fSuperview->isFlipped() ? fFrame.origin.y : above));
    }
    fWidget->resize(int(fFrame.size.width), int(fFrame.size.height));
    ResizeBackingImage();
}

void NSView::ResizeSubviews(const NSSize& oldSize)
{
    const double wider = fFrame.size.width - oldSize.width;
    const double higher = fFrame.size.height - oldSize.height;
    for (NSView* view : KeptObjects(fSubviews)) {
        NSRect frame = view->fFrame;
        if (view->fAutoresizingMask & kWidthSizable)
            frame.size.width = std::max(0.0, frame.size.width + wider);
        if (view->fAutoresizingMask & kHeightSizable)
            frame.size.height = std::max(0.0, frame.size.height + higher);
        // Even with the same frame, the widget may have to move: in a superview that isn't
        // flipped, its distance from the top depends on the superview's height.
        if (frame == view->fFrame)
            view->PlaceWidget();
        else
            view->setFrame(frame);
    }
}

void NSView::setHidden(bool hidden)
{
    if (hidden && !fIsHidden && window())
        window()->ForgetResponder(*this);
    fIsHidden = hidden;
    if (fSuperview)
        fWidget->setVisible(!hidden);
}

// Goes through top-down window coordinates. For a view 50 high whose top left corner is at (10,
// 20) in a window 200 high, the base point (15, 170) becomes (15, 30), then (5, 10) in the widget,
// and (5, 40) if the view isn't flipped.
NSPoint NSView::convertPoint(const NSPoint& point, const NSView* fromView) const
{
    const auto flipIn = [](const NSView& view, const NSPoint& each) {
        return view.isFlipped() ? each : NSPoint{ each.x, view.fFrame.size.height - each.y };
    };
    NSPoint topDown
        = fromView ? flipIn(*fromView, point) : NSPoint{ point.x, fWidget->window()->height() - point.y };
    const QPoint from
        = (fromView ? fromView->fWidget : fWidget->window())->mapTo(fWidget->window(), QPoint());
    const QPoint to = fWidget->mapTo(fWidget->window(), QPoint());
    topDown = { topDown.x + from.x() - to.x(), topDown.y + from.y() - to.y() };
    return flipIn(*this, topDown);
}

void NSView::PassOn(void (NSView::*method)(NSEvent*), NSEvent* event)
{
    if (!fSuperview)
        return;
    const Kept kept(fSuperview);
    (fSuperview->*method)(event);
}

void NSView::keyDown(NSEvent* event)
{
    if (fSuperview)
        return PassOn(&NSView::keyDown, event);
    // With command, the menu has already had its chance.
    NSMenu* const menu = NSApplication::sharedApplication()->mainMenu();
    if (!menu || event->modifierFlags() & NSCommandKeyMask)
        return;
    const Kept kept(menu);
    if (!menu->performKeyEquivalent(event) && event->keyCode() == kF10
        && !(event->modifierFlags() & (NSShiftKeyMask | NSControlKeyMask | NSAlternateKeyMask)))
        OpenMenuBar();
}

// Stops at the nearest widget made for a view. If that view has been destroyed, the result is
// null, even if there are other views further up.
NSView* ViewAround(const QWidget* widget)
{
    while (widget && !dynamic_cast<const ViewWidget*>(widget))
        widget = widget->parentWidget();
    return ViewOfWidget(widget);
}

NSView* ViewOfWidget(const QWidget* widget)
{
    const auto* peer = dynamic_cast<const ViewWidget*>(widget);
    return peer ? peer->view : nullptr;
}

} // namespace platform
