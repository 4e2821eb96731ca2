/*
 * Checks what frames and buttons look like and which sizes they report. Most tests draw into a
 * fresh canvas and compare its pixels, its rows or the extent of its ink with tables. Button
 * states are compared with each other by their raw pixels, so the tests show which states look
 * alike without fixing the exact look. The expected sizes, by contrast, are exact numbers.
 */
#include "tests/graphics/ResourceTest.h"
#include "tests/graphics/Sheet.h"

#include "graphics/CButtonGraphic.h"
#include "graphics/CFrameGraphic.h"
#include "graphics/ThemeMetrics.h"

#include <gmock/gmock.h>

using namespace Teskar;
using testing::ElementsAreArray;

namespace {

class Looks : public ResourceTest { };

// Returns a copy of the bytes, as DrawButton needs: its canvas is gone when it returns. Row
// padding, if there is any, is part of the comparison.
std::vector<uint8_t> PixelsOf(TestImage& canvas)
{
    const uint8_t* base = canvas.GetPixmap()->Base();
    return { base, base + canvas.GetPixmap()->GetRowBytes() * canvas.GetPixmap()->GetHeight() };
}

// Sets bounds, state and value before drawing, so one button can be used for many calls without
// traces of the previous one. The bounds leave a margin of 2 pixels or more, where drawing outside
// them would show up as well.
std::vector<uint8_t> DrawButton(CButtonGraphic& button, EButtonState state, EButtonValue value)
{
    TestImage canvas(30, 30);
    button.bounds = { 2, 2, 28, 27 };
    button.state = state;
    button.value = value;
    canvas.DrawGraphic(button);
    return PixelsOf(canvas);
}

} // namespace

// Shuts the library down and starts it again between two drawings of the same sheet. A tool or
// setting that isn't restored properly would change some pixels. The first result is kept as plain
// bytes, so it doesn't depend on the library.
TEST_F(Looks, StayTheSameAfterARestart)
{
    TeskarInitialize();
    Sheet first;
    const std::vector<uint8_t> pixels = PixelsOf(first);
    TeskarDispose();
    TeskarInitialize();
    Sheet second;
    EXPECT_EQ(PixelsOf(second), pixels);
    TeskarDispose();
}

TEST_F(Looks, FramesMatchTheirReportedWidths)
{
    struct {
        int style;
        // These are the widths of the four sides, not a rectangle: { 1, 0, 1, 0 } has a line at
        // the left and right only, which gives rows like "?..?".
        CRectL sides;
        std::vector<std::string> rows;
    } cases[] = {
        { 0, { 0, 0, 0, 0 }, { "....", "....", "....", "...." } },
        { 3, { 1, 1, 1, 1 }, { "####", "#..#", "#..#", "####" } },
        { 9, { 1, 1, 1, 1 }, { "????", "?..?", "?..?", "????" } },
        { 50, { 1, 0, 0, 0 }, { "?...", "?...", "?...", "?..." } },
        { 54, { 1, 0, 1, 0 }, { "?..?", "?..?", "?..?", "?..?" } },
        { 55, { 0, 1, 0, 1 }, { "????", "....", "....", "????" } },
        { 61, { 0, 1, 0, 0 }, { "????", "....", "....", "...." } },
        { 57, { 0, 0, 0, 0 }, { "....", "....", "....", "...." } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.style);
        const CFrameGraphic frame({ 0, 0, 4, 4 }, EFrameStyle(c.style));
        TestImage canvas(4, 4);
        canvas.DrawGraphic(frame);
        EXPECT_EQ(CFrameGraphic::FrameSize(EFrameStyle(c.style)), c.sides);
        // The interior is what the widths leave of the 4 by 4 pixels. For style 54 that's { 1, 0,
        // 3, 4 }.
        EXPECT_EQ(
            frame.GetInterior(), CRectL(c.sides.left, c.sides.top, 4 - c.sides.right, 4 - c.sides.bottom));
        EXPECT_THAT(canvas.Rows(), ElementsAreArray(c.rows));
    }
    CBrush contrast;
    // The result tells whether the style has such a brush, and the brush itself comes back through
    // the argument.
    EXPECT_TRUE(CFrameGraphic::FrameFillBrush(EFrameStyle::DividerTopUIK, contrast));
    EXPECT_EQ(contrast.GetColor(), CColor(193, 193, 193));
    EXPECT_FALSE(CFrameGraphic::FrameFillBrush(EFrameStyle::SolidDark, contrast));
}

