/*
 * Holds what controls share: enabled state, title, font, size, the mouse tracking loop and the
 * running of the action. A subclass typically calls TrackMouse from its mouseDown, updates itself
 * from the reported positions, and calls sendAction at the end. The setters here just store and
 * request a redraw.
 */
#include "platform/controls/NSControl.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/drawing/NSFont.h"

#include <utility>

namespace platform {

NSControl::NSControl(const NSRect& frame)
    : NSView(frame)
{
}

NSControl::~NSControl() = default;

void NSControl::setEnabled(bool enabled)
{
    if (fIsEnabled == enabled)
        return;
    fIsEnabled = enabled;
    setNeedsDisplay(true);
}

void NSControl::setFont(NSFont* font)
{
    fFont = font;
    setNeedsDisplay(true);
}

void NSControl::setControlSize(NSControlSize size)
{
    fControlSize = size;
    setNeedsDisplay(true);
}

void NSControl::setTitle(const std::string& title)
{
    fTitle = title;
    setNeedsDisplay(true);
}

NSFont* NSControl::FontToDraw() const
{
    if (fFont)
        return fFont;
    // The fallback is looked up on each call and not stored, so font() stays null and a later
    // change of size takes effect.
    return NSFont::systemFontOfSize(
        fControlSize == NSControlSize::Small ? NSFont::smallSystemFontSize() : NSFont::systemFontSize());
}

bool NSControl::TrackMouse(const std::function<void(const NSPoint&)>& follow)
{
    // If they stayed in the queue, the window would get them afterwards.
    constexpr uint32_t kKeys
        = NSEventMaskFromType(NSEventType::KeyDown) | NSEventMaskFromType(NSEventType::KeyUp);
    constexpr uint32_t kMask = kKeys | NSEventMaskFromType(NSEventType::LeftMouseDragged)
        | NSEventMaskFromType(NSEventType::LeftMouseUp) | NSEventMaskFromType(NSEventType::MouseMoved);
    for (;;) {
        // Objects that are autoreleased during one round go at its end, instead of piling up
        // during a long drag.
        NSAutoreleasePool pool;
        const NSEvent* event = NSApplication::sharedApplication()->nextEventMatchingMask(
            kMask, NSDistantFuture, NSRunLoopMode::EventTracking, true);
        // If the mouse moves without the button, somebody else has handled the release.
        const bool isHover = event->type() == NSEventType::MouseMoved;
        // The window is checked after the wait, because the control may have been removed from it
        // meanwhile.
        if (!window() || (isHover && !CGEventSourceButtonState(0)))
            return false;
        // Keys are taken from the queue and dropped. A move with the button still down isn't
        // reported either.
        if (isHover || kKeys & NSEventMaskFromType(event->type()))
            continue;
        // The release is reported before the loop ends, so the caller's last position is where the
        // button was let go.
        follow(convertPoint(event->locationInWindow(), nullptr));
        if (event->type() == NSEventType::LeftMouseUp)
            return true;
    }
}

void NSControl::sendAction()
{
    // Calling an empty std::function would throw.
    if (!fAction)
        return;
    // The action may release the control or set another action.
    const auto action = fAction;
    const Kept kept(this);
    Guarded(action);
}

} // namespace platform
