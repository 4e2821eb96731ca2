#pragma once

#include "foundation/CRect.h"
#include "pixels/CPixmap.h"

#include <bit>
#include <cstdint>
#include <type_traits>

namespace Teskar {

// Operations on a rectangle and a range of planes, for any pixmaps with 8, 16 or 32 bits per sample. Those on
// two pixmaps do nothing if the depths or the sizes of the clipped rectangles differ. If the plane ranges
// differ, the smaller count applies. Within the same pixmap, the rectangles mustn't overlap.

void CopyPixels(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
    const CRectL& sourceArea, int32_t destinationFirst = 0, int32_t destinationCount = -1,
    int32_t sourceFirst = 0, int32_t sourceCount = -1);
void CopyPixels(CPixmap& destination, CPixmap& source, int32_t destinationFirst = 0,
    int32_t destinationCount = -1, int32_t sourceFirst = 0, int32_t sourceCount = -1);

void SwapPixels(CPixmap& a, CPixmap& b, const CRectL& areaA, const CRectL& areaB, int32_t firstA = 0,
    int32_t countA = -1, int32_t firstB = 0, int32_t countB = -1);
void SwapPixels(CPixmap& a, CPixmap& b);

/// `values` has one sample per plane in the range, in the pixmap's depth.
void FillPlanes(
    CPixmap& pixmap, const CRectL& area, const void* values, int32_t firstPlane = 0, int32_t planeCount = -1);
void FillPlanes(CPixmap& pixmap, const void* values, int32_t firstPlane = 0, int32_t planeCount = -1);

/// Fills every plane with the lowest bits of the pattern, as many as a sample has.
void FillBits(CPixmap& pixmap, const CRectL& area, uint32_t bits, int32_t firstPlane, int32_t planeCount);

template <typename Sample>
void FillPixels(
    CPixmap& pixmap, const CRectL& area, Sample value, int32_t firstPlane = 0, int32_t planeCount = -1)
{
    if constexpr (std::is_floating_point_v<Sample>)
        FillBits(pixmap, area, std::bit_cast<uint32_t>(float(value)), firstPlane, planeCount);
    else
        FillBits(pixmap, area, uint32_t(std::make_unsigned_t<Sample>(value)), firstPlane, planeCount);
}
template <typename Sample>
void FillPixels(CPixmap& pixmap, Sample value, int32_t firstPlane = 0, int32_t planeCount = -1)
{
    FillPixels(pixmap, pixmap.Bounds(), value, firstPlane, planeCount);
}

void InvertPixels(CPixmap& pixmap, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);
void InvertPixels(CPixmap& pixmap);

// Converts planar colour or grey, with or without alpha, to 32-bit display pixels.
void MakeARGBDisplayPixels(
    CPixmap& display, CPixmap& source, const CRectL& displayArea, const CRectL& sourceArea);
void MakeARGBDisplayPixels(CPixmap& display, CPixmap& source);
void MakeRGBDisplayPixels(
    CPixmap& display, CPixmap& source, const CRectL& displayArea, const CRectL& sourceArea);
void MakeRGBDisplayPixels(CPixmap& display, CPixmap& source);
/// Reverses the bytes of each display pixel.
void SwapRGBDisplayPixels(CPixmap& display, const CRectL& area);
void SwapRGBDisplayPixels(CPixmap& display);

} // namespace Teskar
