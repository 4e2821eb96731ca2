/*
 * Computes all 65536 products in advance and holds the shared instance in a function-local static.
 */
#include "pixels/CBlendTable.h"

#include "foundation/CService.h"

namespace Teskar {

CBlendTable::CBlendTable()
    : CMemoryBlock(256 * 256)
{
    uint8_t* entry = Pointer();
    for (int alpha = 0; alpha < 256; ++alpha) {
        // Adding 127 rounds to nearest: 1 * 127 gives 0, 1 * 128 gives 1.
        for (int sample = 0; sample < 256; ++sample)
            *entry++ = uint8_t((alpha * sample + 127) / 255);
    }
}

CBlendTable* CBlendTable::Get(bool create)
{
    static CServiceT<CBlendTable> service;
    return service.Get(create);
}

} // namespace Teskar
