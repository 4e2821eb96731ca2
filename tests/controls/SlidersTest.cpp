/*
 * Tests plain sliders, those with a field, pop-up ones and dials. Simulated mouse and key events
 * go to a control in a RecordingWindow, Serve lets them be handled, and Take returns the reports
 * heard since the last Take. DragAlong uses these reports as its clock, so a drag moves on only
 * after the slider has answered the step before.
 */
#include "TestControls.h"

#include "controls/CStaticText.h"
#include "controls/sliders/CEditPopupSlider.h"
#include "controls/sliders/CAngleSlider.h"
#include "controls/sliders/CEditSlider.h"
#include "controls/sliders/CPopupSlider.h"
#include "layout/CJorvane.h"

#include <gmock/gmock.h>

#include <cmath>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kSlider("test/slider");

/// Adds a slider with one pixel for each value from 0 to 100. The value 0 is at x = 16 in the parent.
CVarnelSlider& AddSlider(CView& parent, CNumber value)
{
    // Of the 113 pixels 101 are for the values and 6 are at either end, so the value v is at 6 + v
    // from the pane's left edge, and 50 is at 56.
    return *new CVarnelSlider(parent, { 10, 10, 123, 22 }, {}, {}, kSlider, ESliderStyle::Standard,
        EControlSize::Normal, EControlOrient::Horizontal, {}, value, 0, 100);
}

platform::NSPoint At(const CPane& pane, int32_t x, int32_t y = 5)
{
    CPointL place(pane.GetView().left + x, pane.GetView().top + y);
    pane.LocalToGlobal(place);
    return TranslateScreenCPointToCG(place);
}

/// Drags along places at these distances from the pane's left edge, moving on after each reported step.
void DragAlong(RecordingWindow& window, const CPane& pane, std::vector<int32_t> way, int32_t y = 5)
{
    // Counts the reports. The first one, for the press, leads to way[1], each further one to the
    // next place, and the one for the last place to the release; later reports do nothing. Each
    // place therefore has to cause a report, and the way can't be empty.
    size_t next = 0;
    window.react = [&, pane = &pane] {
        if (++next < way.size())
            platform::test::MoveMouse(At(*pane, way[next], y));
        else if (next == way.size())
            platform::test::ReleaseMouse(At(*pane, way.back(), y));
    };
    platform::test::PressMouse(At(pane, way.front(), y));
    Serve();
    // The hook refers to this function's variables, so it must not outlive the call.
    window.react = nullptr;
}

Heard SliderValue(int32_t action, double current, double old, double first)
{
    // While tracking, old is the value of the step before and first the one at the press: from 50
    // over 60 to 40 reads 40, 60, 50.
    return { kSlider, action, current, old, first };
}

} // namespace

TEST(Sliders, ReportEachStepOfADrag)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CVarnelSlider& slider = AddSlider(window, 50);
    Serve();
    // The press is one pixel beside the indicator's centre at 56, and the drag keeps that
    // distance: 67 gives 60, not 61.
    DragAlong(window, slider, { 57, 67, 47 });
    EXPECT_THAT(window.Take(),
        ElementsAre(SliderValue(kValue_TrackBegin, 50, 50, 50), SliderValue(kValue_Tracking, 60, 50, 50),
            SliderValue(kValue_Tracking, 40, 60, 50), SliderValue(kValue_Changed, 40, 50, 50),
            SliderValue(kValue_TrackEnd, 40, 50, 50)));
    // The place 130 is past the end and stops at 100. No change is reported, since the value ends
    // where it began.
    DragAlong(window, slider, { 47, 130, 47 });
    EXPECT_THAT(window.Take(),
        ElementsAre(SliderValue(kValue_TrackBegin, 40, 40, 40), SliderValue(kValue_Tracking, 100, 40, 40),
            SliderValue(kValue_Tracking, 40, 100, 40), SliderValue(kValue_TrackEnd, 40, 40, 40)));
    // A click next to the indicator makes it jump there.
    Click(slider, 0.5, 0.25);
    EXPECT_EQ(slider.GetValue(), 50);
    window.Take();

    slider.SetDoubleClickDefault(25);
    platform::test::Click(At(slider, 57), 2);
    Serve();
    EXPECT_EQ(window.Take().back(), SliderValue(kValue_Entered, 25, 50, 50));
}

