#include "controls/sheets/CListSheetNode.h"

#include "app/DisposeLater.h"
#include "controls/sheets/CListSheet.h"

#include <algorithm>

namespace Teskar {

namespace {

/// Calls the sheet's `VoidSlot` for a row and everything below it.
void VoidRows(CListSheet& sheet, CListSheetSlot& row)
{
    if (CListSheetNode* const node = row.AsNode()) {
        for (uint32_t index = 0; index < node->GetChildCount(); ++index)
            VoidRows(sheet, *node->GetChildByIndex(index));
    }
    sheet.VoidSlot(row);
}

} // namespace

void CListSheetNode::SetSelected(bool selected)
{
    CListSheetSlot::SetSelected(selected);
    if (!AutoSelectChildren())
        return;
    UpdateChildren();
    for (const auto& row : fRows)
        row->SetSelected(selected);
}

void CListSheetNode::SetOpen(bool open)
{
    if (open == fIsOpen)
        return;
    if (open)
        UpdateChildren();
    if (!(open ? PreOpen() : PreClose()))
        return;
    fIsOpen = open;
    try {
        InvalidateParentSize();
        open ? PostOpen() : PostClose();
    } catch (...) {
        fIsOpen = !open;
        InvalidateParentSize();
        throw;
    }
}

// Rows

void CListSheetNode::InvalidateChildren()
{
    fHasRows = false;
    InvalidateContentSize();
}

bool CListSheetNode::UpdateChildren()
{
    if (fHasRows)
        return false;
    // Set first, so that calls from `BuildChildren` get the rows that exist so far.
    fHasRows = true;
    try {
        DisposeChildren();
        BuildChildren(fRows);
    } catch (...) {
        InvalidateChildren();
        throw;
    }
    fHasContentSize = false;
    Redraw(ERepaint::Later);
    return true;
}

bool CListSheetNode::RefreshChildren()
{
    InvalidateChildren();
    return UpdateChildren();
}

void CListSheetNode::ClearChildren()
{
    InvalidateChildren();
    DisposeChildren();
}

bool CListSheetNode::UpdateAllChildren()
{
    bool hasChanged = UpdateChildren();
    for (uint32_t index = 0; index < GetChildCount(); ++index) {
        if (CListSheetNode* const node = fRows[index]->AsNode())
            hasChanged |= node->UpdateAllChildren();
    }
    return hasChanged;
}

bool CListSheetNode::UpdateExposedChildren()
{
    bool hasChanged = UpdateChildren();
    for (uint32_t index = 0; fIsOpen && index < GetChildCount(); ++index) {
        if (CListSheetNode* const node = fRows[index]->AsNode())
            hasChanged |= node->UpdateExposedChildren();
    }
    return hasChanged;
}

void CListSheetNode::DisposeChildren()
{
    if (fRows.empty())
        return;
    // This may be called during a click on one of the rows.
    const auto rows = std::make_shared<CRows>(std::move(fRows));
    fRows.clear();
    if (CListSheet* const sheet = GetSheet()) {
        for (const auto& row : *rows)
            VoidRows(*sheet, *row);
    }
    KeepUntilEventEnds(rows);
}

CListSheetSlot* CListSheetNode::GetChildByIndex(uint32_t index) const
{
    return index < fRows.size() ? fRows[index].get() : nullptr;
}

CListSheetNode::CRows::const_iterator CListSheetNode::Find(const CListSheetSlot* row) const
{
    return std::find_if(
        fRows.begin(), fRows.end(), [=](const auto& candidate) { return candidate.get() == row; });
}

uint32_t CListSheetNode::GetIndexOfChild(const CListSheetSlot* row) const
{
    const auto found = Find(row);
    return found == fRows.end() ? 0 : uint32_t(found - fRows.begin());
}

void CListSheetNode::UpdateSheet(ERepaint when)
{
    InvalidateContentSize();
    CListSheet* const sheet = GetSheet();
    if (sheet && when != ERepaint::Never)
        sheet->UpdateSheet(when);
}

void CListSheetNode::InsertChild(std::unique_ptr<CListSheetSlot> row, uint32_t index, ERepaint when)
{
    UpdateChildren();
    if (!row)
        return;
    fRows.insert(fRows.begin() + std::min(index, GetChildCount()), std::move(row));
    UpdateSheet(when);
}

void CListSheetNode::AppendChild(std::unique_ptr<CListSheetSlot> row, ERepaint when)
{
    UpdateChildren();
    InsertChild(std::move(row), GetChildCount(), when);
}

void CListSheetNode::PrependChild(std::unique_ptr<CListSheetSlot> row, ERepaint when)
{
    InsertChild(std::move(row), 0, when);
}

void CListSheetNode::MoveChild(const CListSheetSlot* row, uint32_t index, ERepaint when)
{
    // If the rows have just been recreated, the given one is no longer among them.
    if (UpdateChildren())
        return;
    const uint32_t from = uint32_t(Find(row) - fRows.begin());
    if (from == index || from >= GetChildCount() || index >= GetChildCount())
        return;
    const auto rows = fRows.begin();
    if (from < index)
        std::rotate(rows + from, rows + from + 1, rows + index + 1);
    else
        std::rotate(rows + index, rows + from, rows + from + 1);
    UpdateSheet(when);
}

void CListSheetNode::RemoveChild(const CListSheetSlot* row, ERepaint when)
{
    if (!UpdateChildren())
        RemoveIndex(uint32_t(Find(row) - fRows.begin()), when);
}

void CListSheetNode::RemoveIndex(uint32_t index, ERepaint when)
{
    UpdateChildren();
    if (index >= GetChildCount())
        return;
    std::unique_ptr<CListSheetSlot> row = std::move(fRows[index]);
    fRows.erase(fRows.begin() + index);
    if (CListSheet* const sheet = GetSheet())
        VoidRows(*sheet, *row);
    DisposeLater(std::move(row));
    UpdateSheet(when);
}

void CListSheetNode::RemoveAllChildren(ERepaint when)
{
    DisposeChildren();
    fHasRows = true;
    UpdateSheet(when);
}

// Sizes and positions

void CListSheetNode::InvalidateContentSize()
{
    fHasContentSize = false;
    // The content of a closed node doesn't affect anything around it.
    if (fIsOpen)
        InvalidateParentSize();
}

void CListSheetNode::InvalidateParentSize()
{
    if (GetParent())
        GetParent()->InvalidateContentSize();
}

CPointL CListSheetNode::CalculateContentSize()
{
    CPointL size;
    for (const auto& row : fRows) {
        const CPointL total = row->GetTotalSize();
        size = { std::max(size.x, total.x), Saturate<int32_t>(double(size.y) + total.y) };
    }
    return size;
}

bool CListSheetNode::UpdateContentSize()
{
    UpdateChildren();
    if (fHasContentSize)
        return false;
    const CPointL previous = std::exchange(fContentSize, CalculateContentSize());
    fHasContentSize = true;
    return fContentSize != previous;
}

CPointL CListSheetNode::GetContentSize()
{
    UpdateContentSize();
    return fContentSize;
}

CPointL CListSheetNode::GetTotalSize()
{
    const CPointL own = GetSlotSize();
    if (!fIsOpen)
        return own;
    const CPointL content = GetContentSize();
    return { std::max(own.x, content.x), Saturate<int32_t>(double(own.y) + content.y) };
}

std::optional<int32_t> CListSheetNode::GetContentOffset()
{
    const std::optional<int32_t> own = GetSlotOffset();
    if (!own)
        return {};
    return *own + GetSlotSize().y;
}

std::optional<int32_t> CListSheetNode::GetChildOffset(const CListSheetSlot& row)
{
    std::optional<int32_t> y = fIsOpen ? GetContentOffset() : std::nullopt;
    if (!y)
        return {};
    UpdateChildren();
    for (const auto& each : fRows) {
        if (each.get() == &row)
            return y;
        *y += each->GetTotalSize().y;
    }
    return {};
}

std::optional<CRectL> CListSheetNode::GetContentRect()
{
    const std::optional<int32_t> y = fIsOpen ? GetContentOffset() : std::nullopt;
    if (!y)
        return {};
    return RectAt(*y, GetContentSize().y);
}

// Drawing and finding

void CListSheetNode::RedrawTree(ERepaint when)
{
    CListSheet* const sheet = GetSheet();
    if (sheet && IsExposed())
        sheet->RedrawTree(*this, when);
}

void CListSheetNode::Draw(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth)
{
    const int32_t height = GetSlotSize().y;
    if (height >= 1 && y < bottom && y + height > top)
        CListSheetSlot::Draw(region, top, bottom, y, depth);
    if (fIsOpen)
        DrawContents(region, top, bottom, y + height, depth + 1);
}

void CListSheetNode::DrawContents(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth)
{
    if (y >= bottom || y + GetContentSize().y <= top)
        return;
    for (const auto& row : fRows) {
        const int32_t height = row->GetTotalSize().y;
        if (y >= bottom)
            return;
        if (height > 0 && y + height > top)
            row->Draw(region, top, bottom, y, depth);
        y += std::max(height, 0);
    }
}

CListSheetSlot* CListSheetNode::FindLocation(int32_t at, int32_t& y)
{
    if (CListSheetSlot* const own = CListSheetSlot::FindLocation(at, y))
        return own;
    int32_t content = y + GetSlotSize().y;
    CListSheetSlot* const found = fIsOpen ? FindContents(at, content) : nullptr;
    if (found)
        y = content;
    return found;
}

CListSheetSlot* CListSheetNode::FindContents(int32_t at, int32_t& y)
{
    if (at < y || at >= y + GetContentSize().y)
        return nullptr;
    int32_t top = y;
    for (const auto& row : fRows) {
        const int32_t height = std::max(row->GetTotalSize().y, 0);
        if (at < top + height) {
            CListSheetSlot* const found = row->FindLocation(at, top);
            if (found)
                y = top;
            return found;
        }
        top += height;
    }
    return nullptr;
}

CListSheetSlot* CListSheetNode::GetNeighborBelow(CFlags<uint32_t> neighbors)
{
    if (neighbors.Has(kNeighbor_Inner) && fIsOpen && HasChildren())
        return GetChildByIndex(0);
    return CListSheetSlot::GetNeighborBelow(neighbors);
}

CListSheetSlot* CListSheetNode::LastSeen()
{
    if (!fIsOpen || !HasChildren())
        return this;
    CListSheetSlot& last = *fRows.back();
    CListSheetNode* const node = last.AsNode();
    return node ? node->LastSeen() : &last;
}

// The root

std::optional<int32_t> CListSheetRoot::GetContentOffset()
{
    return fSheet.GetBounds().top;
}

void CListSheetRoot::BuildChildren(CRows& rows)
{
    fSheet.BuildRoot(rows);
}

void CListSheetRoot::InvalidateParentSize()
{
    fSheet.InvalidateSheetSize();
}

} // namespace Teskar