TEST_F(Looks, ThemeFramesAreInsideOrOutsideTheirRectangle)
{
    // The focus ring is 4 pixels wide, the frame of a group box 1.
    struct {
        // With Outside, the rectangle is the outer edge of the frame. With Interior, the frame is
        // added around it: the focus ring starts at 10 - 4 = 6 and ends at 40 + 4 = 44. The window
        // frame stays one pixel inside its rectangle, and the number 10 draws nothing.
        EThemeFrame frame;
        EThemeRect meaning;
        CRectL ink;
    } cases[] = {
        { EThemeFrame::FocusRing, EThemeRect::Outside, { 10, 10, 40, 30 } },
        { EThemeFrame::FocusRing, EThemeRect::Interior, { 6, 6, 44, 34 } },
        { EThemeFrame::EditText, EThemeRect::Outside, { 10, 10, 40, 30 } },
        { EThemeFrame::PrimaryGroup, EThemeRect::Outside, { 10, 10, 40, 30 } },
        { EThemeFrame::PrimaryGroup, EThemeRect::Interior, { 9, 9, 41, 31 } },
        { EThemeFrame::Window, EThemeRect::Outside, { 11, 11, 39, 29 } },
        { EThemeFrame(10), EThemeRect::Outside, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(int(c.frame));
        TestImage canvas(50, 40);
        canvas.DrawThemeFrame({ 10, 10, 40, 30 }, c.frame, 1, c.meaning);
        EXPECT_EQ(canvas.Ink(), c.ink);
    }
}

TEST_F(Looks, ButtonStatesFallBackToOthers)
{
    // The button can be made from a class name as well as from an EButtonStyle.
    const auto button = CButtonGraphic::MakeStyle("CBevelButtonGraphic");
    const auto draw
        = [&](EButtonState state, EButtonValue value) { return DrawButton(*button, state, value); };
    using enum EButtonState;
    using enum EButtonValue;
    EXPECT_NE(draw(Normal, Off), draw(Normal, On));
    EXPECT_NE(draw(Normal, Off), draw(Inactive, Off));
    EXPECT_NE(draw(Normal, Off), draw(Pressed, Off));
    // Neutral has no look of its own and is drawn like On.
    EXPECT_EQ(draw(Normal, On), draw(Normal, Neutral));
    EXPECT_EQ(draw(Rollover, Off), draw(Normal, Off));
    // Checks two fallbacks at once: Disactive looks like Inactive, and Neutral like On.
    EXPECT_EQ(draw(Disactive, Neutral), draw(Inactive, On));
    // Numbers without a look of their own are drawn as Normal and Off.
    EXPECT_EQ(draw(EButtonState(7), EButtonValue(3)), draw(Normal, Off));
}

TEST_F(Looks, ButtonStylesReportTheirSizes)
{
    struct {
        EButtonStyle style;
        CPointL size;
        // Pressing moves the interior without resizing it: by one pixel down for Default and Push,
        // and by one to the right and down for Bevel and Tool. For Disclosure and None it stays in
        // place.
        CRectL interior, pressedInterior, cushion;
        bool isTransparent;
    } cases[] = {
        { EButtonStyle::Default, { 26, 23 }, { 2, 2, 24, 20 }, { 2, 3, 24, 21 }, {}, false },
        { EButtonStyle::Push, { 26, 23 }, { 2, 2, 24, 20 }, { 2, 3, 24, 21 }, {}, false },
        { EButtonStyle::Bevel, { 27, 23 }, { 2, 2, 25, 21 }, { 3, 3, 26, 22 }, {}, false },
        { EButtonStyle::Tool, { 27, 23 }, { 2, 2, 25, 21 }, { 3, 3, 26, 22 }, {}, false },
        { EButtonStyle::Disclosure, { 21, 21 }, { 1, 1, 20, 20 }, { 1, 1, 20, 20 }, { 1, 0, 1, 1 }, true },
        { EButtonStyle::None, { 26, 22 }, { 2, 2, 24, 20 }, { 2, 2, 24, 20 }, {}, true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(int(c.style));
        const auto button = CButtonGraphic::MakeStyle(c.style);
        EXPECT_EQ(CPointL(button->DefaultWidth(), button->DefaultHeight()), c.size);
        // The interior follows from the bounds, so they are set to the default size that the table
        // assumes.
        button->bounds = { 0, 0, c.size.x, c.size.y };
        EXPECT_EQ(button->Interior(), c.interior);
        EXPECT_EQ(button->TransparentButton(), c.isTransparent);
        // With all four flags set, the button counts as pressed.
        button->SetState(true, true, true, true);
        EXPECT_EQ(button->Interior(), c.pressedInterior);
        // Clearing the second flag makes the button inactive, though the other flags are still
        // set. It's then transparent in each style, including those that otherwise aren't.
        button->SetState(true, false, true, true);
        EXPECT_EQ(button->state, EButtonState::Inactive);
        EXPECT_TRUE(button->TransparentButton());
        EXPECT_EQ(CButtonGraphic::StyleCushion(c.style), c.cushion);
    }
    // An unknown name still gives a button, with the width of the default style.
    EXPECT_EQ(CButtonGraphic::MakeStyle("No such style")->DefaultWidth(), 26);
}

TEST_F(Looks, ThemeNumbersMatchThePlatform)
{
    EXPECT_EQ(ThemeItemSize(13), -1);
    EXPECT_EQ(ThemeItemSize(63), 0);
    // When the second flag is set and the first isn't, the last two make no difference: the state
    // is 0 and not the 2 for pressed.
    EXPECT_EQ(MakeThemeDrawState(false, true, true, true), 0u);
    EXPECT_EQ(MakeThemeDrawState(true, true, true, true), 2u);
    EXPECT_EQ(MakeThemeDrawState(false, false, false, false), 8u);
    // The width jumps from 19 to 22 between these two values.
    EXPECT_EQ(DropDownButtonWidth(21), 19);
    EXPECT_EQ(DropDownButtonWidth(22), 22);
    TestImage canvas(110, 40);
    PlotDropDownButton(canvas, { 60, 10, 80, 32 }, 1);
    // The ink fills the given rectangle, which is 20 pixels wide and 22 high.
    EXPECT_EQ(canvas.Ink(), CRectL(60, 10, 80, 32));
}
