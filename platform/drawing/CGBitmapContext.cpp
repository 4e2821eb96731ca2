/*
 * Creates contexts that draw into the caller's memory, copies their contents into images, and
 * converts images for Qt. Where Qt knows the pixel format, its image lies directly on that memory.
 * For premultiplied 32-bit pixels, `SwappingCanvas` draws in an image of its own, and copies the
 * touched pixels in before each drawing and out after it. The caller's memory therefore holds the
 * result after every drawing, and has to stay valid as long as the canvas is in use.
 */
#include "platform/CpuClones.h"
#include "platform/drawing/Canvas.h"

#include <QImage>
#include <QtEndian>

#include <algorithm>
#include <cstring>

namespace platform {

namespace {

/// Converts between pixels with the byte order alpha, red, green, blue and Qt's pixels, which are integers.
CPU_CLONES void SwapPixels(uint32_t* out, const uint32_t* in, int count, uint32_t set = 0)
{
    // On little-endian machines, the bytes AA RR GG BB are read as 0xBBGGRRAA and become
    // 0xAARRGGBB. Swapping twice gives the first value again, so the same function serves both
    // directions. `set` is applied after the swap, so it is in Qt's order.
    for (int i = 0; i < count; ++i)
        out[i] = qFromBigEndian(in[i]) | set;
}

/// The caller's memory. If Qt supports the format, it draws there directly.
class BitmapCanvas : public Canvas {
public:
    BitmapCanvas(uint8_t* pixels, int width, int height, int64_t rowBytes, QImage::Format format,
        CGColorSpace::Model model, CGImageAlphaInfo alphaInfo)
        : Canvas(QImage(pixels, width, height, rowBytes, format))
        , fPixels(pixels)
        , fRowBytes(rowBytes)
        , fModel(model)
        , fAlphaInfo(alphaInfo)
    {
    }

    // Copies from the caller's memory, not from the canvas's image, so the pixels keep the
    // caller's byte order. Padding at the end of rows is dropped: 10 pixels of 24 bits take 30
    // bytes, even if the caller's rows have 32.
    CGImage* CreateImage() const
    {
        const QImage& image = Image();
        const int64_t rowBytes = int64_t(image.width()) * (image.depth() / 8);
        std::vector<uint8_t> pixels(size_t(rowBytes) * size_t(image.height()));
        for (int y = 0; y < image.height(); ++y)
            std::memcpy(pixels.data() + y * rowBytes, Row(y), size_t(rowBytes));
        CGColorSpace* const space = new CGColorSpace(fModel);
        auto* copy = new CGImage(
            std::move(pixels), image.width(), image.height(), image.depth(), rowBytes, space, fAlphaInfo);
        space->release();
        return copy;
    }

protected:
    /// For formats that Qt doesn't support. The canvas has its own image.
    BitmapCanvas(uint8_t* pixels, const QImage& image, int64_t rowBytes, CGImageAlphaInfo alphaInfo)
        : Canvas(image)
        , fPixels(pixels)
        , fRowBytes(rowBytes)
        , fModel(CGColorSpace::Model::RGB)
        , fAlphaInfo(alphaInfo)
    {
    }

    // The multiplication is done in 64 bits, since `fRowBytes` is.
    uint8_t* Row(int y) const { return fPixels + y * fRowBytes; }

private:
    // Belongs to the caller, and isn't freed here.
    uint8_t* fPixels;
    int64_t fRowBytes;
    CGColorSpace::Model fModel;
    CGImageAlphaInfo fAlphaInfo;
};

/// Converts the affected pixels to a byte order that Qt supports before drawing, and back afterwards.
class SwappingCanvas : public BitmapCanvas {
public:
    // The new image isn't initialised. That does no harm, as `WillDraw` fills the touched part
    // before anything is blended with it.
    SwappingCanvas(uint8_t* pixels, int width, int height, int64_t rowBytes, CGImageAlphaInfo alphaInfo)
        : BitmapCanvas(
            pixels, QImage(width, height, QImage::Format_ARGB32_Premultiplied), rowBytes, alphaInfo)
    {
    }

    // Reads the pixels anew each time, because the caller can change the memory between two
    // drawings. The rectangle has to be within the canvas. `bottom()` is the last row, not the one
    // after it, hence `<=`.
    void WillDraw(const QRect& touched) override
    {
        for (int y = touched.top(); y <= touched.bottom(); ++y)
            SwapPixels(OwnRow(y) + touched.left(), TheirRow(y) + touched.left(), touched.width());
    }

