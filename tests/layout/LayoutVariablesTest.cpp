/*
 * Reads variables of layout texts through the typed getters and through the Kiv functions that
 * combine several names into one setting. Look runs a text with the given parameters and hands its
 * CJorvane to the checks, so the variables are read while that layout is at work. Much of this is
 * about what counts when a variable is missing, has another type, competes with another name or
 * lies out of range. The last test is separate and needs no layout.
 */
#include "TestLayout.h"

#include "graphics/CColor.h"
#include "graphics/CDrawTools.h"
#include "layout/LayoutVariables.h"
#include "views/CTip.h"
#include "views/ViewOptions.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Teskar;
using namespace Teskar::test;

using LayoutVariables = LayoutTest;

TEST_F(LayoutVariables, ReadEachTypeOfEachVariable)
{
    Look("number: 70000, text: 'Größe', code: 'Undo', real: '12.5 mm', open: unknown + 0, id: 'test/id'",
        [](CJorvane& layout) {
            EXPECT_EQ(layout.Get_num32("number", 1), 70000);
            // Only the low bits are kept: 70000 - 65536 = 4464, and of that the lowest eight bits
            // are 112.
            EXPECT_EQ(layout.Get_CFlags16("number", 1).Bits(), 4464);
            EXPECT_EQ(layout.Get_CFlags8("number", 1).Bits(), 112);
            EXPECT_EQ(layout.Get_floatT("number", 1), 70000);
            EXPECT_TRUE(layout.Get_CString("number").IsEmpty());
            EXPECT_EQ(layout.Get_CString("text").View(), "Größe");
            EXPECT_EQ(layout.Get_num32("text", 1), 1) << "a text isn't a number";
            EXPECT_EQ(layout.Get_num32("code", 1), 1) << "nor is a four-letter code";
            // A variable that can't be calculated gives the default for whole numbers, but 0 as a
            // real number and the null ID further down. Only a missing one gives the default for
            // them.
            EXPECT_EQ(layout.Get_num32("open", 1), 1);
            EXPECT_TRUE(layout.Get_bool("text", false));
            EXPECT_EQ(layout.Get_floatT("text", 1), 0);
            EXPECT_EQ(layout.Get_CString("code").View(), "Undo");
            // The number at the start of a text counts and the unit behind it is ignored. A text
            // that starts with no number gives 0.
            EXPECT_EQ(layout.Get_floatT("real", 1), 12.5);
            EXPECT_EQ(layout.Get_CNumber("real"), CNumber(12.5));
            EXPECT_EQ(layout.Get_floatT("open", 1), 0);
            EXPECT_EQ(layout.Get_TObjID("open", CObjID("test/id")), kID_NULL);
            EXPECT_EQ(layout.Get_TObjID("id", kID_NULL), CObjID("test/id"));
            EXPECT_EQ(layout.Get_TItemID("number", kItem_NULL).Value(), 70000);
            EXPECT_EQ(layout.Get_num32("missing", 7), 7);
            int32_t untouched = 7;
            // Reports failure by its result and leaves the argument alone, so callers can set a
            // default beforehand.
            EXPECT_FALSE(layout.Find_num32("missing", untouched));
            EXPECT_EQ(untouched, 7);
            EXPECT_EQ(layout.GetGlobal_num32("kBind_FixedTopLeft", 0), int32_t(kBind_FixedTopLeft));
        });
    // A layout that runs no text answers with the default too.
    EXPECT_EQ(CJorvane().Get_num32("number", 7), 7);
}

TEST_F(LayoutVariables, KeepRealNumbersWithinRange)
{
    Look("most: '1e999', least: '-1e999', none: 'nan'", [](CJorvane& layout) {
        // Both values must be limited to less than the full range of a double, or their difference
        // would be infinite.
        const double range = layout.Get_floatT("most", 0) - layout.Get_floatT("least", 0);
        EXPECT_TRUE(std::isfinite(range) && range > 1e300);
        EXPECT_EQ(layout.Get_floatT("none", 1), 0);
    });
}

TEST_F(LayoutVariables, UseTheFirstDefinedName)
{
    Look("cell_count: 4, cell_count_x: 6, default_button: 1, ok_button: 0, increment: '0.5', slider_minimum: "
         "3,"
         "number_minimum: 1, number_maximum: 9, menu_pos_x: '0.25', text_align: kAlign_Right",
        [](CJorvane& layout) {
            // The name for one direction beats the common one, which still supplies the other: 6
            // across, 4 down.
            EXPECT_EQ(KivCellCount(layout, { 1, 1 }), CPointL(6, 4));
            EXPECT_EQ(KivCellSize(layout, { 2, 3 }), CPointL(2, 3));
            EXPECT_TRUE(KivDefaultButton(layout, false));
            EXPECT_FALSE(KivOKButton(layout, true));
            // Ten times the plain increment of 0.5. Without one, the result is 10, as for an
            // increment of 1.
            EXPECT_EQ(KivMajorIncrement(layout), CNumber(5));
            EXPECT_EQ(KivSliderMin(layout, 0), CNumber(3));
            // There is no slider maximum in the text, so the one for numbers is used. The minimum
            // above has both and takes the slider's.
            EXPECT_EQ(KivSliderMax(layout, 0), CNumber(9));
            EXPECT_EQ(KivMenuPosX(layout, 1), 0.25);
            EXPECT_EQ(KivTextAlignX(layout, ETextAlign::Left), ETextAlign::Right);
            // Alignment to the right says nothing about the vertical direction, so the default
            // stays.
            EXPECT_EQ(KivTextAlignY(layout, ETextAlign::Center), ETextAlign::Center);
        });
    EXPECT_EQ(KivMajorIncrement(CJorvane()), CNumber(10));
}

