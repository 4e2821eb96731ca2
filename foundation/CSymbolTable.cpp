#include "foundation/CSymbolTable.h"

#include <cstring>

namespace Teskar {

uint32_t SymbolLength(const char* name)
{
    return name ? uint32_t(std::strlen(name)) : 0;
}

uint32_t HashIndex(const void* bytes, uint32_t length, uint32_t bucketCount)
{
    if (!bytes || length == 0)
        return 0;
    const auto* next = static_cast<const uint8_t*>(bytes);
    // The remainder of the bytes, read as one long number. Processing four bytes at a time gives the same
    // result, as long as the byte-by-byte calculation never exceeds 32 bits.
    uint64_t hash = 0;
    for (; length >= 4; length -= 4, next += 4) {
        const uint32_t word
            = uint32_t(next[0]) << 24 | uint32_t(next[1]) << 16 | uint32_t(next[2]) << 8 | next[3];
        hash = ((hash << 32) | word) % bucketCount;
    }
    for (; length > 0; --length)
        hash = (hash << 8 | *next++) % bucketCount;
    return uint32_t(hash);
}

} // namespace Teskar