TEST(Sliders, KeepTheirValueUntilTheIndicatorMoves)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CVarnelSlider& slider = AddSlider(window, 50.3);
    Serve();
    // Rounding to a whole pixel would turn 50.3 into 50 at the press, before anything has moved.
    DragAlong(window, slider, { 58 });
    EXPECT_THAT(window.Take(),
        ElementsAre(SliderValue(kValue_TrackBegin, 50.3, 50.3, 50.3),
            SliderValue(kValue_TrackEnd, 50.3, 50.3, 50.3)));
}

TEST(Sliders, StopDraggingIfAnAlertReceivedTheRelease)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CVarnelSlider& slider = AddSlider(window, 50);
    Serve();
    window.react = [&] {
        window.react = nullptr;
        platform::test::ReleaseMouse(At(slider, 57));
        // Takes the release out of the queue while the drag still waits for its first report to
        // return, as the event loop of an alert would. The drag has to notice that the button is
        // up; following the move to 67 would report 60.
        Serve();
        platform::test::MoveMouse(At(slider, 67));
        // Ends the test even if the drag is still going on.
        platform::test::ReleaseMouse(At(slider, 67));
    };
    platform::test::PressMouse(At(slider, 57));
    Serve();
    EXPECT_THAT(window.Take(),
        ElementsAre(SliderValue(kValue_TrackBegin, 50, 50, 50), SliderValue(kValue_TrackEnd, 50, 50, 50)));
}

TEST(Sliders, ShowOnlyTicksWithinTheirRange)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CVarnelSlider& slider = AddSlider(window, 50);
    const auto look = [&](CNumber tick) {
        slider.SetTickMarks({ ESliderTicks::OneLoc, tick }, ERepaint::Later);
        return Pixels(window);
    };
    // A tick at -1 is outside the range, so this is the picture without any.
    const auto without = look(-1);
    EXPECT_EQ(look(101), without);
    EXPECT_NE(look(100), without);
}

TEST(Sliders, ConvertValuesToPositionsAndBack)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    const CVarnelSlider& slider = AddSlider(window, 0);
    for (int32_t value = 0; value <= 100; ++value)
        EXPECT_EQ(slider.PositionToValue(slider.ValueToPosition(value)), value);
}

TEST(Sliders, ShareTheirValueWithAField)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto* slider = dynamic_cast<CEditSlider*>(MakeKivPane(R"(
CEditSlider(view_id: 'test/slider', slider_value: 50, slider_maximum: 100, slider_positions: 101, text_digits: 4)
{
    CStaticText(text: '&Time', frame_interior: 1);
})",
        window, nullptr));
    ASSERT_TRUE(slider);
    const CEditNumber& field = slider->Field();
    Serve();
    DragAlong(window, slider->Slider(), { 56, 66 });
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kID_EditSliderEdit, kValue_EditBegin }, SliderValue(kValue_TrackBegin, 50, 50, 50),
            SliderValue(kValue_Tracking, 60, 50, 50), SliderValue(kValue_Changed, 60, 50, 50),
            SliderValue(kValue_TrackEnd, 60, 50, 50)));
    EXPECT_EQ(field.GetString().View(), "60");
    EXPECT_TRUE(field.IsBullseye());
    platform::test::PressKey(126, platform::NSShiftKeyMask);
    Serve();
    EXPECT_THAT(window.Take(), ElementsAre(SliderValue(kValue_Nudged, 70, 60, 60)));
    platform::test::Type(u"8");
    Serve();
    // The 8 replaces the text, as 708 would be beyond the maximum of 100.
    EXPECT_THAT(window.Take(), ElementsAre(SliderValue(kValue_Edited, 8, 70, 70)));
    EXPECT_EQ(slider->Slider().GetValue(), 8);

    const auto* label = dynamic_cast<const CStaticText*>(slider->Children().back());
    ASSERT_TRUE(label);
    // Dragging the label changes the value by 1 for each pixel, and here the end of tracking is
    // reported before the change.
    DragAlong(window, *label, { 10, 13 });
    EXPECT_THAT(window.Take(),
        ElementsAre(SliderValue(kValue_TrackBegin, 8, 8, 8), SliderValue(kValue_Tracking, 11, 8, 8),
            SliderValue(kValue_TrackEnd, 11, 8, 8), SliderValue(kValue_Changed, 11, 8, 8)));

    // What has been typed counts even if the slider is deleted.
    platform::test::Type(u"5");
    Serve();
    // Drops the report of the typing itself, so only the one from the deletion is left. The 5
    // joins the 11 in the field, which goes past the maximum and gives 100.
    window.Take();
    delete slider;
    EXPECT_THAT(window.Take(), ElementsAre(SliderValue(kValue_Entered, 100, 100, 100)));
}

