#include "platform/desktop/NSApplication.h"

#include "platform/Clock.h"
#include "platform/controls/NSMenu.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"

#include <QApplication>
#include <QLineEdit>
#include <QPointer>
#include <QWidget>
#include <QWindow>

#include <algorithm>

namespace platform {

namespace {

/// Receives the drags and the release that follow a press.
QPointer<QWidget> gPressedWidget;

struct Handler {
    NSEventType type;
    void (NSView::*method)(NSEvent*);
};
constexpr Handler kHandlers[] = {
    { NSEventType::LeftMouseDown, &NSView::mouseDown },
    { NSEventType::LeftMouseUp, &NSView::mouseUp },
    { NSEventType::LeftMouseDragged, &NSView::mouseDragged },
    { NSEventType::RightMouseDown, &NSView::rightMouseDown },
    { NSEventType::RightMouseUp, &NSView::rightMouseUp },
    { NSEventType::RightMouseDragged, &NSView::rightMouseDragged },
    { NSEventType::OtherMouseDown, &NSView::otherMouseDown },
    { NSEventType::OtherMouseUp, &NSView::otherMouseUp },
    { NSEventType::OtherMouseDragged, &NSView::otherMouseDragged },
    { NSEventType::MouseMoved, &NSView::mouseMoved },
    { NSEventType::MouseEntered, &NSView::mouseEntered },
    { NSEventType::MouseExited, &NSView::mouseExited },
    { NSEventType::ScrollWheel, &NSView::scrollWheel },
    { NSEventType::Swipe, &NSView::swipeWithEvent },
    { NSEventType::Rotate, &NSView::rotateWithEvent },
    { NSEventType::Magnify, &NSView::magnifyWithEvent },
    { NSEventType::KeyDown, &NSView::keyDown },
    { NSEventType::KeyUp, &NSView::keyUp },
    { NSEventType::FlagsChanged, &NSView::flagsChanged },
};

bool IsAmong(NSEventType type, std::initializer_list<NSEventType> types)
{
    return std::find(types.begin(), types.end(), type) != types.end();
}

bool IsPress(NSEventType type)
{
    return IsAmong(
        type, { NSEventType::LeftMouseDown, NSEventType::RightMouseDown, NSEventType::OtherMouseDown });
}

bool IsRelease(NSEventType type)
{
    return IsAmong(type, { NSEventType::LeftMouseUp, NSEventType::RightMouseUp, NSEventType::OtherMouseUp });
}

bool IsDrag(NSEventType type)
{
    return IsAmong(type,
        { NSEventType::LeftMouseDragged, NSEventType::RightMouseDragged, NSEventType::OtherMouseDragged });
}

bool IsKey(NSEventType type)
{
    return IsAmong(type, { NSEventType::KeyDown, NSEventType::KeyUp, NSEventType::FlagsChanged });
}

QWidget* WidgetUnder(const NSWindow& window, const NSEvent& event)
{
    const NSPoint point = event.locationInWindow();
    const QPoint position(int(point.x), int(window.Widget()->height() - point.y));
    QWidget* child = window.Widget()->childAt(position);
    return child ? child : window.Widget();
}

QWidget* Receiver(const NSWindow& window, const NSEvent& event)
{
    if ((IsDrag(event.type()) || IsRelease(event.type())) && gPressedWidget)
        return gPressedWidget;
    return WidgetUnder(window, event);
}

/// Delivers an event to a view from within one of Qt's own events. Otherwise, `deleteLater` in a handler
/// wouldn't delete objects in the next iteration of the loop.
class Delivery : public QObject {
public:
    Delivery(NSView& view, NSEvent* event)
        : fView(view)
        , fEvent(event)
    {
    }

    bool event(QEvent*) override
    {
        Guarded([this] { Deliver(); });
        return true;
    }

private:
    void Deliver()
    {
        for (const Handler& handler : kHandlers) {
            if (handler.type == fEvent->type())
                (fView.*handler.method)(fEvent);
        }
    }

