/*
 * Checks how text is placed, coloured, trimmed and measured, and how fonts are chosen and changed.
 * The exact shapes of letters depend on the installed fonts, so the drawing tests don't compare
 * pixel rows. They check that the ink lies within an area computed from the font's own metrics, or
 * look at a single pixel in the middle of a letter. Widths for trimming and wrapping are likewise
 * measured first and then used as limits.
 */
#include "tests/graphics/TestImage.h"

#include "graphics/CFontSpec.h"
#include "graphics/FrameworkFonts.h"
#include "platform/drawing/NSFont.h"

#include <gmock/gmock.h>

#include <functional>

using namespace Teskar;

namespace {

const CString kText = "Exposure";

} // namespace

TEST(CSystemPort, PositionsText)
{
    const CFont font(uint16_t(0));
    const CFontMetrics& metrics = font.Metrics();
    TestImage measure(1, 1);
    const int32_t width = measure.StringWidth(kText, font);
    // Makes sure that the text is wider than the 20 pixels of the case that cuts it off.
    ASSERT_GT(width, 20);

    // The functions capture the font and the measured width, so a plain function pointer wouldn't
    // do. The place is the area that the ink must not leave.
    struct {
        const char* what;
        std::function<void(CSystemPort&)> draw;
        CRectL place;
    } cases[] = {
        { "on a baseline",
            [&](CSystemPort& port) {
                // The point lies on the baseline, so the text reaches up by the ascent and down by
                // the descent.
                port.DrawString(kText, { 50, 40 }, font, ETextAlign::Left, ETextPos::Baseline);
            },
            { 50, 40 - metrics.ascent, 50 + width, 40 + metrics.descent } },
        { "left of and above a point",
            [&](CSystemPort& port) {
                port.DrawString(kText, { 150, 40 }, font, ETextAlign::Right, ETextPos::Bottom);
            },
            { 150 - width, 40 - metrics.Height(), 150, 40 } },
        { "in the middle of a rectangle",
            [&](CSystemPort& port) {
                // The middle of the rectangle is (100, 30). One more pixel on each side allows for
                // the rounding of the halves.
                port.DrawString(kText, { 0, 0, 200, 60 }, font, ETextAlign::Center, ETextAlign::Center);
            },
            { 100 - width / 2 - 1, 30 - metrics.Height() / 2 - 1, 100 + width / 2 + 1,
                30 + metrics.Height() / 2 + 1 } },
        { "at the lower right of a rectangle",
            [&](CSystemPort& port) {
                port.DrawString(kText, { 20, 5, 190, 50 }, font, ETextAlign::Right, ETextAlign::Bottom);
            },
            { 190 - width, 50 - metrics.Height(), 190, 50 } },
        { "cut at the edge of a rectangle",
            [&](CSystemPort& port) {
                // The rectangle is only 20 pixels wide, so the ink has to end at 40 although the
                // text would go on.
                port.DrawString(kText, { 20, 5, 40, 50 }, font, ETextAlign::Left, ETextAlign::Top);
            },
            { 20, 5, 40, 5 + metrics.Height() + 1 } },
        { "wrapped in a box",
            [&](CSystemPort& port) {
                // The box has room for one word in a line but not for two, so the text takes two
                // lines.
                port.DrawTextBox("Exposure Exposure", { 20, 5, 20 + width + 2, 55 }, font, ETextAlign::Left);
            },
            { 20, 5, 20 + width + 2, 5 + 2 * metrics.Height() + 2 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestImage canvas(200, 60);
        c.draw(canvas);
        const CRectL ink = canvas.Ink();
        // Empty ink would pass the comparison below without anything having been drawn.
        EXPECT_FALSE(ink.IsEmpty());
        CRectL both;
        // The union equals the place only if no ink lies outside it.
        CRectL::_Union(ink, c.place, both);
        EXPECT_EQ(both, c.place) << ink.left << " " << ink.top << " " << ink.right << " " << ink.bottom;
        // The text fills most of its line.
        EXPECT_GT(ink.Width(), c.place.Width() / 2);
        EXPECT_GT(ink.Height(), c.place.Height() / 3);
    }
}

TEST(CSystemPort, UsesTheRequestedTextColor)
{
    // Font, brush and pen have different colours here, so the result shows which one was used.
    // Without flags it is the font's. Disabled wins over the brush, and the brush wins over the
    // pen.
    struct {
        CFlags<uint32_t> flags;
        uint32_t color;
    } cases[] = {
        { 0, 0x800000 },
        { kText_Disabled | kText_BrushColor, 0x777777 },
        { kText_BrushColor | kText_PenColor, 0x008000 },
        { kText_PenColor, 0x000080 },
    };
    for (const auto& c : cases) {
        TestImage canvas(60, 60);
        canvas.SetBrush(CBrush(CColor(0x008000)));
        canvas.SetPen(CPen(CColor(0x000080)));
        // A bold \"I\" at size 60 has a stem broad enough for its middle pixel to be fully
        // covered, without a blended edge.
        CFont font(CFont(uint16_t(0)), 13, kFontStyle_Bold);
        font.SetSize(60);
        font.SetForeground(CColor(0x800000));
        canvas.DrawString("I", { 0, 0, 60, 60 }, font, ETextAlign::Center, ETextAlign::Center, c.flags);
        const CRectL ink = canvas.Ink();
        EXPECT_EQ(canvas.Pixel((ink.left + ink.right) / 2, (ink.top + ink.bottom) / 2), c.color);
    }
}

TEST(CSystemPort, TrimsTextToAWidth)
{
    const TestImage port(1, 1);
    const CFont font(uint16_t(0));
    // Two pixels of slack, so that a text of exactly the measured width isn't trimmed because of
    // rounding.
    const auto widthOf = [&](const char* text) { return port.StringWidth(text, font) + 2; };
    // The limits are measured from the letters and dots that should remain, whatever their order.
    // With None the text stays whole even if it is too wide, and it becomes empty if there isn't
    // even room for the dots.
    struct {
        const char* text;
        int32_t width;
        ETextTrim trim;
        const char* trimmed;
    } cases[] = {
        { "abcdefghij", widthOf("abcdefghij"), ETextTrim::End, "abcdefghij" },
        { "abcdefghij", 10, ETextTrim::None, "abcdefghij" },
        { "mmmmmmmmmm", widthOf("mmmmmm..."), ETextTrim::End, "mmmmmm..." },
        { "mmmmmmmabc", widthOf("mmabc..."), ETextTrim::Start, "...mmabc" },
        { "aammmmmmbb", widthOf("aammbb..."), ETextTrim::Middle, "aam...mbb" },
        { "i@", widthOf("i..."), ETextTrim::End, "i..." },
        { "m", 3, ETextTrim::End, "" },
        { "mmmmmmmmmm", 2, ETextTrim::Middle, "" },
    };
    for (const auto& c : cases) {
        // Trimming changes the string in place, so each case works on a copy.
        CString text = c.text;
        port.TrimStringToFit(text, font, c.width, c.trim);
        EXPECT_STREQ(text.AsUTF8(), c.trimmed);
    }
}

TEST(CSystemPort, MeasuresWrappedText)
{
    const TestImage port(1, 1);
    const CFont font(uint16_t(0));
    const CString text = "one two three four";
    // Without the wrap flag the text is measured as a single line, and the width of 0 is no limit.
    const CPointL line = port.TextDimensions(text, font, 0, 0);
    EXPECT_EQ(line.x, port.StringWidth(text, font));
    // Half the line plus 10 pixels is enough for two lines but not for one, so the height doubles,
    // give or take 2 pixels.
    const CPointL box = port.TextDimensions(text, font, line.x / 2 + 10, kText_Wrap);
    EXPECT_LE(box.x, line.x / 2 + 10);
    EXPECT_NEAR(box.y, 2 * line.y, 2);
    EXPECT_EQ(port.TextDimensions(text, font, 1000, kText_Wrap).x, line.x);
}

TEST(CFont, ComesFromTheTheme)
{
    // Number 250 gives the same size as number 0. Number 2 is bold by its font alone, which is why
    // the style is still 0 for all of them.
    struct {
        uint16_t number;
        int32_t size;
        bool isBold;
    } cases[] = { { 0, 13, false }, { 1, 11, false }, { 2, 11, true }, { 3, 10, false }, { 250, 13, false } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.number);
        const CFont font(c.number);
        EXPECT_EQ(font.GetSize(), c.size);
        EXPECT_EQ(font.GetStyle(), 0u);
        EXPECT_EQ(font.GetOSFont()->fontName().find("Bold") != std::string::npos, c.isBold);
        EXPECT_EQ(font.GetOSFont()->pointSize(), c.size);
    }
    // The font number decides: the size of 10 in the specification gives way to the 11 of font 1.
    EXPECT_EQ(CFont(CFontSpec(1, 10, 0, 0)).GetSize(), 11);
    EXPECT_EQ(CFont().GetSize(), 12);
}

TEST(CFont, CopiesAreIndependent)
{
    const CFont first(uint16_t(0));
    CFont second = first;
    second.SetSize(20);
    // The extra bit 8 is dropped, as GetStyle() below returns just bold and underline.
    second.SetStyle(kFontStyle_Bold | kFontStyle_Underline | 8);
    EXPECT_EQ(first.GetSize(), 13);
    EXPECT_EQ(second.GetSize(), 20);
    EXPECT_GT(second.Metrics().ascent, first.Metrics().ascent);
    EXPECT_EQ(second.GetStyle(), kFontStyle_Bold | kFontStyle_Underline);
    EXPECT_EQ(second.GetDescription().View(), std::string(first.GetName().View()) + " (20, B.U.....)");
    // Removing a style doesn't change the system font.
    const platform::NSFont* bold = second.GetOSFont();
    second.SetStyle(0);
    EXPECT_EQ(second.GetOSFont(), bold);
    // After the style is removed the two still differ, in size and in system font.
    EXPECT_FALSE(second.Equals(first));
    EXPECT_TRUE(CFont(uint16_t(0)).Equals(first));
}

TEST(CFont, FallsBackToTheSystemFont)
{
    CFont font("No such family", 17, kFontStyle_Bold);
    // The unknown name isn't kept, but size and style still apply to the substitute, and the size
    // can be changed later.
    EXPECT_TRUE(font.GetName().IsEmpty());
    EXPECT_NE(font.GetOSFont()->fontName().find("Bold"), std::string::npos);
    font.SetSize(30);
    EXPECT_EQ(font.GetSize(), 30);
    EXPECT_EQ(font.GetOSFont()->pointSize(), 30);
    TestImage canvas(60, 30);
    canvas.DrawString("Text", { 0, 0, 60, 30 }, font, ETextAlign::Left, ETextAlign::Top);
    EXPECT_FALSE(canvas.Ink().IsEmpty());
}

TEST(FrameworkFonts, CanBeOverriddenByADictionary)
{
    const CFont normal(uint16_t(0));
    const CString family = normal.GetName();
    // \"<default>\" takes the value from the normal font, and a size below 1 becomes 1. Bold is
    // passed in every case but only takes effect together with a family name.
    struct {
        const char* name;
        const char* size;
        int32_t expectedSize;
        uint32_t expectedStyle;
    } cases[] = {
        { "<default>", "<default>", 13, 0 },
        { "<default>", "20", 20, 0 },
        { "<default>", "-3", 1, 0 },
        { "own", "<default>", 13, kFontStyle_Bold },
        { "own", "9", 9, kFontStyle_Bold },
    };
    for (const auto& c : cases) {
        // \"own\" stands for the family of the normal font, which is known only at run time.
        const CString name = CString(c.name).EqualsASCII("own") ? family : CString(c.name);
        const CFont font = MakeFrameworkFont(name, c.size, kFontStyle_Bold, normal);
        EXPECT_EQ(font.GetSize(), c.expectedSize);
        EXPECT_EQ(font.GetStyle(), c.expectedStyle);
    }
}
