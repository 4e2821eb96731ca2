/*
 * Checks colors, textures, brushes, pens and the saved drawing state, partly by comparing their
 * data and partly by drawing on a tiny canvas and reading its pixels. Dashed supplies the texture
 * for the tests that follow a dash through copies and conversions. A brush with an unknown theme
 * sets no color, which makes the canvas's own current color visible.
 */
#include "tests/graphics/TestImage.h"

#include "graphics/CDrawState.h"
#include "graphics/ThemeColors.h"
#include "platform/drawing/NSColor.h"

#include <gmock/gmock.h>

using namespace Teskar;
using testing::ElementsAre;

namespace {

CTexture Dashed()
{
    CTexture texture;
    texture.dashLengths = { 2, 2 };
    return texture;
}

} // namespace

TEST(CColor, ConvertsToThePlatformAndBack)
{
    // The platform has 16 bits per component and only the upper 8 are kept: 0x5012 becomes 0x50.
    // The color comes out opaque, with FF in front.
    EXPECT_EQ(CColor(platform::RGBColor{ 0x5012, 0x75FF, 0xD400 }).Value(), 0xFF5075D4u);
    const platform::RGBColor gray = CColor(0x00DDDDDD).GetOSColor();
    // On the way back the byte is doubled, DD to DDDD, so that FF would reach the full FFFF.
    EXPECT_EQ(gray.red, 0xDDDD);
    EXPECT_EQ(CColor(0x50, 0x75, 0xD4).Value(), 0xFF5075D4u);
}

TEST(CTexture, KeepsItsDashWhenThePatternChanges)
{
    CTexture texture = Dashed();
    texture.upperRows = 0xAA55AA55;
    const platform::Pattern pattern = texture.GetOSTexture();
    // upperRows fills the first four rows, highest byte first; the other rows keep their default,
    // FF.
    EXPECT_THAT(pattern.pat, ElementsAre(0xAA, 0x55, 0xAA, 0x55, 0xFF, 0xFF, 0xFF, 0xFF));
    CTexture copy = Dashed();
    // The platform's pattern carries no dash, so the copy equals the original only because it had
    // the same dash already and this call leaves it alone.
    copy.SetOSTexture(pattern);
    EXPECT_EQ(copy, texture);
}

TEST(ThemeColors, MapsNumbersToThePlatform)
{
    EXPECT_EQ(OSDrawMode(EDrawMode(-1)), 8);
    EXPECT_EQ(OSDrawMode(EDrawMode::NotClear), 15);
    EXPECT_EQ(penModeToBlendMode(10), 25);
    EXPECT_EQ(penModeToBlendMode(9), 0);
    EXPECT_EQ(penModeToBlendMode(100), 0);
    for (const int16_t brush : { -6, 0, 10, 59 })
        EXPECT_EQ(ThemeBrushToNSColor(brush), nullptr) << brush;
    EXPECT_EQ(ThemeBrushToNSColor(58), ThemeBrushToNSColor(12));
    EXPECT_EQ(ThemeTextColorToNSColor(49), nullptr);
    EXPECT_NE(ThemeBackgroundKindToNSColor(6), nullptr);
    // Background kinds end at 6, which is also where the loop in the fill test below ends.
    EXPECT_EQ(ThemeBackgroundKindToNSColor(7), nullptr);
}

TEST(CBrush, CopiesAreIndependentButLoseTheirDash)
{
    const CBrush first(Dashed());
    CBrush second = first;
    EXPECT_TRUE(second.Equals(first));
    second.SetColor(CColor(0xFF0000));
    EXPECT_FALSE(second.Equals(first));
    EXPECT_EQ(first.GetColor(), CColor(0x000000));
    // After its first change the copy has no dash, while the original still has one. Once the copy
    // is given a dashed texture itself, a further change of color keeps the dash.
    EXPECT_TRUE(second.Data().texture.dashLengths.empty());
    EXPECT_EQ(first.Data().texture, Dashed());

    second.SetTexture(Dashed());
    second.SetColor(CColor(0x0000FF));
    EXPECT_EQ(second.Data().texture, Dashed());
    second.Set(EDrawMode::Copy);
    // Setting just a mode also discards the blue color set before.
    EXPECT_TRUE(second.Equals(CBrush()));
}

