#include "controls/popups/CComboBox.h"

#include <algorithm>

namespace Teskar {

CComboItem* CComboBox::GetItemByIndex(uint32_t index) const
{
    return index < fItems.size() ? fItems[index].get() : nullptr;
}

uint32_t CComboBox::ItemToPosition(const CComboItem* item) const
{
    const auto found
        = std::find_if(fItems.begin(), fItems.end(), [=](const auto& entry) { return entry.get() == item; });
    return found == fItems.end() ? 0 : uint32_t(found - fItems.begin()) + 1;
}

bool CComboBox::IsItemEnabled(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item && item->IsEnabled();
}

bool CComboBox::IsItemDivider(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item && item->IsDivider();
}

bool CComboBox::IsItemSelectable(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item && item->IsSelectable();
}

CString CComboBox::GetItemText(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item ? item->GetText() : CString();
}

void* CComboBox::GetItemData(uint32_t position) const
{
    const CComboItem* const item = GetItemByPosition(position);
    return item ? item->GetUserData() : nullptr;
}

void CComboBox::SetItemText(uint32_t position, const CString& text, ERepaint when)
{
    if (CComboItem* const item = GetItemByPosition(position))
        item->SetText(text, when);
}

void CComboBox::SetItemEnabled(uint32_t position, bool enabled, ERepaint when)
{
    if (CComboItem* const item = GetItemByPosition(position))
        item->SetEnabled(enabled, when);
}

void CComboBox::SetItemData(uint32_t position, void* data)
{
    if (CComboItem* const item = GetItemByPosition(position))
        item->SetUserData(data);
}

bool CComboBox::ConfirmNudgePosition(uint32_t& position, bool backward) const
{
    const uint32_t count = ItemCount();
    if (count == 0) {
        position = 0;
        return false;
    }
    position = std::clamp(position, 1u, count);
    const uint32_t last = backward ? 1 : count;
    while (position != last && !IsItemSelectable(position))
        position = backward ? position - 1 : position + 1;
    return IsItemSelectable(position);
}

void CComboBox::InsertItem(
    std::unique_ptr<CComboItem> item, uint32_t position, ERepaint when, EItemUpdate update)
{
    if (!item)
        return;
    const uint32_t at = std::clamp(position, 1u, ItemCount() + 1);
    fItems.insert(fItems.begin() + (at - 1), std::move(item));
    if (fStation >= at)
        ++fStation;
    if (update == EItemUpdate::Now)
        UpdateItems(when);
}

void CComboBox::InsertDivider(uint32_t position, ERepaint when, EItemUpdate update)
{
    InsertItem(std::make_unique<CComboItem>(*this, kComboItem_Divider), position, when, update);
}

void CComboBox::AppendDivider(ERepaint when, EItemUpdate update)
{
    InsertDivider(ItemCount() + 1, when, update);
}

void CComboBox::PrependDivider(ERepaint when, EItemUpdate update)
{
    InsertDivider(1, when, update);
}

void CComboBox::RemoveItem(uint32_t position, ERepaint when, EItemUpdate update)
{
    if (fItems.empty())
        return;
    const uint32_t at = std::clamp(position, 1u, ItemCount());
    fItems.erase(fItems.begin() + (at - 1));
    if (fStation >= at)
        --fStation;
    if (update == EItemUpdate::Now)
        UpdateItems(when);
}

void CComboBox::RemoveAllItems(ERepaint when)
{
    fItems.clear();
    fStation = 0;
    UpdateItems(when);
}

} // namespace Teskar
