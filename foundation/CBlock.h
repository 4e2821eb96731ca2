/*
 * Separates what a byte buffer does from where its memory comes from. `CBlock` holds the pointer,
 * size and pad and does the editing, but gets and frees memory through two virtual methods.
 * `CBlockOf` implements these with the static functions of a memory class, and also has the public
 * constructors and the destructor that frees the bytes. Code that takes a `CBlock` thus works with
 * each kind of memory.
 */
#pragma once

#include <cstdint>

namespace Teskar {

/// A growable buffer that owns its bytes; copies are deep. Its capacity is the size rounded up to a multiple
/// of its pad, so that a block that grows in small steps is rarely reallocated. Callers must keep positions
/// and counts inside the block.
class CBlock {
public:
    // Frees nothing: at this point the derived part is gone, and `BlockFree` would have no
    // implementation. A class that implements it must call `BaseFree` in its own destructor.
    virtual ~CBlock() = default;

    // Null if the block is empty. Any change of the size can make an earlier pointer invalid.
    uint8_t* Pointer() { return fData; }
    const uint8_t* Pointer() const { return fData; }
    uint64_t Size() const { return fSize; }
    bool IsEmpty() const { return fSize == 0; }
    uint64_t Granularity() const { return fPad; }

    /// `size` rounded up to the next multiple of the granularity.
    static uint64_t Pad(uint64_t size, uint64_t granularity);

    /// All size changes go through here. With `keep`, the bytes within both sizes are preserved.
    void BaseAlloc(uint64_t size, bool keep);
    void BaseFree();

    // Bytes that are added at the end aren't initialised here; the overload with `fill` sets them.
    void Resize(uint64_t size);
    void Resize(uint64_t size, uint8_t fill);
    void Allocate(uint64_t size, uint8_t fill);
    void Shrink(uint64_t count);

    // Makes space before `position`; a position equal to the size appends.
    void Add(uint64_t position, uint64_t count);
    void Add(uint64_t position, uint64_t count, uint8_t fill);
    void Insert(uint64_t position, const void* source, uint64_t sourceOffset, uint64_t count);
    void Insert(uint64_t position, const CBlock& source, uint64_t sourceOffset, uint64_t count);
    void Remove(uint64_t position, uint64_t count);
    // Copies bytes out and then removes them. Only the overload without a destination offset
    // resizes the destination.
    void Extract(uint64_t position, uint64_t count, void* destination, uint64_t destinationOffset);
    void Extract(uint64_t position, uint64_t count, CBlock& destination, uint64_t destinationOffset);
    void Extract(uint64_t position, uint64_t count, CBlock& destination);

    // `Set` and `Get` overwrite existing bytes and never change a size. They do nothing if the
    // outside pointer is null.
    void Set(uint64_t position, uint64_t count, const void* source, uint64_t sourceOffset);
    void Set(uint64_t position, uint64_t count, const CBlock& source, uint64_t sourceOffset);
    void Get(uint64_t position, uint64_t count, void* destination, uint64_t destinationOffset) const;
    void Get(uint64_t position, uint64_t count, CBlock& destination, uint64_t destinationOffset) const;
    void Fill(uint64_t position, uint64_t count, uint8_t value);

    // Makes the block exactly `count` bytes long, with the source's bytes. The source can be part
    // of this block.
    void Assign(const void* source, uint64_t sourceOffset, uint64_t count);
    void Assign(const CBlock& source, uint64_t sourceOffset, uint64_t count);
    CBlock& operator=(const CBlock& other);

    bool Equals(const CBlock& other) const;

protected:
    // A pad of 0 becomes 1, which means no rounding.
    explicit CBlock(uint64_t pad)
        : fPad(pad == 0 ? 1 : pad)
    {
    }
    // Copying needs an allocation, which only a derived class can do, so `CBlockOf` defines its
    // own copy constructor.
    CBlock(const CBlock&) = delete;

    /// Returns memory of the new capacity, with the old contents.
    virtual void* BlockAlloc(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep) = 0;
    // `capacity` is the padded size, the same number that `BlockAlloc` got as its new capacity.
    virtual void BlockFree(void* data, uint64_t capacity) = 0;

private:
    // Null exactly when `fSize` is 0.
    uint8_t* fData = nullptr;
    uint64_t fSize = 0;
    // Must stay the same while there is memory, because the capacity to free is computed from it.
    uint64_t fPad;
};

/// Allocates a block's bytes.
struct CObjectMemory {
    // For a block's first allocation, `data` is null and `oldCapacity` is 0. A new capacity of 0
    // never arrives here, as `BaseAlloc` frees instead.
    static void* Resize(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep);
    static void Free(void* data, uint64_t capacity);
};
struct CHeapMemory {
    static void* Resize(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep);
    static void Free(void* data, uint64_t capacity);
};
struct CPointerMemory {
    static void* Resize(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep);
    static void Free(void* data, uint64_t capacity);
};

// A block whose bytes come from `Memory`, which needs static `Resize` and `Free` functions like
// those above.
template <typename Memory> class CBlockOf : public CBlock {
public:
    CBlockOf()
        : CBlock(1)
    {
    }
    explicit CBlockOf(uint64_t size, uint64_t pad = 1)
        : CBlock(pad)
    {
        // Called here and not in the constructor of `CBlock`, where the virtual call couldn't
        // reach `BlockAlloc` below.
        BaseAlloc(size, false);
    }
    CBlockOf(uint64_t size, uint8_t fill, uint64_t pad)
        : CBlockOf(size, pad)
    {
        Fill(0, size, fill);
    }
    CBlockOf(const void* source, uint64_t sourceOffset, uint64_t count, uint64_t pad)
        : CBlock(pad)
    {
        Assign(source, sourceOffset, count);
    }
    // Also takes over the pad, through the constructor for any `CBlock`.
    CBlockOf(const CBlockOf& other)
        : CBlockOf(static_cast<const CBlock&>(other))
    {
    }
    explicit CBlockOf(const CBlock& source)
        : CBlockOf(source, source.Granularity())
    {
    }
    // Copies the bytes, but pads them in its own way.
    CBlockOf(const CBlock& source, uint64_t pad)
        : CBlock(pad)
    {
        Assign(source, 0, source.Size());
    }
    CBlockOf(const CBlock& source, uint64_t sourceOffset, uint64_t count)
        : CBlockOf(source, sourceOffset, count, source.Granularity())
    {
    }
    CBlockOf(const CBlock& source, uint64_t sourceOffset, uint64_t count, uint64_t pad)
        : CBlock(pad)
    {
        Assign(source, sourceOffset, count);
    }
    // Has to happen here, while `BlockFree` still leads to `Memory`.
    ~CBlockOf() override { BaseFree(); }

    CBlockOf& operator=(const CBlockOf& other)
    {
        CBlock::operator=(other);
        return *this;
    }
    // The source can use another kind of memory, since only its bytes are copied and never its
    // pointer.
    CBlockOf& operator=(const CBlock& other)
    {
        CBlock::operator=(other);
        return *this;
    }

protected:
    void* BlockAlloc(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep) override
    {
        return Memory::Resize(data, newCapacity, oldCapacity, keep);
    }
    void BlockFree(void* data, uint64_t capacity) override { Memory::Free(data, capacity); }
};

using CObjectBlock = CBlockOf<CObjectMemory>;
using CMemoryBlock = CBlockOf<CHeapMemory>;
using CPointerBlock = CBlockOf<CPointerMemory>;

} // namespace Teskar
