/*
 * Holds the 8-bit plane kernels that aren't templates; they work row by row, with the destination
 * setting the size, and DimPix_8 is a table lookup in place.
 */
#include "pixels/PlaneOps.h"

#include <algorithm>

namespace Teskar {

void CopyPlane_8(const CPixels& destination, int32_t plane, const CPixels& source)
{
    for (int32_t y = 0; y < destination.Height(); ++y) {
        std::copy_n(PixelRow<uint8_t>(source, 0, y), std::max(destination.Width(), 0),
            PixelRow<uint8_t>(destination, plane, y));
    }
}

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
    // The blend table has 256 entries per level, so level 2 starts at entry 512.
    MapLUT_8(view, blendTable + level * 256);
}

} // namespace Teskar
