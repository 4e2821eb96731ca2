/*
 * Tests the desktop, the placement of windows and dragging, with simulated monitors and mouse
 * input. The first tests compare computed monitors and rectangles with worked examples. Most of
 * the others put coloured panes into an open window: a goal returns itself from DragTarget to take
 * a drop and records what arrives, and a source runs a CDrag inside its Click, so its results are
 * ready when the click is over. A TestDesktop has to exist before the windows are made.
 */
#include "TestWindow.h"

#include "platform/desktop/NSDragging.h"
#include "platform/desktop/NSView.h"
#include "views/CDesktop.h"
#include "views/tracking/CDrag.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

TEST(CDesktop, FindsTheMonitorThatShowsMostOfAnArea)
{
    // The screens are set before the TestDesktop is made, so that it starts with them. They lie
    // side by side: 1920 + 1280 = 3200 wide, and as high as the higher one, 1200.
    platform::test::SetScreens({ { 1920, 1200 }, { 1280, 1024 } });
    TestDesktop process;
    const CDesktop& desktop = *CDesktop::Get();
    ASSERT_EQ(desktop.MonitorCount(), 2u);
    EXPECT_EQ(desktop.GetMonitorsBounds(), CRectL(0, 0, 3200, 1200));
    // Of its 300 columns, 120 are on the first monitor and 180 on the second, so the second shows
    // most of the area. GetLargestIntersectingMonitor goes by the size of the monitors instead and
    // picks the main one.
    const CRectL across(1800, 100, 2100, 400);
    EXPECT_EQ(desktop.CountIntersectingMonitors(across), 2u);
    EXPECT_EQ(&desktop.GetMaximumIntersectingMonitor(across), &desktop.GetMonitor(1));
    EXPECT_EQ(&desktop.GetLargestIntersectingMonitor(across), &desktop.GetMainMonitor());
    // An area that touches no monitor falls back to the main one, so callers get a monitor even
    // then.
    const CRectL nowhere(-500, -500, -400, -400);
    EXPECT_EQ(desktop.CountIntersectingMonitors(nowhere), 0u);
    EXPECT_EQ(&desktop.GetMaximumIntersectingMonitor(nowhere), &desktop.GetMainMonitor());
}

