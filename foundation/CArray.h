#pragma once

#include "foundation/CBlock.h"
#include "foundation/MemoryFunctions.h"

#include <cstring>
#include <memory>
#include <type_traits>

namespace Teskar {

/// Trivially copyable values in a byte block. Positions and counts refer to values, not bytes.
template <typename T, typename Block = CObjectBlock> class CArray : public Block {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    CArray() = default;
    CArray(uint32_t count, const T& fill, uint32_t padCount)
        : Block(SizeOf(count), SizeOf(padCount))
    {
        std::fill_n(Base(), count, fill);
    }

    uint32_t Count() const { return CountOf(this->Size()); }
    static uint32_t CountOf(uint64_t bytes) { return uint32_t(bytes / sizeof(T)); }
    static uint64_t SizeOf(uint64_t count) { return CheckedSize(count, sizeof(T)); }

    T* Base() { return reinterpret_cast<T*>(this->Pointer()); }
    const T* Base() const { return reinterpret_cast<const T*>(this->Pointer()); }
    T* begin() { return Base(); }
    T* end() { return Base() + Count(); }
    const T* begin() const { return Base(); }
    const T* end() const { return Base() + Count(); }
    T& operator[](uint32_t index) { return Base()[index]; }
    const T& operator[](uint32_t index) const { return Base()[index]; }

    void Resize(uint32_t count) { Block::Resize(SizeOf(count)); }

    T* Insert(uint32_t index, const T& value)
    {
        const T copy = value;
        Block::Insert(SizeOf(index), &copy, 0, sizeof(T));
        return Base() + index;
    }
    void Remove(uint32_t index, uint32_t count = 1) { Block::Remove(SizeOf(index), SizeOf(count)); }

private:
    // These count bytes.
    using Block::Add;
    using Block::Allocate;
    using Block::Assign;
    using Block::Extract;
    using Block::Fill;
    using Block::Get;
    using Block::Set;
    using Block::Shrink;
};

/// Pointers to items that the owner of the list takes over and deletes.
template <typename T, typename Block = CObjectBlock> class CList : public CArray<T*, Block> {
public:
    /// Takes ownership of the item even if there is no memory to store it; it is then deleted.
    void InsertOrDelete(uint32_t index, T* item)
    {
        std::unique_ptr<T> owned(item);
        this->Insert(index, item);
        owned.release();
    }
    void AppendOrDelete(T* item) { InsertOrDelete(this->Count(), item); }
};

} // namespace Teskar
