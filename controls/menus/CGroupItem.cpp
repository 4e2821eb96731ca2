/*
 * Keeps the items of a group and passes requests on to them, so that nested groups and menus are
 * reached by recursion. The group owns its items until they are removed or disposed of. An item's
 * place in the native menu isn't stored here but added up from the items before it, which can take
 * more than one position each.
 */
#include "controls/menus/CGroupItem.h"

#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"

#include <algorithm>

namespace Teskar {

uint32_t CGroupItem::ItemTotal() const
{
    // No item is null, so the sum runs through all of them.
    return OffsetTo(nullptr);
}

CMenu* CGroupItem::LocateMenu(CMenuID id)
{
    for (const auto& item : fItems)
        if (CMenu* menu = item->LocateMenu(id))
            return menu;
    return nullptr;
}

CMenuItem* CGroupItem::LocateItem(CItemID id)
{
    if (id == kItem_NULL)
        return nullptr;
    if (id == ID())
        return this;
    for (const auto& item : fItems)
        if (CMenuItem* found = item->LocateItem(id))
            return found;
    return nullptr;
}

CMenuItem* CGroupItem::FindItemByPos(uint32_t position, uint32_t& counter)
{
    // The counter is passed by reference, so what one item has counted carries over to the next.
    for (const auto& item : fItems)
        if (CMenuItem* found = item->FindItemByPos(position, counter))
            return found;
    return nullptr;
}

void CGroupItem::Insert(uint32_t index, std::unique_ptr<CMenuItem> item)
{
    if (!item)
        return;
    CMenuItem& inserted = *item;
    fItems.Insert(index, std::move(item));
    // The item is in the list and knows its group before its position is asked for, since the
    // position follows from its place in the group.
    inserted.fGroup = this;
    if (CMenu* menu = GetMenu())
        inserted.InstallAt(*menu, inserted.GetPosition());
}

std::unique_ptr<CMenuItem> CGroupItem::Remove(const CMenuItem* item)
{
    // For an item from elsewhere, IndexOf() returns ItemCount(), which removes nothing.
    return RemoveIndex(IndexOf(item));
}

std::unique_ptr<CMenuItem> CGroupItem::RemoveIndex(uint32_t index)
{
    auto item = fItems.Remove(index);
    if (item) {
        item->Uninstall();
        item->fGroup = nullptr;
    }
    return item;
}

std::vector<std::unique_ptr<CMenuItem>> CGroupItem::RemoveAll()
{
    std::vector<std::unique_ptr<CMenuItem>> removed;
    // Taking the first item each time keeps the order.
    while (ItemCount())
        removed.push_back(RemoveIndex(0));
    return removed;
}

void CGroupItem::DisposeItem(const CMenuItem* item)
{
    DisposeLater(Remove(item));
}

void CGroupItem::DisposeIndex(uint32_t index)
{
    DisposeLater(RemoveIndex(index));
}

void CGroupItem::DisposeAll()
{
    while (const uint32_t count = ItemCount())
        DisposeIndex(count - 1);
}

uint32_t CGroupItem::OffsetTo(const CMenuItem* item) const
{
    uint32_t offset = 0;
    for (const auto& sibling : fItems) {
        if (sibling.get() == item)
            break;
        // If the items before the wanted one take 1 and 3 positions, its offset is 4.
        offset += sibling->ItemTotal();
    }
    return offset;
}

uint32_t CGroupItem::InstallAt(CMenu& menu, uint32_t position)
{
    for (const auto& item : fItems)
        position = item->InstallAt(menu, position);
    return position;
}

void CGroupItem::Uninstall()
{
    for (const auto& item : fItems)
        item->Uninstall();
}

void CGroupItem::Defaults()
{
    for (const auto& item : fItems)
        item->Defaults();
}

void CGroupItem::UpdateFrom(CMessenger& receiver, EMenuUpdate update)
{
    // An update of the menus alone ends here, before the items.
    if (update != EMenuUpdate::Menus)
        fItems.ForEach([&](CMenuItem& item) { item.UpdateFrom(receiver, update); });
}

void CGroupItem::ShowEnabledIn(bool isMenuEnabled)
{
    for (const auto& item : fItems)
        item->ShowEnabledIn(isMenuEnabled);
}

bool CGroupItem::HandleKeyCommand(const CKeyboardMessage& key)
{
    return std::any_of(
        fItems.begin(), fItems.end(), [&](const auto& item) { return item->HandleKeyCommand(key); });
}

} // namespace Teskar