TEST(CBrush, TakesItsColorFromTheTheme)
{
    // The numbers behind the theme start with its brush, text color and background kind, and 0
    // leaves one out.
    const CBrush window(EDrawTheme::Theme, 5, 0, 0, 0);
    EXPECT_EQ(window.GetColor(), CColor(0xEF, 0xEF, 0xEF));
    TestImage canvas(1, 1);
    canvas.FillRect({ 0, 0, 1, 1 }, window);
    EXPECT_EQ(canvas.Pixel(0, 0), 0xEFEFEFu);
    // The theme's text colour replaces its brush colour.
    canvas.FillRect({ 0, 0, 1, 1 }, CBrush(EDrawTheme::Theme, 5, 1, 0, 0));
    EXPECT_EQ(canvas.Pixel(0, 0), 0x000000u);
    // A theme that doesn't exist sets no colour, and a new context starts with black.
    canvas.FillRect({ 0, 0, 1, 1 }, CBrush(EDrawTheme(1), 5, 0, 0, 0));
    EXPECT_EQ(canvas.Pixel(0, 0), 0x000000u);
}

TEST(CBrush, FillsWithEveryBackgroundOfTheTheme)
{
    TestImage canvas(1, 1);
    for (uint32_t kind = 1; kind <= 6; ++kind) {
        canvas.FillRect({ 0, 0, 1, 1 }, CBrush(EDrawTheme::Theme, 0, 0, kind, 0));
        // A kind that set no color would be filled with black, which reads as 0.
        EXPECT_NE(canvas.Pixel(0, 0), 0u) << kind;
    }
}

TEST(CPen, DerivesItsLineWidthFromItsSize)
{
    struct {
        int32_t width, height, expectedHeight;
        double line;
    } cases[] = { { 2, -1, 2, 1 }, { 2, 0, 0, 1 }, { 3, 1, 1, 1.5 }, { 1, 1, 1, 0.5 }, { 4, -5, 4, 2 } };
    // A negative height stands for the width, so 4 and -5 give a height of 4, while 0 stays 0. The
    // line is half as wide as the pen, whatever its height: 3 and 1 give 1.5.
    for (const auto& c : cases) {
        const CPen pen(c.width, c.height);
        EXPECT_EQ(pen.Data().height, c.expectedHeight);
        EXPECT_EQ(pen.LineWidth(), c.line);
    }
}

TEST(CPen, CopiesTheDashOfPensButNotOfBrushes)
{
    const CPen dashed(Dashed(), 1, 1, EDrawMode::Copy);
    EXPECT_EQ(CPen(dashed, 2, 2).Data().texture, Dashed());
    EXPECT_EQ(CPen(CBrush(Dashed()), 1, 1).Data().texture, CTexture());

    TestImage canvas(9, 1);
    canvas.DrawLine(0, 0, 8, 0, dashed);
    // The dash alternates two pixels on and two off, and both end points belong to the line, which
    // makes nine pixels.
    EXPECT_THAT(canvas.Rows(), ElementsAre("##..##..#"));
}

TEST(CDrawState, RestoresPlainColorsOnce)
{
    TestImage canvas(2, 1);
    const CBrush noColor(EDrawTheme(1), 0, 0, 0, 0);
    {
        const CDrawState state(canvas, ERestore::AtEnd);
        canvas.SetBrush(CBrush(CColor(0xFF0000)), EApply::Now);
        // The fill below must still come out red, so making a copy must not restore anything. At
        // the end of the block the copy is destroyed first, then the state.
        const CDrawState copy(state);
        canvas.FillRect({ 0, 0, 1, 1 }, noColor);
    }
    // The same brush no longer draws red here, because the colors were restored when the block
    // ended.
    canvas.FillRect({ 1, 0, 2, 1 }, noColor);
    EXPECT_THAT(canvas.Rows(), ElementsAre("r."));
}
