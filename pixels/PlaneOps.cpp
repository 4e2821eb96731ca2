#include "pixels/PlaneOps.h"

namespace Teskar {

void MapLUT_8(const CPixels& destination, const CPixels& source, const uint8_t* table)
{
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
        const uint8_t* from = PixelRow<uint8_t>(source, plane, y);
        for (int32_t x = 0; x < destination.Width(); ++x)
            result[x] = table[from[x]];
    });
}

void DimPix_8(const CPixels& view, const uint8_t* blendTable, uint32_t level)
{
    MapLUT_8(view, blendTable + level * 256);
}

} // namespace Teskar