TEST(Sliders, CanBeBuiltWithoutAWindow)
{
    struct Loose : CView {
        Loose()
            : CView(nullptr, nullptr, { 0, 0, 300, 200 }, {}, {}, 300, 200, {})
        {
        }
        // The children have to go while this is still a Loose; in the destructor of CView the
        // overrides below can't be called any more.
        ~Loose() override { DeleteAllChildren(); }
        CPointL LocalToPortOffset() const override { return {}; }
        CRectL GetEnclosureBounds() const override { return GetView(); }
    };
    ControlsProcess process;
    Loose loose;
    auto* slider = dynamic_cast<CEditSlider*>(
        MakeKivPane("CEditSlider(slider_value: 5, slider_maximum: 10);", loose, nullptr));
    ASSERT_TRUE(slider);
    EXPECT_EQ(slider->Field().GetValue(), 5);
}

TEST(Sliders, OpenBesideAField)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    const auto& field = *new CEditPopupSlider(window, { 10, 10, 110, 34 }, {}, {}, kSlider,
        window.ControlFont(), ETextAlign::Left, 0, {}, 101, 50, 0, 100, 1, 10);
    Serve();
    // Each round opens the slider, adds 1 and closes it, first with a key and then with a second
    // click. 50 + 1 + 1 gives 52, so closing keeps the value either way.
    for (const bool escapes : { true, false }) {
        Click(field, 0.95);
        window.Take();
        platform::test::PressKey(124);
        Serve();
        EXPECT_EQ(window.Take().size(), 1u);
        if (escapes)
            platform::test::PressKey(53);
        else
            Click(field, 0.95);
        Serve();
        window.Take();
        platform::test::PressKey(124);
        Serve();
        EXPECT_THAT(window.Take(), IsEmpty()) << "the slider is gone";
    }
    EXPECT_EQ(field.GetValue(), 52);
}

TEST(Sliders, LookPressedOnlyWhileTheyAreOpen)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    const auto& button = *new CPopupSlider(window, { 10, 10, 50, 40 }, {}, {}, kSlider, EControlSize::Normal,
        EControlOrient::Horizontal, {}, EButtonStyle::Bevel, {}, {}, 101, 50, 0, 100, 1, 10);
    // The mouse is over the button in all three pictures, so a highlight under it makes no
    // difference between them.
    platform::test::MoveMouse(PlaceIn(button));
    Serve();
    const auto closed = Pixels(window);
    Click(button);
    EXPECT_NE(Pixels(window), closed);
    PressKey(kCode_Escape);
    EXPECT_EQ(Pixels(window), closed);
}

TEST(Sliders, DialsFollowTheMouse)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& dial = *new CAngleSlider(
        window, { 10, 10, 46, 46 }, {}, {}, kSlider, kAngleSlider_Default, 0, 360, 90, 0, 360);
    Serve();
    // The dial is 36 pixels wide, so (35, 18) is straight to the right of its centre, where the
    // value is 0.
    DragAlong(window, dial, { 35 }, 18);
    EXPECT_EQ(dial.GetValue(), 0);
    dial.SetValue(std::nan(""));
    EXPECT_EQ(dial.GetValue(), 0);
}

} // namespace Teskar
