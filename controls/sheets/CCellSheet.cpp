/*
 * Owns the cell objects of a sheet, applies changes to its cell info and paints it. Changes to the
 * count, sizes or options go through `SetCellInfo`, which limits the numbers and has the bounds
 * recalculated. Adding or removing objects only clears the cached cell starts and corrects the
 * context cell, so the count has to be set afterwards. Painting hands a set of regions from cell
 * to cell, and the sheet fills what they leave over.
 */
#include "controls/sheets/CCellSheet.h"

#include "app/DisposeLater.h"
#include "controls/sheets/CCellSheetItem.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CCellSheet> gCellSheetBuilder("CCellSheet");

// `SetCellInfo` takes over just these options. Others, such as `kCellSheet_FillEmpty`, stay as
// they are.
constexpr uint32_t kGeometryOptions
    = kCellSheet_FlowRight | kCellSheet_OneDimension | kCellSheet_SizeVariable | kCellSheet_VariableResizes;
// The scroll step on an axis where the cell size isn't used
constexpr int32_t kLine = 16;
/// Larger than any screen, but small enough to add up without overflow
constexpr int32_t kMaximumCellLength = 0xFFFFFF;

/// Limits the numbers to sensible values.
CCellInfo Limited(CCellInfo info)
{
    info.count = std::max(info.count, 0);
    for (int32_t* length : { &info.size.x, &info.size.y, &info.spacing.x, &info.spacing.y, &info.margin.left,
             &info.margin.top, &info.margin.right, &info.margin.bottom })
        *length = std::clamp(*length, 0, kMaximumCellLength);
    return info;
}

} // namespace

CCellSheet::CCellSheet(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, const CCellInfo& info)
    : CSheet(parent, frame, options, binding, 0, 0, id)
    , fInfo(Limited(info))
{
    // Virtual calls don't reach derived classes during construction, so this only lays out the
    // sheet; the cell objects are built in `InitializeView`.
    CCellSheet::UpdateSheetBounds(true, ERepaint::Later);
}

CCellSheet::CCellSheet(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CCellInfo& info)
    : CSheet(parent, layout, frame, options, binding, 0, 0, id)
    , fInfo(Limited(info))
{
    CCellSheet::UpdateSheetBounds(true, ERepaint::Later);
}

CCellSheet::CCellSheet(CView& parent, CJorvane& layout)
    : CSheet(parent, layout)
    , fInfo(Limited({ .count = KivCellCount(layout, 0),
          .size = KivCellSize(layout, {}),
          .spacing = KivCellSpacing(layout, {}),
          .margin = KivFrameSize(layout, {}),
          .options = KivCellOptions(layout, kCellSheet_NoOptions) }))
{
    CCellSheet::UpdateSheetBounds(true, ERepaint::Later);
}

CCellSheet::~CCellSheet()
{
    // The derived parts are already destroyed here, so `DisposeCells` calls the empty `VoidCell`
    // of this class. A derived class that relies on its own `VoidCell` has to dispose of the cells
    // earlier.
    DestructPane();
    CCellSheet::DisposeCells();
}

void CCellSheet::InitializeView()
{
    CSheet::InitializeView();
    RebuildCells(ERepaint::Later);
}

void CCellSheet::AdjustView(const CRectL& change)
{
    CSheet::AdjustView(change);
    // The number of columns or rows can depend on the size of the view, so the layout is
    // recalculated, without resetting the scroll position.
    UpdateSheetBounds(false, ERepaint::Later);
}

CCellSheetItem* CCellSheet::GetCellItem(int32_t index) const
{
    return index >= 0 && size_t(index) < fCells.size() ? fCells[index].get() : nullptr;
}

int32_t CCellSheet::CellItemIndex(const CCellSheetItem* item) const
{
    const auto found
        = std::find_if(fCells.begin(), fCells.end(), [=](const auto& cell) { return cell.get() == item; });
    return found == fCells.end() ? -1 : int32_t(found - fCells.begin());
}

void CCellSheet::AppendCell(std::unique_ptr<CCellSheetItem> item)
{
    InsertCell(CellItemCount(), std::move(item));
}

void CCellSheet::InsertCell(int32_t index, std::unique_ptr<CCellSheetItem> item)
{
    // The index may be at most the number of objects, which appends. The context cell moves along
    // with its object: if it is 3, inserting at 2 or 3 makes it 4.
    fCells.insert(fCells.begin() + index, std::move(item));
    fStarts.clear();
    if (fContextCell >= index)
        ++fContextCell;
}

