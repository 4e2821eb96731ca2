#include "platform/drawing/NSImage.h"

namespace platform {

namespace {

bool IsSet(const std::vector<uint8_t>& plane, size_t rowStart, int x)
{
    return plane[rowStart + size_t(x / 8)] >> (7 - x % 8) & 1;
}

} // namespace

NSBitmapImageRep::NSBitmapImageRep(int width, int height)
    : pixelsWide(width)
    , pixelsHigh(height)
    , bytesPerRow((width + 7) / 8)
    , white(size_t(bytesPerRow) * size_t(height))
    , alpha(white.size())
{
}

NSImage::NSImage(int width, int height)
    : width(width)
    , height(height)
    , pixels(size_t(width) * size_t(height))
{
}

void NSImage::addRepresentation(const NSBitmapImageRep& bitmap)
{
    for (int y = 0; y < height; ++y) {
        const size_t rowStart = size_t(y) * size_t(bitmap.bytesPerRow);
        for (int x = 0; x < width; ++x) {
            const uint32_t color = IsSet(bitmap.white, rowStart, x) ? 0xFFFFFFFF : 0xFF000000;
            pixels[size_t(y) * size_t(width) + size_t(x)] = IsSet(bitmap.alpha, rowStart, x) ? color : 0;
        }
    }
}

void NSImage::lockFocus() { }

void NSImage::unlockFocus() { }

} // namespace platform
