#pragma once

#include "foundation/CBlock.h"

namespace Teskar {

/// The products of two 8-bit values divided by 255 and rounded, so that pixel loops only look them up:
/// the entry at alpha * 256 + sample.
class CBlendTable : public CMemoryBlock {
public:
    CBlendTable();

    /// The shared table, or null when there is none and `create` is false.
    static CBlendTable* Get(bool create = true);
};

} // namespace Teskar
