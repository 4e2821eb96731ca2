#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// The samples around a place that a filter looks at. A positive shear starts each lower row one column
/// further left, a negative one further right.
struct CFilterBox {
    int32_t width;
    int32_t height;
    int32_t shear = 0;

    int64_t Area() const { return int64_t(width) * height; }
};

// The destination sample at (x, y) is made from the box whose top left corner is the source sample at
// (x, y), so the source reaches further right and down than the destination. An empty box writes nothing.

/// The mean, rounded to the nearest or down.
void AreaBlur_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round);
void AreaBlur_U32(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round);

/// The rank-th smallest sample; 1 is the minimum. The 32-bit form counts in the caller's histogram, whose
/// size is above every sample.
void AreaRank_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, uint32_t rank);
void AreaRank_U32(const CPixels& destination, const CPixels& source, uint32_t* histogram,
    uint32_t histogramSize, const CFilterBox& box, uint32_t rank);

/// The most frequent sample, the smallest of several.
void AreaMode_8(const CPixels& destination, const CPixels& source, const CFilterBox& box);

// Maximum, minimum and their difference. These boxes are upright.
void AreaMax_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);
void AreaMin_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);
void AreaDiff_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);

/// Gives each whole tile the mean of its samples. What is left at the right and at the bottom stays.
void TileAve_8(
    const CPixels& destination, const CPixels& source, int32_t tileWidth, int32_t tileHeight, bool round);

} // namespace Teskar
