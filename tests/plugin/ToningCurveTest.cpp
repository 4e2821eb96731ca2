/*
 * Edits the toning curve in the dialog by mouse, keys and fields, and checks the points that reach
 * the merge. PlayAtCurve opens a fresh dialog for each script and wraps it in an Editor, which
 * turns levels into places in the plot and reads points and fields back as text. Most scripts are
 * lists of Steps, and Play compares both texts after each one. A step starts from the curve and
 * selection that the step before has left, so steps can't be reordered or removed on their own.
 */
#include "plugin/CCurvePlot.h"
#include "plugin/DialogIds.h"
#include "tests/plugin/DialogRun.h"

#include "controls/buttons/CCheckButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/tabs/CTabbedFrame.h"
#include "merge/PLumifuseUIPlugin.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <span>

using namespace Project;
using namespace Teskar::test;
using Teskar::CPointL;

namespace {

constexpr uint16_t kDeleteKey = 51;
constexpr uint16_t kForwardDeleteKey = 117;

/// An action of the user, and the points and fields afterwards
struct Step {
    const char* what;
    std::function<void()> action;
    // Written as Points returns them, for example "0,0 51,102c 170,181 255,255", where 51,102 is a
    // corner.
    const char* points;
    // Input and output of the selected point in percent, empty unless exactly one point is
    // selected. Levels are cut to whole percents, not rounded: 140 is 54.9 percent and shows as
    // 54.
    const char* fields;
};

/// The curve editor in the dialog, with its fields, and the curve in the merge's settings
struct Editor {
    // Plot and dialog are held by reference, so an Editor is only valid while Run is showing the
    // dialog.
    explicit Editor(PDialog& dialog)
        : dialog(dialog)
        , plot(*dialog.FindChild<CCurvePlot>(kProject_ToneCurve))
    {
    }

    /// The position of a pair of levels in the plot
    static CPointL At(int32_t input, int32_t output)
    {
        // Stretches 255 steps to 256 pixels. Level 128 gives 128.5, which is rounded to 129, and
        // level 255 would give 256, so it is held at the last pixel, 255.
        const auto pixel
            = [](int32_t level) { return std::min(int32_t(std::lround(level * 256 / 255.0)), 255); };
        // Pixels count downwards and outputs upwards, hence the subtraction. The levels 128,140
        // become the pixel 129,116, and output 0 is held at the bottom row, 255.
        return { pixel(input), pixel(256 - output) };
    }
    // A drag without any further places is a press and release on the spot.
    void Press(int32_t input, int32_t output) { Drag(plot, At(input, output), {}); }
    void Press(int32_t input, int32_t output, uint16_t heldKey)
    {
        const HeldKey held(heldKey);
        Press(input, output);
    }
    void Enter(Teskar::CObjID field, std::u16string_view text)
    {
        Replace(*dialog.FindChildPane(field), text);
        PressKey(kCode_Return);
    }

    /// The points of the merge's curve as "input,output", with a "c" for corners
    static std::string Points()
    {
        // The curve is taken from the merge and not from the plot, so an edit that is only drawn
        // doesn't pass.
        const host::SplineCurve& curve = PLumifuseUIPlugin::Get()->GetMerger()->GetToningVars().curve;
        std::string points;
        for (int32_t i = 0; i < curve.count; ++i) {
            points += (i ? " " : "") + std::to_string(curve.points[i].input) + ','
                + std::to_string(curve.points[i].output) + (curve.continuity[i] ? "" : "c");
        }
        return points;
    }
    /// The text of both fields, or nothing if they are empty and disabled
    std::string Fields() const
    {
        const auto& input = *dialog.FindChild<Teskar::CEditNumber>(kProject_ToneCurveInput);
        const auto& output = *dialog.FindChild<Teskar::CEditNumber>(kProject_ToneCurveOutput);
        EXPECT_EQ(input.IsAble(), output.IsAble());
        const std::string texts
            = std::string(input.GetString().View()) + ' ' + std::string(output.GetString().View());
        // Two empty fields give a single space. That counts as nothing only if they are disabled
        // too, so fields that are empty but enabled don't match an expected "".
        return input.IsAble() || texts != " " ? texts : "";
    }

    void Play(std::span<const Step> steps) const
    {
        // The checks don't stop the loop, so after a failure the later steps usually fail as well.
        // The first trace is the one to look at.
        for (const Step& step : steps) {
            SCOPED_TRACE(step.what);
            step.action();
            EXPECT_EQ(Points(), step.points);
            EXPECT_EQ(Fields(), step.fields);
        }
    }

