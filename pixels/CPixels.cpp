#include "pixels/CPixels.h"

#include <algorithm>

namespace Teskar {

void CPixels::SetPlanes(int32_t first, int32_t count)
{
    fFirstPlane = first;
    fPlanes.assign(size_t(std::max(count, 0)), nullptr);
}

void CPixels::ClearPointers()
{
    std::fill(fPlanes.begin(), fPlanes.end(), nullptr);
}

void CPixels::Readjust(const CRectL& bounds)
{
    const int64_t rows = int64_t(bounds.top) - fBounds.top;
    const int64_t bits = fBitOffset + (int64_t(bounds.left) - fBounds.left) * fColumnBits;
    // Shifting and masking round down, even to the left of the view.
    for (uint8_t*& plane : fPlanes) {
        if (plane)
            plane += rows * RowBytes() + (bits >> 3);
    }
    fBitOffset = int32_t(bits & 7);
    fBounds = bounds;
}

} // namespace Teskar
