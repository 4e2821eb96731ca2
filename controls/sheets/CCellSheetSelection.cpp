#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "controls/sheets/CCellSheet.h"
#include "controls/sheets/CCellSheetItem.h"

#include <algorithm>

namespace Teskar {

namespace {

bool IsIn(const CCellSheet::CSelection& selection, int32_t index)
{
    return size_t(index) < selection.size() && selection[index];
}

void Add(CCellSheet::CSelection& selection, int32_t from, int32_t to)
{
    std::fill(selection.begin() + std::min(from, to), selection.begin() + std::max(from, to) + 1, true);
}

} // namespace

/// Objects may have been inserted that the number of cells doesn't include yet.
size_t CCellSheet::SelectionSize() const
{
    return size_t(std::max(fInfo.count, CellItemCount()));
}

bool CCellSheet::HasSelected() const
{
    return std::any_of(fCells.begin(), fCells.end(), [](const auto& cell) { return cell->IsSelected(); });
}

CSelectedCells CCellSheet::GetSelected() const
{
    CSelectedCells selected;
    for (int32_t index = 0; size_t(index) < fCells.size(); ++index) {
        if (!fCells[index]->IsSelected())
            continue;
        if (selected.count++ == 0)
            selected.first = index;
        selected.last = index;
    }
    return selected;
}

CCellSheet::CSelection CCellSheet::GetSelection() const
{
    CSelection selection(SelectionSize());
    for (size_t index = 0; index < fCells.size(); ++index)
        selection[index] = fCells[index]->IsSelected();
    return selection;
}

bool CCellSheet::SetSelection(const CSelection& selection, int32_t reason, ERepaint when)
{
    const std::optional<CRectL> shown = DrawRectToCellRange(GetView());
    CRegion changed;
    bool hasChanged = false;
    for (int32_t index = 0; index < CellItemCount(); ++index) {
        CCellSheetItem& cell = *fCells[index];
        const bool isSelected = IsIn(selection, index);
        if (cell.IsSelected() == isSelected)
            continue;
        cell.SetSelected(isSelected);
        hasChanged = true;
        const CPointL place = IndexToCell(index);
        if (shown && shown->Contains(place))
            changed += CRegion(GetCellFrame(place));
    }
    if (!changed.IsEmpty())
        RedrawView(changed, when);
    if (hasChanged)
        SelectionChanged(reason);
    return hasChanged;
}

void CCellSheet::SelectionChanged(int32_t reason)
{
    if (reason != 0 && ID())
        SendValue(CValueMessage(this, ID(), reason));
}

bool CCellSheet::SelectNone(int32_t reason, ERepaint when)
{
    fAnchorCell = -1;
    return SetSelection(CSelection(SelectionSize()), reason, when);
}

bool CCellSheet::SelectAll(int32_t reason, ERepaint when)
{
    fAnchorCell = fInfo.count - 1;
    return SetSelection(CSelection(SelectionSize(), true), reason, when);
}

bool CCellSheet::SelectRange(int32_t first, int32_t last, ERepaint when)
{
    CSelection selection(SelectionSize());
    first = std::max(first, 0);
    last = std::min(last, int32_t(selection.size()) - 1);
    if (first <= last)
        Add(selection, first, last);
    return SetSelection(selection, kValue_Changed, when);
}

bool CCellSheet::SelectCell(int32_t index, CFlags<uint32_t> how, int32_t reason, ERepaint when)
{
    if (size_t(index) >= SelectionSize())
        return false;
    const bool extends = how.Has(kSelect_Extend);
    const bool adds = how.Has(kSelect_Add);
    const CSelectedCells selected = GetSelected();
    const bool hasAnchor = fAnchorCell >= 0 && fAnchorCell < fInfo.count;
    CSelection selection(SelectionSize());
    if ((!extends && !adds) || (extends && selected.count == 0)) {
        selection[index] = true;
    } else if (extends && !adds) {
        Add(selection, index >= selected.first ? selected.first : selected.last, index);
    } else {
        selection = GetSelection();
        if (extends && hasAnchor)
            Add(selection, fAnchorCell, index);
        else
            selection[index].flip();
    }
    fAnchorCell = selection[index] ? index : -1;
    return SetSelection(selection, reason, when);
}

void CCellSheet::SelectOnly(int32_t index)
{
    if (fInfo.count < 1)
        return;
    const CEventScope event;
    fAnchorCell = index;
    SelectRange(index, index, ERepaint::Later);
    ScrollCellIntoView(index, false);
}

void CCellSheet::SelectFirstItem()
{
    SelectOnly(0);
}

void CCellSheet::SelectLastItem()
{
    SelectOnly(fInfo.count - 1);
}

/// `movedEnd` is the end of the selection that moves when the selection is extended.
void CCellSheet::SelectByKey(int32_t target, int32_t movedEnd, bool extend)
{
    // Selected objects can outlast their cells.
    if (fInfo.count < 1)
        return;
    const CEventScope event;
    if (!extend || !fInfo.options.Has(kCellSheet_MultiSelect))
        SelectRange(target, target, ERepaint::Later);
    else if (target != movedEnd)
        SelectCell(target, kSelect_Extend, kValue_Changed, ERepaint::Later);
    ScrollCellIntoView(target, false);
}

void CCellSheet::SelectItemToRight(bool extend)
{
    const CSelectedCells selected = GetSelected();
    if (selected.count == 0)
        SelectFirstItem();
    else
        SelectByKey(std::min(selected.last + 1, fInfo.count - 1), selected.last, extend);
}

void CCellSheet::SelectItemToLeft(bool extend)
{
    const CSelectedCells selected = GetSelected();
    if (selected.count == 0)
        SelectLastItem();
    else
        SelectByKey(std::max(selected.first - 1, 0), selected.first, extend);
}

void CCellSheet::SelectItemAbove(bool extend)
{
    const CSelectedCells selected = GetSelected();
    if (selected.count == 0) {
        SelectLastItem();
        return;
    }
    const int32_t above = CellToIndex(IndexToCell(selected.first) - CPointL(0, 1));
    SelectByKey(above < 0 ? selected.first : above, selected.first, extend);
}

void CCellSheet::SelectItemBelow(bool extend)
{
    const CSelectedCells selected = GetSelected();
    if (selected.count == 0) {
        SelectFirstItem();
        return;
    }
    const CPointL next = IndexToCell(selected.last) + CPointL(0, 1);
    const int32_t lastCell = fInfo.count - 1;
    int32_t below = CellToIndex(next);
    if (below > lastCell)
        below = IndexToCell(lastCell).y == next.y ? lastCell : selected.last;
    SelectByKey(below, selected.last, extend);
}

} // namespace Teskar
