/*
 * Turns platform events into mouse states and clicks, and follows the mouse during a drag.
 * Positions from events and from the live mouse both go through `TranslateScreenCGToCPoint`, so
 * they can be compared. `TrackMouseLocation` is meant to be called in a loop until it returns
 * false; it peeks at the queue before removing anything, so that the event that ends the drag
 * remains for others.
 */
#include "app/CMouse.h"

#include "app/MessageIds.h"
#include "foundation/ScreenPoints.h"
#include "platform/Clock.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

namespace Teskar {

using platform::NSEventMaskFromType;
using platform::NSEventType;

namespace {

constexpr uint32_t kReleases
    = NSEventMaskFromType(NSEventType::LeftMouseUp) | NSEventMaskFromType(NSEventType::RightMouseUp);
constexpr uint32_t kDrags = NSEventMaskFromType(NSEventType::LeftMouseDragged)
    | NSEventMaskFromType(NSEventType::RightMouseDragged);
constexpr uint32_t kButtons = kReleases | NSEventMaskFromType(NSEventType::LeftMouseDown)
    | NSEventMaskFromType(NSEventType::RightMouseDown) | NSEventMaskFromType(NSEventType::OtherMouseDown)
    | NSEventMaskFromType(NSEventType::OtherMouseUp);

CPointL WhereOf(const platform::NSEvent* event)
{
    if (!event || !CMouseState::HasValidMousePosition(*event))
        return CMouse::Location();
    // Relative to the window if the event has one, otherwise already on the screen, so only the
    // former is converted.
    platform::NSPoint point = event->locationInWindow();
    if (const platform::NSWindow* window = event->window())
        point = window->convertBaseToScreen(point);
    return TranslateScreenCGToCPoint(point);
}

CObjID ButtonOf(const platform::NSEvent* event)
{
    if (!event)
        return kID_PrimaryButton;
    switch (event->type()) {
    case NSEventType::RightMouseDown:
    case NSEventType::RightMouseUp:
        return kID_ContextButton;
    case NSEventType::OtherMouseDown:
    case NSEventType::OtherMouseUp:
        return kID_TertiaryButton;
    default:
        return kID_PrimaryButton;
    }
}

platform::EventRecord RecordOf(const CMouseState& state, uint16_t what)
{
    // The classic record stores the vertical coordinate first and has only 16 bits for each.
    return { what, 0, uint32_t(state.When().GetOSTime()), int16_t(state.Where().y), int16_t(state.Where().x),
        state.Mods().GetMacModifiers() };
}

platform::NSEvent* NextMouseEvent(uint32_t mask, double until, bool dequeue)
{
    return platform::NSApplication::sharedApplication()->nextEventMatchingMask(
        mask, until, platform::NSRunLoopMode::EventTracking, dequeue);
}

} // namespace

CMouseState::CMouseState(const platform::NSEvent* event)
    : CMouseState(WhereOf(event), CKeyboardMod(event), CSystemTime(event))
{
}

bool CMouseState::HasValidMousePosition(const platform::NSEvent& event)
{
    // Compares numeric values, so this depends on the order of the enumerators: every type between
    // the two ends of a range counts as having a position.
    const auto type = uint32_t(event.type());
    return (type >= uint32_t(NSEventType::LeftMouseDown) && type <= uint32_t(NSEventType::MouseExited))
        || event.type() == NSEventType::ScrollWheel
        || (type >= uint32_t(NSEventType::OtherMouseDown)
            && type <= uint32_t(NSEventType::OtherMouseDragged));
}

void CMouseState::MakeMacMouseDownEvent(platform::EventRecord& record) const
{
    record = RecordOf(*this, platform::mouseDown);
}

void CMouseState::MakeMacMouseUpEvent(platform::EventRecord& record) const
{
    record = RecordOf(*this, platform::mouseUp);
}

CMouseClick::CMouseClick(const platform::NSEvent* event, CObjID message)
    : CMouseClick(CMouseState(event), ButtonOf(event), message)
{
}

CPointL CMouse::Location()
{
    return TranslateScreenCGToCPoint(platform::NSEvent::mouseLocation());
}

bool CMouse::ButtonDown()
{
    return platform::CGEventSourceButtonState(0) || platform::CGEventSourceButtonState(1)
        || platform::CGEventSourceButtonState(2);
}

bool CMouse::TrackMouseLocation(double seconds, CPointL& where)
{
    constexpr uint32_t kHover = NSEventMaskFromType(NSEventType::MouseMoved);
    const uint32_t wanted = kReleases | kDrags | kHover;
    const double until = platform::GetCurrentEventTime() + seconds;
    // Only peeks, because whether the event may be removed depends on its type.
    if (const platform::NSEvent* event = NextMouseEvent(wanted, until, false)) {
        where = WhereOf(event);
        const uint32_t type = NSEventMaskFromType(event->type());
        // Movement without a button means that something else has received the release.
        if (type & kReleases || (type & kHover && !ButtonDown()))
            return false;
        // Removes the event just seen: the mask is narrowed to its type, and the date in the past
        // prevents waiting.
        NextMouseEvent(type, platform::NSDistantPast, true);
        return true;
    }
    where = Location();
    // Reached when the time is up without a wanted event. A button event still in the queue ends
    // the tracking even if a button is down, for example the release of the tertiary button, which
    // `kReleases` doesn't include. It stays in the queue too.
    return !NextMouseEvent(kButtons, platform::NSDistantPast, false) && ButtonDown();
}

} // namespace Teskar