    NSView& fView;
    NSEvent* fEvent;
};

void Deliver(NSView& view, NSEvent* event)
{
    const Kept kept(&view);
    Delivery delivery(view, event);
    QEvent carrier(QEvent::User);
    QCoreApplication::sendEvent(&delivery, &carrier);
}

/// Palettes leave the keyboard to the document, unless there is something to type into.
bool TakesKeyboard(const NSWindow& window, const NSView* clicked)
{
    return !window.isFloatingPanel() || !NSApplication::sharedApplication()->keyWindow()
        || (clicked && clicked->acceptsFirstResponder());
}

/// Brings the clicked window to the front, and gives the view the keyboard focus. Returns false if the click
/// should have no other effect.
bool AcceptPress(NSWindow& window, const QPointer<QWidget>& receiver, NSEvent* event)
{
    const bool wasKey = window.isKeyWindow();
    if (!wasKey) {
        window.orderFront();
        if (TakesKeyboard(window, ViewAround(receiver)))
            window.makeKeyWindow();
    }
    // Has to be done here, since the window's delegate may have removed the view.
    NSView* const view = ViewAround(receiver);
    if (!view)
        return true;
    const Kept kept(view);
    if (!wasKey && !view->acceptsFirstMouse(event))
        return false;
    // Only the view that has the focus can refuse a click, not the one that doesn't want it.
    return !view->acceptsFirstResponder() || window.makeFirstResponder(view) || !window.firstResponder();
}

} // namespace

NSEvent* NSApplication::nextEventMatchingMask(uint32_t mask, double until, NSRunLoopMode, bool dequeue)
{
    NSEvent* event = Take(mask, dequeue);
    while (!event) {
        const bool isLast = GetCurrentEventTime() >= until;
        Turn(until);
        event = Take(mask, dequeue);
        if (isLast)
            break;
    }
    return event;
}

void NSApplication::postEvent(NSEvent* event, bool atStart)
{
    event->retain();
    fEvents.insert(atStart ? fEvents.begin() : fEvents.end(), event);
    CFRunLoopWakeUp();
}

/// A movement replaces a previous one that hasn't been handled yet.
void NSApplication::PostInput(NSEvent* event)
{
    const bool isMovement = event->type() == NSEventType::MouseMoved || IsDrag(event->type());
    if (isMovement && NSEvent::isMouseCoalescingEnabled() && !fEvents.empty()) {
        NSEvent* last = fEvents.back();
        if (last->type() == event->type() && last->windowNumber() == event->windowNumber()) {
            fEvents.pop_back();
            last->release();
        }
    }
    postEvent(event, false);
}

void NSApplication::sendEvent(NSEvent* event)
{
    const NSEventType type = event->type();
    // An open menu receives all input, whichever window it was for.
    if (QApplication::activePopupWidget() && event->CanBeHandedBack()) {
        event->HandBack();
        return;
    }

    NSWindow* window = event->window();
    // The desktop may send key events to a window that isn't key.
    if (window && IsKey(type) && keyWindow())
        window = keyWindow();
    if (!window) {
        event->HandBack();
        return;
    }

    const bool isFollowingPress = gPressedWidget && (IsDrag(type) || IsRelease(type));
    if (!isFollowingPress && IsBlockedByModalWindow(window->Widget()->windowHandle())) {
        if (IsPress(type))
            ActivateKeyWindow();
        return;
    }

    const Kept kept(window);
    if (IsKey(type))
        SendKey(*window, event);
    else
        SendMouse(*window, event);
}

void NSApplication::SendKey(NSWindow& window, NSEvent* event)
{
    NSView* const content = window.contentView();
    NSView* const first = window.firstResponder();
    NSView* const responder = first ? first : content;
    const Kept keptContent(content);
    const Kept keptResponder(responder);
    // The content view also needs modifiers, since they can change the cursor.
    if (event->type() == NSEventType::FlagsChanged && content && responder != content)
        Deliver(*content, event);

    if (event->type() == NSEventType::KeyDown && event->modifierFlags() & NSCommandKeyMask && responder) {
        bool isTaken = false;
        Guarded([&] {
            isTaken = responder->performKeyEquivalent(event);
            // From one of Qt's own dialogs, the main menu would change what is below.
            if (!isTaken && !window.IsDialog() && fMainMenu)
                isTaken = fMainMenu->performKeyEquivalent(event);
        });
        if (isTaken)
            return;
    }
    if (responder)
        Deliver(*responder, event);
    else
        event->HandBack();
}

void NSApplication::SendMouse(NSWindow& window, NSEvent* event)
{
    const NSEventType type = event->type();
    NSView* const content = window.contentView();
    const bool isHover
        = IsAmong(type, { NSEventType::MouseMoved, NSEventType::MouseEntered, NSEventType::MouseExited });
    if (isHover && content) {
        Deliver(*content, event);
        // Qt's own controls track the mouse, too.
        event->HandBack();
        return;
    }

    const QPointer<QWidget> receiver = Receiver(window, *event);
    if (IsPress(type)) {
        gPressedWidget = receiver;
        bool isAccepted = false;
        Guarded([&] { isAccepted = AcceptPress(window, receiver, event); });
        if (!isAccepted || !receiver)
            return;
    } else if (IsRelease(type))
        gPressedWidget = nullptr;

    // Qt's own controls don't support gestures. Over a single-line field, the wheel scrolls the view that
    // contains it.
    const bool passesControl
        = IsAmong(type, { NSEventType::Swipe, NSEventType::Rotate, NSEventType::Magnify })
        || (type == NSEventType::ScrollWheel && qobject_cast<QLineEdit*>(receiver));
    if (NSView* const view = passesControl ? ViewAround(receiver) : ViewOfWidget(receiver))
        Deliver(*view, event);
    else
        event->HandBack();
}

NSEvent* NSApplication::Take(uint32_t mask, bool dequeue)
{
    const auto position = std::find_if(fEvents.begin(), fEvents.end(),
        [&](const NSEvent* event) { return mask & NSEventMaskFromType(event->type()); });
    if (position == fEvents.end())
        return nullptr;

    NSEvent* event = *position;
    if (dequeue) {
        fEvents.erase(position);
        event->autorelease();
        if (fCurrentEvent)
            fCurrentEvent->release();
        fCurrentEvent = event;
        fCurrentEvent->retain();
    }
    return event;
}

void NSApplication::ServeForeignLoop()
{
    for (size_t count = fEvents.size(); count > 0; --count) {
        NSAutoreleasePool pool;
        if (NSEvent* event = Take(NSAnyEventMask, true))
            sendEvent(event);
    }
}

bool IsBlockedByModalWindow(const QWindow* handle)
{
    const NSWindow* modal = NSApplication::sharedApplication()->modalWindow();
    const NSWindow* window = WindowOfHandle(handle);
    // Qt's own menus and dialogs take care of themselves.
    if (!modal || !window || window->worksWhenModal())
        return false;
    const QWindow* modalHandle = modal->Widget()->windowHandle();
    if (modalHandle && modalHandle->isAncestorOf(handle, QWindow::IncludeTransients))
        return false;
    while (window && window != modal)
        window = window->parentWindow();
    return !window;
}

} // namespace platform
