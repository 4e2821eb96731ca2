#pragma once

#include <cstdint>
#include <forward_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Teskar {

uint32_t SymbolLength(const char* name);
uint32_t HashIndex(const void* bytes, uint32_t length, uint32_t bucketCount);

/// A hash table of named values, with a fixed number of buckets. Names are compared byte by byte.
template <typename V> class CSymbolTable {
public:
    struct CSymbolEntry {
        std::string name;
        V value;
    };
    /// Entries don't move in memory; the newest comes first.
    using Bucket = std::forward_list<CSymbolEntry>;

    explicit CSymbolTable(uint32_t bucketCount)
        : fBuckets(bucketCount)
    {
    }

    const V* Find(std::string_view name) const
    {
        for (const CSymbolEntry& entry : fBuckets[IndexOf(name)]) {
            if (entry.name == name)
                return &entry.value;
        }
        return nullptr;
    }
    bool Find(const char* name, V& value) const
    {
        const V* found = Find(std::string_view(name, SymbolLength(name)));
        if (found)
            value = *found;
        return found != nullptr;
    }

    /// Returns false and changes nothing if the name exists and `replace` is false.
    bool Add(std::string_view name, V value, bool replace)
    {
        if (const V* known = Find(name)) {
            if (replace)
                const_cast<V&>(*known) = std::move(value);
            return replace;
        }
        fBuckets[IndexOf(name)].push_front({ std::string(name), std::move(value) });
        return true;
    }

    const std::vector<Bucket>& Buckets() const { return fBuckets; }

private:
    uint32_t IndexOf(std::string_view name) const
    {
        return HashIndex(name.data(), uint32_t(name.size()), uint32_t(fBuckets.size()));
    }

    std::vector<Bucket> fBuckets;
};

} // namespace Teskar
