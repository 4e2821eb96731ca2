/*
 * Converts one-bit planes to 32-bit pixels and lets the drawing code paint directly on an image's
 * memory. `lockFocus` wraps the pixels in a canvas and pushes a context for it, which
 * `unlockFocus` pops again, so the two must be paired.
 */
#include "platform/drawing/NSImage.h"

#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <QImage>

namespace platform {

namespace {

bool IsSet(const std::vector<uint8_t>& plane, size_t rowStart, int x)
{
    // For x = 10, this takes the second byte of the row and shifts it by 7 - 2 = 5.
    return plane[rowStart + size_t(x / 8)] >> (7 - x % 8) & 1;
}

/// Retains the image as long as a context can draw on it.
class PictureCanvas : public Canvas {
public:
    explicit PictureCanvas(NSImage& picture)
        : Canvas(QImage(reinterpret_cast<uchar*>(picture.pixels.data()), picture.width, picture.height,
            QImage::Format_ARGB32))
        , fPicture(picture)
    {
        picture.retain();
    }

private:
    ~PictureCanvas() override
    {
        ImageToChange();
        fPicture.release();
    }

    NSImage& fPicture;
};

} // namespace

QImage QImageOf(const NSImage& image)
{
    const auto* pixels = reinterpret_cast<const uchar*>(image.pixels.data());
    // The result shares the image's memory, so it must not outlive the image.
    return QImage(pixels, image.width, image.height, QImage::Format_ARGB32);
}

// The width is rounded up to whole bytes: 10 pixels take 17 / 8 = 2. The planes are sized from
// members declared before them, so that order matters.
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
    // The loops use the image's size but read the bitmap's planes, so a smaller bitmap would be
    // read past its end.
    for (int y = 0; y < height; ++y) {
        const size_t rowStart = size_t(y) * size_t(bitmap.bytesPerRow);
        for (int x = 0; x < width; ++x) {
            const uint32_t color = IsSet(bitmap.white, rowStart, x) ? 0xFFFFFFFF : 0xFF000000;
            pixels[size_t(y) * size_t(width) + size_t(x)] = IsSet(bitmap.alpha, rowStart, x) ? color : 0;
        }
    }
}

void NSImage::lockFocus()
{
    Canvas* canvas = new PictureCanvas(*this);
    NSGraphicsContext::Push(CreateContext(canvas, false), false);
    canvas->release();
}

void NSImage::unlockFocus()
{
    NSGraphicsContext::Pop();
}

} // namespace platform
