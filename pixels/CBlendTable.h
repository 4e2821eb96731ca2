#pragma once

#include "foundation/CBlock.h"

namespace Teskar {

/// The rounded products of two 8-bit values divided by 255, for pixel loops to look up at alpha * 256 +
/// sample.
class CBlendTable : public CMemoryBlock {
public:
    CBlendTable();

    /// The shared table, or null if there is none and `create` is false.
    static CBlendTable* Get(bool create = true);
};

} // namespace Teskar