TEST(CWindowState, PlacesANewWindowInTheAvailableSpace)
{
    struct Window : CWindow {
        Window()
            : CWindow(nullptr, kWin_Document, 0, CWindowState(), {}, false)
        {
        }
        // Reaches 2 beyond the usable space of 1000 by 800 on each side. The title, in
        // GetFrameDelta, takes 22 at the top.
        CRectL GetScreenBounds(EMonitor) const override { return { -2, -2, 1002, 802 }; }
        CRectL GetFrameDelta() override { return { 0, -22, 0, 0 }; }
    };
    TestDesktop process;
    Window window;
    const struct {
        const char* what;
        // Negative numbers are percentages of the space, for the window with its title. Half is
        // 500 by 400 at 250,200, so the content goes from 200 + 22 = 222 to 600. Positive sizes
        // are pixels of the content, at least 1, so a height of 0 gives 42 to 43. Sums beyond
        // INT32_MAX stop there and don't wrap round.
        CPointL size;
        CPointL position;
        CRectL bounds;
    } cases[] = {
        { "all of it", { -100, -100 }, { 0, 0 }, { 0, 22, 1000, 800 } },
        { "half, centred", { -50, -50 }, { -50, -50 }, { 250, 222, 750, 600 } },
        { "pixels", { 300, 0 }, { 10, 20 }, { 10, 42, 310, 43 } },
        { "beyond all reason", { INT32_MAX, 100 }, { INT32_MAX, 0 }, { INT32_MAX, 22, INT32_MAX, 122 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(CWindowState(0, c.size, c.position).GetDefaultBounds(window), c.bounds);
    }
}

TEST(CDrop, ArrivesAtTheViewUnderTheMouse)
{
    struct Goal : ColoredPane {
        using ColoredPane::ColoredPane;
        CView* DragTarget(CDrop& drop) override
        {
            return drop.ContainsObjectForType(EDragContent::Files) ? this : nullptr;
        }
        void DragDrop(CDrop& drop) override
        {
            drop.GetDraggingFilesForType(files, EDragContent::Files);
            // The target names no action here, and the source must still be told that the files
            // were copied.
            drop.SetDefaultAction(kDrop_None);
        }
        std::vector<CString> files;
    };
    TestDesktop process;
    CWindow window(
        &process, kWin_Document, kWin_CanMove | kWin_DropFiles, At(100, 100, 300, 200), "window", false);
    window.BuildWindow();
    auto* goal = new Goal(window, { 60, 0, 110, 50 }, 0x33CC33);
    window.Open();
    Serve();
    EXPECT_FALSE(platform::test::DropFiles(OnScreen(window, { 10, 10 }), { "/tmp/a.tif" }));
    EXPECT_EQ(platform::test::DropFiles(OnScreen(*goal, { 10, 10 }), { "/tmp/a.tif", "/tmp/b.tif" }),
        platform::NSDragOperationCopy)
        << "after a move, the source could delete the files";
    EXPECT_THAT(goal->files, ElementsAre(CString("/tmp/a.tif"), CString("/tmp/b.tif")));
}

TEST(CDrag, OffersOtherProgramsOnlyWhatItsOptionsAllow)
{
    struct Outgoing : CDrag {
        using CDrag::CDrag;
        // Takes the place of the system's drag and notes, while the drag is under way, what the
        // source offers to other programs, for which `false` stands.
        void DoSystemDrag() override
        {
            offered
                = GetContext()->GetWindow()->GetOSContentView()->draggingSourceOperationMaskForLocal(false);
        }
        uint32_t offered = 0;
    };
    TestDesktop process;
    ShownWindow window;
    using namespace platform;
    const struct {
        uint32_t options, offered;
    } cases[] = {
        { kDrag_CanCopy, NSDragOperationCopy },
        { kDrag_CanLink | kDrag_CanMove,
            NSDragOperationLink | NSDragOperationMove | NSDragOperationGeneric | NSDragOperationDelete },
    };
    for (const auto& c : cases) {
        Outgoing drag(&window, c.options);
        drag.Drag(CMouseClick(), {});
        EXPECT_EQ(drag.offered, c.offered);
    }
}

TEST(CDrag, FindsTheTargetInItsOwnWindows)
{
    struct Goal : ColoredPane {
        using ColoredPane::ColoredPane;
        CView* DragTarget(CDrop&) override { return this; }
        void DragEnter(CDrop&) override
        {
            steps.push_back("enter");
            dynamic_cast<CDrag&>(*CTracker::Get()).SetDragRegion(CRegion(0, 0, 9, 9));
        }
        void DragLeave(CDrop&) override { steps.push_back("leave"); }
        void DragDrop(CDrop& drop) override
        {
            drop.SetDefaultAction(kDrop_None);
            steps.push_back("drop");
        }
        std::vector<std::string> steps;
    };
    struct Outlined : CDrag {
        using CDrag::CDrag;
        // Drawing a second time erases the outline, so the flag turns at each call and must be
        // false again when the drag is over.
        void DrawDragGraphic(const CPointL&) override { isShown = !isShown; }
        bool isShown = false;
    };
    struct Source : ColoredPane {
        using ColoredPane::ColoredPane;
        void Click(const CMouseClick& click) override
        {
            CPointL where = click.Where();
            LocalToGlobal(where);
            Outlined drag(this, kDrag_InWindow | kDrag_CanCopy);
            hasStarted = drag.Drag(click.At(where), { 4, 4 });
            EXPECT_FALSE(drag.isShown);
            performed = drag.GetDropPerformed();
        }
        bool hasStarted = false;
        int32_t performed = -1;
    };
    TestDesktop process;
    CWindow window(&process, kWin_Document, kWin_CanMove, At(100, 100, 300, 200), "window", false);
    window.BuildWindow();
    auto* source = new Source(window, { 0, 0, 50, 50 }, 0xCC3333);
    auto* first = new Goal(window, { 60, 0, 110, 50 }, 0x33CC33);
    auto* second = new Goal(window, { 120, 0, 170, 50 }, 0x3333CC);
    window.Open();
    Serve();
    // Moves by 2, less than the 4 that the source asks for, so no drag starts.
    Drag(*source, { 5, 5 }, { { 7, 7 } });
    EXPECT_FALSE(source->hasStarted);
    // The source sits in the window's corner, so these are also places in the window: 70 lies in
    // the first goal (60 to 110) and 130 in the second (120 to 170). The first sees the mouse come
    // and go, and the second gets the drop.
    Drag(*source, { 5, 5 }, { { 70, 10 }, { 130, 10 } });
    EXPECT_TRUE(source->hasStarted);
    EXPECT_EQ(source->performed, kDrop_Copy);
    EXPECT_THAT(first->steps, ElementsAre("enter", "leave"));
    EXPECT_THAT(second->steps, ElementsAre("enter", "drop"));
}

TEST(CDrag, TakesFilesOutOfAWindowWithoutTheFocus)
{
    struct Source : ColoredPane {
        using ColoredPane::ColoredPane;
        void Click(const CMouseClick& click) override
        {
            CPointL where = click.Where();
            LocalToGlobal(where);
            CDrag drag(this, kDrag_CanCopy);
            // The files have to be attached before Drag(), which returns when the drag is over.
            drag.SetDraggingFilesForType({ "/tmp/a.tif" }, EDragContent::Files);
            drag.Drag(click.At(where), { 4, 4 });
        }
    };
    struct Goal : ColoredPane {
        using ColoredPane::ColoredPane;
        CView* DragTarget(CDrop&) override { return this; }
        void DragDrop(CDrop& drop) override { drop.GetDraggingFilesForType(files, EDragContent::Files); }
        std::vector<CString> files;
    };
    TestDesktop process;
    CWindow window(
        &process, kWin_Document, kWin_CanMove | kWin_DropFiles, At(100, 100, 300, 200), "window", false);
    window.BuildWindow();
    auto* source = new Source(window, { 0, 0, 50, 50 }, 0xCC3333);
    auto* goal = new Goal(window, { 60, 0, 110, 50 }, 0x33CC33);
    window.Open();
    Serve();
    // The first point is still over the source but far enough away to start the drag. The next two
    // enter the goal and move within it.
    Drag(*source, { 5, 5 }, { { 30, 10 }, { 70, 10 }, { 75, 10 } });
    EXPECT_THAT(goal->files, ElementsAre(CString("/tmp/a.tif")));
}