TEST_F(LayoutVariables, CombineOptions)
{
    struct {
        const char* parameters;
        // The value is the default that window_features replaces as a whole. Single variables then
        // add or remove one option each. The bits in off and on are applied last, and on wins:
        // with CanSize in both, the window can be sized although the text says 0.
        uint32_t value, on, off;
        uint32_t options;
    } cases[] = {
        { "x: 0", kWin_CanMove, 0, 0, kWin_CanMove },
        { "window_features: kWin_CanClose + kWin_CanSize", kWin_CanMove, 0, 0, kWin_CanClose | kWin_CanSize },
        { "window_features: kWin_CanClose, window_can_close: 0, window_can_move: 1", 0, 0, 0, kWin_CanMove },
        { "window_can_zoom: 0, window_can_maximize: 1", 0, 0, 0, kWin_CanZoom },
        { "window_can_size: 1", 0, kWin_CanMove, kWin_CanSize, kWin_CanMove },
        { "window_can_size: 0", 0, kWin_CanSize, kWin_CanSize, kWin_CanSize },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.parameters);
        Look(c.parameters, [&](CJorvane& layout) {
            EXPECT_EQ(KivWindowFeatures(layout, c.value, c.on, c.off).Bits(), c.options);
        });
    }
    // The variable has the opposite sense of the option: a frame of 1 removes kEdit_NoFrame, even
    // if the options contain it, and 0 sets it.
    Look("text_framed: 1, text_options: kEdit_NoFrame + kEdit_MultiLine",
        [](CJorvane& layout) { EXPECT_EQ(KivTextOptions(layout, 0).Bits(), uint32_t(kEdit_MultiLine)); });
    Look("text_framed: 0",
        [](CJorvane& layout) { EXPECT_EQ(KivTextOptions(layout, 0).Bits(), uint32_t(kEdit_NoFrame)); });
}

TEST_F(LayoutVariables, SubtractCushionsFromTheCell)
{
    struct {
        const char* parameters;
        // In the first case the edges 10, 20, 110 and 50 move inwards by 2. A cushion moves the
        // left or top edge only if that position is given, so the second case stays at 0 and is
        // 100 - 3 - 3 = 94 wide. Sizes don't become negative, and sums stop at the largest number.
        CRectL frame;
    } cases[] = {
        { "left: 10, top: 20, width: 100, height: 30, cushion: 2", { 12, 22, 108, 48 } },
        { "width: 100, cushion_x: 3", { 0, 0, 94, 0 } },
        { "left: 5, top: 6, cushion: 9, cushion_left: 1, cushion_y: 2", { 6, 8, 6, 8 } },
        { "frame_interior: 1, left: 5", { 5, 0, 5, 0 } },
        { "left: 2147483647, width: 2147483647, cushion: 2147483647", { INT32_MAX, 0, 2147483647, 0 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.parameters);
        Look(c.parameters, [&](CJorvane& layout) {
            EXPECT_EQ(KivFrame(layout, nullptr), c.frame);
            // Has to agree with the frame, including the cushions.
            EXPECT_EQ(KivWidth(layout, nullptr), c.frame.Width());
        });
    }
}

TEST_F(LayoutVariables, ReadColorsFontsAndTips)
{
    Look("color1_r: 300, color1_c: 5, color1_m: 0 - 7, color2_v: 255, control_font: kFont_UISmall",
        [](CJorvane& layout) {
            // Each part is limited to 0 to 255, so 300 becomes FF and -7 becomes 00. Where two
            // names mean the same part, r wins over c. Parts that aren't named keep the default,
            // here the 80 and the 30.
            EXPECT_EQ(KivColor1(layout, CColor(0x80102030)), CColor(0x80FF0030));
            EXPECT_EQ(KivColor2(layout, CColor(0x80102030)), CColor(0x801020FF));
            EXPECT_TRUE(KivMenuFont(layout).Equals(GetDrawToolsFont(EFont::UISmall)));
            // The font for controls applies to menus but not to texts, which keep the usual one.
            EXPECT_TRUE(KivTextFont(layout).Equals(GetDrawToolsFont(EFont::UI)));
        });

    CPane* const pane = MakeKivPane(
        "Probe(view_tip: 'Plain', view_tip_mac: 'Own', view_help_disabled: 'Off');", window, nullptr);
    ASSERT_NE(pane, nullptr);
    EXPECT_NE(pane->FindTip(kTip_Any, kTip_Any), nullptr);
    // The plain tip is stored for any state, not separately for the enabled one.
    EXPECT_EQ(pane->FindTip(kTip_Enabled, kTip_Enabled), nullptr);
    EXPECT_NE(pane->FindTip(kHelp_Disabled, kHelp_Disabled), nullptr);
}

TEST(SmoothInterpolation, SlowsDownTowardsTheEnd)
{
    struct {
        int32_t from, to;
        double t;
        // The values follow the sine of a quarter turn: sin(22.5°) is 0.383, so a quarter of the
        // time gives 38, and half of it gives 71. At 2 the curve is back at the start. The last
        // case spans more than an int32_t can hold, so the difference needs a wider type.
        int32_t value;
    } cases[] = { { 0, 100, 0.25, 38 }, { 0, 100, 0.5, 71 }, { 0, 100, 1, 100 }, { 0, 100, 2, 0 },
        { 10, 0, 0.5, 10 }, { INT32_MIN, INT32_MAX, 1, INT32_MAX } };
    for (const auto& c : cases)
        EXPECT_EQ(SmoothInterpolation(c.from, c.to, c.t), c.value)
            << c.from << " to " << c.to << " at " << c.t;
}
