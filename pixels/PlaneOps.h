#pragma once

#include "pixels/PixelRows.h"

#include <algorithm>
#include <cstring>

namespace Teskar {

// Operations on every sample of the first view, which is written to and determines the size and planes. A
// second view must cover at least as much; planes are matched by position. Sample is uint8_t, uint16_t or
// uint32_t.

/// The source may overlap the destination within a row or further down.
template <typename Sample> void CopyPix(const CPixels& destination, const CPixels& source)
{
    if (destination.Width() < 1)
        return;
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        std::memmove(PixelRow<Sample>(destination, plane, y), PixelRow<Sample>(source, plane, y),
            destination.Width() * sizeof(Sample));
    });
}

template <typename Sample> void SwapPix(const CPixels& a, const CPixels& b)
{
    ForEachRow(a, [&](int32_t plane, int32_t y) {
        Sample* row = PixelRow<Sample>(a, plane, y);
        Sample* other = PixelRow<Sample>(b, plane, y);
        for (int32_t x = 0; x < a.Width(); ++x)
            std::swap(row[x], other[x]);
    });
}

/// `values` has one sample per plane; null means zeros.
template <typename Sample> void FillPix(const CPixels& view, const Sample* values)
{
    ForEachRow(view, [&](int32_t plane, int32_t y) {
        std::fill_n(PixelRow<Sample>(view, plane, y), view.Width(), values ? values[plane] : Sample(0));
    });
}

template <typename Sample> void InvertPix(const CPixels& destination, const CPixels& source)
{
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        const Sample* from = PixelRow<Sample>(source, plane, y);
        std::transform(from, from + std::max(destination.Width(), 0), PixelRow<Sample>(destination, plane, y),
            [](Sample sample) { return Sample(~sample); });
    });
}
template <typename Sample> void InvertPix(const CPixels& view)
{
    InvertPix<Sample>(view, view);
}

/// Copies the source's first plane into one of the destination's.
void CopyPlane_8(const CPixels& destination, int32_t plane, const CPixels& source);

/// Replaces each 8-bit sample with its entry in a table of 256.
void MapLUT_8(const CPixels& destination, const CPixels& source, const uint8_t* table);
inline void MapLUT_8(const CPixels& view, const uint8_t* table)
{
    MapLUT_8(view, view, table);
}

/// Multiplies each 8-bit sample by level / 255, using the blend table.
void DimPix_8(const CPixels& view, const uint8_t* blendTable, uint32_t level);

} // namespace Teskar
