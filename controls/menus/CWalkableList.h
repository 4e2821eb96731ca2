#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace Teskar {

/// An ordered list that owns its entries. They can be inserted and removed during `ForEach`, which doesn't
/// skip any entry that stays, and visits none twice.
template <typename T> class CWalkableList {
public:
    std::size_t Count() const { return fEntries.size(); }
    /// Null beyond the end.
    T* At(std::size_t index) const { return index < Count() ? fEntries[index].get() : nullptr; }
    /// `Count()` if the entry isn't in the list.
    std::size_t IndexOf(const T* entry) const
    {
        const auto found = std::find_if(fEntries.begin(), fEntries.end(),
            [=](const std::unique_ptr<T>& candidate) { return candidate.get() == entry; });
        return std::size_t(found - fEntries.begin());
    }

    auto begin() const { return fEntries.begin(); }
    auto end() const { return fEntries.end(); }

    /// An index beyond the end appends the entry.
    void Insert(std::size_t index, std::unique_ptr<T> entry)
    {
        index = std::min(index, Count());
        fEntries.insert(fEntries.begin() + std::ptrdiff_t(index), std::move(entry));
        for (Walk* walk = fWalks; walk; walk = walk->outer)
            if (index < walk->next)
                ++walk->next;
    }

    std::unique_ptr<T> Remove(std::size_t index)
    {
        if (index >= Count())
            return nullptr;
        const auto place = fEntries.begin() + std::ptrdiff_t(index);
        std::unique_ptr<T> entry = std::move(*place);
        fEntries.erase(place);
        for (Walk* walk = fWalks; walk; walk = walk->outer)
            if (index < walk->next)
                --walk->next;
        return entry;
    }

    template <typename Visit> void ForEach(Visit visit)
    {
        Walk walk(*this);
        while (T* entry = At(walk.next)) {
            ++walk.next;
            visit(*entry);
        }
    }

private:
    struct Walk {
        explicit Walk(CWalkableList& walkedList)
            : list(walkedList)
            , outer(std::exchange(walkedList.fWalks, this))
        {
        }
        Walk(const Walk&) = delete;
        ~Walk() { list.fWalks = outer; }

        CWalkableList& list;
        Walk* outer;
        std::size_t next = 0;
    };

    std::vector<std::unique_ptr<T>> fEntries;
    Walk* fWalks = nullptr;
};

} // namespace Teskar