    PDialog& dialog;
    CCurvePlot& plot;
};

void PlayAtCurve(const std::function<void(Editor& editor)>& script)
{
    // A new run for each script gives it an unedited curve, "0,0 255,255".
    DialogRun run;
    run.Run([&](PDialog& dialog) {
        Editor editor(dialog);
        script(editor);
    });
}

} // namespace

TEST(ToningCurve, FollowsTheMouse)
{
    PlayAtCurve([](Editor& editor) {
        const Step steps[] = {
            { "a click on the middle",
                [&] {
                    // Pixel 128 is level 127.5, rounded to 128. Vertically, 256 - 127.5 is 128.5,
                    // which gives 129, so the new point lies just off the diagonal.
                    Drag(editor.plot, { 128, 128 }, {});
                },
                "0,0 128,129 255,255", "50 50" },
            { "undo", [] { PressKey(kZKey, platform::NSCommandKeyMask); }, "0,0 255,255", "" },
            { "a click near the curve adds a point", [&] { editor.Press(128, 140); }, "0,0 128,140 255,255",
                "50 54" },
            { "a drag moves it",
                [&] {
                    // The drag passes 100,150 on its way, and only the place where it ends may
                    // show up in the points.
                    Drag(editor.plot, editor.At(128, 140), { editor.At(100, 150), editor.At(90, 160) });
                },
                "0,0 90,160 255,255", "35 62" },
            { "with Shift more are selected", [&] { editor.Press(0, 0, kCode_Shift); }, "0,0 90,160 255,255",
                "" },
            { "a click far from the curve selects none", [&] { editor.Press(200, 20); }, "0,0 90,160 255,255",
                "" },
            { "a click selects a point", [&] { editor.Press(92, 158); }, "0,0 90,160 255,255", "35 62" },
            { "past its neighbour it disappears",
                [&] { Drag(editor.plot, editor.At(90, 160), { editor.At(255, 200) }); }, "0,0 255,255", "" },
            { "once more", [&] { editor.Press(60, 60); }, "0,0 60,60 255,255", "23 23" },
            { "with Ctrl a click removes it", [&] { editor.Press(60, 60, kCode_Command); }, "0,0 255,255",
                "" },
        };
        editor.Play(steps);
    });
}

TEST(ToningCurve, IsDrawnThroughItsPoints)
{
    PlayAtCurve([](Editor& editor) {
        const std::vector<uint32_t> pixels = PixelsOf(editor.plot);
        const auto brightness = [&](int32_t input, int32_t output) {
            const CPointL place = Editor::At(input, output);
            // The pixels are stored row by row. The lowest byte is a single colour channel, which
            // is enough to tell the dark curve from the light background.
            return pixels[size_t(place.y * editor.plot.GetView().Width() + place.x)] & 0xFF;
        };
        // The unedited curve is the diagonal, so equal levels lie on it, and a place nine levels
        // lower must already be background.
        for (const int32_t level : { 50, 100, 150, 200 }) {
            EXPECT_LT(brightness(level, level), 50) << level;
            EXPECT_GT(brightness(level, level - 9), 150) << level;
        }
        // Row 0 would be output 256, so this checks that it is held at 255. Pixel 250 is level
        // 249.
        Drag(editor.plot, { 250, 0 }, {}); // the top row
        EXPECT_EQ(Editor::Points(), "0,0 249,255 255,255");
        const std::vector<uint32_t> drawn = Pixels(editor.dialog);
        // Setting the curve it already has must not change a pixel, so what was drawn during the
        // edit has to match a fresh drawing.
        editor.plot.SetCurve(editor.plot.GetCurve());
        EXPECT_TRUE(Pixels(editor.dialog) == drawn);
    });
}

TEST(ToningCurve, StaysInRangeWhenDrawnFreehand)
{
    PlayAtCurve([](Editor& editor) {
        // An array of levels makes a freehand curve, here with output 0 everywhere.
        editor.plot.SetCurve(std::array<int32_t, CCurvePlot::kLevels>{});
        Drag(editor.plot, { 0, 0 }, { { 100, 0 } }); // along the top row
        // The drag sets the levels up to about 100 to 255, not 256, and leaves the others at 0.
        // The nine points lie at eighths of 255, rounded: 31.9 gives 32, 127.5 gives 128 and 159.4
        // gives 159.
        EXPECT_EQ(Editor::Points(), "0,255 32,255 64,255 96,255 128,0 159,0 191,0 223,0 255,0");
    });
}

