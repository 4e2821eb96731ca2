/*
 * Drives a tabbed frame by clicks and direct calls, and checks the selected page and the messages
 * that reach the window. A FrameScene builds the window, the frame and its pages, selects page 1
 * and throws away the messages of that setup, so a test hears only what it causes itself. Clicks
 * take effect in Serve(), which must run before the results are read. Tabs are counted from 1, but
 * `pages` from 0, so tab 3 belongs to pages[2].
 */
#include "TestControls.h"

#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/tabs/CTabbedFrame.h"
#include "controls/tabs/CTabbedPane.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kFrame("test/frame");
const Heard kFrameChange{ .id = kFrame, .action = kValue_Changed };

struct FrameScene {
    explicit FrameScene(int32_t width = 300, uint32_t count = 3, ETabStyle style = ETabStyle::Default)
        : frame(*new CTabbedFrame(window, { 10, 10, 10 + width, 110 }, 0, 0, kFrame, style,
            window.LabelFont(), window.BoldLabelFont(), kID_NULL))
    {
        for (uint32_t i = 1; i <= count; ++i)
            pages.push_back(new CTabbedPane(frame, frame.Interior(0), 0, 0, CObjID("test/page", 20, i),
                CString(("Page number " + std::to_string(i)).c_str()), CIconSet()));
        frame.SelectIndex(1);
        Serve();
        // Take() also empties the record, so a second Take() returns only what was heard in
        // between.
        window.Take();
    }

    /// Clicks near the right edge of the tab, which the previous tab can't cover.
    void ClickTab(uint32_t index)
    {
        const CRectL& tab = pages[index - 1]->GetTabRect();
        platform::test::Click(OnScreen(frame, { tab.right - 16, tab.top + 8 }));
        Serve();
    }

    // The window is built with a pointer to the process, so the process must be declared first. It
    // is then also destroyed last.
    ControlsProcess process;
    RecordingWindow window{ &process, { 500, 300 } };
    CTabbedFrame& frame;
    std::vector<CTabbedPane*> pages;
};

} // namespace

TEST(CTabbedFrame, ShowsThePageOfTheClickedTab)
{
    FrameScene scene(400);
    scene.ClickTab(3);
    EXPECT_EQ(scene.frame.GetSelectedIndex(), 3u);
    EXPECT_TRUE(scene.pages[2]->IsVisible());
    EXPECT_FALSE(scene.pages[0]->IsVisible());
    EXPECT_THAT(scene.window.Take(), ElementsAre(kFrameChange));
    scene.ClickTab(3);
    EXPECT_THAT(scene.window.Take(), IsEmpty()) << "the page is already visible";
}

TEST(CTabbedFrame, ShowsAnotherPageWhenATabIsHidden)
{
    FrameScene scene;
    const struct {
        uint32_t hidden;
        uint32_t selected;
    } steps[] = { { 3, 1 }, { 1, 2 }, { 2, 0 } };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.hidden);
        scene.frame.SetTabVisibleIndex(step.hidden, false);
        EXPECT_EQ(scene.frame.GetSelectedIndex(), step.selected);
    }
    EXPECT_EQ(scene.frame.VisibleTabCount(), 0u);
    // A tab that is shown again isn't selected by that, even if no other page is.
    scene.frame.SetTabVisibleIndex(2, true);
    EXPECT_EQ(scene.frame.GetSelectedIndex(), 0u);
}

TEST(CTabbedFrame, SqueezesItsTabs)
{
    FrameScene scene(260, 10);
    Pixels(scene.window);
    // Low enough for the first tab to pass the comparison. After that, a tab must start at least 8
    // pixels to the right of the one before.
    int32_t last = -100;
    for (const CTabbedPane* page : scene.pages) {
        EXPECT_GE(page->GetTabRect().left, last + 8);
        last = page->GetTabRect().left;
    }
    EXPECT_LE(scene.pages.back()->GetTabRect().right, scene.frame.GetInnerBounds().right - 2);
    scene.ClickTab(10);
    EXPECT_EQ(scene.frame.GetSelectedIndex(), 10u);
}

TEST(CTabbedFrame, OpensTheMenuOfItsPage)
{
    FrameScene scene(400);
    CMenu menu(CMenuID("test/menu"), kMenuItem_EnabledByDefault);
    const CItemID item("test/item");
    menu.Append(std::make_unique<CCommandItem>("Item", item, kMenuItem_EnabledByDefault));
    scene.pages[0]->SetFlyoutMenu(&menu);
    // The answer has to wait in the queue before the click opens the menu. Choice 0 takes the
    // first item.
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    platform::test::Click(OnScreen(scene.frame, scene.frame.GetFlyoutBox().TopLeft() + CPointL(9, 9)));
    Serve();
    EXPECT_THAT(scene.window.Take(), ElementsAre(Heard{ .id = item }));
    // The menu is declared after the scene and so destroyed before it. The page must let go of it
    // first.
    scene.pages[0]->SetFlyoutMenu(nullptr);
}

TEST(CTabbedFrame, SurvivesItsMessageHandlers)
{
    const struct {
        const char* what;
        std::function<void(FrameScene&)> act;
    } cases[] = {
        { "the page goes", [](FrameScene& scene) { DisposeLater(scene.pages[1]); } },
        { "the frame goes", [](FrameScene& scene) { DisposeLater(&scene.frame); } },
        { "the window closes", [](FrameScene& scene) { scene.window.Close(); } },
        { "it fails", [](FrameScene&) { throw CError("tab", "", false, true); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        FrameScene scene;
        // The action runs in the middle of the tab change, when the window hears of it. Page 2,
        // which is just being opened, is the one that goes in the first case.
        scene.window.react = [&] { c.act(scene); };
        scene.ClickTab(2);
        // Without this, later messages would run the action again.
        scene.window.react = nullptr;
        EXPECT_FALSE(scene.window.Take().empty());
        // One of the cases has closed the window, and then there is nothing to paint.
        if (scene.window.IsOpen())
            Pixels(scene.window);
    }
}

} // namespace Teskar
