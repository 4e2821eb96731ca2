#pragma once

#include "foundation/text/UTF8.h"

#include <algorithm>
#include <cstdint>

namespace Teskar {

/// The UTF-8 bytes that several strings may share, with their count of characters. Data that is shared
/// is never written.
class CStrData {
public:
    CStrData() = default;
    CStrData(const CStrData& other);
    ~CStrData();
    CStrData& operator=(const CStrData& other);

    void Assign(const CStrData& other);
    /// Throws the out-of-memory error for more bytes than a string can count.
    void Resize(uint64_t bytes);

    /// Replaces `removed` bytes at the offset by a gap of `inserted` undefined ones.
    void Adjust(uint32_t offset, uint32_t removed, uint32_t inserted);

    // What a place holds, never reading past the end however the bytes are formed.
    uint32_t SizeAt(uint32_t offset) const
    {
        if (offset >= fBytes)
            return 0;
        return std::clamp(SizeUTF8Char(fText + offset), 1u, fBytes - offset);
    }
    char32_t CharAt(uint32_t offset) const;
    /// The bytes of so many characters from the offset on.
    uint32_t RangeSize(uint32_t offset, uint32_t characters) const;
    /// Where the character before the offset begins: the same places that steps forward reach.
    uint32_t Previous(uint32_t offset) const;
    /// The nearest place before the offset where a character surely begins. In sound text that is the
    /// previous one; in malformed text it may lie far back.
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