TEST(ToningCurve, FollowsKeysAndFields)
{
    PlayAtCurve([](Editor& editor) {
        const auto undo = [] { PressKey(kZKey, platform::NSCommandKeyMask); };
        // Entries are percents and are cut to whole levels: 50 percent is 127.5 and gives 127, and
        // 49 percent is 124.95 and gives 124. The field keeps what was typed, although 127 and 124
        // by themselves would show as 49 and 48. In the plot an arrow key moves a point by one
        // level, or by ten with Shift.
        const Step steps[] = {
            { "two points", [&] { editor.Press(100, 100), editor.Press(180, 180); },
                "0,0 100,100 180,180 255,255", "70 70" },
            { "an arrow key", [] { PressKey(kCode_Up); }, "0,0 100,100 180,181 255,255", "70 70" },
            { "with Shift", [] { PressKey(kCode_Left, platform::NSShiftKeyMask); },
                "0,0 100,100 170,181 255,255", "66 70" },
            { "typing that is taken back",
                [&] {
                    Replace(*editor.dialog.FindChildPane(kProject_ToneCurveOutput), u"7");
                    // While a field is being edited, undo takes back its text and not the last
                    // change of the curve. Return then confirms an unchanged 70, which must leave
                    // the output at 181, although 70 percent entered anew would be 178.
                    undo();
                    PressKey(kCode_Return);
                },
                "0,0 100,100 170,181 255,255", "66 70" },
            { "the point before", [] { Type(u"-"); }, "0,0 100,100 170,181 255,255", "39 39" },
            { "an entry that isn't a whole level", [&] { editor.Enter(kProject_ToneCurveOutput, u"50"); },
                "0,0 100,127 170,181 255,255", "39 50" },
            { "the percentage below", [&] { editor.Enter(kProject_ToneCurveOutput, u"49"); },
                "0,0 100,124 170,181 255,255", "39 49" },
            { "an entry", [&] { editor.Enter(kProject_ToneCurveOutput, u"60"); },
                "0,0 100,153 170,181 255,255", "39 60" },
            { "another", [&] { editor.Enter(kProject_ToneCurveInput, u"20"); }, "0,0 51,153 170,181 255,255",
                "20 60" },
            { "steps in a field",
                [&] {
                    Click(*editor.dialog.FindChildPane(kProject_ToneCurveOutput));
                    // In a field the arrows step by percents, not levels: 60 becomes 62, and 62
                    // percent is 158.1, so the output is 158.
                    PressKey(kCode_Up), PressKey(kCode_Up);
                },
                "0,0 51,158 170,181 255,255", "20 62" },
            { "undo",
                [] {
                    // A single undo takes back both steps, and Return then confirms 60 percent,
                    // which is 153 again.
                    PressKey(kZKey, platform::NSCommandKeyMask);
                    PressKey(kCode_Return);
                },
                "0,0 51,153 170,181 255,255", "20 60" },
            { "typing without Return, then a corner",
                [&] {
                    // The click on the corner box has to accept the pending 40 percent, level 102,
                    // before it changes the point. These are two separate changes, so the next two
                    // steps undo them one at a time.
                    Replace(*editor.dialog.FindChildPane(kProject_ToneCurveOutput), u"40");
                    Click(*editor.dialog.FindChildPane(kProject_ToneCurveCorner), 0.1);
                },
                "0,0 51,102c 170,181 255,255", "20 40" },
            { "undo of the corner", undo, "0,0 51,102 170,181 255,255", "20 40" },
            { "undo of the typing", undo, "0,0 51,153 170,181 255,255", "20 60" },
            { "a corner", [&] { Click(*editor.dialog.FindChildPane(kProject_ToneCurveCorner), 0.1); },
                "0,0 51,153c 170,181 255,255", "20 60" },
            { "Delete right after an entry", [] { PressKey(kDeleteKey); }, "0,0 170,181 255,255", "66 70" },
            { "undo", undo, "0,0 51,153c 170,181 255,255", "" },
            { "reset", [&] { Click(*editor.dialog.FindChildPane(kProject_ToneCurveReset)); }, "0,0 255,255",
                "" },
        };
        editor.Play(steps);
    });
}

