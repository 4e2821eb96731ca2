#include "editor/PixelDisplay.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/CGImage.h"

#include <QColorSpace>
#include <QColorTransform>
#include <QImage>
#include <QtEndian>

#include <algorithm>
#include <memory>
#include <optional>

namespace editor {

namespace {

/// The size of a strip. It is small enough for the converted pixels to be still in the processor's cache when
/// they are drawn.
constexpr int32_t kStripPixels = 1 << 14;

/// Converts the displayed colours to those of the screen; empty if they are the same.
std::optional<QColorTransform> gToScreen;

void ConvertToScreen(uint32_t* pixels, int32_t width, int32_t height)
{
    const qsizetype count = qsizetype(width) * height;
    // Qt expects the bytes in reverse order.
    qbswap<sizeof(uint32_t)>(pixels, count, pixels);
    QImage image(reinterpret_cast<uchar*>(pixels), width, height, width * 4, QImage::Format_RGB32);
    image.applyColorTransform(*gToScreen);
    qbswap<sizeof(uint32_t)>(pixels, count, pixels);
}

/// Writes each pixel as an opaque alpha byte, then red, green and blue.
void Interleave(const uint8_t* __restrict red, const uint8_t* __restrict green,
    const uint8_t* __restrict blue, int32_t count, uint32_t* __restrict pixels)
{
    for (int32_t i = 0; i < count; ++i)
        pixels[i] = 0xFF | uint32_t(red[i]) << 8 | uint32_t(green[i]) << 16 | uint32_t(blue[i]) << 24;
}

void DrawStrip(
    platform::CGContext* context, const uint32_t* pixels, int32_t width, int32_t height, int32_t x, int32_t y)
{
    platform::CGImage* const image = platform::CGImageCreate(reinterpret_cast<const uint8_t*>(pixels), width,
        height, 32, int64_t(width) * 4, nullptr, platform::kCGImageAlphaNoneSkipFirst);
    CGContextSaveGState(context);
    // Images are drawn upright if the y axis points up.
    CGContextConcatCTM(context, { 1, 0, 0, -1, double(x), double(y) + height });
    CGContextDrawImage(context, { {}, { double(width), double(height) } }, image);
    CGContextRestoreGState(context);
    image->release();
}

} // namespace

void SetDisplayedProfile(const ColorProfile& profile)
{
    gToScreen.reset();
    if (profile != ColorProfile()) {
        gToScreen = QColorSpace::fromIccProfile(QByteArray::fromStdString(profile.Bytes()))
                        .withTransferFunction(QColorSpace::TransferFunction::SRgb)
                        .transformationToColorSpace(QColorSpace::SRgb);
    }
}

host::Status DisplayPixels(
    const host::PixelMap* map, const host::VRect* source, int32_t y, int32_t x, void* context)
{
    const bool isGray = map->mode == host::kGrayMode;
    if (map->version != 1 || map->columnBytes != 1 || (!isGray && map->mode != host::kRGBMode))
        return host::kBadParameter;
    const host::VRect& bounds = map->bounds;
    const int32_t left = std::max(source->left, bounds.left);
    const int32_t top = std::max(source->top, bounds.top);
    const int32_t width = std::min(source->right, bounds.right) - left;
    const int32_t height = std::min(source->bottom, bounds.bottom) - top;
    if (width <= 0 || height <= 0)
        return host::kSuccess;

    // Qt converts large pictures on several processors, so these aren't split into strips.
    const int32_t rows = gToScreen ? height : std::clamp(kStripPixels / width, 1, height);
    const auto pixels = std::make_unique_for_overwrite<uint32_t[]>(size_t(width) * size_t(rows));
    const int64_t plane = isGray ? 0 : map->planeBytes;
    for (int32_t row = 0; row < height; row += rows) {
        const int32_t count = std::min(rows, height - row);
        for (int32_t i = 0; i < count; ++i) {
            const uint8_t* const red = static_cast<const uint8_t*>(map->base)
                + int64_t(top - bounds.top + row + i) * map->rowBytes + (left - bounds.left);
            Interleave(red, red + plane, red + 2 * plane, width, pixels.get() + int64_t(i) * width);
        }
        if (gToScreen)
            ConvertToScreen(pixels.get(), width, count);
        DrawStrip(static_cast<platform::CGContext*>(context), pixels.get(), width, count,
            x + left - source->left, y + top - source->top + row);
    }
    return host::kSuccess;
}

} // namespace editor
