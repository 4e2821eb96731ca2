#pragma once

#include <cstdint>

namespace platform {

struct NSPoint {
    double x = 0;
    double y = 0;

    friend bool operator==(const NSPoint&, const NSPoint&) = default;
};

struct NSSize {
    double width = 0;
    double height = 0;

    friend bool operator==(const NSSize&, const NSSize&) = default;
};

/// On the screen and in a window's base space, y grows upwards, so the origin is the lower left corner. On
/// high-resolution screens, a point covers several pixels.
struct NSRect {
    NSPoint origin;
    NSSize size;

    friend bool operator==(const NSRect&, const NSRect&) = default;
};

/// A screen rectangle in the old format: 16-bit edges, with y growing downwards.
struct Rect {
    int16_t top = 0;
    int16_t left = 0;
    int16_t bottom = 0;
    int16_t right = 0;
};

inline bool NSPointInRect(const NSPoint& point, const NSRect& rect)
{
    const double x = point.x - rect.origin.x;
    const double y = point.y - rect.origin.y;
    return x >= 0 && x < rect.size.width && y >= 0 && y < rect.size.height;
}

} // namespace platform
