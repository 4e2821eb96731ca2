/*
 * Keeps a column of docks numbered, sized and placed. InsertDock and RemoveChild maintain the list
 * and give the docks their positions as indices; neither calls the layout itself. ArrangeDocks
 * lays the column out: if the enclosure snaps, the docks keep their heights, otherwise SnapDocks
 * divides the enclosure's height by the proportions recorded just before. Both ways go through
 * PlaceDocks, which frees the docks' bindings, so the default bindings have to be set afterwards.
 */
#include "controls/tabs/CTabStack.h"

#include "app/DisposeLater.h"
#include "controls/tabs/CTabEnclosure.h"
#include "controls/tabs/CTabHub.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "foundation/CTemporaryValue.h"
#include "foundation/Numbers.h"

#include <algorithm>
#include <cstdlib>

namespace Teskar {

namespace {

/// The height of a dock's panel, and its limits
struct CBody {
    // Has to stay within the two limits, because ShareSpace takes its distance from them as the
    // room that is left.
    int32_t height;
    int32_t minimum;
    int32_t maximum;
};

/// Distributes extra height as evenly as the limits allow. If `space` is negative, the panels shrink.
void ShareSpace(std::vector<CBody>& bodies, int32_t space)
{
    const int32_t sign = space < 0 ? -1 : 1;
    const auto open = [=](const CBody& body) {
        return sign > 0 ? body.maximum - body.height : body.height - body.minimum;
    };
    // Each round offers the open panels an equal share, and what the limited ones can't take goes
    // into the next round. With 10 to distribute and room for 2, 10 and 10, the first round gives
    // 2, 3 and 3, and the second gives 1 to each of the last two. The share is at least 1, so a
    // remainder smaller than the count is still used up.
    for (int32_t left = std::abs(space); left > 0;) {
        const auto count = int32_t(std::count_if(bodies.begin(), bodies.end(), open));
        if (count == 0)
            return;
        const int32_t share = std::max(1, left / count);
        for (CBody& body : bodies) {
            const int32_t part = std::min({ open(body), share, left });
            body.height += sign * part;
            left -= part;
        }
    }
}

} // namespace

// The enclosure must already have its stack parent and its hub, as both are dereferenced here.
CTabStack::CTabStack(CTabEnclosure& enclosure, const CRectL& frame, CFlags<uint32_t> options, uint32_t index)
    : CPane(*enclosure.GetStackParent(), frame, options,
        enclosure.DoesSnap() ? kBind_Sizeable : kBind_XSizeable | kBind_Top,
        CObjID(kID_TabStack.Value() + index))
    , fEnclosure(enclosure)
    , fHub(*enclosure.GetHub())
    , fIndex(index)
{
}

CTabStack::~CTabStack()
{
    // With an empty list, RemoveChild finds no dock to renumber if it is called during the
    // destruction.
    fDocks.clear();
    DestructPane();
}

// Docks

CTabDock* CTabStack::MakeDock(uint32_t index)
{
    const CRectL& view = GetView();
    return new CTabDock(*this,
        { view.left, view.top, view.right, view.top + CTabDock::kHeaderHeight + CTabDock::kBarHeight },
        kView_Target, index);
}

CTabDock* CTabStack::InsertDock(uint32_t index)
{
    const uint32_t at = std::min(index, DockCount());
    // Reserving first means that the insertion below can't fail for lack of memory once the dock
    // exists.
    fDocks.reserve(fDocks.size() + 1);
    CTabDock* const dock = MakeDock(at);
    fDocks.insert(fDocks.begin() + at, dock);
    for (uint32_t each = at + 1; each < DockCount(); ++each)
        fDocks[each]->SetDockIndex(each);
    if (IsInitialized() && !dock->IsInitialized())
        dock->InitializeHierarchy();
    CTabPane* selected = nullptr;
    // The hub's panels for this position are numbered without gaps, and null ends them. If several
    // claim to be selected, the first one wins; if none does, null is passed on.
    for (uint32_t index = 0; CTabPanel* const panel = fHub.GetPanel(fIndex, at, index); ++index) {
        CTabPane* const tab = dock->AppendTab(*panel);
        if (!selected && panel->IsSelected())
            selected = tab;
    }
    dock->SetSelectedTab(selected);
    return dock;
}

void CTabStack::RemoveDock(uint32_t index)
{
    // The dock stays in the list, and counts in DockCount, until RemoveChild takes it out.
    DisposeLater(fDocks[index]);
}

void CTabStack::RemoveChild(CPane* pane)
{
    CPane::RemoveChild(pane);
    // Children that aren't docks are not found and need no renumbering.
    const auto found = std::find(fDocks.begin(), fDocks.end(), pane);
    if (found == fDocks.end())
        return;
    const auto index = uint32_t(found - fDocks.begin());
    fDocks.erase(found);
    for (uint32_t each = index; each < DockCount(); ++each)
        fDocks[each]->SetDockIndex(each);
}

// Sizes

CTabSizes CTabStack::GetSizeInfo() const
{
    // Also serves as the upper bound for the width.
    const int32_t most = GetMaxSize().y;
    CPointL size;
    CPointL minimum;
    // A double, since the sum of several large maximum heights could overflow an int32_t.
    double highest = 0;
    int32_t widest = most;
    bool isSizeable = false;
    for (const CTabDock* dock : fDocks) {
        const CTabSizes sizes = dock->GetSizeInfo();
        const bool isFlexible = dock->GetBinding().Has(kBind_YSizeable);
        size = { std::max(size.x, sizes.size.x), size.y + sizes.size.y };
        // A dock whose height is fixed by its binding contributes its present height to the
        // minimum and the maximum.
        minimum = { std::max(minimum.x, sizes.minimum.x),
            minimum.y + (isFlexible ? sizes.minimum.y : sizes.size.y) };
        highest += isFlexible ? sizes.maximum.y : sizes.size.y;
        widest = std::min(widest, sizes.maximum.x);
        isSizeable = isSizeable || sizes.isSizeable;
    }
    const auto withoutBar = [](int32_t height) {
        return height < CTabDock::kBarHeight ? height : height - CTabDock::kBarHeight;
    };
    minimum.y = withoutBar(minimum.y);
    const int32_t height = highest > most ? most : withoutBar(int32_t(highest));
    // A height of 0, as for an empty stack, means no limit here. Neither maximum may be below its
    // minimum, since std::clamp requires that order.
    const CPointL maximum(std::max(widest, minimum.x), std::max(height == 0 ? most : height, minimum.y));
    size = { std::clamp(size.x, minimum.x, maximum.x), std::clamp(withoutBar(size.y), minimum.y, maximum.y) };
    if (size.x == 0)
        size.x = CTabDock::kDefaultWidth;
    return { size, minimum, maximum, isSizeable };
}

bool CTabStack::HasSizeableDock(uint32_t from, uint32_t to) const
{
    // The range excludes `to`. Both ends are limited to the dock count, so asking for docks below
    // the last bar gives an empty range.
    return std::any_of(fDocks.begin() + std::min(from, DockCount()),
        fDocks.begin() + std::min(to, DockCount()), [this](const CTabDock* dock) {
            return dock->CanGrow() && (fEnclosure.DoesSnap() || !dock->IsOnlyExpandedDock());
        });
}

bool CTabStack::SizeableAboveBar(uint32_t index) const
{
    // A dock lies above its own bar, so it is included here and left out in SizeableBelowBar.
    return HasSizeableDock(0, index + 1);
}

bool CTabStack::SizeableBelowBar(uint32_t index) const
{
    return HasSizeableDock(index + 1, DockCount());
}

void CTabStack::SetFreeBindings()
{
    for (CTabDock* dock : fDocks)
        dock->SetBinding(kBind_FixedTopLeft);
}

void CTabStack::SetSizeBindings(uint32_t index)
{
    if (DockCount() == 1 && fDocks.front()->TabCount() == 0)
        index = 0;
    // With three docks and an index of 1, the first stays at the top, the second stretches, and
    // the third follows the bottom edge. An index equal to the dock count keeps all of them at the
    // top.
    for (uint32_t each = 0; each < DockCount(); ++each) {
        fDocks[each]->SetBinding(each < index ? kBind_XSizeable | kBind_Top
                : each > index                ? kBind_XSizeable | kBind_Bottom
                                              : kBind_Sizeable);
    }
}

void CTabStack::SetDefaultBindings()
{
    const auto last
        = std::find_if(fDocks.rbegin(), fDocks.rend(), [](CTabDock* dock) { return dock->CanGrow(); });
    SetSizeBindings(last == fDocks.rend() ? DockCount() : (*last)->GetDockIndex());
}

// Layout

void CTabStack::Rearrange()
{
    // The docks must be arranged first, because the enclosure adapts to the result.
    ArrangeDocks();
    fEnclosure.SnapToStack();
}

int32_t CTabStack::PlaceDocks(int32_t width, const std::vector<int32_t>& heights)
{
    // Callers resize the stack after this returns, and the fixed bindings keep that from resizing
    // the docks again. There must be one height for each dock.
    SetFreeBindings();
    const CPointL at = GetView().TopLeft();
    int32_t y = at.y;
    for (uint32_t index = 0; index < DockCount(); ++index) {
        fDocks[index]->SetEnclosureView({ at.x, y, at.x + width, y + heights[index] });
        y += heights[index];
    }
    // The docks overlap until all of them are in place, and panes don't invalidate what they share.
    InvalidateView();
    return y - at.y - CTabDock::kBarHeight;
}

void CTabStack::ArrangeDocks()
{
    if (fDocks.empty()) {
        SetViewSize(0, 0);
        return;
    }
    if (fEnclosure.DoesSnap()) {
        const int32_t width = GetCommonWidth();
        // Panels don't record the sizes that they pass through during this arrangement. The former
        // setting returns at the end of the block.
        const CTemporaryValue recording(fRecordsPanelResizes, false);
        std::vector<int32_t> heights;
        for (const CTabDock* dock : fDocks)
            heights.push_back(dock->GetView().Height());
        SetViewSize(width, PlaceDocks(width, heights));
    } else {
        RecordDockProportions();
        SnapDocks();
    }
    SetDefaultBindings();
}

void CTabStack::RecordDockProportions()
{
    const auto body
        = [](const CTabDock* dock) { return dock->IsCollapsed() ? 0 : std::max(1, dock->GetPanelSize().y); };
    double sum = 0;
    for (const CTabDock* dock : fDocks)
        sum += body(dock);
    for (CTabDock* dock : fDocks)
        dock->SetProportion(sum > 0 ? body(dock) / sum : 0);
}

void CTabStack::SnapDocks()
{
    if (fDocks.empty()) {
        SetViewSize(0, 0);
        return;
    }
    const CPointL enclosure = fEnclosure.EnclosureSize();
    const CTabSizes sizes = GetSizeInfo();
    const int32_t width = std::max({ 0, sizes.minimum.x, std::min(sizes.maximum.x, enclosure.x) });

    constexpr int32_t kExtra = CTabDock::kHeaderHeight + CTabDock::kBarHeight;
    // What remains for the panels without headers and bars. One bar is added because the last one
    // lies outside the stack.
    const int32_t space = enclosure.y + CTabDock::kBarHeight - int32_t(DockCount()) * kExtra;
    std::vector<CBody> bodies;
    int32_t least = 0;
    for (const CTabDock* dock : fDocks) {
        const CTabSizes limits = dock->GetSizeInfo();
        const int32_t minimum = limits.minimum.y - kExtra;
        bodies.push_back({ minimum, minimum, std::max(minimum, limits.maximum.y - kExtra) });
        least += minimum;
    }
    // A dock that is being expanded keeps its height, and the others share the rest.
    const auto expanding
        = std::find_if(fDocks.begin(), fDocks.end(), [](CTabDock* dock) { return dock->IsExpanding(); });
    if (expanding != fDocks.end()) {
        const int32_t height = std::max(1, (*expanding)->GetPanelSize().y);
        const double former = (*expanding)->GetProportion();
        // The conditions keep both the new proportion and the divisor valid. If docks with 0.5 and
        // 0.5 make room for one that had 0 and needs 100 of 400, it gets 0.25 and they get 0.375
        // each.
        if (height < space && former < 1) {
            const double proportion = double(height) / space;
            for (CTabDock* dock : fDocks)
                dock->SetProportion(dock->GetProportion() * (1 - proportion) / (1 - former));
            (*expanding)->SetProportion(proportion);
        }
    }
    // Otherwise the panels keep their minimum heights, even if the docks then exceed the
    // enclosure.
    if (space > least) {
        int32_t left = space;
        for (uint32_t index = 0; index < DockCount(); ++index) {
            CBody& body = bodies[index];
            const auto share = Saturate<int32_t>(RoundF(fDocks[index]->GetProportion() * space));
            body.height = std::clamp(share, body.minimum, body.maximum);
            left -= body.height;
        }
        // Limits and rounding can leave a remainder of either sign. If 300 is split in halves but
        // the first panel needs 200, the heights are 200 and 150, and the second has to give back
        // 50.
        ShareSpace(bodies, left);
    }
    std::vector<int32_t> heights;
    for (const CBody& body : bodies)
        heights.push_back(kExtra + body.height);
    SetViewSize(width, PlaceDocks(width, heights));
    for (CTabDock* dock : fDocks) {
        if (CTabPane* const tab = dock->SelectedTab())
            tab->RecordPanelSize();
    }
}

} // namespace Teskar
