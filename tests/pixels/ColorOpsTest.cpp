/*
 * Checks pixel operations on small images with results worked out by hand: conversion between RGB
 * and HSV, blending through a mask, and preparing pixmaps for the display. Many cases sit in
 * tables that pair an operation with the bytes it must produce. Blending rests on a shared table
 * of rounded products, alpha * sample / 255, so the expected values include its rounding. Targets
 * are filled with a known value beforehand, which shows both what was written and what was left
 * alone.
 */
#include "pixels/CBlendTable.h"
#include "pixels/CDisplayPixmap.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CompositeOps.h"
#include "pixels/DisplayOps.h"
#include "pixels/HueOps.h"
#include "pixels/PixmapOps.h"

#include "TestPlanes.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <cstring>

using namespace Teskar;
using testing::ElementsAre;

using Bytes = std::vector<uint8_t>;

TEST(HueOps, ConvertBetweenRGBAndHSV)
{
    // The way back is not exact, so it has its own column: pure red returns as 255, 1, 0. Hue runs
    // once around the circle in 256 steps, which puts green at 85 and blue at 170. Grays have no
    // hue and get 0 for both hue and saturation.
    const struct {
        std::array<uint8_t, 3> rgb;
        std::array<uint8_t, 3> hsv;
        std::array<uint8_t, 3> back;
    } cases[] = {
        { { 255, 0, 0 }, { 0, 255, 255 }, { 255, 1, 0 } },
        { { 0, 255, 0 }, { 85, 255, 255 }, { 4, 255, 0 } },
        { { 0, 0, 255 }, { 170, 255, 255 }, { 0, 10, 255 } },
        { { 10, 10, 10 }, { 0, 0, 10 }, { 10, 10, 10 } },
        { { 0, 0, 0 }, { 0, 0, 0 }, { 0, 0, 0 } },
    };
    for (const auto& c : cases) {
        auto [r, g, b] = c.rgb;
        RGBToHSV_8(r, g, b);
        EXPECT_EQ((std::array{ r, g, b }), c.hsv);
        HSVToRGB_8(r, g, b);
        EXPECT_EQ((std::array{ r, g, b }), c.back);
    }
    CTestBytes magenta(1, { { 255 }, { 0 }, { 255 } });
    CTestBytes value(1, { { 0 } });
    // This has to run before the next call, which replaces the RGB samples with HSV in place.
    RGBToV_8(value, magenta);
    RGBToHSV_8(magenta);
    EXPECT_THAT(magenta.planes, ElementsAre(Bytes{ 213 }, Bytes{ 255 }, Bytes{ 255 }));
    EXPECT_EQ(value.planes[0][0], 255);

    CTestBytes colors(2, { { 43, 128 }, { 255, 128 }, { 255, 200 } });
    // In the second pixel the value 200 becomes the largest channel. The smallest is 200 * (255 -
    // 128) / 255 = 99.6, expected as 99.
    HSVToRGB_8(colors);
    EXPECT_THAT(colors.planes, ElementsAre(Bytes{ 254, 99 }, Bytes{ 255, 200 }, Bytes{ 0, 198 }));
}

