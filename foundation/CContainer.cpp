#include "foundation/CContainer.h"

#include "foundation/CException.h"

namespace Teskar {

namespace {

constexpr uint64_t kCopySize = 1024 * 1024;

[[noreturn]] void ThrowEndOfData()
{
    throw CError(
        "$$$/Teskar/Container/Error/EndOfData=The end of data was reached while reading from a container.",
        false, true);
}

uint64_t MissingTo(uint64_t alignment, uint64_t position)
{
    return alignment < 2 ? 0 : CBlock::Pad(position, alignment) - position;
}

} // namespace

void CContainer::Restart(uint64_t length)
{
    fLength = length;
    fPosition = 0;
}

CContainer& CContainer::Get(void* destination, uint64_t count)
{
    if (count > fLength - fPosition)
        ThrowEndOfData();
    if (count != 0) {
        Read(destination, count);
        fPosition += count;
    }
    return *this;
}

CContainer& CContainer::Put(const void* source, uint64_t count)
{
    if (count != 0) {
        Write(source, count);
        fPosition += count;
        fLength = std::max(fLength, fPosition);
    }
    return *this;
}

CContainer& CContainer::Skip(uint64_t count)
{
    if (count > fLength - fPosition)
        ThrowEndOfData();
    return SetReadPosition(fPosition + count);
}

CContainer& CContainer::Pad(uint64_t count)
{
    if (fPosition + count < fPosition)
        throw CSystemError(platform::memFullErr);
    return SetWritePosition(fPosition + count);
}

CContainer& CContainer::SetReadPosition(uint64_t position)
{
    if (position > fLength)
        ThrowEndOfData();
    if (position != fPosition) {
        AdjustPosition(position);
        fPosition = position;
    }
    return *this;
}

CContainer& CContainer::SetWritePosition(uint64_t position)
{
    if (position > fLength) {
        AdjustLength(position);
        fLength = position;
    }
    return SetReadPosition(position);
}

CContainer& CContainer::SetLength(uint64_t length)
{
    if (length != fLength) {
        AdjustLength(length);
        fLength = length;
        fPosition = std::min(fPosition, length);
    }
    return *this;
}

CContainer& CContainer::GetAt(void* destination, uint64_t count, uint64_t offset)
{
    SetReadPosition(offset);
    return Get(destination, count);
}

CContainer& CContainer::PutAt(const void* source, uint64_t count, uint64_t offset)
{
    SetWritePosition(offset);
    return Put(source, count);
}

CContainer& CContainer::SkipAlign(uint64_t alignment)
{
    return Skip(MissingTo(alignment, fPosition));
}

CContainer& CContainer::PadAlign(uint64_t alignment)
{
    return Pad(MissingTo(alignment, fPosition));
}

CContainer& CContainer::FillAlign(uint64_t alignment, uint8_t byte)
{
    Fill(MissingTo(alignment, fPosition), byte);
    return *this;
}

CBlockContainer::CBlockContainer(CBlock& block)
    : fBlock(block)
{
    SyncWithBlock();
}

void CBlockContainer::SyncWithBlock()
{
    Restart(fBlock.Size());
}

void CBlockContainer::AdjustLength(uint64_t length)
{
    fBlock.Resize(length, 0);
}

void CBlockContainer::Read(void* destination, uint64_t count)
{
    fBlock.Get(GetPosition(), count, destination, 0);
}

void CBlockContainer::Write(const void* source, uint64_t count)
{
    const uint64_t end = GetPosition() + count;
    if (end > fBlock.Size())
        fBlock.Resize(end);
    fBlock.Set(GetPosition(), count, source, 0);
}

CMemoryContainer::CMemoryContainer(uint64_t granularity)
    : CMemoryContainer(std::make_unique<CMemoryBlock>(0, granularity))
{
}

CMemoryContainer::CMemoryContainer(std::unique_ptr<CMemoryBlock> block)
    : CBlockContainer(*block)
    , fOwnBlock(std::move(block))
{
}

void Copy(CContainer& destination, CContainer& source)
{
    destination.AdjustLength(0);
    destination.Restart(0);
    CMemoryBlock buffer(kCopySize);
    // The partial piece comes first, so that all the others are full.
    const uint64_t length = source.GetLength() - source.GetPosition();
    uint64_t size = length % kCopySize;
    for (uint64_t left = length; left > 0; left -= size, size = kCopySize) {
        if (size == 0)
            size = kCopySize;
        source.Get(buffer.Pointer(), size);
        destination.Put(buffer.Pointer(), size);
    }
}

} // namespace Teskar