    // Only these pixels are written back, so anything painted outside the rectangle would never
    // reach the caller.
    void DidDraw(const QRect& touched) override
    {
        for (int y = touched.top(); y <= touched.bottom(); ++y)
            SwapPixels(TheirRow(y) + touched.left(), OwnRow(y) + touched.left(), touched.width());
    }

private:
    // The painter is still open, so the image must not be reallocated.
    uint32_t* OwnRow(int y) const
    {
        // Unlike `scanLine`, this never detaches the image from its shared data.
        return reinterpret_cast<uint32_t*>(const_cast<uchar*>(Image().constScanLine(y)));
    }
    uint32_t* TheirRow(int y) const { return reinterpret_cast<uint32_t*>(Row(y)); }
};

struct BitmapFormat {
    CGColorSpace::Model model;
    int bitsPerComponent;
    CGImageAlphaInfo alphaInfo;
    QImage::Format format;
};

// Formats with the same layout in memory for the caller and Qt. Model, bits and alpha all have to
// match.
constexpr BitmapFormat kFormats[] = {
    { CGColorSpace::Model::RGB, 8, kCGImageAlphaNone, QImage::Format_RGB888 },
    { CGColorSpace::Model::RGB, 5, kCGImageAlphaNoneSkipFirst, QImage::Format_RGB555 },
    { CGColorSpace::Model::Gray, 8, kCGImageAlphaNone, QImage::Format_Grayscale8 },
    { CGColorSpace::Model::Gray, 16, kCGImageAlphaNone, QImage::Format_Grayscale16 },
};

// Returns null for other combinations, such as 8-bit RGB with alpha that isn't premultiplied.
Canvas* CreateBitmapCanvas(uint8_t* pixels, int width, int height, int bitsPerComponent, int64_t rowBytes,
    CGColorSpace::Model model, CGImageAlphaInfo alphaInfo)
{
    if (model == CGColorSpace::Model::RGB && bitsPerComponent == 8
        && alphaInfo == kCGImageAlphaPremultipliedFirst)
        return new SwappingCanvas(pixels, width, height, rowBytes, alphaInfo);
    for (const BitmapFormat& each : kFormats) {
        if (each.model == model && each.bitsPerComponent == bitsPerComponent && each.alphaInfo == alphaInfo)
            return new BitmapCanvas(pixels, width, height, rowBytes, each.format, model, alphaInfo);
    }
    return nullptr;
}

// The number of bits decides, except at 16, where the colour space tells grey from RGB555, and at
// 32, where the kind of alpha matters.
QImage::Format FormatOf(const CGImage& image)
{
    const bool isGray = image.colorSpace()->model() == CGColorSpace::Model::Gray;
    switch (image.bitsPerPixel()) {
    case 8:
        return QImage::Format_Grayscale8;
    case 16:
        return isGray ? QImage::Format_Grayscale16 : QImage::Format_RGB555;
    case 24:
        return QImage::Format_RGB888;
    default:
        return image.alphaInfo() == kCGImageAlphaFirst             ? QImage::Format_ARGB32
            : image.alphaInfo() == kCGImageAlphaPremultipliedFirst ? QImage::Format_ARGB32_Premultiplied
                                                                   : QImage::Format_RGB32;
    }
}

} // namespace

CGContext* CGBitmapContextCreate(void* pixels, int width, int height, int bitsPerComponent, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo)
{
    if (!pixels || width <= 0 || height <= 0 || !colorSpace)
        return nullptr;
    Canvas* canvas = CreateBitmapCanvas(static_cast<uint8_t*>(pixels), width, height, bitsPerComponent,
        rowBytes, colorSpace->model(), alphaInfo);
    if (!canvas)
        return nullptr;
    CGContext* context = CreateContext(canvas, false);
    // The context has retained the canvas, so it is the only owner from here on, and frees the
    // canvas when it is destroyed.
    canvas->release();
    return context;
}

CGImage* CGBitmapContextCreateImage(CGContext* context)
{
    // Null for a context with another kind of canvas, such as one that isn't on the caller's
    // memory.
    const auto* canvas = dynamic_cast<const BitmapCanvas*>(CanvasOf(context));
    return canvas ? canvas->CreateImage() : nullptr;
}

// Images of 32 bits are converted into a new one. For the others, the result refers to the pixels
// of `image`, which has to outlive it.
QImage QImageOf(const CGImage& image)
{
    const QImage::Format format = FormatOf(image);
    if (image.bitsPerPixel() != 32)
        return QImage(image.pixels(), image.width(), image.height(), image.rowBytes(), format);
    QImage swapped(image.width(), image.height(), format);
    // Without alpha values, the pixels must be opaque for Qt.
    const uint32_t alpha = format == QImage::Format_RGB32 ? 0xFF000000 : 0;
    for (int y = 0; y < image.height(); ++y) {
        SwapPixels(reinterpret_cast<uint32_t*>(swapped.scanLine(y)),
            reinterpret_cast<const uint32_t*>(image.pixels() + y * image.rowBytes()), image.width(), alpha);
    }
    return swapped;
}

} // namespace platform
