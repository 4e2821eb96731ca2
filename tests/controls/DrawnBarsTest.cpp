/*
 * Drives a drawn scrollbar and a menu bar pane with simulated mouse input. The tests build a pane
 * in a recording window, click or drag at a place taken from the pane's own geometry, and compare
 * the messages that the window has taken with an expected list. Take empties that record, so a
 * comparison covers only what happened since the one before.
 */
#include "TestControls.h"

#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenuBar.h"
#include "controls/menus/CMenuBarPane.h"
#include "controls/scrolling/CCustomScrollbar.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kDrawnBar("test/bar");

// In a click or drag that starts at 10, old and first stay at 10 up to kValue_TrackEnd; only
// current moves.
Heard BarChange(int32_t action, double current, double old, double first)
{
    return { kDrawnBar, action, current, old, first };
}

/// A track of 100 pixels with a thumb of 25
struct BarScene {
    // The bar starts at 10, the lower end of its range from 10 to 160. The thumb agrees with 100 *
    // 50 / (150 + 50) = 25 pixels.
    BarScene()
        : bar(window, { 10, 10, 25, 138 }, 0, 0, kDrawnBar, EScrollbarStyle::Ostrel, ESliderOrient::Vertical,
            10, 10, 160, 50, true)
    {
        Serve();
    }

    CPointL Middle(EScrollbarPart part) const
    {
        const CRectL rect = bar.GetPartBounds(part);
        return { rect.left + rect.Width() / 2, rect.top + rect.Height() / 2 };
    }
    void Click(EScrollbarPart part)
    {
        platform::test::Click(OnScreen(bar, Middle(part)));
        Serve();
    }

    // The order of these members matters: the window needs the process and the bar needs the
    // window, and they are destroyed in reverse.
    ControlsProcess process;
    RecordingWindow window{ &process };
    CCustomScrollbar bar;
};

} // namespace

TEST(CCustomScrollbar, StepsByArrowsAndPages)
{
    BarScene scene;
    // The value is at its minimum already, so tracking begins and ends without a change in
    // between.
    scene.Click(EScrollbarPart::FirstArrow);
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(BarChange(kValue_TrackBegin, 10, 10, 10), BarChange(kValue_TrackEnd, 10, 10, 10)));
    scene.Click(EScrollbarPart::LastArrow);
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(BarChange(kValue_TrackBegin, 10, 10, 10), BarChange(kValue_Tracking, 11, 10, 10),
            BarChange(kValue_Changed, 11, 10, 10), BarChange(kValue_TrackEnd, 11, 10, 10)));
    // A page moves by 10, from 11 to 21, and not by the 50 that determines the thumb.
    scene.Click(EScrollbarPart::PageAfter);
    EXPECT_EQ(scene.bar.GetValue(), 21);
}

TEST(CCustomScrollbar, DragsItsThumb)
{
    BarScene scene;
    EXPECT_EQ(scene.bar.GetPartBounds(EScrollbarPart::Thumb).Height(), 25);
    const CPointL thumb = scene.Middle(EScrollbarPart::Thumb);
    platform::test::PressMouse(OnScreen(scene.bar, thumb));
    // 500 pixels lead far beyond the track, so the value has to stop at the maximum.
    platform::test::MoveMouse(OnScreen(scene.bar, thumb + CPointL(0, 500)));
    platform::test::ReleaseMouse(OnScreen(scene.bar, thumb + CPointL(0, 500)));
    Serve();
    EXPECT_EQ(scene.bar.GetValue(), 160);
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(BarChange(kValue_TrackBegin, 10, 10, 10), BarChange(kValue_Tracking, 160, 10, 10),
            BarChange(kValue_Changed, 160, 10, 10), BarChange(kValue_TrackEnd, 160, 10, 10)));
    scene.bar.SetParameters(0, 0, 0, 10);
    Click(scene.bar);
    EXPECT_THAT(scene.window.Take(), IsEmpty()) << "there is nothing to scroll";
}

TEST(CMenuBarPane, OpensItsMenus)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CMenuBar menus;
    const CItemID item("test/item");
    for (const char* title : { "File", "Edit" }) {
        auto menu = std::make_unique<CMenu>(title, CMenuID(title), kMenuItem_EnabledByDefault);
        menu->Append(std::make_unique<CCommandItem>(title, item, kMenuItem_EnabledByDefault));
        menus.Append(std::move(menu));
    }
    CMenuBarPane pane(window, { 0, 0, 200, 23 }, 0, 0, {}, window.ControlFont(), &menus);
    Pixels(window);
    EXPECT_EQ(pane.GetItemFrame(0).right, pane.GetItemFrame(1).left);
    // This is inside the pane, which is 200 wide, but to the right of both titles.
    EXPECT_EQ(pane.HitTestItem({ 190, 10 }), -1);
    const CRectL second = pane.GetItemBox(1);
    // The answer has to be queued before the click, because the click opens the menu and waits for
    // a choice.
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    platform::test::Click(OnScreen(pane, { second.left + 3, second.top + 3 }));
    Serve();
    EXPECT_EQ(platform::test::LastQuestion().choices, std::vector<std::string>{ "Edit" });
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ .id = item }));
    // The place that opened the second menu must not hit an item any more.
    pane.SetMenuBar(nullptr, ERepaint::Now);
    EXPECT_EQ(pane.HitTestItem({ second.left, second.top }), -1);
}

} // namespace Teskar
