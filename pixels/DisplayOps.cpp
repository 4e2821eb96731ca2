/*
 * Converts between planar 8-bit samples and 32-bit display pixels with alpha in the lowest byte,
 * and multiplies colours by alpha. The functions on views run small row loops over the
 * destination's height. Those on pixmaps go through Prepare, which checks depth and planes and
 * crops the areas before it calls a conversion. Grey sources share the loops for colour, with one
 * plane standing in for red, green and blue.
 */
#include "pixels/DisplayOps.h"

#include "pixels/CDisplayPixmap.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/PlaneOps.h"
#include "platform/CpuClones.h"

namespace Teskar {

namespace {

/// The samples for one row of display pixels.
struct CColorRows {
    const uint8_t* red;
    const uint8_t* green;
    const uint8_t* blue;

    // Leaves byte 0 at 0 for the caller's alpha. Samples of 0x10, 0x20 and 0x30 give 0x30201000.
    uint32_t Pixel(int32_t x) const
    {
        return uint32_t(red[x]) << 8 | uint32_t(green[x]) << 16 | uint32_t(blue[x]) << 24;
    }
};

constexpr uint32_t kAlphaByte = 0xFF;

// `kept` selects the bits of the old pixel that survive, and `alpha` is added to them. Both are
// constant for a row, so one loop without branches covers every case of EAlphaByte.
CPU_CLONES void PackRow(uint32_t* display, CColorRows colors, uint32_t kept, uint32_t alpha, int32_t count)
{
    for (int32_t x = 0; x < count; ++x)
        display[x] = (display[x] & kept) | alpha | colors.Pixel(x);
}

CPU_CLONES void PackAlphaRow(uint32_t* display, CColorRows colors, const uint8_t* alpha, int32_t count)
{
    for (int32_t x = 0; x < count; ++x)
        display[x] = colors.Pixel(x) | alpha[x];
}

/// Sets the pixels' alpha and multiplies their colours by it. The results are the same as with CBlendTable,
/// but unlike table lookups, this can be vectorised.
CPU_CLONES void MatRow(uint32_t* display, const uint8_t* alpha, int32_t count)
{
    const auto multiply = [](uint32_t factor, uint32_t sample) {
        // Divides by 255 with rounding, but without a division. Factor 128 and sample 200 give
        // 25728; adding 25728 >> 8, which is 100, makes 25828, and the result is 100. A factor of
        // 255 returns the sample unchanged.
        const uint32_t product = factor * sample + 128;
        return (product + (product >> 8)) >> 8;
    };
    for (int32_t x = 0; x < count; ++x) {
        const uint32_t pixel = display[x];
        const uint32_t factor = alpha[x];
        // The old byte 0 is replaced without being used, so the pixels need no alpha beforehand.
        display[x] = factor | multiply(factor, pixel >> 8 & 0xFF) << 8
            | multiply(factor, pixel >> 16 & 0xFF) << 16 | multiply(factor, pixel >> 24) << 24;
    }
}

enum class EColors { Gray, RGB };

CColorRows RowsOf(const CPixels& source, EColors colors, int32_t y)
{
    const auto row = [&](int32_t plane) { return PixelRow<uint8_t>(source, plane, y); };
    return colors == EColors::Gray ? CColorRows{ row(0), row(0), row(0) }
                                   : CColorRows{ row(0), row(1), row(2) };
}

/// What happens to byte 0.
enum class EAlphaByte { Clear, Opaque, Kept };

void Pack(const CPixels& display, const CPixels& source, EColors colors, EAlphaByte alpha)
{
    // At most one of the two masks is nonzero. With Clear both are 0, and so is byte 0.
    const uint32_t kept = alpha == EAlphaByte::Kept ? kAlphaByte : 0;
    const uint32_t set = alpha == EAlphaByte::Opaque ? kAlphaByte : 0;
    for (int32_t y = 0; y < display.Height(); ++y)
        PackRow(PixelRow<uint32_t>(display, 0, y), RowsOf(source, colors, y), kept, set, display.Width());
}

void PackAlpha(const CPixels& display, const CPixels& source, EColors colors, int32_t alphaPlane)
{
    for (int32_t y = 0; y < display.Height(); ++y) {
        PackAlphaRow(PixelRow<uint32_t>(display, 0, y), RowsOf(source, colors, y),
            PixelRow<uint8_t>(source, alphaPlane, y), display.Width());
    }
}

CPU_CLONES void UnpackRow(uint8_t* samples, const uint32_t* pixels, int32_t shift, int32_t count)
{
    for (int32_t x = 0; x < count; ++x)
        samples[x] = uint8_t(pixels[x] >> shift);
}

/// Multiplies the first planes by another one, using a table.
void MatPlanes(const CPixels& planes, int32_t count, int32_t alphaPlane, const uint8_t* table)
{
    // The alpha plane must not be among the first `count` planes, or it would be multiplied by
    // itself and then spoil the planes after it.
    for (int32_t plane = 0; plane < count; ++plane) {
        for (int32_t y = 0; y < planes.Height(); ++y) {
            const uint8_t* alpha = PixelRow<uint8_t>(planes, alphaPlane, y);
            uint8_t* samples = PixelRow<uint8_t>(planes, plane, y);
            for (int32_t x = 0; x < planes.Width(); ++x)
                samples[x] = table[alpha[x] << 8 | samples[x]];
        }
    }
}

constexpr int32_t kColorBits = 32;
constexpr int32_t kSampleBits = 8;

/// Calls `convert(display, source)` with views of the two areas, cropped to their common size. Does nothing
/// if the display pixels have another depth or the source lacks a plane.
template <typename Convert>
void Prepare(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea, int32_t displayBits, int32_t planes, Convert convert, int32_t firstPlane = 0)
{
    // Checked before the views are made, so a mismatch leaves the display untouched. `firstPlane`
    // counts towards the planes that must exist: copying one plane from plane 3 needs a source
    // with four.
    if (display.GetPixBits() != displayBits || source.GetPixBits() != kSampleBits
        || source.GetPlanes() < firstPlane + planes)
        return;
    CPixels from;
    CPixels to;
    // There are no read-only views.
    const_cast<CMemoryPixmap&>(source).MakeSubPixels(from, sourceArea, firstPlane);
    display.MakeSubPixels(to, displayArea);
    CRectL bounds = to.GetBounds();
    // Only the display view is cropped, since the conversions take their size from the
    // destination. A source area of 100 by 50 and a display area of 80 by 60 give 80 by 50 pixels.
    bounds.SetSize({ std::min(from.Width(), to.Width()), std::min(from.Height(), to.Height()) });
    to.SetBounds(bounds);
    // The order changes here: the pixmap functions take the source first, the conversions the
    // destination. `convert` may write only to its first argument, as the source was passed as
    // const.
    convert(to, from);
}

} // namespace

void MakeRGBDisplayPix_RGB(const CPixels& display, const CPixels& source)
{
    Pack(display, source, EColors::RGB, EAlphaByte::Clear);
}

void MakeRGBDisplayPix_Gray(const CPixels& display, const CPixels& source)
{
    Pack(display, source, EColors::Gray, EAlphaByte::Clear);
}

void MakeARGBDisplayPix_ARGB(const CPixels& display, const CPixels& source)
{
    PackAlpha(display, source, EColors::RGB, 3);
}

void MakeARGBDisplayPix_RGB(const CPixels& display, const CPixels& source)
{
    Pack(display, source, EColors::RGB, EAlphaByte::Opaque);
}

void MakeARGBDisplayPix_AGray(const CPixels& display, const CPixels& source)
{
    PackAlpha(display, source, EColors::Gray, 1);
}

void MakeARGBDisplayPix_Gray(const CPixels& display, const CPixels& source)
{
    Pack(display, source, EColors::Gray, EAlphaByte::Opaque);
}

void SwapRGBDisplayPix(const CPixels& display)
{
    for (int32_t y = 0; y < display.Height(); ++y) {
        uint32_t* pixels = PixelRow<uint32_t>(display, 0, y);
        // Turns 0x30201000 into 0x00102030, moving alpha from the lowest to the highest byte. A
        // second call restores the pixels.
        for (int32_t x = 0; x < display.Width(); ++x)
            pixels[x] = __builtin_bswap32(pixels[x]);
    }
}

void Merge_RGBX8_Color32_X8(const CPixels& planes, const CPixels& color, const CPixels& transparency)
{
    // The reverse of CColorRows::Pixel: shifts of 8, 16 and 24 fetch red, green and blue, and byte
    // 0 is ignored.
    for (int32_t plane = 0; plane < 3; ++plane) {
        for (int32_t y = 0; y < planes.Height(); ++y) {
            UnpackRow(PixelRow<uint8_t>(planes, plane, y), PixelRow<uint32_t>(color, 0, y), 8 * (plane + 1),
                planes.Width());
        }
    }
    CopyPlane_8(planes, 3, transparency);
}

void Merge_MX8_Gray8_X8(const CPixels& planes, const CPixels& gray, const CPixels& transparency)
{
    CopyPlane_8(planes, 0, gray);
    CopyPlane_8(planes, 1, transparency);
    // Ink becomes light: 0, which is white, turns into 255. This happens in the copy made above.
    for (int32_t y = 0; y < planes.Height(); ++y) {
        uint8_t* samples = PixelRow<uint8_t>(planes, 0, y);
        for (int32_t x = 0; x < planes.Width(); ++x)
            samples[x] = ~samples[x];
    }
}

void BlackMat_RGBX8_Color32_X8(
    const CPixels& planes, const CPixels& color, const CPixels& transparency, const uint8_t* table)
{
    // The merge must come first, as it fills plane 3, which then serves as the alpha.
    Merge_RGBX8_Color32_X8(planes, color, transparency);
    MatPlanes(planes, 3, 3, table);
}

void BlackMat_MX8_Gray8_X8(
    const CPixels& planes, const CPixels& gray, const CPixels& transparency, const uint8_t* table)
{
    // Multiplying after the inversion pulls transparent pixels to 0, which is black in the grey
    // plane. Before it, they would end up white.
    Merge_MX8_Gray8_X8(planes, gray, transparency);
    BlackMat_MX8(planes, table);
}

void BlackMat_MX8(const CPixels& planes, const uint8_t* table)
{
    MatPlanes(planes, 1, 1, table);
}

void PrepareDisplayRGBAlpha(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(
        source, display, sourceArea, displayArea, kColorBits, 4, [](const CPixels& to, const CPixels& from) {
            for (int32_t y = 0; y < to.Height(); ++y) {
                uint32_t* pixels = PixelRow<uint32_t>(to, 0, y);
                // Byte 0 can be packed as 0, since MatRow then sets it from plane 3.
                PackRow(pixels, RowsOf(from, EColors::RGB, y), 0, 0, to.Width());
                MatRow(pixels, PixelRow<uint8_t>(from, 3, y), to.Width());
            }
        });
}

void PrepareDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& color, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea)
{
    // The two pixmaps are checked separately: with a source of three planes, the colour is written
    // and the alpha pixmap stays unchanged.
    PrepareDisplayRGB(source, color, sourceArea, displayArea);
    Prepare(source, alpha, sourceArea, displayArea, kSampleBits, 1, CopyPix<uint8_t>, 3);
}

