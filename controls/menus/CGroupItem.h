#pragma once

#include "controls/menus/CMenuItem.h"
#include "controls/menus/CWalkableList.h"

#include <utility>
#include <vector>

namespace Teskar {

/// A group of consecutive items in a menu.
class CGroupItem : public CMenuItem {
public:
    explicit CGroupItem(CItemID id)
        : CMenuItem(id)
    {
    }

    uint32_t ItemCount() const override { return uint32_t(fItems.Count()); }
    uint32_t ItemTotal() const override;
    CMenuItem* GetItem(uint32_t index) override { return fItems.At(index); }
    CMenu* LocateMenu(CMenuID id) override;
    CMenuItem* LocateItem(CItemID id) override;
    CMenuItem* FindItemByPos(uint32_t position, uint32_t& counter) override;

    /// The item's position in the native menu follows from its index in the group. A null item is ignored.
    void Insert(uint32_t index, std::unique_ptr<CMenuItem> item);
    template <typename T> T& Append(std::unique_ptr<T> item) { return Add(ItemCount(), std::move(item)); }
    template <typename T> T& Prepend(std::unique_ptr<T> item) { return Add(0, std::move(item)); }

    // The caller takes over the removed items. Null if the item isn't in this group.
    [[nodiscard]] std::unique_ptr<CMenuItem> Remove(const CMenuItem* item);
    [[nodiscard]] std::unique_ptr<CMenuItem> RemoveIndex(uint32_t index);
    [[nodiscard]] std::vector<std::unique_ptr<CMenuItem>> RemoveAll();
    // If an item is currently being updated or chosen, it isn't deleted until that has finished.
    void DisposeItem(const CMenuItem* item);
    void DisposeIndex(uint32_t index);
    void DisposeAll();

    /// `ItemCount()` if the item isn't in this group.
    uint32_t IndexOf(const CMenuItem* item) const { return uint32_t(fItems.IndexOf(item)); }
    uint32_t OffsetTo(const CMenuItem* item) const;
    uint32_t PositionOf(const CMenuItem* item) const { return GetPosition() + OffsetTo(item); }

    uint32_t InstallAt(CMenu& menu, uint32_t position) override;
    void Uninstall() override;
    void Defaults() override;
    void UpdateFrom(CMessenger& receiver, EMenuUpdate update) override;
    void ShowEnabledIn(bool isMenuEnabled) override;
    bool HandleKeyCommand(const CKeyboardMessage& key) override;

private:
    template <typename T> T& Add(uint32_t index, std::unique_ptr<T> item)
    {
        T& added = *item;
        Insert(index, std::move(item));
        return added;
    }

    CWalkableList<CMenuItem> fItems;
};

} // namespace Teskar