TEST(ToningCurve, KeepsPointsThatMoveSideways)
{
    PlayAtCurve([](Editor& editor) {
        const Step steps[] = {
            { "two neighbours to the right",
                [&] {
                    // The click with Shift adds the first point to the selection, so both are
                    // selected and the fields are empty.
                    editor.Press(100, 100), editor.Press(108, 108), editor.Press(100, 100, kCode_Shift);
                    // Ten levels take the first point from 100 to 110, past the old place of its
                    // neighbour at 108. Both must survive, because the neighbour moves to 118 at
                    // the same time.
                    PressKey(kCode_Right, platform::NSShiftKeyMask);
                },
                "0,0 110,100 118,108 255,255", "" },
            { "and back", [] { PressKey(kCode_Left, platform::NSShiftKeyMask); },
                "0,0 100,100 108,108 255,255", "" },
            { "a point with output 0",
                [&] {
                    // The click at 200,20 is far from the curve and clears the selection, so that
                    // the next one selects a single point for the entry.
                    editor.Press(200, 20), editor.Press(100, 100);
                    editor.Enter(kProject_ToneCurveOutput, u"0");
                },
                "0,0 100,0 108,108 255,255", "39 0" },
            { "is stepped", [] { PressKey(kCode_Left); }, "0,0 99,0 108,108 255,255", "38 0" },
            { "and entered", [&] { editor.Enter(kProject_ToneCurveInput, u"20"); },
                "0,0 51,0 108,108 255,255", "20 0" },
        };
        editor.Play(steps);
    });
}

TEST(ToningCurve, KeepsPointsMovedByArrowKeys)
{
    PlayAtCurve([](Editor& editor) {
        const auto hold = [](uint16_t key) {
            // Thirty steps of ten levels are 300, more than the whole range of 255, so the point
            // meets its limit from wherever it starts. The last press, without Shift, tries one
            // more level.
            for (int i = 0; i < 30; ++i)
                platform::test::PressKey(key, platform::NSShiftKeyMask);
            PressKey(key);
        };
        // Outputs can go all the way to 0 and 255, but inputs stop two levels short of a
        // neighbour: 102 next to 100, and 253 next to 255. The input field stops two percent short
        // in the same way, at 41 next to 39 and at 98 next to 100. An end point keeps its input.
        const Step steps[] = {
            { "up to the edge", [&] { editor.Press(100, 100), editor.Press(180, 180), hold(kCode_Up); },
                "0,0 100,100 180,255 255,255", "70 100" },
            { "down to the other", [&] { hold(kCode_Down); }, "0,0 100,100 180,0 255,255", "70 0" },
            { "to a neighbour", [&] { hold(kCode_Left); }, "0,0 100,100 102,0 255,255", "41 0" },
            { "to the end", [&] { hold(kCode_Right); }, "0,0 100,100 253,0 255,255", "98 0" },
            { "the end itself", [&] { Type(u"+"), hold(kCode_Left); }, "0,0 100,100 253,0 255,255",
                "100 100" },
        };
        editor.Play(steps);
    });
}

TEST(ToningCurve, DeletesAllSelectedPoints)
{
    PlayAtCurve([](Editor& editor) {
        // Both keys must act alike. The second round starts from the curve and the selection that
        // the first has left.
        for (const uint16_t key : { kDeleteKey, kForwardDeleteKey }) {
            for (const int32_t level : { 60, 100, 140 })
                editor.Press(level, level);
            // The last click left only 140 selected, and these two add the others, so one key
            // press has to delete three points.
            editor.Press(60, 60, kCode_Shift);
            editor.Press(100, 100, kCode_Shift);
            PressKey(key);
            EXPECT_EQ(Editor::Points(), "0,0 255,255");
            // After a deletion the next remaining point is selected, here the end at 255,255. It
            // follows all three deleted points but must be counted once.
            EXPECT_EQ(editor.plot.GetSelectedPointCount(), 1)
                << "the point that follows is only selected once";
        }
    });
}

TEST(ToningCurve, IgnoresKeysWhileHidden)
{
    PlayAtCurve([](Editor& editor) {
        editor.Press(100, 100);
        // The new point is still selected when its tab is hidden. If the keys got through, Up
        // would move it to 100,101 and Delete would remove it.
        editor.dialog.FindChild<Teskar::CTabbedFrame>(kProject_LASwitchPane)->SetCaseIndex(2);
        for (const uint16_t key : { uint16_t(kCode_Up), kDeleteKey })
            PressKey(key);
        EXPECT_EQ(Editor::Points(), "0,0 100,100 255,255");
    });
}
