#include "foundation/text/CStrData.h"

#include "foundation/CBlock.h"
#include "foundation/CException.h"
#include "foundation/MemoryFunctions.h"

namespace Teskar {

namespace {

constexpr uint64_t kPad = 16;

uint64_t Capacity(uint64_t bytes)
{
    return CBlock::Pad(bytes, kPad);
}

/// Whether it is certain that no character extends across the offset. In malformed text, the first byte of a
/// character can be part of the one before it.
bool IsBetweenCharacters(const uint8_t* text, uint32_t offset)
{
    for (uint32_t back = 1; back < kMaximumCharacterBytes && back <= offset; ++back) {
        if (gUTF8Bytes[text[offset - back]] > back)
            return false;
    }
    return true;
}

} // namespace

CStrData::CStrData(const CStrData& other)
{
    Assign(other);
}

CStrData::~CStrData()
{
    ObjFree(fText, Capacity(fBytes));
}

CStrData& CStrData::operator=(const CStrData& other)
{
    Assign(other);
    return *this;
}

void CStrData::Assign(const CStrData& other)
{
    if (this == &other)
        return;
    Resize(other.fBytes);
    MoveData(other.fText, fText, other.fBytes);
    fCount = other.fCount;
}

void CStrData::Resize(uint64_t bytes)
{
    if (bytes > UINT32_MAX)
        throw CSystemError(platform::memFullErr);
    const uint64_t oldCapacity = Capacity(fBytes);
    const uint64_t newCapacity = Capacity(bytes);
    if (newCapacity == 0) {
        ObjFree(fText, oldCapacity);
        fText = nullptr;
    } else if (newCapacity != oldCapacity) {
        fText = static_cast<uint8_t*>(ObjResize(fText, oldCapacity, newCapacity));
    }
    fBytes = uint32_t(bytes);
}

void CStrData::Adjust(uint32_t offset, uint32_t removed, uint32_t inserted)
{
    const uint32_t tail = fBytes - offset - removed;
    if (inserted > removed) {
        Resize(uint64_t(fBytes) + (inserted - removed));
        MoveData(fText + offset + removed, fText + offset + inserted, tail);
    } else if (inserted < removed) {
        MoveData(fText + offset + removed, fText + offset + inserted, tail);
        Resize(fBytes - (removed - inserted));
    }
}

char32_t CStrData::CharAt(uint32_t offset) const
{
    if (offset >= fBytes)
        return 0;
    if (gUTF8Bytes[fText[offset]] > fBytes - offset)
        return 0xFFFD;
    uint32_t size;
    return DecodeUTF8(fText + offset, size);
}

uint32_t CStrData::RangeSize(uint32_t offset, uint32_t characters) const
{
    uint32_t end = offset;
    while (characters-- > 0 && end < fBytes)
        end += SizeAt(end);
    return end - offset;
}

uint32_t CStrData::PreviousSurePlace(uint32_t offset) const
{
    uint32_t previous = std::min(offset, fBytes);
    previous -= previous > 0;
    while (previous > 0 && !IsBetweenCharacters(fText, previous))
        --previous;
    return previous;
}

uint32_t CStrData::Previous(uint32_t offset) const
{
    offset = std::min(offset, fBytes);
    uint32_t previous = PreviousSurePlace(offset);
    while (previous + SizeAt(previous) < offset)
        previous += SizeAt(previous);
    return previous;
}

} // namespace Teskar
