/*
 * Packs strings one after another into blocks that are never moved or resized, so earlier pointers
 * stay valid.
 */
#include "layout/CStringScope.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr size_t kBlockSize = 3900;

} // namespace

const char* CStringScope::AddString(const char* text, size_t length)
{
    const size_t needed = length + 1;
    // The rest of the old block is given up. A text of 5000 characters gets a block of exactly
    // 5001.
    if (needed > fFree) {
        const size_t size = std::max(needed, kBlockSize);
        fBlocks.push_back(std::make_unique_for_overwrite<char[]>(size));
        fNext = fBlocks.back().get();
        fFree = size;
    }
    char* const copy = fNext;
    *std::copy_n(text, length, copy) = 0;
    fNext += needed;
    fFree -= needed;
    return copy;
}

} // namespace Teskar
