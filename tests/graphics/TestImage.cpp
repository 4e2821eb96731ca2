/*
 * Supplies a canvas that starts out white and turns its pixels back into numbers, letters or a
 * bounding rectangle. Rows() and Ink() both go through Pixel(), the one place that knows the byte
 * layout.
 */
#include "tests/graphics/TestImage.h"

#include "pixels/PixmapOps.h"

using namespace Teskar;

namespace {

// Only exact colours match, so a smoothed edge becomes '?'.
char Letter(uint32_t color)
{
    switch (color) {
    case 0xFFFFFF:
        return '.';
    case 0x000000:
        return '#';
    case 0xFF0000:
        return 'r';
    case 0x00FF00:
        return 'g';
    case 0x0000FF:
        return 'b';
    default:
        return '?';
    }
}

} // namespace

TestImage::TestImage(int width, int height)
    : CImage(EImageFormat::Color, 32, width, height)
{
    FillPixels(*GetPixmap(), uint32_t(0xFFFFFFFF));
}

uint32_t TestImage::Pixel(int x, int y) const
{
    // Skips the first of the four bytes, which is alpha. Rows are GetRowBytes() apart, which can
    // be more than the width needs.
    const uint8_t* pixel = std::as_const(*GetPixmap()).Base() + y * GetPixmap()->GetRowBytes() + x * 4;
    return uint32_t(pixel[1]) << 16 | uint32_t(pixel[2]) << 8 | pixel[3];
}

std::vector<std::string> TestImage::Rows() const
{
    std::vector<std::string> rows(GetPixmap()->GetHeight());
    for (int y = 0; y < int(rows.size()); ++y)
        for (int x = 0; x < GetPixmap()->GetWidth(); ++x)
            rows[y] += Letter(Pixel(x, y));
    return rows;
}

CRectL TestImage::Ink() const
{
    // Stays empty if the whole image is white.
    CRectL ink;
    for (int y = 0; y < GetPixmap()->GetHeight(); ++y)
        for (int x = 0; x < GetPixmap()->GetWidth(); ++x)
            if (Pixel(x, y) != 0xFFFFFF)
                CRectL::_Union(ink, { x, y, x + 1, y + 1 }, ink);
    return ink;
}
