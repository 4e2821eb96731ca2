/*
 * Implements the part of a view that manages its children, states, focus eligibility and tips.
 * Visibility and ability each combine a bit of the view's own (`kShown`, `kEnabled`) with one
 * handed down by its parent (`kSeen`, `kCapable`). A change to the view's own bit runs its hooks
 * and then passes the combined result down through `SetSeen` or `SetCapable`, which repeat this at
 * each level. `UpdateTargeting` has to follow such changes, since focus eligibility depends on
 * both. For disposal, references to the whole subtree are dropped before anything is deleted.
 */
#include "views/CView.h"

#include "app/CProcess.h"
#include "foundation/CFirstFailure.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "views/CLayoutScope.h"
#include "views/CPane.h"
#include "views/tracking/CTracker.h"
#include "views/windows/CWindow.h"

#include <algorithm>

namespace Teskar {

namespace {

/// An option, and the state bits that it sets.
struct Option {
    uint32_t option;
    uint32_t state;
};

} // namespace

// No options at all give a view that is shown and enabled. `kSeen` and `kCapable` stay clear, so
// it doesn't count as visible or able until they are set.
CFlags<uint32_t> CView::StateFor(CFlags<uint32_t> options)
{
    // The focus rows include the weaker abilities, as `SetTargeting` does: `kView_TabStop` alone
    // sets 0x80, 0x100 and 0x200, together 0x380.
    constexpr Option kOptions[] = {
        { kView_Target, kMayTarget },
        { kView_Bullseye, kMayTarget | kMayBullseye },
        { kView_TabStop, kMayTarget | kMayBullseye | kMayTabStop },
        { kView_TargetRing, kShowsTargetRing },
        { kView_ContextClick, kTakesContextClicks },
        { kView_InvalidOnActivate, kRepaintsOnActivate },
        { kView_DrawBuffer, kDrawsBuffered },
        { kView_DrawParts, kDrawsParts },
        { kView_ChunkyScroll, kScrollsInStrips },
        { kView_EntireScroll, kScrollsByPainting },
        { kView_BigCoordinates, kHasBigCoordinates },
        { kView_IgnoreMouseEvents, kIgnoresMouse },
        { kView_MultiOnMouseUp, kCountsClicksOnMouseUp },
        { kView_NoFocusOnClick, kKeepsFocusOnClick },
        { kView_NoTabNavigate, kIgnoresTab },
        { kView_SupressSurrenders, kForcesFocus },
    };
    CFlags<uint32_t> state;
    state.Set(kShown, !options.Has(kView_Invisible));
    state.Set(kEnabled, !options.Has(kView_Disabled));
    for (const Option& option : kOptions) {
        if (options.Has(option.option))
            state.Set(option.state);
    }
    return state;
}

// A frame at (10, 20) that is 100 wide and 50 high gives the location (10, 20) and a view
// rectangle of the same size at (0, 0), before `CalcBounds` adapts the rectangles. `fBounds`
// copies `fLimit`, so it must stay declared after it.
CView::CView(CMessenger* supervisor, CContext* context, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : fContext(context)
    , fPort(context)
    , fLocation(frame.TopLeft())
    , fView(0, 0, frame.Width(), frame.Height())
    , fLimit(0, 0, contentWidth, contentHeight)
    , fBounds(fLimit)
    , fState(StateFor(options))
    , fBinding(binding)
{
    SetSupervisor(supervisor);
    CMessenger::ID(id);
    CView::CalcBounds();
}

CView::~CView()
{
    VoidView(this);
    DeleteAllTips();
    // The list holds plain pointers, so the children wouldn't be deleted with it.
    DeleteAllChildren();
}

void CView::InitializeHierarchy()
{
    ForEachChildFromLast([](CPane* child) { child->InitializeHierarchy(); });
    // Tested after the children, so that a repeated call still reaches children added since the
    // last one.
    if (IsInitialized())
        return;
    InitializeView();
    // Set last: if `InitializeView` throws, the view can be initialised again.
    fState.Set(kInitialized);
}

CExecutable* CView::GetExecutable() const
{
    return dynamic_cast<CExecutable*>(fContext);
}

CWindow* CView::GetWindow() const
{
    return dynamic_cast<CWindow*>(fContext);
}

void CView::PrepareDisposal()
{
    CTracker::CancelIn(*this);
    ForgetSubtree();
    Withdraw();
}

/// Removes all references to the view and its descendants.
void CView::ForgetSubtree()
{
    VoidView(this);
    if (CProcess* const process = CProcess::Get())
        process->VoidMessenger(this);
    for (CPane* child : fChildren)
        child->ForgetSubtree();
}

const CMessenger* CView::DisposalHolder() const
{
    return GetWindow();
}

// `HasChild` relies on the result for a missing pane: with three children it is 3, which is not
// below the size.
uint32_t CView::GetChildIndex(const CPane* pane) const
{
    return uint32_t(std::find(fChildren.begin(), fChildren.end(), pane) - fChildren.begin());
}

CMessenger* CView::SubLocate(CObjID id)
{
    for (CPane* child : fChildren) {
        if (CMessenger* const found = child->Locate(id))
            return found;
    }
    return nullptr;
}

CView* CView::FindParentView(CObjID id, ESearch search) const
{
    CView* const parent = GetParent();
    if (!parent || parent->ID() == id)
        return parent;
    // `ESearch::Descendants` here means going on upwards through all ancestors; otherwise just the
    // direct parent is tested.
    return search == ESearch::Descendants ? parent->FindParentView(id, search) : nullptr;
}

// Each level checks its own children first, but then finishes one child's subtree before the next.
// With a match three levels down in the first child and another two levels down in the second, the
// first child's is returned.
CPane* CView::FindChildPane(CObjID id, ESearch search) const
{
    for (CPane* child : fChildren) {
        if (child->ID() == id)
            return child;
    }
    if (search == ESearch::Children)
        return nullptr;
    for (CPane* child : fChildren) {
        if (CPane* const found = child->FindChildPane(id, search))
            return found;
    }
    return nullptr;
}

void CView::InsertChild(uint32_t index, CPane* pane)
{
    if (!pane)
        return;
    const CLayoutScope layout(fContext);
    if (CView* const former = pane->GetParent())
        former->RemoveChild(pane);
    // The index is limited after the removal above. Appending a pane that is already one of three
    // children passes index 3, but two are left, so it goes in at 2, the end.
    fChildren.insert(fChildren.begin() + std::min(index, ChildCount()), pane);
    pane->SetParent(this);
}

void CView::RemoveChild(CPane* pane)
{
    if (!pane)
        return;
    const CLayoutScope layout(fContext);
    CFirstFailure failure;
    failure.Try([=] { pane->SetCanTarget(false); });
    failure.Try([=] { pane->SetCanBullseye(false); });
    // The area has to be marked while the pane still has its parent, so this comes before
    // `VoidParent`.
    if (pane->IsVisible())
        failure.Try([=] { pane->InvalidateAll(); });
    failure.Try([=, this] { pane->VoidParent(this); });
    // The pane leaves the list before a failure of the steps above is passed on, so no
    // half-detached pane stays behind.
    std::erase(fChildren, pane);
    failure.PassOn();
}

// The panes are detached but not deleted. The visit runs over a copy, so `RemoveChild` may change
// the list.
void CView::RemoveAllChildren()
{
    ForEachChildFromLast([this](CPane* child) { RemoveChild(child); });
}

// Relies on the destructor of a pane taking it out of `fChildren`; a pointer left behind would be
// deleted again.
void CView::DeleteAllChildren()
{
    if (fChildren.empty())
        return;
    const CLayoutScope layout(fContext);
    // Each removes itself from the list.
    while (!fChildren.empty())
        delete fChildren.back();
}

void CView::SetVacant()
{
    if (CMessenger* const target = Target())
        VoidTarget(target);
    if (CMessenger* const supervisor = Supervisor())
        supervisor->VoidTarget(this);
    // Clears `kInitialized` too, so `InitializeHierarchy` would call `InitializeView` again.
    // Children and tips are kept.
    fState = 0;
    fLocation = {};
    fView = fLimit = fBounds = {};
}

void CView::FixupSystemControls()
{
    ForEachChild([](CPane* child) { child->FixupSystemControls(); });
}

// Scrolling by painting wins if the options have set both bits.
EScrollMethod CView::GetScrollMethod() const
{
    if (fState.Has(kScrollsByPainting))
        return EScrollMethod::Entire;
    return fState.Has(kScrollsInStrips) ? EScrollMethod::Chunky : EScrollMethod::Standard;
}

// Leaves at most one of the two bits set; the standard method clears both.
void CView::SetScrollMethod(EScrollMethod method)
{
    fState.Set(kScrollsByPainting, method == EScrollMethod::Entire);
    fState.Set(kScrollsInStrips, method == EScrollMethod::Chunky);
}

void CView::Show()
{
    if (IsShown())
        return;
    const CLayoutScope layout(fContext);
    fState.Set(kShown);
    // Under a hidden parent, just the view's own bit changes. `SetSeen` does the rest once the
    // parent appears.
    if (!IsSeen())
        return;
    UpdateTargeting();
    DoShow();
    InvalidateAll();
    ForEachChild([](CPane* child) { child->SetSeen(true); });
}

void CView::Hide()
{
    if (!IsShown())
        return;
    const CLayoutScope layout(fContext);
    if (IsSeen()) {
        // Goes in the reverse order of `Show`: the children are hidden before their parent's
        // `DoHide`.
        ForEachChild([](CPane* child) { child->SetSeen(false); });
        VoidMouseView(this);
        // Its area can only be marked while it still counts as visible.
        InvalidateAll();
        DoHide();
    }
    fState.Clear(kShown);
    // Comes after `kShown` is cleared, as the view would otherwise still count as visible and keep
    // its eligibility.
    UpdateTargeting();
}

// Acts on changes of the combined visibility, not of `seen` itself, so the hooks don't run for a
// view that is hidden anyway. No area is marked here; `Show` and `Hide` mark that of the view they
// are called for.
void CView::SetSeen(bool seen)
{
    const bool wasVisible = IsVisible();
    fState.Set(kSeen, seen);
    const bool isVisible = IsVisible();
    if (isVisible && !wasVisible) {
        UpdateTargeting();
        DoShow();
    }
    // Passes on the combined value: a hidden view tells its children false even if its parent is
    // seen.
    ForEachChild([=](CPane* child) { child->SetSeen(isVisible); });
    if (wasVisible && !isVisible) {
        VoidMouseView(this);
        DoHide();
        UpdateTargeting();
    }
}

void CView::Enable()
{
    if (IsEnabled())
        return;
    fState.Set(kEnabled);
    // A disabled parent still blocks the view, so the new bit takes effect later, in `SetCapable`.
    if (!IsCapable())
        return;
    UpdateTargeting();
    DoEnable();
    if (IsVisible())
        InvalidateAll();
    ForEachChild([](CPane* child) { child->SetCapable(true); });
}

void CView::Disable()
{
    if (!IsEnabled())
        return;
    fState.Clear(kEnabled);
    if (!IsCapable())
        return;
    // The children lose their ability first, so `DoDisable` finds them already disabled.
    ForEachChild([](CPane* child) { child->SetCapable(false); });
    if (IsVisible())
        InvalidateAll();
    DoDisable();
    UpdateTargeting();
}

// Follows the pattern of `SetSeen`: parents are enabled before their children and disabled after
// them.
void CView::SetCapable(bool capable)
{
    const bool wasAble = IsAble();
    fState.Set(kCapable, capable);
    const bool isAble = IsAble();
    if (isAble && !wasAble) {
        UpdateTargeting();
        DoEnable();
    }
    ForEachChild([=](CPane* child) { child->SetCapable(isAble); });
    if (wasAble && !isAble) {
        DoDisable();
        UpdateTargeting();
    }
}

void CView::Activate()
{
    // Also ends the descent, so the children of a view that is already active aren't visited.
    if (IsActive())
        return;
    fState.Set(kActive);
    if (fState.Has(kRepaintsOnActivate) && IsVisible())
        InvalidateAll();
    DoActivate();
    if (IsBullseye())
        ActivateBullseye();
    ForEachChild([](CPane* child) { child->Activate(); });
}

void CView::Deactivate()
{
    if (!IsActive())
        return;
    fState.Clear(kActive);
    if (fState.Has(kRepaintsOnActivate) && IsVisible())
        InvalidateAll();
    // The children are deactivated before the view's own hook, the reverse of `Activate`.
    ForEachChild([](CPane* child) { child->Deactivate(); });
    VoidMouseView(this);
    DoDeactivate();
}

void CView::SetMaximized()
{
    if (IsMaximized())
        return;
    fState.Set(kMaximized);
    // The two bits exclude each other; a view with neither is normalised.
    fState.Clear(kMinimized);
    DoMaximize();
    ForEachChild([](CPane* child) { child->SetMaximized(); });
}

void CView::SetMinimized()
{
    if (IsMinimized())
        return;
    fState.Set(kMinimized);
    fState.Clear(kMaximized);
    ForEachChild([](CPane* child) { child->SetMinimized(); });
    DoMinimize();
}

void CView::SetNormalized()
{
    if (IsNormalized())
        return;
    fState.Clear(kMinimized | kMaximized);
    DoNormalize();
    ForEachChild([](CPane* child) { child->SetNormalized(); });
}

void CView::SetTargeting(bool target, bool bullseye, bool tabStop)
{
    fState.Set(kMayTabStop, tabStop);
    fState.Set(kMayBullseye, bullseye || tabStop);
    fState.Set(kMayTarget, target || bullseye || tabStop);
    UpdateTargeting();
}

// Turns what the view is meant to accept (`kMayTarget`, `kMayBullseye`) into what it can accept
// now. The result is stored rather than worked out on demand, so this must be called after each
// change it depends on.
void CView::UpdateTargeting()
{
    const bool isReady = IsVisible() && IsAble();
    SetCanTarget(isReady && IsTargetView());
    SetCanBullseye(isReady && IsBullseyeView());
}

// An exact match wins wherever it is: if a `kTip_Any` tip precedes a `kTip_Enabled` one, asking
// for `kTip_Enabled` with `kTip_Any` as the alternative still returns the latter.
CTip* CView::FindTip(uint32_t kind, uint32_t otherKind) const
{
    CTip* other = nullptr;
    for (const auto& tip : fTips) {
        if (tip->Kind() == kind)
            return tip.get();
        if (tip->Kind() == otherKind)
            other = tip.get();
    }
    return other;
}

void CView::AddTip(const CString& text, uint32_t kind)
{
    PrependTip(std::make_unique<CTip>(*this, text, kind));
}

void CView::AddTipRect(const CString& text, const CRectL& hot, uint32_t kind)
{
    PrependTip(std::make_unique<CTip>(*this, text, hot, kind));
}

void CView::AddTipPlaced(const CString& text, ETipPlacement placement, uint32_t kind)
{
    // The empty rectangle makes the tip ask `CalcTipRect` when it is shown.
    PrependTip(std::make_unique<CTip>(*this, text, CRectL(), placement, kind));
}

// At the front, the tip takes precedence over older ones of the same kind in `FindTip`.
void CView::PrependTip(std::unique_ptr<CTip> tip)
{
    if (tip)
        fTips.insert(fTips.begin(), std::move(tip));
}

void CView::DeleteAllTips()
{
    // The list is emptied first, so that no tip can be found while it is being deleted.
    const auto tips = std::move(fTips);
    // The tips themselves live until `tips` goes out of scope; their destructors then withdraw any
    // that is current.
    fTips.clear();
}

void CView::GetInterior(CRectL& interior, uint32_t) const
{
    interior = fBounds;
}

CRectL CView::Interior(uint32_t part) const
{
    // An override of `GetInterior` that leaves its argument alone thus yields the limit rectangle,
    // whereas the default replaces it with the bounds.
    CRectL interior = fLimit;
    GetInterior(interior, part);
    return interior;
}

CBrush CView::GetEraser(CPointL* origin) const
{
    // Callers that don't need the origin can pass null.
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_White();
}

// The font functions don't call each other, so overriding one leaves the others unchanged.
CFont CView::LabelFont() const
{
    return CDrawTools::Get()->Font_UI();
}

CFont CView::BoldLabelFont() const
{
    return CDrawTools::Get()->Font_UIBold();
}

CFont CView::ControlFont() const
{
    return CDrawTools::Get()->Font_UI();
}

CFont CView::PushButtonFont() const
{
    return CDrawTools::Get()->Font_UI();
}

} // namespace Teskar
