#include "EachControl.h"

#include "controls/CSystemProgress.h"
#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenuBar.h"
#include "controls/menus/CMenuBarPane.h"
#include "controls/popups/CComboBox.h"
#include "controls/scrolling/CZoomPanel.h"
#include "controls/scrolling/CZoomProgressCombo.h"
#include "controls/sheets/CListBox.h"
#include "controls/tabs/CTabbedPane.h"
#include "layout/CJorvane.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <gmock/gmock.h>

#include <string>

namespace Teskar {
namespace {

using namespace test;

constexpr char kEveryComposite[] = R"(
CPane(view_target: true, placement: place_column, margin: 12, spacing: 10)
{
    view_target = true;
    CMenuBarPane(view_id: 'test/bar', width: 560);
    CPane(placement: place_row, spacing: 12)
    {
        CScroller(width: 250, height: 170, scroller_gap_left: 150, scroller_well_frame: true)
        {
            CZoomPane(view_id: 'test/picture', frame_interior: kInterior_ScrollerPane, view_binding: kBind_Sizeable + kBind_Scrollable, view_options: kView_DrawParts, view_bounds_width: 400, view_bounds_height: 300, scale: '0.5', zoom: '0.5');
            CZoomProgressCombo(view_id: 'test/progress', frame_interior: kInterior_ScrollerGapLeft, in_scroll_gap: true);
        }
        CScroller(width: 130, height: 170, scroller_horizontal_bar: false, scroller_size_box: false, scroller_well_frame: true)
        {
            CListBox(view_id: 'test/list', frame_interior: kInterior_ScrollerPane, view_options: kView_Bullseye, list_multi_select: true);
        }
        CScroller(width: 150, height: 170, scrollbar_style: kScrollbarStyle_Ostrel)
        {
            CCellSheet(view_id: 'test/cells', frame_interior: kInterior_ScrollerPane, cell_size: 24, cell_spacing: 2, cell_count: 200, frame_size: 2);
        }
    }
    CPane(placement: place_row, spacing: 12)
    {
        CComboBox(view_id: 'test/typed', combo_editable: true, width: 110);
        CComboBox(view_id: 'test/chosen', width: 110);
        CZoomPanel(view_id: 'test/zoom');
    }
    CPane(placement: place_row, spacing: 12)
    {
        CTabbedFrame(view_id: 'test/tabs', case_id: 'test/two', width: 270, height: 90)
        {
            CTabbedPane(view_id: 'test/one', title: 'First');
            CTabbedPane(view_id: 'test/two', title: 'Second page') { CStaticText(text: 'Label'); }
            CTabbedPane(view_id: 'test/three', title: 'Third');
        }
        CTabbedFrame(view_id: 'test/icons', case_id: 'test/b', tab_style: kTabStyle_IconBar, width: 220, height: 90)
        {
            CTabbedPane(view_id: 'test/a', title: 'First page', icon: 'ZoomMinus.png');
            CTabbedPane(view_id: 'test/b', title: 'Second page', icon: 'ZoomPlus.png') { CStaticText(text: 'Label'); }
        }
        CCustomScrollbar(view_id: 'test/mini', scrollbar_style: kScrollbarStyle_OstrelMini, slider_value: 3, slider_maximum: 10, scroll_page: 5, slider_orientation: 2, height: 90);
        CCustomScrollbar(view_id: 'test/outline', scrollbar_style: kScrollbarStyle_Outline, slider_value: 3, slider_maximum: 10, scroll_page: 5, slider_orientation: 2, height: 90);
    }
    CPane(placement: place_row, spacing: 0)
    {
        CSheet(view_id: 'test/left', width: 90, height: 60);
        CVerticalSizeBar(left_id: 'test/left', right_id: 'test/right', height: 60);
        CListSheet(view_id: 'test/right', width: 90, height: 60);
        CTabEnclosurePane(width: 90, height: 60);
        CHorizontalSizeBar(width: 60);
        CSizeBar(height: 60);
    }
})";

struct EveryComposite {
    explicit EveryComposite(ControlsProcess& process)
        : window(&process, { 600, 440 })
    {
        for (const char* title : { "File", "Edit" })
            bar.Append(std::make_unique<CMenu>(title, CMenuID(title), kMenuItem_Enabled));
        for (const char* zoom : { "50%", "100%" })
            zooms.Append(std::make_unique<CCommandItem>(zoom, CItemID(zoom), kMenuItem_EnabledByDefault));
        MakeKivPane(kEveryComposite, window, nullptr);
        window.FindChild<CMenuBarPane>("test/bar")->SetMenuBar(&bar, ERepaint::Later);
        window.FindChild<CZoomPanel>("test/zoom")->SetZoomPopup(&zooms);
        for (const char* page : { "test/two", "test/b" })
            window.FindChild<CTabbedPane>(page)->SetFlyoutMenu(&zooms);
        window.FindChild<CZoomProgressCombo>("test/progress")
            ->GetProgressBar()
            ->SetProgress(0.5, ERepaint::Later);
        auto& list = *window.FindChild<CListBox>("test/list");
        for (int row = 1; row < 20; ++row)
            list.AppendTextItem(CString(("Row " + std::to_string(row)).c_str()));
        list.SetSelectedPosition(2);
        for (const char* id : { "test/typed", "test/chosen" }) {
            auto& combo = *window.FindChild<CComboBox>(id);
            for (const char* time : { "1/125", "1/250", "1/500" })
                combo.AppendTextItem(time);
            combo.SetStation(2);
        }
        Serve();
    }

    CMenuBar bar;
    CMenu zooms{ CMenuID("test/zooms"), kMenuItem_EnabledByDefault };
    RecordingWindow window;
};

} // namespace

TEST(Composites, AreVisibleWhenBuiltFromALayout)
{
    ControlsProcess process;
    EveryComposite scene(process);
    ExpectAllToShow(scene.window);
    for (CPane* pane : scene.window.Children())
        pane->Disable();
    ExpectAllToShow(scene.window);
}

/// On high-resolution screens, where lines can be narrower than the space for them
class ScaledComposites : public testing::TestWithParam<const char*> { };

TEST_P(ScaledComposites, CoverWhatWasInTheirPlace)
{
    setenv("QT_SCALE_FACTOR", GetParam(), 1);
    ControlsProcess process;
    const EveryComposite scene(process);
    platform::NSView& content = *scene.window.GetOSWindow()->contentView();
    content.lockFocus();
    platform::CGContext* const context = platform::NSGraphicsContext::currentContext()->graphicsPort();
    CGContextSetRGBFillColor(context, 1, 0, 1, 1);
    CGContextFillRect(context, content.bounds());
    content.unlockFocus();
    content.setNeedsDisplay(true);
    EXPECT_THAT(Pixels(scene.window), testing::Not(testing::Contains(0xFFFF00FF)));
}

INSTANTIATE_TEST_SUITE_P(Scales, ScaledComposites, testing::Values("1.25", "1.5", "1.75", "2"),
    [](const testing::TestParamInfo<const char*>& scale) {
        return std::to_string(int(std::stod(scale.param) * 100));
    });

TEST(Composites, SurviveTheirMessageHandlers)
{
    EXPECT_GT(ClickAllAndClose<EveryComposite>(), 12u);
}

} // namespace Teskar
