/*
 * Lays out one cell for each photograph and carries the state of their boxes over to the merge.
 * BuildCells makes the cells from the pixmaps and exposures set beforehand. UpdateCheckStates
 * later reads the boxes, marks the plugin's pieces, limits which boxes can be cleared, merges
 * again if needed and reports to the sheet's listeners.
 */
#include "plugin/PThumbnails.h"

#include "app/CValueMessage.h"
#include "layout/CViewBuilder.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/PDialog.h"
#include "plugin/PThumbCell.h"

#include <algorithm>

namespace Project {

using Teskar::ERepaint;

namespace {

const Teskar::CPaneBuilder<PThumbnails> gThumbnailsBuilder("PThumbnails");

constexpr int32_t kSourcesChanged = 1;
constexpr int32_t kMinimumWidth = 66;
/// The minimum number of photographs in the merge
constexpr int32_t kMinimumChecked = 2;

} // namespace

PThumbnails::PThumbnails(Teskar::CView& parent, Teskar::CJorvane& layout)
    : CCellSheet(parent, layout)
{
}

PThumbCell& PThumbnails::GetThumbCell(int32_t index) const
{
    return static_cast<PThumbCell&>(*GetCellItem(index));
}

int32_t PThumbnails::BuildCells()
{
    int32_t width = kMinimumWidth;
    for (size_t i = 0; i < fPixmaps.size(); ++i) {
        // The cell keeps a reference to its pixmap, so new pixmaps call for RebuildCells before
        // the cells are drawn again. fEVs needs a value for each pixmap.
        auto cell = std::make_unique<PThumbCell>(*this, *fPixmaps[i], fEVs[i]);
        width = std::max(width, cell->GetMinimumWidth());
        AppendCell(std::move(cell));
    }
    SetCellSize({ width, GetCellSize().y }, ERepaint::Never);
    return int32_t(fPixmaps.size());
}

void PThumbnails::GetWheelScroll(
    Teskar::CPointL& amount, Teskar::EScrollWheelAxis& axis, int32_t, const Teskar::CKeyboardMod&) const
{
    if (axis != Teskar::EScrollWheelAxis::Vertical)
        return;
    axis = Teskar::EScrollWheelAxis::Horizontal;
    amount.x = amount.y;
}

void PThumbnails::ShowDeghostRef()
{
    ScrollCellIntoView(PLumifuseUIPlugin::Get()->GetMerger()->GetDeghostingReference(), true);
}

void PThumbnails::SelectAllThumbnails()
{
    for (int32_t i = 0; i < GetCellCount(); ++i)
        GetThumbCell(i).SetChecked();
    InvalidateAll();
}

void PThumbnails::UpdateCheckStates(bool force)
{
    PLumifuseUIPlugin& plugin = *PLumifuseUIPlugin::Get();
    int32_t checked = 0;
    bool hasLostReference = false;
    for (int32_t i = 0; i < GetCellCount(); ++i) {
        const PThumbCell& cell = GetThumbCell(i);
        plugin.GetPiece(uint32_t(i))->fUsed = cell.IsChecked();
        checked += cell.IsChecked();
        hasLostReference = hasLostReference || (!cell.IsChecked() && cell.IsDeghostRef());
    }
    // This needs the final count, hence the second pass. With three boxes checked, all can be
    // clicked; with two, the checked ones are disabled, so clicks can't leave fewer than two
    // photographs.
    for (int32_t i = 0; i < GetCellCount(); ++i) {
        PThumbCell& cell = GetThumbCell(i);
        cell.SetCheckEnabled(!cell.IsChecked() || checked > kMinimumChecked);
    }
    // The pieces have to be marked by now, since the merge goes by them. A lost reference was
    // noted earlier, because merging may pick another.
    if (force || hasLostReference) {
        plugin.GetMerger()->RecomputeResponseCurves();
        if (auto* dialog = dynamic_cast<PDialog*>(GetWindow()))
            dialog->GetPreviewPane()->SourceImageChanged();
        // The reference photograph may have changed.
        InvalidateAll();
        if (hasLostReference)
            ShowDeghostRef();
    }
    SendValue(Teskar::CValueMessage(this, ID(), kSourcesChanged));
}

} // namespace Project
