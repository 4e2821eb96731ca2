#include "controls/sheets/CListSheetSlot.h"

#include "controls/sheets/CListSheet.h"

#include <utility>

namespace Teskar {

CListSheet* CListSheetSlot::GetSheet() const
{
    return fParent ? fParent->GetSheet() : nullptr;
}

CListSheetRoot* CListSheetSlot::GetRoot()
{
    return fParent ? fParent->GetRoot() : AsRoot();
}

int32_t CListSheetSlot::GetDepth() const
{
    int32_t depth = -1;
    for (const CListSheetNode* node = fParent; node; node = node->GetParent())
        ++depth;
    return depth;
}

bool CListSheetSlot::PathContains(const CListSheetNode& node) const
{
    const CListSheetNode* parent = fParent;
    while (parent && parent != &node)
        parent = parent->GetParent();
    return parent != nullptr;
}

CListSheetSlot* CListSheetSlot::GetNeighborAbove(CFlags<uint32_t> neighbors)
{
    if (!fParent)
        return nullptr;
    const uint32_t index = fParent->GetIndexOfChild(this);
    if (index == 0)
        return neighbors.Has(kNeighbor_Outer) ? fParent : nullptr;
    CListSheetSlot* const above = fParent->GetChildByIndex(index - 1);
    CListSheetNode* const node = neighbors.Has(kNeighbor_Inner) ? above->AsNode() : nullptr;
    return node ? node->LastSeen() : above;
}

CListSheetSlot* CListSheetSlot::GetNeighborBelow(CFlags<uint32_t> neighbors)
{
    if (!fParent)
        return nullptr;
    CListSheetSlot* const next = fParent->GetChildByIndex(fParent->GetIndexOfChild(this) + 1);
    return next || !neighbors.Has(kNeighbor_Outer) ? next : fParent->GetNeighborBelow(kNeighbor_Outer);
}

void CListSheetSlot::InvalidateSlotSize()
{
    fHasSize = false;
    if (fParent)
        fParent->InvalidateContentSize();
}

bool CListSheetSlot::UpdateSlotSize()
{
    if (fHasSize)
        return false;
    const CPointL previous = std::exchange(fSize, CalculateSlotSize());
    fHasSize = true;
    return fSize != previous;
}

CPointL CListSheetSlot::GetSlotSize()
{
    UpdateSlotSize();
    return fSize;
}

std::optional<int32_t> CListSheetSlot::GetSlotOffset()
{
    return fParent ? fParent->GetChildOffset(*this) : std::nullopt;
}

CRectL CListSheetSlot::RectAt(int32_t y, int32_t height) const
{
    const CListSheet& sheet = *GetSheet();
    return { sheet.GetBounds().left, y, sheet.GetLimit().right, y + height };
}

std::optional<CRectL> CListSheetSlot::GetSlotRect()
{
    const std::optional<int32_t> y = GetSlotOffset();
    if (!y)
        return {};
    return RectAt(*y, GetSlotSize().y);
}

std::optional<CRectL> CListSheetSlot::GetTotalRect()
{
    const std::optional<int32_t> y = GetSlotOffset();
    if (!y)
        return {};
    return RectAt(*y, GetTotalSize().y);
}

bool CListSheetSlot::IsExposed() const
{
    return fParent && fParent->IsOpen() && fParent->IsExposed();
}

void CListSheetSlot::Expose()
{
    if (!fParent)
        return;
    fParent->SetOpen(true);
    fParent->Expose();
}

void CListSheetSlot::Redraw(ERepaint when)
{
    CListSheet* const sheet = GetSheet();
    if (sheet && IsExposed())
        sheet->RedrawSlot(*this, when);
}

void CListSheetSlot::Draw(CRegion& region, int32_t, int32_t, int32_t y, int32_t depth)
{
    const CRectL rect = RectAt(y, GetSlotSize().y);
    DrawSlot(region, rect, depth);
    region -= CRegion(rect);
}

void CListSheetSlot::DrawSlot(const CRegion& region, const CRectL& rect, int32_t depth)
{
    GetSheet()->EraseSlot(*this, region, rect, depth);
}

CListSheetSlot* CListSheetSlot::FindLocation(int32_t at, int32_t& y)
{
    return at >= y && at < y + GetSlotSize().y ? this : nullptr;
}

bool CListSheetSlot::RolloverTest(const CPointL&, int32_t& part)
{
    part = 0;
    return true;
}

CMenu* CListSheetSlot::GetSlotContextMenu(bool& selectsFirst)
{
    return GetSheet()->GetSheetSlotContextMenu(*this, selectsFirst);
}

void CListSheetSlot::PositionSlotContextMenu(CPointL& at)
{
    GetSheet()->PositionSheetSlotContextMenu(*this, at);
}

void CListSheetSlot::SetSlotCursor(const CMouseState& state, const CPointL& at)
{
    GetSheet()->SetSheetSlotCursor(*this, state, at);
}

void CListSheetSlot::SetSlotContextCursor(const CMouseState& state, const CPointL& at)
{
    GetSheet()->SetSheetSlotContextCursor(*this, state, at);
}

void CListSheetSlot::ClickSlot(const CMouseClick& click, const CPointL& at)
{
    GetSheet()->ClickSheetSlot(*this, click, at);
}

void CListSheetSlot::ClickSlotContext(const CMouseClick& click, const CPointL& at)
{
    GetSheet()->ClickSheetSlotContext(*this, click, at);
}

bool CListSheetSlot::MultiClickSlot(const CMouseClick& click, uint32_t count, const CPointL& at)
{
    return GetSheet()->MultiClickSheetSlot(*this, click, count, at);
}

} // namespace Teskar
