#pragma once

#include "foundation/text/UTF8.h"

#include <algorithm>
#include <cstdint>

namespace Teskar {

/// UTF-8 bytes that can be shared by several strings, and the number of characters. Shared data is never
/// modified.
class CStrData {
public:
    CStrData() = default;
    CStrData(const CStrData& other);
    ~CStrData();
    CStrData& operator=(const CStrData& other);

    void Assign(const CStrData& other);
    /// Throws the out-of-memory error if there are more bytes than a string can hold.
    void Resize(uint64_t bytes);

    /// Replaces `removed` bytes at the offset with `inserted` uninitialised ones.
    void Adjust(uint32_t offset, uint32_t removed, uint32_t inserted);

    // The size of the character at an offset. Never reads past the end, even if the text is malformed.
    uint32_t SizeAt(uint32_t offset) const
    {
        if (offset >= fBytes)
            return 0;
        return std::clamp(SizeUTF8Char(fText + offset), 1u, fBytes - offset);
    }
    char32_t CharAt(uint32_t offset) const;
    /// The number of bytes in `characters` characters, starting at the offset.
    uint32_t RangeSize(uint32_t offset, uint32_t characters) const;
    /// The start of the character before the offset, consistent with moving forwards.
    uint32_t Previous(uint32_t offset) const;
    /// The nearest offset before this one that is certain to be the start of a character. In valid text, that
    /// is the previous character; in malformed text, it can be far back.
    uint32_t PreviousSurePlace(uint32_t offset) const;

    uint8_t* Text() { return fText; }
    const uint8_t* Text() const { return fText; }
    uint32_t Bytes() const { return fBytes; }
    uint32_t Count() const { return fCount; }
    void SetCount(uint32_t characters) { fCount = characters; }

private:
    uint8_t* fText = nullptr;
    uint32_t fBytes = 0;
    uint32_t fCount = 0;
};

} // namespace Teskar
