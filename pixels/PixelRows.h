#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// The samples of one row of one of the view's planes.
template <typename Sample> Sample* PixelRow(const CPixels& view, int32_t plane, int32_t y)
{
    return reinterpret_cast<Sample*>(view.GetPtr(plane) + y * view.RowBytes());
}

/// Calls `work(plane, y)` for every row of every plane, from the top of the first plane on.
template <typename Work> void ForEachRow(const CPixels& area, Work work)
{
    for (int32_t plane = 0; plane < area.PlaneCount(); ++plane) {
        for (int32_t y = 0; y < area.Height(); ++y)
            work(plane, y);
    }
}

} // namespace Teskar
