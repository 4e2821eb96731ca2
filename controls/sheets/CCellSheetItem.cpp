#include "controls/sheets/CCellSheetItem.h"

#include <algorithm>

namespace Teskar {

CPointL CCellSheetItem::GetSize()
{
    UpdateSize();
    return fSize;
}

void CCellSheetItem::InvalidateSize()
{
    fHasSize = false;
    fSheet.CellSizeInvalidated();
}

void CCellSheetItem::UpdateSize()
{
    if (fHasSize)
        return;
    CRectL available = fSheet.GetView();
    available.Inset(fSheet.GetCellMargin());
    fSize = CalculateSize({ std::max(0, available.Width()), std::max(0, available.Height()) });
    fHasSize = true;
}

void CCellSheetItem::RecalculateSize()
{
    InvalidateSize();
    UpdateSize();
}

void CCellSheetItem::DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions)
{
    fSheet.DrawSheetCell(index, cell, frame, regions);
}

bool CCellSheetItem::TestRollover(int32_t index, const CPointL& at, int32_t& part)
{
    return fSheet.TestCellRollover(index, at, part);
}

CMenu* CCellSheetItem::GetCellContextMenu(int32_t index, const CPointL& at, bool& selectsFirst)
{
    return fSheet.GetSheetCellContextMenu(index, at, selectsFirst);
}

void CCellSheetItem::SetCellCursor(const CMouseState& state, int32_t index, const CPointL& at)
{
    fSheet.SetSheetCellCursor(state, index, at);
}

void CCellSheetItem::SetCellContextCursor(const CMouseState& state, int32_t index, const CPointL& at)
{
    fSheet.SetSheetCellContextCursor(state, index, at);
}

void CCellSheetItem::ClickCell(const CMouseClick& click, int32_t index, const CPointL& at)
{
    fSheet.ClickSheetCell(click, index, at);
}

void CCellSheetItem::ClickCellContext(const CMouseClick& click, int32_t index, const CPointL& at)
{
    fSheet.ClickSheetCellContext(click, index, at);
}

bool CCellSheetItem::MultiClickCell(
    const CMouseClick& click, uint32_t count, int32_t index, const CPointL& at)
{
    return fSheet.MultiClickSheetCell(click, count, index, at);
}

} // namespace Teskar
