/*
 * Turns native events and window notifications into calls on the window and its views.
 * HandleWindowEvent is the guarded way in for mouse buttons, keys and the wheel, and DispatchEvent
 * picks a handler by event type; activation, focus, resizing, dragging and closing each have a
 * handler of their own. Positions arrive in screen coordinates and go through LocalState before a
 * view is looked up or called. Clicks then pass through PassClick, which prepares the port, while
 * keys go to the view that Bullseye returns. The returned status tells the caller whether the
 * event is used up.
 */
#include "views/windows/CWindow.h"

#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "app/CKeyboardMessage.h"
#include "app/MessageIds.h"
#include "foundation/CReporter.h"
#include "graphics/CSaveGraphicsPort.h"
#include "platform/desktop/NSEvent.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/tracking/CTracker.h"
#include "views/ViewIds.h"
#include "views/windows/CPopup.h"

namespace Teskar {

using platform::NSEventType;

namespace {

/// The steps to scroll for a wheel delta of 1. One notch scrolls three lines, or one page.
constexpr double kLinesPerTurn = 10;
// With a delta of 0.3, the line factor gives 0.3 * 10 = 3 steps and this one gives 1.
constexpr double kPagesPerTurn = kLinesPerTurn / 3;

THandlerStatus StatusOf(bool isHandled)
{
    return isHandled ? kEventHandled : kEventNotHandled;
}

CPointD StepsOf(const platform::NSEvent& event, const CMouseState& state)
{
    // PageScroll isn't read from the event itself: WheelTarget sets it from the Command key, so
    // pass the state that WheelTarget returns.
    const double steps = state.Mods().PageScroll() ? kPagesPerTurn : kLinesPerTurn;
    return { event.deltaX() * steps, event.deltaY() * steps };
}

} // namespace

THandlerStatus CWindow::HandleWindowEvent(const THandlerInfo& info)
{
    // If handling an event fails, it still counts as handled; otherwise a key would take effect again
    // elsewhere.
    THandlerStatus status = kEventHandled;
    // The assignment takes place only if DispatchEvent returns, so an exception leaves the status
    // at kEventHandled.
    Guarded([&] { status = DispatchEvent(info); });
    return status;
}

THandlerStatus CWindow::DispatchEvent(const THandlerInfo& info)
{
    switch (info.event->type()) {
    case NSEventType::LeftMouseDown:
    case NSEventType::RightMouseDown:
    case NSEventType::OtherMouseDown:
        return HandleWindowHandleContentClick(info);
    case NSEventType::LeftMouseUp:
    case NSEventType::RightMouseUp:
    case NSEventType::OtherMouseUp:
        return HandleMouseUp(info);
    case NSEventType::KeyDown:
    case NSEventType::KeyUp:
        return DispatchKey(info);
    case NSEventType::ScrollWheel:
        return HandleMouseScrollEvent(info);
    default:
        return kEventNotHandled;
    }
}

/// Reports a key press first as a key and then, if it isn't handled, as a character.
THandlerStatus CWindow::DispatchKey(const THandlerInfo& info)
{
    // A key event without characters is dropped here, releases included, so the handlers below can
    // count on at least one character.
    if (info.event->charactersIgnoringModifiers().empty())
        return kEventNotHandled;
    // Releases leave before the fallback below; otherwise an unhandled release would type its
    // character a second time.
    if (info.event->type() == NSEventType::KeyUp)
        return HandleRawKeyUp(info);
    const THandlerStatus status = info.event->isARepeat() ? HandleRawKeyRepeat(info) : HandleRawKeyDown(info);
    return status == kEventNotHandled ? HandleTextInputUnicodeForKeyEvent(info) : status;
}

THandlerStatus CWindow::HandleRawKeyDown(const THandlerInfo& info)
{
    return StatusOf(Bullseye()->ReceiveKeyboard(CKeyboardMessage(info.event)));
}

THandlerStatus CWindow::HandleTextInputUnicodeForKeyEvent(const THandlerInfo& info)
{
    CKeyboardMessage message(info.event);
    // The message is built from the same event as for the raw key; only this ID tells the receiver
    // that it now gets a character.
    message.ID(kMsg_KeyChar);
    return StatusOf(Bullseye()->ReceiveKeyboard(message));
}

/// Converts the position from screen to window coordinates.
template <typename State> State CWindow::LocalState(const State& state) const
{
    // GlobalToLocal changes its argument in place, so it works on a copy and the caller's state
    // keeps its screen position.
    CPointL where = state.Where();
    GlobalToLocal(where);
    return state.At(where);
}

/// If a click is in the visible part of the window, sets up the port and passes the click to `act`.
template <typename Act> void CWindow::PassClick(const CMouseClick& click, Act act)
{
    // The region serves both as the hit test and as the clip, and it is in window coordinates, so
    // callers must convert the click with LocalState first.
    const CRegion visible = GetVisibleView();
    if (!IsVisible() || !SupportsMouseEvents() || !visible.Contains(click.Where()))
        return;
    const CSaveGraphicsPort saved(*this);
    Orient();
    SetClipRegion(visible);
    act(click);
    SetDefaults();
}

THandlerStatus CWindow::HandleWindowHandleContentClick(const THandlerInfo& info)
{
    PassClick(LocalState(CMouseClick(info.event, kMsg_MouseDown)),
        [this](const CMouseClick& click) { ClickView(click); });
    // The click counts as handled even if PassClick ignored it, for example because the window is
    // hidden or doesn't take mouse events.
    return kEventHandled;
}

THandlerStatus CWindow::HandleMouseUp(const THandlerInfo& info)
{
    // While a tracker exists, the views aren't told about the release.
    if (!CTracker::Get())
        PassClick(LocalState(CMouseClick(info.event, kMsg_MouseUp)),
            [this](const CMouseClick& click) { MouseUpView(click); });
    return kEventNotHandled;
}

/// The view under the mouse, and the mouse state in its coordinates
std::pair<CView*, CMouseState> CWindow::WheelTarget(const THandlerInfo& info)
{
    const CMouseState state = LocalState(CMouseState(info.event));
    CView* const target = FindViewByLocation(state.Where());
    CPointL where = state.Where();
    // The view was found with window coordinates, but it expects its own. The way there leads
    // through port coordinates: window to port, then port to target.
    LocalToPort(where);
    target->PortToLocal(where);
    CKeyboardMod modifiers = state.Mods();
    modifiers.SetPageScroll(modifiers.Command());
    return { target, CMouseState(where, modifiers, state.When()) };
}

THandlerStatus CWindow::HandleMouseScrollEvent(const THandlerInfo& info)
{
    const auto [target, state] = WheelTarget(info);
    // Touchpads send fractions of a step.
    const CPointD turned = fScrollRest + StepsOf(*info.event, state);
    // Only whole steps are passed on, and the rest waits in fScrollRest for the next event. With a
    // delta of 0.12 in lines, each event adds 1.2 steps: the first scrolls 1 and keeps 0.2, the
    // second has 1.4, scrolls 1 and keeps 0.4.
    const CPointL steps = turned;
    // The rest is stored before the view is called, so a view that throws doesn't make the next
    // event start from an outdated rest.
    fScrollRest = turned - CPointD(steps);
    return StatusOf(target->ReceiveMouseScroll(state, steps));
}

THandlerStatus CWindow::HandleMouseWheelMoved(const THandlerInfo& info)
{
    const auto [target, state] = WheelTarget(info);
    // Unlike HandleMouseScrollEvent, this neither reads nor changes fScrollRest. The cast below
    // cuts off the fraction and the sign is reversed: a purely vertical delta of 0.25 in lines is
    // 2.5 steps and reaches the target as -2.
    const CPointD steps = StepsOf(*info.event, state);
    const bool isHorizontal = steps.x > steps.y;
    return StatusOf(target->ReceiveMouseWheel(state,
        isHorizontal ? EScrollWheelAxis::Horizontal : EScrollWheelAxis::Vertical,
        int32_t(isHorizontal ? -steps.x : -steps.y)));
}

THandlerStatus CWindow::HandleWindowShown(const THandlerInfo&)
{
    CContext::Show();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowHidden(const THandlerInfo&)
{
    CContext::Hide();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowActivated(const THandlerInfo&)
{
    SetDefaults();
    // In the dormant state, an activation is turned into a deactivation and reported as handled,
    // so the window doesn't become active.
    if (CDesktop::Get()->InDormantState()) {
        Deactivate();
        return kEventHandled;
    }
    Activate();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowDeactivated(const THandlerInfo&)
{
    SetDefaults();
    Deactivate();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowFocusAcquired(const THandlerInfo&)
{
    if (TargetOnActivate() && IsAble())
        BecomeTarget(kForce);
    return kEventHandled;
}

THandlerStatus CWindow::HandleWindowFocusRelinquish(const THandlerInfo&)
{
    // While a popup is open, a utility window that loses the focus keeps its target.
    if (IsUtility() && !CPopup::PopupsAreOpen())
        RetireTarget();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowCursorChange(const THandlerInfo& info)
{
    if (TakesMouse()) {
        MouseInView(LocalState(CMouseState(info.event)));
    } else {
        // A window that doesn't take the mouse must also forget the view that was last under it,
        // or that view would still count as hovered.
        ArrowCursor()->Set();
        ClearMouseView();
    }
    return kEventHandled;
}

THandlerStatus CWindow::HandleWindowResizeStarted(const THandlerInfo&)
{
    if (IsVisible())
        SetResizing(true);
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowResizeCompleted(const THandlerInfo&)
{
    // Cleared without checking visibility, unlike at the start, so a window that was hidden during
    // the resize doesn't keep the flag. Dragging follows the same pattern.
    SetResizing(false);
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowDragStarted(const THandlerInfo&)
{
    if (IsVisible())
        SetMoving(true);
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowDragCompleted(const THandlerInfo&)
{
    SetMoving(false);
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowClose(const THandlerInfo&)
{
    // The close box only sends a command to the window; what happens next is up to the handling of
    // kID_CloseBox.
    ReceiveCommand(CCommandMessage(this, kID_CloseBox));
    return kEventHandled;
}

THandlerStatus CWindow::HandleWindowZoomed(const THandlerInfo&)
{
    SetNormalized();
    return kEventNotHandled;
}

bool CWindow::TakesKeysAt(const CPointL& global)
{
    CPointL where = global;
    GlobalToLocal(where);
    const CView* const view = FindViewByLocation(where);
    // The frame of a text field belongs to the pane, but only the native field inside it can be typed into.
    const bool isEdited = view->IsBullseye() && dynamic_cast<const CEditedField*>(view);
    // A text field that is already the bullseye gives false; the same field gives true while
    // another view is the bullseye. A view that can't become the bullseye gives false either way.
    return view->CanBullseye() && !isEdited;
}

void CWindow::HoverEntered(const CMouseState& state)
{
    // Hovering counts only while this process is in front. Get() may return null, so it is tested
    // before it is used.
    if (CProcess::Get() && CProcess::Get()->IsFrontProcess() && TakesMouse())
        MouseInView(LocalState(state));
}

void CWindow::HoverMoved(const CMouseState& state)
{
    if (!CProcess::Get() || !CProcess::Get()->IsFrontProcess() || !TakesMouse())
        return;
    // Converted once for both calls below; converting a position that is already local would shift
    // it again.
    const CMouseState local = LocalState(state);
    MouseInView(local);
    MouseMove(local);
}

} // namespace Teskar
