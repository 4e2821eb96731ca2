/*
 * Implements the block's editing operations on top of `BaseAlloc`, which calls the allocator only
 * when the padded capacity changes. Growing operations resize first and then move bytes; `Remove`
 * moves first and then resizes. `Insert` and `Assign` also accept bytes of the block itself as
 * their source. The memory classes at the end pass the requests on to three families of allocation
 * functions.
 */
#include "foundation/CBlock.h"

#include "foundation/CException.h"
#include "foundation/MemoryFunctions.h"

#include <cstring>
#include <functional>
#include <vector>

namespace Teskar {

namespace {

/// Whether these are the block's own bytes, which a change of its size moves or frees.
bool IsPartOf(const CBlock& block, const void* source)
{
    // The function objects also give a defined order for pointers into unrelated memory, which the
    // plain operators don't. An empty block contains nothing.
    const auto* const bytes = static_cast<const uint8_t*>(source);
    return std::greater_equal<>()(bytes, block.Pointer())
        && std::less<>()(bytes, block.Pointer() + block.Size());
}

} // namespace

uint64_t CBlock::Pad(uint64_t size, uint64_t granularity)
{
    if (granularity < 2 || size % granularity == 0)
        return size;
    // For 10 bytes and a granularity of 8, 6 are missing, which gives 16.
    const uint64_t missing = granularity - size % granularity;
    // The sum has wrapped around.
    if (size + missing < size)
        throw CSystemError(platform::memFullErr);
    return size + missing;
}

void CBlock::BaseAlloc(uint64_t size, bool keep)
{
    if (size == 0) {
        BaseFree();
        return;
    }
    // The capacity isn't stored, but computed again from the size. With a pad of 16, growing from
    // 20 to 30 bytes stays at 32 and needs no allocation.
    const uint64_t newCapacity = Pad(size, fPad);
    const uint64_t oldCapacity = Pad(fSize, fPad);
    if (newCapacity != oldCapacity)
        fData = static_cast<uint8_t*>(BlockAlloc(fData, newCapacity, oldCapacity, keep));
    // Set last, so that the old size still stands if the allocation throws.
    fSize = size;
}

void CBlock::BaseFree()
{
    // An empty block has no memory, so freeing twice does nothing.
    if (fSize == 0)
        return;
    BlockFree(fData, Pad(fSize, fPad));
    fData = nullptr;
    fSize = 0;
}

void CBlock::Resize(uint64_t size)
{
    BaseAlloc(size, true);
}

// Only the bytes beyond the old size are filled; when shrinking, none are.
void CBlock::Resize(uint64_t size, uint8_t fill)
{
    const uint64_t oldSize = fSize;
    Resize(size);
    if (size > oldSize)
        Fill(oldSize, size - oldSize, fill);
}

void CBlock::Allocate(uint64_t size, uint8_t fill)
{
    // All bytes are overwritten next, so the old ones needn't be kept.
    BaseAlloc(size, false);
    Fill(0, size, fill);
}

void CBlock::Shrink(uint64_t count)
{
    // Shrinking by more than the size empties the block: 10 bytes less 12 gives 0, not a wrapped
    // number.
    if (count != 0)
        Resize(count < fSize ? fSize - count : 0);
}

void CBlock::Add(uint64_t position, uint64_t count)
{
    if (count == 0)
        return;
    const uint64_t oldSize = fSize;
    if (oldSize + count < oldSize)
        throw CSystemError(platform::memFullErr);
    Resize(oldSize + count);
    // Opens a gap: with 10 bytes, position 4 and count 3, bytes 4 to 9 move to 7 to 12. The gap's
    // contents are left over. `fData` must be read after `Resize`, which can change it.
    MoveData(fData + position, fData + position + count, oldSize - position);
}

void CBlock::Add(uint64_t position, uint64_t count, uint8_t fill)
{
    Add(position, count);
    Fill(position, count, fill);
}

void CBlock::Insert(uint64_t position, const void* source, uint64_t sourceOffset, uint64_t count)
{
    if (!IsPartOf(*this, source)) {
        Add(position, count);
        Set(position, count, source, sourceOffset);
        return;
    }
    // Making space can move the bytes that are to be inserted.
    const auto* const bytes = static_cast<const uint8_t*>(source) + sourceOffset;
    // The copy survives both the reallocation and the shift in `Add`.
    const std::vector<uint8_t> copy(bytes, bytes + count);
    Add(position, count);
    Set(position, count, copy.data(), 0);
}

void CBlock::Insert(uint64_t position, const CBlock& source, uint64_t sourceOffset, uint64_t count)
{
    Insert(position, source.fData, sourceOffset, count);
}

void CBlock::Remove(uint64_t position, uint64_t count)
{
    if (count == 0)
        return;
    // Closes the gap before shrinking, which could cut off the bytes at the end. With 10 bytes,
    // position 2 and count 3, bytes 5 to 9 move to 2 to 6.
    MoveData(fData + position + count, fData + position, fSize - position - count);
    Resize(fSize - count);
}

void CBlock::Extract(uint64_t position, uint64_t count, void* destination, uint64_t destinationOffset)
{
    Get(position, count, destination, destinationOffset);
    Remove(position, count);
}

// The destination isn't resized, so it must already have room.
void CBlock::Extract(uint64_t position, uint64_t count, CBlock& destination, uint64_t destinationOffset)
{
    Extract(position, count, destination.fData, destinationOffset);
}

void CBlock::Extract(uint64_t position, uint64_t count, CBlock& destination)
{
    // Replaces what the destination held. It must be another block, since it's resized before the
    // bytes are read.
    destination.BaseAlloc(count, false);
    Extract(position, count, destination, 0);
}

void CBlock::Set(uint64_t position, uint64_t count, const void* source, uint64_t sourceOffset)
{
    // A null source leaves the bytes as they are, so `Insert` with one only makes space.
    if (count != 0 && source)
        MoveData(static_cast<const uint8_t*>(source) + sourceOffset, fData + position, count);
}

void CBlock::Set(uint64_t position, uint64_t count, const CBlock& source, uint64_t sourceOffset)
{
    Set(position, count, source.fData, sourceOffset);
}

void CBlock::Get(uint64_t position, uint64_t count, void* destination, uint64_t destinationOffset) const
{
    if (count != 0 && destination)
        MoveData(fData + position, static_cast<uint8_t*>(destination) + destinationOffset, count);
}

void CBlock::Get(uint64_t position, uint64_t count, CBlock& destination, uint64_t destinationOffset) const
{
    Get(position, count, destination.fData, destinationOffset);
}

void CBlock::Fill(uint64_t position, uint64_t count, uint8_t value)
{
    // An empty block has a null pointer, which `memset` mustn't get.
    if (count != 0)
        std::memset(fData + position, value, count);
}

void CBlock::Assign(const void* source, uint64_t sourceOffset, uint64_t count)
{
    if (!IsPartOf(*this, source)) {
        BaseAlloc(count, false);
        Set(0, count, source, sourceOffset);
        return;
    }
    // Resizing first would lose the bytes.
    Set(0, count, source, sourceOffset);
    // The bytes are at the front by now, so cutting off the rest keeps them.
    Resize(count);
}

void CBlock::Assign(const CBlock& source, uint64_t sourceOffset, uint64_t count)
{
    Assign(source.fData, sourceOffset, count);
}

// Copies the bytes but not the pad, so the capacities can differ.
CBlock& CBlock::operator=(const CBlock& other)
{
    if (this != &other)
        Assign(other, 0, other.fSize);
    return *this;
}

bool CBlock::Equals(const CBlock& other) const
{
    // Blocks with different pads can be equal. The size is tested first because `memcmp` mustn't
    // get null pointers.
    return fSize == other.fSize && (fSize == 0 || std::memcmp(fData, other.fData, fSize) == 0);
}

void* CObjectMemory::Resize(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep)
{
    // The object functions take the old capacity before the new one, unlike this method.
    return keep ? ObjResize(data, oldCapacity, newCapacity) : ObjReallocate(data, oldCapacity, newCapacity);
}

void CObjectMemory::Free(void* data, uint64_t capacity)
{
    ObjFree(data, capacity);
}

// These functions aren't told the old capacity.
void* CHeapMemory::Resize(void* data, uint64_t newCapacity, uint64_t, bool keep)
{
    return keep ? MemResize(data, newCapacity) : MemReallocate(data, newCapacity);
}

void CHeapMemory::Free(void* data, uint64_t)
{
    MemFree(data);
}

void* CPointerMemory::Resize(void* data, uint64_t newCapacity, uint64_t, bool keep)
{
    char* pointer = static_cast<char*>(data);
    return keep ? PtrResize(pointer, newCapacity) : PtrReallocate(pointer, newCapacity);
}

void CPointerMemory::Free(void* data, uint64_t)
{
    PtrFree(static_cast<char*>(data));
}

} // namespace Teskar
