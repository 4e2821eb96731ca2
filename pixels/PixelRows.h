#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// The samples of a row in one of the view's planes.
template <typename Sample> Sample* PixelRow(const CPixels& view, int32_t plane, int32_t y)
{
    return reinterpret_cast<Sample*>(view.GetPtr(plane) + y * view.RowBytes());
}

/// Calls `work(plane, y)` for every row of every plane, starting at the top of the first plane.
template <typename Work> void ForEachRow(const CPixels& area, Work work)
{
    for (int32_t plane = 0; plane < area.PlaneCount(); ++plane) {
        for (int32_t y = 0; y < area.Height(); ++y)
            work(plane, y);
    }
}

/// Calls `operation` with a sample of the type for the depth, and does nothing for other depths.
template <typename Operation> void ForDepth(int32_t bits, Operation operation)
{
    if (bits == 8)
        operation(uint8_t());
    else if (bits == 16)
        operation(uint16_t());
    else if (bits == 32)
        operation(uint32_t());
}

// Let an operation blend either an image or a colour: for a plane and y, they return a row of 8-bit samples,
// indexed by x.

inline auto ImageRows(const CPixels& view)
{
    return [&view](int32_t plane, int32_t y) -> const uint8_t* { return PixelRow<uint8_t>(view, plane, y); };
}

struct CSolidRow {
    uint8_t sample;

    uint8_t operator[](int32_t) const { return sample; }
};

/// `color` has one byte per plane.
inline auto SolidRows(const uint8_t* color)
{
    return [color](int32_t plane, int32_t) { return CSolidRow{ color[plane] }; };
}

} // namespace Teskar
