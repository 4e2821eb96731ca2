/*
 * Brings mouse, tab and focus events to the right view in the tree and calls its hooks. Mouse
 * moves and clicks go down to the first suitable child, with the position converted at each step,
 * and the view where the descent ends handles them as its own content. The mouse view, the drag
 * view and the last click are shared by all views, and VoidView takes a view out of them. A press
 * sets up the click record that the release then checks, so the two must come in that order.
 */
#include "views/CView.h"

#include "app/CCursor.h"
#include "app/CKeyboardMessage.h"
#include "app/MessageIds.h"
#include "graphics/CSaveGraphicsPort.h"
#include "platform/desktop/NSWindow.h"
#include "views/CContext.h"
#include "views/CPane.h"
#include "views/tracking/CMouseWait.h"
#include "views/windows/CPopup.h"

#include <algorithm>
#include <cstdlib>

namespace Teskar {

namespace {

CView* gMouseView = nullptr;
CView* gDragView = nullptr;

/// The last click, used to count multiple clicks.
struct ClickRecord {
    // Null when there is no click to continue, so that the next press starts a new count.
    const CView* view = nullptr;
    // Normally the number of presses. When clicks are counted on release, it is the first press
    // plus the releases since, which is one more than the number of clicks.
    uint32_t count = 0;
    CObjID button;
    CSystemTime time;
    CPointL where;
};

ClickRecord gClick;

/// The maximum distance between clicks that are counted together.
constexpr int32_t kClickSlop = 2;
/// The extra time for clicks that are counted when the button is released.
constexpr CSystemTime kMouseUpDelay(0.2);

constexpr uint32_t kTab = 9;

/// The hooks of a view for one mouse button.
struct ButtonHooks {
    const CObjID& button;
    void (CView::*click)(const CMouseClick&);
    void (CView::*mouseUp)(const CMouseClick&);
    bool (CView::*multiClick)(const CMouseClick&, uint32_t);
};

const ButtonHooks kHooks[] = {
    { kID_PrimaryButton, &CView::Click, &CView::MouseUp, &CView::MultiClick },
    { kID_ContextButton, &CView::ClickContextual, &CView::MouseUpContextual, &CView::MultiClickContextual },
    { kID_TertiaryButton, &CView::ClickTertiary, &CView::MouseUpTertiary, &CView::MultiClickTertiary },
    { kID_BackwardButton, &CView::ClickBackward, &CView::MouseUpBackward, &CView::MultiClickBackward },
    { kID_ForwardButton, &CView::ClickForward, &CView::MouseUpForward, &CView::MultiClickForward },
};

const ButtonHooks* HooksOf(CObjID button)
{
    const auto found = std::find_if(std::begin(kHooks), std::end(kHooks),
        [=](const ButtonHooks& hooks) { return hooks.button == button; });
    return found == std::end(kHooks) ? nullptr : found;
}

template <typename State> State InChild(const State& state, const CPane& child)
{
    // A point at (50, 40) is at (20, 30) for a child whose offset is (30, 10). InParentOf does the
    // reverse.
    return state.At(state.Where() - child.LocalToEnclosureOffset());
}

template <typename State> State InParentOf(const State& state, const CView& view)
{
    return state.At(state.Where() + view.LocalToEnclosureOffset());
}

} // namespace

CView* CView::GetMouseView()
{
    return gMouseView;
}

void CView::SetMouseView(CView* view, const CMouseState& state)
{
    if (view == gMouseView)
        return;
    // The former view is left before the new one is entered. With a null view, this is the whole
    // effect.
    ClearMouseView();
    gMouseView = view;
    if (view)
        view->MouseEnter(state);
}

void CView::ClearMouseView()
{
    // Emptied before MouseLeave is called, so a hook that asks for the mouse view or clears it
    // again finds none.
    CView* const former = std::exchange(gMouseView, nullptr);
    if (!former)
        return;
    CTip::ClearCurrentTip();
    CTip::ClearCurrentHelpText();
    former->MouseLeave();
}

void CView::VoidMouseView(const CView* view)
{
    if (view == gMouseView)
        ClearMouseView();
}

CView* CView::GetDragView()
{
    return gDragView;
}

void CView::SetDragView(CView* view)
{
    gDragView = view;
}

void CView::VoidMultiClick()
{
    gClick = {};
}

/// Forgets a view that is going away, without calling it again.
void CView::VoidView(const CView* view)
{
    if (gMouseView == view)
        gMouseView = nullptr;
    if (gDragView == view)
        gDragView = nullptr;
    if (gClick.view == view)
        VoidMultiClick();
    CPopup::VoidOwner(*view);
}

CView* CView::ViewFromPoint(const CPointL& global)
{
    CWindow* const window = CWindow::WindowFromPoint(global);
    if (!window)
        return nullptr;
    CPointL local = global;
    window->GlobalToLocal(local);
    return window->FindViewByLocation(local);
}

CView* CView::FindViewByLocation(const CPointL& point)
{
    // Only visibility and position count here, so a disabled child or one without mouse events is
    // still found, unlike in MouseInView. Whether the point is inside this view isn't checked; the
    // view is returned if no child contains it.
    for (CPane* child : fChildren) {
        const CPointL inChild = point - child->LocalToEnclosureOffset();
        if (child->IsVisible() && child->PaneContains(inChild))
            return child->FindViewByLocation(inChild);
    }
    return this;
}

void CView::MouseInView(const CMouseState& state)
{
    const auto child = std::find_if(fChildren.begin(), fChildren.end(), [&](const CPane* candidate) {
        return candidate->SupportsMouseEvents() && candidate->IsVisible() && candidate->IsAble()
            && candidate->PaneContains(InChild(state, *candidate).Where());
    });
    if (child != fChildren.end()) {
        (*child)->MouseInPane(InChild(state, **child));
        return;
    }
    // Comes first, so that on entering the view MouseEnter runs before the cursor, tip and move
    // hooks.
    SetMouseView(this, state);
    MouseInContent(state);
}

void CView::MouseInContent(const CMouseState& state)
{
    const bool isContextual = fState.Has(kTakesContextClicks) && state.Mods().Contextual();
    if (isContextual)
        SetContextualCursor(state);
    else
        SetCursor(state);
    SetHelpText(state);
    SetTip(state);
    if (isContextual)
        MouseMoveContextual(state);
    else
        MouseMove(state);
}

void CView::SetCursor(const CMouseState&)
{
    ArrowCursor()->Set();
}

void CView::SetContextualCursor(const CMouseState&)
{
    ContextualCursor()->Set();
}

void CView::CalcTipRect(const CTip&, CRectL& rect) const
{
    rect = fView;
}

void CView::SetTip(const CMouseState& state)
{
    // The search goes up the tree until a view has a matching tip, and each view on the way looks
    // by its own enabled state. If the topmost one has none either, the current tip is cleared, so
    // an old one doesn't linger.
    if (CTip* const tip = IsAble() ? FindTip(kTip_Enabled, kTip_Any) : FindTip(kTip_Disabled, 0))
        CTip::SetCurrentTip(tip);
    else if (CView* const parent = GetParent())
        parent->SetTip(InParentOf(state, *this));
    else
        CTip::ClearCurrentTip();
}

void CView::SetHelpText(const CMouseState& state)
{
    if (CTip* const text = FindTip(IsAble() ? kHelp_Enabled : kHelp_Disabled, kHelp_Any))
        CTip::SetCurrentHelpText(text);
    else if (CView* const parent = GetParent())
        parent->SetHelpText(InParentOf(state, *this));
    else
        CTip::ClearCurrentHelpText();
}

/// The frontmost child under a click, or null. `area` starts as the port's clip, and is reduced to the
/// visible part of that child, in its coordinates, or to that of the view's own content.
CPane* CView::FindClickedChild(const CMouseClick& click, CRegion& area) const
{
    for (CPane* child : fChildren) {
        if (!child->IsVisible())
            continue;
        const CPointL offset = child->LocalToEnclosureOffset();
        CRegion region = child->GetPaneRegion();
        region.Offset(offset.x, offset.y);
        if (child->SupportsMouseEvents() && child->PaneContains(click.Where() - offset)) {
            // The children in front have already been taken out of the area, so this leaves the
            // part of the child that they don't cover.
            area &= region;
            area.Offset(-offset.x, -offset.y);
            return child;
        }
        // A visible child hides what is behind it even if the click isn't for it, so its region is
        // removed in any case.
        area -= region;
    }
    return nullptr;
}

/// Passes a click to the child under it, or otherwise to the view's own content, with the port clipped to the
/// visible part.
template <typename Content>
void CView::RouteClick(
    const CMouseClick& click, void (CPane::*toChild)(const CMouseClick&), Content toContent)
{
    // Without children nothing can cover the content, and without a context there is no port to
    // clip.
    if (!HasChildren() || !fContext)
        return toContent();
    const CSaveGraphicsPort saved(*fContext);
    CPointL origin;
    CRegion area;
    fContext->GetOriginAndClip(origin, area);
    if (CPane* const child = FindClickedChild(click, area)) {
        // The origin shifts by the same offset as the click, which keeps the port and the click in
        // the child's coordinates.
        fContext->SetOriginAndClip(origin - child->LocalToEnclosureOffset(), area);
        return (child->*toChild)(InChild(click, *child));
    }
    fContext->SetClipRegion(area);
    toContent();
}

bool CView::ClickView(const CMouseClick& click)
{
    // Stays true when a child gets the click, because RouteClick passes no answer back from it.
    // Only this view's own content can turn the click down.
    bool isTaken = true;
    RouteClick(click, &CPane::ClickPane, [&] { isTaken = ClickContent(click); });
    return isTaken;
}

void CView::MouseUpView(const CMouseClick& click)
{
    RouteClick(click, &CPane::MouseUpPane, [&] { MouseUpContent(click); });
}

/// Takes the focus for a click. If the view doesn't take it, the one that has it must agree to the click.
bool CView::TakeFocusForClick()
{
    // If the view suppresses surrenders, the click goes ahead without asking the holder of the
    // focus.
    if (NoFocusOnClick() || !CanBullseye())
        return DoesSupressSurrenders() || ConfirmBullseyeSurrender(false);
    if (!IsBullseye())
        return BecomeBullseye(DoesSupressSurrenders());
    // The view has the focus already, but its window may not be the key window yet.
    platform::NSWindow* const window = OSWindowTarget();
    if (window && !window->isKeyWindow())
        window->makeKeyWindow();
    return true;
}

/// Clicking the first button with Control counts as clicking the one for context menus.
CObjID CView::ButtonOf(const CMouseClick& click) const
{
    const bool isContextual
        = fState.Has(kTakesContextClicks) && click.Button() == kID_PrimaryButton && click.Mods().Contextual();
    return isContextual ? kID_ContextButton : click.Button();
}

bool CView::ClickContent(const CMouseClick& click)
{
    // The view may have been removed while the focus changed.
    if (!TakeFocusForClick() || !fContext)
        return false;
    const CObjID button = ButtonOf(click);
    const CPointL distance = click.Where() - gClick.where;
    // Compared with the record before it is updated. A press 2 to the right and 2 down still
    // counts as a further click, but one 3 to the right starts again at 1.
    const bool isFurther = gClick.view == this && gClick.button == button
        && std::abs(distance.x) <= kClickSlop && std::abs(distance.y) <= kClickSlop
        && click.When() - gClick.time <= CSystemTime::DoubleClick();
    if (!isFurther) {
        gClick = { this, 1, button, click.When(), click.Where() };
    } else if (!fState.Has(kCountsClicksOnMouseUp)) {
        // When clicks are counted on release, a further press leaves the record alone, so its
        // distance is measured from the first press and MouseUpContent does the counting.
        ++gClick.count;
        gClick.time = click.When();
        gClick.where = click.Where();
    }
    const bool isMultiple = isFurther && !fState.Has(kCountsClicksOnMouseUp) && gClick.count > 1;
    const ButtonHooks* const hooks = HooksOf(button);
    const bool isDone = !hooks || (isMultiple && (this->*hooks->multiClick)(click, gClick.count));
    // The multi-click hook can decline, and the plain click hook then runs. The context is checked
    // again because the first hook may have removed the view.
    if (!isDone && fContext)
        (this->*hooks->click)(click);
    return true;
}

void CView::MouseUpContent(const CMouseClick& click)
{
    const bool countsHere = fState.Has(kCountsClicksOnMouseUp);
    const CObjID button = ButtonOf(click);
    const CSystemTime interval = CSystemTime::DoubleClick() + (countsHere ? kMouseUpDelay : CSystemTime());
    const bool belongs
        = gClick.view == this && gClick.button == button && click.When() - gClick.time <= interval;
    if (!belongs) {
        VoidMultiClick();
    } else if (countsHere && ++gClick.count > 2) {
        // The first release doesn't get here, so the second one is still timed from the first
        // press. Later ones are timed from the release before.
        gClick.time = click.When();
    }
    // The press sets the count to 1, the first release makes it 2 and the second 3, which is
    // passed on as 2 for a double click.
    const bool isMultiple = countsHere && gClick.count > 2;
    const ButtonHooks* const hooks = HooksOf(button);
    const bool isDone = !hooks || (isMultiple && (this->*hooks->multiClick)(click, gClick.count - 1));
    if (!isDone && fContext)
        (this->*hooks->mouseUp)(click);
}

void CView::SetFirstClick(const CMouseClick& click)
{
    gClick = { this, 1, ButtonOf(click), click.When(), click.Where() };
}

void CView::ResetMultiClick()
{
    // Dropping the record makes the next press a first click. In the other case the record stays,
    // and a press that follows in time and place counts as the second click.
    if (fState.Has(kCountsClicksOnMouseUp))
        VoidMultiClick();
    else
        gClick.count = 1;
}

bool CView::WaitMinDrag(const CMouseClick& click, const CPointL& distance)
{
    return CMouseWait(this).Wait(click, distance);
}

bool CView::ReceiveMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta)
{
    return SupportsMouseEvents() && HandleMouseWheel(state, axis, delta);
}