TEST(CompositeOps, BlendWithAMask)
{
    const uint8_t* table = CBlendTable::Get()->Pointer();
    const CTestBytes front(3, { { 255, 255, 255 }, { 10, 20, 30 } });
    const CTestBytes back(3, { { 40, 40, 40 }, { 60, 60, 60 } });
    const CTestBytes mask(3, { { 0, 128, 255 } });
    const Bytes color = { 100, 200 };
    const Bytes none = { 0, 0 };
    // The middle sample has mask 128 and shows the rounding. Over the destination, the second
    // plane gives 20 * 128 / 255 = 10 plus 50 * 127 / 255 = 25, so 35. The inverted mask swaps the
    // weights: 255 * 127 / 255 = 127 plus 100 * 128 / 255 = 50 gives 177.
    const struct {
        const char* what;
        std::function<void(const CPixels&)> operation;
        Bytes first;
        Bytes second;
    } cases[] = {
        { "over the destination", [&](auto& d) { Composite_8(2, d, front, mask, table); }, { 0, 128, 255 },
            { 50, 35, 30 } },
        { "one plane only", [&](auto& d) { Composite_8(1, d, front, mask, table); }, { 0, 128, 255 },
            { 50, 50, 50 } },
        { "over another image", [&](auto& d) { Composite_8(2, d, back, front, mask, table); },
            { 40, 148, 255 }, { 60, 40, 30 } },
        { "on a color", [&](auto& d) { CompositeOnSolid_8(2, d, front, mask, color.data(), table, false); },
            { 100, 178, 255 }, { 200, 110, 30 } },
        { "through the inverted mask",
            [&](auto& d) { CompositeOnSolid_8(2, d, front, mask, color.data(), table, true); },
            { 255, 177, 100 }, { 10, 110, 200 } },
        { "two colors", [&](auto& d) { CompositeSolids_8(2, d, mask, color.data(), none.data(), table); },
            { 0, 50, 100 }, { 0, 100, 200 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // A fresh target for each case. Its second plane of 50 shows whether an operation for one
        // plane leaves the next one alone.
        CTestBytes result(3, { { 0, 0, 0 }, { 50, 50, 50 } });
        c.operation(result);
        EXPECT_THAT(result.planes, ElementsAre(c.first, c.second));
    }

    // The mask can also be the first plane that is written.
    CTestBytes result(3, { { 0, 128, 255 }, { 50, 50, 50 } });
    // The mask sample must be read before the first plane overwrites it. With 128 kept, the second
    // plane gets 200 * 128 / 255 = 100; reading the new 50 instead would give 39.
    CompositeSolids_8(2, result, result, color.data(), none.data(), table);
    EXPECT_THAT(result.planes, ElementsAre(Bytes{ 0, 50, 100 }, Bytes{ 0, 100, 200 }));
}

namespace {

using Prepare = void (*)(const CMemoryPixmap&, CDisplayPixmap&, const CRectL&, const CRectL&);

} // namespace

TEST(DisplayOps, PrepareEveryKindOfImage)
{
    const CRectL all(0, 0, 1, 1);
    // A display pixel holds alpha first, then the three colors. Premultiplying turns 128 into 128
    // * 128 / 255 = 64, while the variant without blending keeps it.
    const struct {
        const char* what;
        Prepare prepare;
        Bytes samples;
        Bytes display;
    } cases[] = {
        { "premultiplied", PrepareDisplayRGBAlpha, { 255, 128, 0, 128 }, { 128, 128, 64, 0 } },
        { "colour and alpha", PrepareDisplayRGBAlphaNoBlend, { 255, 128, 0, 128 }, { 128, 255, 128, 0 } },
        { "colour", PrepareDisplayRGB, { 1, 2, 3 }, { 77, 1, 2, 3 } },
        { "gray", PrepareDisplayGrayToRGBNoAlpha, { 5 }, { 255, 5, 5, 5 } },
        { "gray and alpha", PrepareDisplayGrayAlpha, { 5, 6 }, { 6, 5, 5, 5 } },
        { "matted", MatDisplayRGBAlpha, { 128 }, { 128, 39, 39, 39 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CMemoryPixmap source(8, 1, 1, int32_t(c.samples.size()), 1, 0);
        std::copy(c.samples.begin(), c.samples.end(), source.Base());
        CDisplayPixmap display(32, 1, 1);
        // The value 77 reveals untouched bytes: the plain color case leaves it in the alpha byte.
        // Matting scales what is already there, 77 * 128 / 255 = 39.
        std::fill_n(display.Base(), 4, 77);
        c.prepare(source, display, all, all);
        EXPECT_EQ(Bytes(display.Base(), display.Base() + 4), c.display);
    }
}

TEST(DisplayOps, PremultiplyLikeTheBlendTable)
{
    // Every pair of sample and alpha occurs once: the column is the sample and the row is the
    // alpha. Pixel i therefore matches entry i of the table, which is indexed by alpha * 256 +
    // sample.
    CMemoryPixmap source(8, 256, 256, 4, 1, 0);
    for (int i = 0; i < 65536; ++i) {
        source.Base()[i] = uint8_t(i);
        source.Base()[3 * 65536 + i] = uint8_t(i >> 8);
    }
    CDisplayPixmap display(32, 256, 256);
    PrepareDisplayRGBAlpha(source, display, source.Bounds(), display.Bounds());
    const uint8_t* table = CBlendTable::Get()->Pointer();
    for (int i = 0; i < 65536; ++i)
        ASSERT_EQ(display.Base()[4 * i + 1], table[i]);
}

TEST(DisplayOps, IgnoreOtherPixelFormats)
{
    const CRectL area(0, 0, 4, 4);
    CMemoryPixmap colors(8, 4, 4, 3, 1, 0);
    CMemoryPixmap nothing(8, 4, 4, 0, 1, 0);
    CDisplayPixmap gray(8, 4, 4);
    CDisplayPixmap display(32, 4, 4);
    std::memset(gray.Base(), 7, 16);
    std::memset(display.Base(), 7, 64);
    // Each of these calls has a mismatch: a display with 8 bits, a source with three planes where
    // alpha is needed too, or a source without planes. The target must keep its 7s.
    PrepareDisplayRGB(colors, gray, area, area);
    PrepareDisplayRGBAlphaNoBlend(colors, display, area, area);
    PrepareDisplayGrayToRGBNoAlpha(nothing, display, area, area);
    MakeRGBDisplayPixels(display, nothing);
    EXPECT_EQ(std::count(gray.Base(), gray.Base() + 16, 7), 16);
    EXPECT_EQ(std::count(display.Base(), display.Base() + 64, 7), 64);

    gray.SetPort(nullptr);
    // Nothing is compared afterwards; the call only has to return without an exception.
    PrepareDisplayGray(colors, gray, area, area);
}

TEST(DisplayOps, ConvertOnlyTheCommonArea)
{
    CMemoryPixmap source(8, 3, 1, 1, 1, 0);
    std::fill_n(source.Base(), 3, 10);
    CDisplayPixmap display(8, 4, 1);
    std::fill_n(display.Base(), 4, 1);
    // The source area extends beyond the right edge of the pixmap.
    PrepareDisplayGray(source, display, { 2, 0, 6, 1 }, display.Bounds());
    // Only column 2 of the source area exists, so one sample is converted. Gray is inverted for
    // this display: 255 - 10 = 245.
    EXPECT_EQ(Bytes(display.Base(), display.Base() + 4), (Bytes{ 245, 1, 1, 1 }));
    // Here the display area is the narrower one, two columns against three. Column 0 still holds
    // the result of the first call.
    PrepareDisplayGray(source, display, source.Bounds(), { 1, 0, 3, 1 });
    EXPECT_EQ(Bytes(display.Base(), display.Base() + 4), (Bytes{ 245, 245, 245, 1 }));
}

TEST(DisplayOps, MergeHostPixels)
{
    const uint8_t* table = CBlendTable::Get()->Pointer();
    const CTestBytes color(4, { { 99, 10, 20, 30 } });
    // The view is one column wide, yet that column stands for a whole pixel of four bytes. The
    // leading 99 is skipped, and the fourth plane receives the transparency.
    CPixels colorView = color.Part(1, 1);
    const CTestBytes transparency(1, { { 128 } });
    CTestBytes planes(1, { { 0 }, { 0 }, { 0 }, { 0 } });
    Merge_RGBX8_Color32_X8(planes, colorView, transparency);
    EXPECT_THAT(planes.planes, ElementsAre(Bytes{ 10 }, Bytes{ 20 }, Bytes{ 30 }, Bytes{ 128 }));
    BlackMat_RGBX8_Color32_X8(planes, colorView, transparency, table);
    EXPECT_THAT(planes.planes, ElementsAre(Bytes{ 5 }, Bytes{ 10 }, Bytes{ 15 }, Bytes{ 128 }));

    const CTestBytes ink(1, { { 55 } });
    CTestBytes gray(1, { { 0 }, { 0 } });
    // Ink is inverted on the way in, 255 - 55 = 200. The black mat then scales that to 200 * 128 /
    // 255 = 100.
    Merge_MX8_Gray8_X8(gray, ink, transparency);
    EXPECT_THAT(gray.planes, ElementsAre(Bytes{ 200 }, Bytes{ 128 }));
    BlackMat_MX8_Gray8_X8(gray, ink, transparency, table);
    EXPECT_THAT(gray.planes, ElementsAre(Bytes{ 100 }, Bytes{ 128 }));
}
