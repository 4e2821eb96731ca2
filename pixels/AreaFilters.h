#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// The neighbourhood that a filter reads. A positive shear starts each lower row one column further left, a
/// negative one further right.
struct CFilterBox {
    int32_t width;
    int32_t height;
    int32_t shear = 0;

    int64_t Area() const { return int64_t(width) * height; }
};

// The destination sample at (x, y) is computed from the box whose top left corner is the source sample at (x,
// y), so the source extends further right and down than the destination. With an empty box, nothing is
// written.

/// The mean, rounded to nearest or down.
void AreaBlur_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round);
void AreaBlur_U32(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round);

/// The rank-th smallest sample; 1 is the minimum. The 32-bit version counts in the caller's histogram, which
/// must be larger than the largest sample.
void AreaRank_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, uint32_t rank);
void AreaRank_U32(const CPixels& destination, const CPixels& source, uint32_t* histogram,
    uint32_t histogramSize, const CFilterBox& box, uint32_t rank);

/// The most frequent sample, or the smallest of several.
void AreaMode_8(const CPixels& destination, const CPixels& source, const CFilterBox& box);

// Maximum, minimum and their difference. These boxes have no shear.
void AreaMax_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);
void AreaMin_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);
void AreaDiff_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight);

/// Sets the samples of each whole tile to their mean. Incomplete tiles at the right and bottom are left
/// unchanged.
void TileAve_8(
    const CPixels& destination, const CPixels& source, int32_t tileWidth, int32_t tileHeight, bool round);

} // namespace Teskar
