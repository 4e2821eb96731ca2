/*
 * Turns a mouse drag into a live selection of sheet cells. The start of the drag fixes the
 * selection that the band adds to. Each move recalculates the band and rebuilds the selection from
 * that base, and the end removes the band and reports the outcome. The band is kept in normal
 * coordinates and converted to local ones for finding cells and painting.
 */
#include "controls/sheets/CCellBandSelector.h"

#include "app/CValueMessage.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

/// The band is cropped this far outside the painted area, so that the cropped edges aren't visible.
constexpr int32_t kBandReach = 32;

} // namespace

CRectL CCellBandSelector::LocalBand() const
{
    CRectL band = fBand;
    fSheet.NormalToLocal(band);
    return fBand.IsEmpty() ? CRectL() : band;
}

void CCellBandSelector::SelectArea(const CRectL& band, CCellSheet::CSelection& selection) const
{
    CRectL local = band;
    fSheet.NormalToLocal(local);
    const std::optional<CRectL> range = fSheet.DrawRectToCellRange(local);
    if (!range)
        return;
    for (int32_t row = range->top; row <= range->bottom; ++row) {
        for (int32_t column = range->left; column <= range->right; ++column) {
            const auto index = size_t(fSheet.CellToIndex({ column, row }));
            // There may be more cells now than when the drag started.
            if (index < selection.size())
                selection[index] = true;
        }
    }
}

void CCellBandSelector::SelectBand()
{
    // Starting from the base each time deselects the cells that the band has left, unless the base
    // contains them.
    fCurrent = fBase;
    SelectArea(fBand, fCurrent);
    fSheet.SetSelection(fCurrent, kValue_Tracking, ERepaint::Now);
}

bool CCellBandSelector::TrackBegin()
{
    fInitial = fSheet.GetSelection();
    const CKeyboardMod& held = OriginalClick().Mods();
    fBase = held.Shift() || held.Command() ? fInitial : CCellSheet::CSelection(fInitial.size());
    const CPointL& at = OriginalClick().Where();
    // The extra pixel is needed because an empty rectangle selects nothing. In the same way,
    // dragging from x = 10 back to 4 gives a band from 4 to 11.
    fBand = { at.x, at.y, at.x + 1, at.y + 1 };
    fSheet.LocalToNormal(fBand);
    fSheet.SelectionChanged(kValue_TrackBegin);
    SelectBand();
    return true;
}

bool CCellBandSelector::TrackChange(bool, bool)
{
    const CPointL& from = OriginalClick().Where();
    const CPointL& to = CurrentState().Where();
    const CRectL old = LocalBand();
    fBand = { std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x) + 1,
        std::max(from.y, to.y) + 1 };
    fSheet.LocalToNormal(fBand);
    // The old band is part of the repainted area, so that its edges disappear.
    if (LocalBand() != old) {
        CRectL changed;
        CRectL::_Union(old, LocalBand(), changed);
        RepaintView(changed);
    }
    SelectBand();
    return true;
}

void CCellBandSelector::TrackEnd(bool)
{
    const CRectL drawn = LocalBand();
    // Cleared before the repaint, so that no band is drawn again.
    fBand = {};
    RepaintView(drawn);
    fSheet.SelectionChanged(kValue_TrackEnd);
    // A drag that ends with the selection it started from isn't reported as a change.
    if (fCurrent != fInitial)
        fSheet.SelectionChanged(kValue_Changed);
}

void CCellBandSelector::DrawView(const CViewState& state)
{
    CTracker::DrawView(state);
    DrawBand(state, LocalBand());
}

void CCellBandSelector::DrawBand(const CViewState& state, const CRectL& band)
{
    // With draw bounds from 0 to 100, a band from -500 to 500 is cut to -32 to 132.
    CRectL around = state.GetDrawBounds();
    around.Inset(-kBandReach);
    CRectL shown;
    if (CRectL::_Intersect(band, around, shown))
        RenderBand(shown, state.GetDrawArea());
}

void CCellBandSelector::RenderBand(const CRectL& band, const CRegion& region)
{
    fSheet.RenderBandSelection(band, region);
}

} // namespace Teskar