void CCellSheet::RemoveCell(int32_t index)
{
    // The index must be that of an existing object. It leaves the list before `VoidCell` is
    // called, so that the callback finds the sheet without it, and its destruction is deferred
    // because it may still be in use.
    std::unique_ptr<CCellSheetItem> cell = std::move(fCells[index]);
    fCells.erase(fCells.begin() + index);
    fStarts.clear();
    if (fContextCell == index)
        fContextCell = -1;
    else if (fContextCell > index)
        --fContextCell;
    VoidCell(*cell);
    DisposeLater(std::move(cell));
}

void CCellSheet::DisposeCells()
{
    if (fCells.empty())
        return;
    // This may be called during a click on one of the cells.
    const auto cells = std::make_shared<std::vector<std::unique_ptr<CCellSheetItem>>>(std::move(fCells));
    // The list is empty before the first `VoidCell`, so callbacks can't look up a cell that is
    // going away. The cell count stays as it is; callers set it separately.
    fCells.clear();
    fStarts.clear();
    for (const auto& cell : *cells)
        VoidCell(*cell);
    KeepUntilEventEnds(cells);
}

void CCellSheet::ForgetMouse()
{
    fRolloverCell = -1;
    fRolloverPart = 0;
    fLastClickedCell = -1;
}

void CCellSheet::ForgetCells()
{
    ForgetMouse();
    // This has to come before the objects are disposed of, because they store the selection. The
    // reason 0 keeps the change from being reported.
    SelectNone(0, ERepaint::Later);
    fContextCell = -1;
    DisposeCells();
}

void CCellSheet::RebuildCells(ERepaint when)
{
    ForgetCells();
    // Even if the number of cells stays the same, their sizes may have changed.
    SetCellCount(BuildCells(), 0, ERepaint::Later, fInfo.options.Has(kCellSheet_SizeVariable));
    // The steps before this one only ask for a later repaint, so the caller's choice takes effect
    // once, when the new cells are in place.
    RedrawView(when);
}

void CCellSheet::RemoveAllCells(ERepaint when)
{
    ForgetCells();
    SetCellCount(0, 0, ERepaint::Later);
    RedrawView(when);
}

void CCellSheet::InvalidateCellSizes()
{
    for (const auto& cell : fCells)
        cell->InvalidateSize();
}

void CCellSheet::SetCellInfo(const CCellInfo& info, ERepaint when, bool force)
{
    CCellInfo next = Limited(info);
    // Options that don't affect the geometry keep their current values. The comparison uses the
    // limited numbers, so passing a count of -3 to an empty sheet changes nothing.
    next.options = (fInfo.options.Bits() & ~kGeometryOptions) | (info.options.Bits() & kGeometryOptions);
    if (next == fInfo && !force)
        return;
    fInfo = next;
    UpdateSheetBounds(false, when);
}

void CCellSheet::SetGeometryOption(ECellSheetOptions option, bool on, ERepaint when, bool force)
{
    CFlags<uint32_t> options = fInfo.options;
    options.Set(option, on);
    SetInfo(&CCellInfo::options, options, when, force);
}

bool CCellSheet::ShowsCellsFrom(int32_t index) const
{
    // With 10 cells, appending gives a first changed index of 10. It is lowered to 9, so the sheet
    // is repainted if the last cell is visible.
    const std::optional<CRectL> shown = DrawRectToCellRange(GetView());
    // If the last cell is visible, new ones may be, too.
    return !shown || CellToIndex({ shown->right, shown->bottom }) >= std::min(index, fInfo.count - 1);
}

void CCellSheet::SetCellCount(int32_t count, int32_t firstChanged, ERepaint when, bool force)
{
    // If the number of columns changes, the cells of all rows but the first move.
    const bool movesAll = fInfo.options.Has(kCellSheet_FlowRight) && fMatrix.y > 1;
    SetInfo(&CCellInfo::count, count, ShowsCellsFrom(movesAll ? 0 : firstChanged) ? when : ERepaint::Never,
        force);
}

void CCellSheet::CellsModified(int32_t count, int32_t firstChanged, ERepaint when)
{
    // A negative count is treated as 0, as `SetCellInfo` does.
    if (std::max(count, 0) != fInfo.count)
        SetCellCount(count, firstChanged, when);
    else if (ShowsCellsFrom(firstChanged))
        RedrawView(when);
}