void PrepareDisplayRGBAlphaNoBlend(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(source, display, sourceArea, displayArea, kColorBits, 4, MakeARGBDisplayPix_ARGB);
}

void PrepareDisplayRGB(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(source, display, sourceArea, displayArea, kColorBits, 3,
        [](const CPixels& to, const CPixels& from) { Pack(to, from, EColors::RGB, EAlphaByte::Kept); });
}

void PrepareDisplayGrayToRGBNoAlpha(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(source, display, sourceArea, displayArea, kColorBits, 1, MakeARGBDisplayPix_Gray);
}

void PrepareDisplayGrayAlpha(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    // Plane 1 goes to byte 0, and the grey is not multiplied by it.
    Prepare(source, display, sourceArea, displayArea, kColorBits, 2, MakeARGBDisplayPix_AGray);
}

void PrepareDisplayGrayAlpha(const CMemoryPixmap& source, CDisplayPixmap& gray, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(source, gray, sourceArea, displayArea, kColorBits, 1,
        [](const CPixels& to, const CPixels& from) { Pack(to, from, EColors::Gray, EAlphaByte::Kept); });
    Prepare(source, alpha, sourceArea, displayArea, kSampleBits, 1, CopyPix<uint8_t>, 1);
}

void PrepareDisplayGray(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    Prepare(source, display, sourceArea, displayArea, kSampleBits, 1,
        [](const CPixels& to, const CPixels& from) { InvertPix<uint8_t>(to, from); });
}

void MatDisplayRGBAlpha(
    const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea, const CRectL& displayArea)
{
    // The display must already hold colours that are not yet multiplied: a second call would
    // darken them again wherever alpha is below 255.
    Prepare(
        source, display, sourceArea, displayArea, kColorBits, 1, [](const CPixels& to, const CPixels& from) {
            for (int32_t y = 0; y < to.Height(); ++y)
                MatRow(PixelRow<uint32_t>(to, 0, y), PixelRow<uint8_t>(from, 0, y), to.Width());
        });
}

} // namespace Teskar
