#pragma once

#include "foundation/text/CString.h"
#include "views/ViewOptions.h"

#include <algorithm>
#include <cstdint>
#include <memory>

namespace Teskar {

/// Whether the control is updated as soon as its list changes. With `Later`, call `UpdateItems` afterwards,
/// which is faster if there are many changes.
enum class EItemUpdate { Now, Later };

/// Functions to find and add items, shared by all controls that list items. `List` is the control. Positions
/// start at 1; 0 means none.
template <typename List, typename Item> class CItemList {
public:
    virtual uint32_t ItemCount() const = 0;
    /// Null if there is no such item.
    virtual Item* GetItemByIndex(uint32_t index) const = 0;
    virtual Item* GetItemByPosition(uint32_t position) const
    {
        return position > 0 ? GetItemByIndex(position - 1) : nullptr;
    }
    virtual uint32_t ItemToPosition(const Item* item) const = 0;
    /// Also 0 if the item isn't in the list.
    virtual uint32_t ItemToIndex(const Item* item) const { return std::max(ItemToPosition(item), 1u) - 1; }

    virtual void InsertItem(std::unique_ptr<Item> item, uint32_t position, ERepaint when = ERepaint::Later,
        EItemUpdate update = EItemUpdate::Now)
        = 0;
    virtual void AppendItem(
        std::unique_ptr<Item> item, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now)
    {
        InsertItem(std::move(item), ItemCount() + 1, when, update);
    }
    virtual void PrependItem(
        std::unique_ptr<Item> item, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now)
    {
        InsertItem(std::move(item), 1, when, update);
    }
    void InsertTextItem(const CString& text, uint32_t position, ERepaint when = ERepaint::Later,
        EItemUpdate update = EItemUpdate::Now)
    {
        InsertItem(std::make_unique<Item>(static_cast<List&>(*this), text), position, when, update);
    }
    void AppendTextItem(
        const CString& text, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now)
    {
        AppendItem(std::make_unique<Item>(static_cast<List&>(*this), text), when, update);
    }
    void PrependTextItem(
        const CString& text, ERepaint when = ERepaint::Later, EItemUpdate update = EItemUpdate::Now)
    {
        PrependItem(std::make_unique<Item>(static_cast<List&>(*this), text), when, update);
    }

protected:
    ~CItemList() = default;
};

} // namespace Teskar
