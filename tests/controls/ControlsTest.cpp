#include "EachControl.h"

#include "controls/fields/CEditString.h"
#include "controls/CProgressBar.h"
#include "controls/popups/CRadioPopup.h"
#include "layout/CJorvane.h"

namespace Teskar {
namespace {

using namespace test;

constexpr char kEveryControl[] = R"(
CPane(view_target: true, placement: place_row, margin: 12, spacing: 16)
{
    view_target = true;
    CPane(placement: place_column, spacing: 8)
    {
        CStaticText(text: 'A &label:');
        CStaticText(text: 'This one is longer, and wraps to a second line.', width: 180, height: 40, static_options: kStatic_Wrap);
        CEditString(view_id: 'test/name', width: 180);
        CEditString(text_options: kEdit_Password, width: 180);
        CEditString(view_id: 'test/page', text_options: kEdit_MultiLine + kEdit_CanScroll, text_lines: 3, width: 180);
        CEditNumber(view_id: 'test/amount', number_value: '12.5', text_digits: 6, decimal_number: true);
        CEditSlider(view_id: 'test/both', number_value: 30, number_minimum: 0, number_maximum: 100, width: 180, text_digits: 4);
        CVarnelSlider(view_id: 'test/slider', slider_value: 50, slider_minimum: 0, slider_maximum: 100, width: 180);
        CVarnelSlider(slider_value: 50, slider_minimum: 0, slider_maximum: 100, width: 180, slider_fill: kSliderFill_GradientRGB, slider_style: kSlider_Block);
        CVarnelSlider(slider_value: 50, slider_minimum: 0, slider_maximum: 100, width: 180, slider_style: kSlider_Corvath);
        CEditPopupSlider(number_value: 30, number_minimum: 0, number_maximum: 100, width: 80);
        CScrollBar(number_value: 30, number_minimum: 0, number_maximum: 100, width: 180, height: 15);
        CAngleSlider(number_value: 30, number_minimum: 0, number_maximum: 360);
    }
    CPane(placement: place_column, spacing: 8)
    {
        CPushButton(view_id: 'test/ok', button_label: 'OK', ok_button: true);
        CPushButton(view_id: 'test/cancel', button_label: 'Cancel', cancel_button: true);
        CCheckButton(view_id: 'test/check', button_label: 'Check', button_value: 1);
        CCheckButton(button_label: 'Mixed', button_value: 2, tri_state: true);
        CGroupPane(placement: place_column, margin: 8, frame_style: kFramePrimaryGroup)
        {
            CRadioButton(button_label: 'Left', button_value: 1);
            CRadioButton(button_label: 'Right');
        }
        CRadioPopup(view_id: 'test/popup', width: 140);
        CSwitchPopup(width: 140);
        CButton(button_style: kButtonStyle_Bevel);
        CButton(button_style: kButtonStyle_Push);
        CButton(button_style: kButtonStyle_Round);
        CButton(button_style: kButtonStyle_Tool);
        CButton(button_style: kButtonStyle_Check);
        CButton(button_style: kButtonStyle_Radio);
        CButton(button_style: kButtonStyle_Disclosure);
        CFlyoutPopup();
        CWellPopup(width: 60, height: 24);
        CPopupSlider(number_value: 30, number_minimum: 0, number_maximum: 100);
    }
    CPane(placement: place_column, spacing: 8)
    {
        CProgressBar(view_id: 'test/progress', width: 140, height: 12);
        CSystemProgress(view_id: 'test/system', width: 140);
        CIconButton(icon: 'GIXFlyout.png');
        CIconButtonDropDown(icon: 'GIXFlyout.png');
        CStaticImage(icon: 'GIXFlyout.png');
        CToolGrid(cell_count_x: 3);
        CToolButton();
        CVarnelSlider(slider_value: 50, slider_minimum: 0, slider_maximum: 100, height: 120, control_orient: kControlOrient_Vertical);
        CScrollBar(number_value: 30, number_minimum: 0, number_maximum: 100, width: 15, height: 120);
    }
})";

struct EveryControl {
    explicit EveryControl(ControlsProcess& process)
        : window(&process, { 620, 640 })
    {
        MakeKivPane(kEveryControl, window, nullptr);
        auto& popup = *window.FindChild<CRadioPopup>("test/popup");
        popup.AppendItem("Low & high");
        popup.AppendItem("Middle");
        popup.SetStation(1);
        window.FindChild<CEditString>("test/name")->SetString("Text");
        window.FindChild<CProgressBar>("test/progress")->SetProgress(0.4, ERepaint::Later);
        Serve();
    }

    RecordingWindow window;
};

} // namespace

TEST(Controls, AreVisibleWhenBuiltFromALayout)
{
    ControlsProcess process;
    const EveryControl scene(process);
    EXPECT_GT(Leaves(scene.window).size(), 35u);
    ExpectAllToShow(scene.window);
}

TEST(Controls, ShowThePartThatIsNotCovered)
{
    ControlsProcess process;
    const EveryControl scene(process);
    const CWindow& window = scene.window;
    const std::vector<uint32_t> whole = Pixels(window);
    CPane& pane = *window.Children().front();
    for (CRectL frame = pane.GetEnclosureView(); frame.bottom > frame.top; frame.bottom -= 7) {
        pane.SetEnclosureView(frame);
        std::vector<uint32_t> expected = whole;
        std::fill(expected.begin() + size_t(frame.bottom) * window.GetView().Width(), expected.end(),
            whole.front());
        EXPECT_TRUE(Pixels(window) == expected) << "covered from " << frame.bottom;
    }
}

TEST(Controls, SurviveTheirMessageHandlers)
{
    EXPECT_GT(ClickAllAndClose<EveryControl>(), 60u);
}

TEST(Controls, BaseClassesCanBeMeasuredButNotCreated)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    for (const char* text :
        { "CSystemButton(width: 30, height: 6);", "CCustomSlider(width: 30, height: 6);" }) {
        SCOPED_TRACE(text);
        testing::internal::CaptureStderr();
        EXPECT_EQ(MeasureKivPane(text, window, nullptr), CPointL(30, 6));
        EXPECT_EQ(MakeKivPane(text, window, nullptr), nullptr);
        EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    }
}

TEST(Controls, AcceptNumbersOutOfRange)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    for (const char* name :
        { "CEditNumber", "CEditSlider", "CVarnelSlider", "CAngleSlider", "CPopupSlider", "CScrollBar" }) {
        SCOPED_TRACE(name);
        const std::string text = name
            + std::string("(number_value: '1e999', number_minimum: '-1e999', number_maximum: '1e999');");
        EXPECT_NE(MakeKivPane(text.c_str(), window, nullptr), nullptr);
        Pixels(window);
    }
}

} // namespace Teskar
