#pragma once

#include "platform/NSObject.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {

/// Pixels in two planes with one bit each: whether they are white, and whether they are opaque. The highest
/// bit of a byte is the leftmost pixel; each row starts with a new byte.
class NSBitmapImageRep : public NSObject {
public:
    NSBitmapImageRep(int pixelsWide, int pixelsHigh);

    const int pixelsWide;
    const int pixelsHigh;
    const int bytesPerRow;
    std::vector<uint8_t> white;
    std::vector<uint8_t> alpha;
};

/// An image that the desktop can display: rows of 32-bit pixels with alpha in the highest byte, then red,
/// green and blue.
class NSImage : public NSObject {
public:
    NSImage(int width, int height);

    /// Copies the pixels. The sizes must match.
    void addRepresentation(const NSBitmapImageRep& representation);

    /// Until `unlockFocus`, the current context draws on this image.
    void lockFocus();
    void unlockFocus();

    const int width;
    const int height;
    std::vector<uint32_t> pixels;
};

} // namespace platform
