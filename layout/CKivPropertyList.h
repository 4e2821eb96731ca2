/*
 * Holds descriptions by value and numbers them by position, for walking, finding by name and
 * joining. An entry's id equals its index from the moment it is added, and `GetNextItem` relies on
 * this to step on without searching. The other ways of adding end in `AddItem(const T&)`, so
 * entries of joined lists are numbered afresh. The list of variables adds shortcuts for entries
 * with values.
 */
#pragma once

#include "layout/CKivProperty.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace Teskar {

/// An ordered list of descriptions. Added items are copied, and get their index as their id. Pointers to
/// entries are valid until the list changes.
template <typename T> class CKivPropertyList {
public:
    int GetSize() const { return int(fItems.size()); }
    void Erase() { fItems.clear(); }

    void AddItem(const T& item)
    {
        // Copying before the vector grows lets the item be an entry of this list, and leaves the
        // caller's item with its own id.
        T copy(item);
        copy.SetId(GetSize());
        fItems.push_back(std::move(copy));
    }
    void AddItem(const char* name) { AddItem(T(name)); }
    void AddItem(const char* name, Kiv::DataType type, const std::string& enumName)
    {
        AddItem(T(name, type, enumName));
    }
    void AddItems(const T* items, int count)
    {
        // Null throws even if the count is 0, while a negative count adds nothing.
        if (!items)
            throw std::invalid_argument("There are no items to add.");
        // The items may be entries of this list.
        const std::vector<T> copies(items, items + std::max(count, 0));
        for (const T& item : copies)
            AddItem(item);
    }

    const T* GetItemAt(int index) const
    {
        if (index < 0 || index > GetSize())
            throw std::invalid_argument("The list has no such item.");
        return &fItems.at(size_t(index));
    }
    const T* GetFirstItem() const { return fItems.empty() ? nullptr : &fItems.front(); }
    /// Finds the next item by its id; null at the end.
    const T* GetNextItem(const T& item) const
    {
        // The sum is made in 64 bits so that the largest id can't overflow. With three entries, id
        // 1 leads to the entry at 2, id 2 gives null and id 3 throws. An id of -1 leads to the
        // first entry.
        const int64_t next = int64_t(item.GetId()) + 1;
        if (next < 0 || next > GetSize())
            throw std::invalid_argument("The item isn't of this list.");
        return next < GetSize() ? &fItems[size_t(next)] : nullptr;
    }
    // Null starts the walk, so a loop can begin with a null pointer and stop when it gets null
    // back.
    const T* GetNextItem(const T* item) const { return item ? GetNextItem(*item) : GetFirstItem(); }
    /// Null finds the first unnamed item.
    const T* FindByName(const char* name) const
    {
        // An empty name is still a name, so null doesn't find it. Among duplicates, the first one
        // wins.
        const auto found = std::find_if(fItems.begin(), fItems.end(), [name](const T& item) {
            return name && item.GetName() ? *item.GetName() == name : !name && !item.GetName();
        });
        return found != fItems.end() ? &*found : nullptr;
    }

    CKivPropertyList operator+(const CKivPropertyList& other) const
    {
        CKivPropertyList sum(*this);
        sum.Append(other);
        return sum;
    }

protected:
    void Append(const CKivPropertyList& other)
    {
        // The other list must not be this one, since adding can invalidate the loop's iterators.
        // `operator+` appends to a copy, so a list can be added to itself there.
        for (const T& item : other.fItems)
            AddItem(item);
    }

private:
    std::vector<T> fItems;
};

class CKivVariablePropertyList : public CKivPropertyList<CKivVariableProperty> {
public:
    using CKivPropertyList::AddItem;
    using CKivPropertyList::operator+;

    CKivVariablePropertyList() = default;
    CKivVariablePropertyList(const CKivVariableProperty* items, int count) { AddItems(items, count); }

    void AddItem(const char* name, Kiv::DataType type, const std::string& enumName, const char* value,
        std::optional<bool> required = {}, std::optional<bool> repeated = {})
    {
        AddItem(CKivVariableProperty(name, type, enumName, value, required, repeated));
    }
    // Pass a zero as 0L, because a plain 0 converts equally well to a null text and the call would
    // be ambiguous.
    void AddItem(const char* name, Kiv::DataType type, const std::string& enumName, long value,
        std::optional<bool> required = {}, std::optional<bool> repeated = {})
    {
        AddItem(CKivVariableProperty(name, type, enumName, value, required, repeated));
    }

    // The inherited operator returns the base list, which can't be passed on as the parameters of
    // a `CKivViewTypeProperty`.
    CKivVariablePropertyList operator+(const CKivVariablePropertyList& other) const
    {
        CKivVariablePropertyList sum(*this);
        sum.Append(other);
        return sum;
    }
};

} // namespace Teskar
