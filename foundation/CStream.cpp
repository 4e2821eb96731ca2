/*
 * Builds the transfers of blocks, containers and fill bytes on the virtual Get and Put. The bytes
 * pass through unchanged even if swapping is on, so GetBuffer hands the setting on to the
 * container, where the values are parsed later.
 */
#include "foundation/CStream.h"

#include "foundation/CContainer.h"

namespace Teskar {

namespace {

constexpr uint64_t kFillSize = 16384;
constexpr uint64_t kStreamReadSize = 1024 * 1024;

} // namespace

void CStream::GetBlock(CBlock& block)
{
    GetBlock(block, 0, block.Size());
}

void CStream::GetBlock(CBlock& block, uint64_t offset, uint64_t count)
{
    Get(block.Pointer() + offset, count);
}

void CStream::PutBlock(const CBlock& block)
{
    PutBlock(block, 0, block.Size());
}

void CStream::PutBlock(const CBlock& block, uint64_t offset, uint64_t count)
{
    Put(block.Pointer() + offset, count);
}

void CStream::GetBuffer(CMemoryContainer& container, uint64_t count)
{
    container.SetLength(0);
    // Holds at most 1 MB, so a huge count doesn't cause an equally huge allocation here before
    // data has arrived.
    CMemoryBlock piece(std::min(count, kStreamReadSize));
    while (count > 0) {
        const uint64_t size = std::min(count, kStreamReadSize);
        Get(piece.Pointer(), size);
        container.Put(piece.Pointer(), size);
        count -= size;
    }
    container.SetReadPosition(0);
    container.SetSwapping(fSwap);
}

void CStream::PutBuffer(const CMemoryContainer& container)
{
    if (container.GetLength() != 0)
        Put(container.Pointer(), container.GetLength());
}

void CStream::Fill(uint64_t count, uint8_t byte)
{
    const CMemoryBlock buffer(std::min(count, kFillSize), byte, 1);
    // For 40000 bytes, this writes 16384 twice and leaves 7232 for the last call.
    for (; count >= kFillSize; count -= kFillSize)
        Put(buffer.Pointer(), kFillSize);
    if (count > 0)
        Put(buffer.Pointer(), count);
}

} // namespace Teskar
