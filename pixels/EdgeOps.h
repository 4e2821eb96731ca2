#pragma once

#include "pixels/PixelRows.h"

#include <algorithm>

namespace Teskar {

// These fill the samples of a view around an inner rectangle, which is inside the view and has valid samples.
// Both rectangles are in the coordinates of the view's bounds.

/// Fills with one value per plane.
template <typename Sample> void EdgeFill(const CPixels& view, const CRectL& inner, const Sample* values)
{
    const CRectL& bounds = view.GetBounds();
    ForEachRow(view, [&](int32_t plane, int32_t line) {
        Sample* row = PixelRow<Sample>(view, plane, line);
        const int32_t y = bounds.top + line;
        const bool isOutside = y < inner.top || y >= inner.bottom;
        std::fill(row, row + (isOutside ? bounds.right : inner.left) - bounds.left, values[plane]);
        std::fill(row + inner.right - bounds.left, row + bounds.Width(), values[plane]);
    });
}

/// Repeats the nearest sample of the inner rectangle.
template <typename Sample> void EdgeRepeat(const CPixels& view, const CRectL& inner)
{
    const CRectL& bounds = view.GetBounds();
    const int32_t left = inner.left - bounds.left;
    const int32_t right = inner.right - bounds.left;
    ForEachRow(view, [&](int32_t plane, int32_t line) {
        Sample* row = PixelRow<Sample>(view, plane, line);
        const int32_t nearest = std::clamp(bounds.top + line, inner.top, inner.bottom - 1) - bounds.top;
        if (nearest != line)
            std::copy_n(PixelRow<Sample>(view, plane, nearest) + left, inner.Width(), row + left);
        std::fill_n(row, left, row[left]);
        std::fill(row + right, row + bounds.Width(), row[right - 1]);
    });
}

} // namespace Teskar
