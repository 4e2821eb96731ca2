#pragma once

#include "foundation/text/CString.h"
#include "views/ViewOptions.h"

#include <algorithm>
#include <cstdint>
#include <memory>

namespace Teskar {

/// Whether the control takes notice of a changed list at once. `Later` leaves that to its `UpdateItems`,
/// which is quicker where many changes follow each other.
enum class EItemUpdate { Now, Later };

/// What the controls that list items have in common: how items are found and added. `List` is the control.
/// Positions count from 1, and 0 is none.
template <typename List, typename Item> class CItemList {
public:
    virtual uint32_t ItemCount() const = 0;
    /// Null where there is no item.
    virtual Item* GetItemByIndex(uint32_t index) const = 0;
    virtual Item* GetItemByPosition(uint32_t position) const
    {
        return position > 0 ? GetItemByIndex(position - 1) : nullptr;
    }
    virtual uint32_t ItemToPosition(const Item* item) const = 0;
    /// 0 also for what isn't in the list.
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