bool CView::ReceiveMouseScroll(const CMouseState& state, const CPointL& delta)
{
    return SupportsMouseEvents() && HandleMouseScroll(state, delta);
}

CView* CView::FirstTabStop()
{
    if (!CanTarget())
        return nullptr;
    // The view comes before its children, and LastTabStop puts it after them, so going backward
    // visits the stops in the reverse order.
    return CanTabStop() ? this : FirstTabStopFrom(0);
}

CView* CView::LastTabStop()
{
    if (!CanTarget())
        return nullptr;
    if (CView* const last = LastTabStopBefore(ChildCount()))
        return last;
    return CanTabStop() ? this : nullptr;
}

CView* CView::FirstTabStopFrom(uint32_t index) const
{
    for (; index < fChildren.size(); ++index) {
        if (CView* const stop = fChildren[index]->FirstTabStop())
            return stop;
    }
    return nullptr;
}

CView* CView::LastTabStopBefore(uint32_t index) const
{
    // The index itself is excluded, so passing the child count searches all children and passing 0
    // finds nothing.
    while (index > 0) {
        if (CView* const stop = fChildren[--index]->LastTabStop())
            return stop;
    }
    return nullptr;
}

CView* CView::NextTabStop(const CPane* from, ETabDirection direction)
{
    if (!CanTarget())
        return nullptr;
    const uint32_t index = GetChildIndex(from);
    if (direction == ETabDirection::Forward) {
        // Wraps around at the end. If the view and its children A and B are all stops, B is
        // followed by the view itself.
        CView* const next = FirstTabStopFrom(from ? index + 1 : 0);
        return next ? next : FirstTabStop();
    }
    if (!from)
        return LastTabStop();
    CView* const next = index < ChildCount() ? LastTabStopBefore(index) : nullptr;
    if (next)
        return next;
    // The view precedes its own children, so it is the next stop back from the first of them. If
    // it can't be a stop, the search wraps to the last one.
    return CanTabStop() ? this : LastTabStop();
}

bool CView::PassFocusIn(ETabDirection)
{
    return BecomeBullseyeWithSelect();
}

bool CView::PassFocusOut(ETabDirection direction)
{
    CView* const next = NextTabStop(nullptr, direction);
    return next && next->BecomeBullseyeWithSelect();
}

bool CView::HandleKeyboard(const CKeyboardMessage& message)
{
    const CKeyboardMod& keys = message.Mods();
    const bool isNavigation = IsVisible() && IsActive() && IsAble() && message.MatchesChar(kTab)
        && !NoTabNavigate() && !keys.Command() && !keys.Option() && !keys.Control();
    if (!isNavigation)
        return CMessenger::HandleKeyboard(message);
    const ETabDirection direction = keys.Shift() ? ETabDirection::Backward : ETabDirection::Forward;
    CView* const next = NextTabStop(nullptr, direction);
    // The surrender is requested only once there is a stop to go to, and a refusal leaves both the
    // scroll position and the focus as they were.
    if (next && ConfirmSurrender(false)) {
        next->ScrollToRevealIfNecessary();
        next->PassFocusIn(direction);
    }
    // The tab counts as handled even if the focus didn't move, so it isn't passed on as ordinary
    // input.
    return true;
}

} // namespace Teskar
