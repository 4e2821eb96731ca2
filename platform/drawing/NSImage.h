#pragma once

#include "platform/NSObject.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {

/// Pixels in two planes of one bit each: white, and opaque. The highest bit of a byte is leftmost;
/// rows begin at whole bytes.
class NSBitmapImageRep : public NSObject {
public:
    NSBitmapImageRep(int pixelsWide, int pixelsHigh);

    const int pixelsWide;
    const int pixelsHigh;
    const int bytesPerRow;
    std::vector<uint8_t> white;
    std::vector<uint8_t> alpha;
};

/// A picture that the desktop can show: rows of 32-bit pixels, alpha in the highest byte, then red, green
/// and blue.
class NSImage : public NSObject {
public:
    NSImage(int width, int height);

    /// Copies the pixels, which must be as many.
    void addRepresentation(const NSBitmapImageRep& representation);

    /// Between the two, the current context draws into the picture.
    void lockFocus();
    void unlockFocus();

    const int width;
    const int height;
    std::vector<uint32_t> pixels;
};

} // namespace platform