void CCellSheet::GetScrollIncrements(CPointL& line, CPointL& page) const
{
    line = { kLine, kLine };
    const bool growsRight = fInfo.options.Has(kCellSheet_FlowRight);
    const CPointL cell = ActualCellSize();
    // A grid scrolls by whole cells on both axes. A sheet with one line does so only in the
    // direction in which it grows.
    if (fMatrix != CPointL() && (!HasOneLine() || growsRight))
        line.x = cell.x;
    if (fMatrix != CPointL() && (!HasOneLine() || !growsRight))
        line.y = cell.y;
    const CPointL size = GetView().Size();
    // A page leaves one line of the previous view visible, but is never shorter than a line. With
    // cells 30 high, a view of 100 gives a page of 70, and a view of 20 gives 30.
    page = { std::max(size.x - line.x, line.x), std::max(size.y - line.y, line.y) };
}

void CCellSheet::GetScrollEnd(CPointL& end) const
{
    end = GetScrollMax();
    if (!HasOneLine())
        return;
    // A sheet with one line keeps its position on the other axis when it scrolls to the end.
    if (fInfo.options.Has(kCellSheet_FlowRight))
        end.y = GetScrollPosition().y;
    else
        end.x = GetScrollPosition().x;
}

void CCellSheet::RedrawCell(int32_t index, ERepaint when)
{
    CRectL shown;
    if (index >= 0 && index < fInfo.count && IsVisible()
        && CRectL::_Intersect(GetCellFrame(IndexToCell(index)), GetView(), shown))
        RedrawView(CRegion(shown), when);
}

void CCellSheet::Draw(const CViewState& state)
{
    CSheetRegions regions{ .rest = state.GetDrawArea(), .frames = {}, .selection = {} };
    // The range includes its last row and column, so an ordinary empty rectangle would still stand
    // for cell 0. Ending at -1 keeps the loops from running.
    const CRectL none(0, 0, -1, -1);
    const CRectL range = DrawRectToCellRange(state.GetDrawBounds()).value_or(none);
    for (int32_t row = range.top; row <= range.bottom; ++row) {
        for (int32_t column = range.left; column <= range.right; ++column) {
            const int32_t index = CellToIndex({ column, row });
            // The last row may be partly filled.
            if (index >= fInfo.count)
                break;
            const CRectL cell = GetCellRect({ column, row });
            const CRectL frame = GetCellFrame({ column, row });
            if (CCellSheetItem* const item = GetCellItem(index))
                item->DrawCell(index, cell, frame, regions);
            else
                DrawSheetCell(index, cell, frame, regions);
        }
    }
    // Selection goes before frames, and frames before background. Each is limited to what is still
    // unpainted and then subtracted from it, so nothing is painted twice and what the cells have
    // painted stays.
    const CRegion selection = regions.selection & regions.rest;
    if (!selection.IsEmpty())
        DrawSheetSelection(selection);
    regions.rest -= selection;
    const CRegion frames = regions.frames & regions.rest;
    if (!frames.IsEmpty())
        DrawSheetFrame(frames);
    regions.rest -= frames;
    if (!regions.rest.IsEmpty())
        DrawSheetBackground(regions.rest);
}

void CCellSheet::DrawSheetCell(int32_t, const CRectL& cell, const CRectL& frame, CSheetRegions& regions)
{
    GetDrawPort()->EraseRect(cell, GetEraser());
    // The frame also covers the cell itself, but since the cell is taken out of `rest`, only the
    // spacing around it is painted as frame.
    regions.frames += CRegion(frame);
    regions.rest -= CRegion(cell);
}

void CCellSheet::DrawSheetFrame(const CRegion& region)
{
    GetDrawPort()->FillRegion(region, CDrawTools::Get()->Brush_Black());
}

void CCellSheet::DrawSheetSelection(const CRegion& region)
{
    GetDrawPort()->FillRegion(region, CBrush(CColor(0x00FF0000)));
}

void CCellSheet::DrawSheetBackground(const CRegion& region)
{
    GetDrawPort()->EraseRegion(region, GetEraser());
}

void CCellSheet::EraseSheetCell(int32_t, const CRegion&, const CRectL& rect)
{
    GetDrawPort()->EraseRect(rect, GetEraser());
}

void CCellSheet::RenderBandSelection(const CRectL& band, const CRegion&)
{
    GetDrawPort()->Frame(band, { 1, 1, 1, 1 }, CDrawTools::Get()->Brush_Black());
}

} // namespace Teskar
