/*
 * Tests a bar that moves the border between two panes, by dragging, by double-clicking and by
 * setting its location. SizeBarScene puts a left pane, the bar and a right pane side by side, and
 * its Drag method also checks that they still touch. The test with a missing pane sets up its own
 * window, as the scene needs both.
 */
#include "TestControls.h"

#include "controls/scrolling/CSizeBar.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;

/// A pane of 100 pixels on the left, a bar of 7, and a pane of 200 on the right
struct SizeBarScene {
    explicit SizeBarScene(CSizeBar::CSettings settings)
    {
        // Replaces the IDs in the caller's settings, so the tests can leave them empty.
        settings.firstID = left.ID();
        settings.lastID = right.ID();
        bar = new CVerticalSizeBar(window, { 110, 10, 117, 110 }, 0, 0, "test/bar", settings);
        Serve();
    }

    // A hidden pane counts as 0, whatever width its view has.
    int32_t Left() const { return left.IsVisible() ? left.GetView().Width() : 0; }
    int32_t Drag(int32_t distance)
    {
        const CPointL at(3, 50);
        test::Drag(*bar, at, { at + CPointL(distance, 0) });
        EXPECT_EQ(left.GetEnclosureView().right, bar->GetEnclosureView().left);
        EXPECT_EQ(right.GetEnclosureView().left, bar->GetEnclosureView().right);
        EXPECT_EQ(right.GetEnclosureView().right, 317);
        return Left();
    }

    ControlsProcess process;
    RecordingWindow window{ &process };
    CPane& left = *new CPane(window, { 10, 10, 110, 110 }, 0, 0, "test/left");
    CPane& right = *new CPane(window, { 117, 10, 317, 110 }, 0, 0, "test/right");
    CSizeBar* bar;
};

} // namespace

TEST(CSizeBar, RespectsTheMinimumSizesOfItsPanes)
{
    using Limit = CSizeBar::ELimit;
    // Both panes share 300 pixels and the left one starts with 100. A hard limit of 50 stops a
    // drag by -80, which would leave 20. With the soft limit 30 goes back up to 50, 20 closes the
    // pane, and 58 is near enough to be pulled down to 50.
    const struct {
        const char* what;
        Limit limit;
        int32_t leftMinimum;
        int32_t rightMinimum;
        int32_t distance;
        int32_t left;
    } cases[] = {
        { "no limit, to the edge", Limit::None, 0, 0, -500, 0 },
        { "no limit, to the other edge", Limit::None, 0, 0, 500, 300 },
        { "hard", Limit::Hard, 50, 0, -80, 50 },
        { "hard at the right", Limit::Hard, 0, 60, 190, 240 },
        { "near the least length", Limit::Soft, 50, 0, -42, 50 },
        { "left too short", Limit::Soft, 50, 0, -70, 50 },
        { "left much too short", Limit::Soft, 50, 0, -80, 0 },
        { "nearly closed", Limit::Soft, 50, 0, -92, 0 },
        { "at the least length, whatever the right one would like", Limit::Soft, 80, 215, -20, 80 },
        { "a minimum length without space", Limit::Hard, 500, 0, -10, 300 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        SizeBarScene scene({ .firstID = {},
            .lastID = {},
            .firstMinimum = c.leftMinimum,
            .lastMinimum = c.rightMinimum,
            .limit = c.limit });
        EXPECT_EQ(scene.Drag(c.distance), c.left);
    }
}

TEST(CSizeBar, StaysInsideItsParentIfAPaneIsMissing)
{
    ControlsProcess process;
    RecordingWindow window(&process, { 400, 300 });
    new CPane(window, { 100, 10, 200, 110 }, 0, 0, "test/pane");
    const struct {
        // The minimum of a missing pane has no effect: the bar goes on to 393, the window's width
        // of 400 less its own 7, and not to 343.
        CSizeBar::CSettings settings;
        int32_t distance;
        int32_t location;
    } cases[] = {
        { { .firstID = CObjID("test/pane"), .lastID = {}, .lastMinimum = 50 }, 900, 393 },
        { { .firstID = {}, .lastID = CObjID("test/pane"), .firstMinimum = 50 }, -900, 0 },
    };
    for (const auto& c : cases) {
        const int32_t left = c.distance > 0 ? 200 : 93;
        auto& bar = *new CVerticalSizeBar(window, { left, 10, left + 7, 110 }, 0, 0, "test/bar", c.settings);
        Serve();
        Drag(bar, { 3, 50 }, { { 3 + c.distance, 50 } });
        EXPECT_EQ(bar.GetLocation(), c.location);
        delete &bar;
        // The drag has resized the pane, and the next case starts from its old place.
        window.FindChildPane("test/pane")->SetEnclosureView({ 100, 10, 200, 110 });
    }
}

TEST(CSizeBar, RepaintsEverythingThatMoves)
{
    SizeBarScene scene({});
    for (const int32_t location : { 150, 60 }) {
        // Paints what is still invalid, so that the region read below comes from this move alone.
        scene.window.UpdateAll(ERepaint::Now);
        scene.bar->SetLocation(location);
        CRegion rest(CRectL(10, 10, 317, 110));
        rest -= scene.window.GetContextInvalid();
        EXPECT_TRUE(rest.IsEmpty()) << "to " << location;
    }
}

TEST(CSizeBar, SnapsAPaneShutAndOpen)
{
    SizeBarScene scene({ .firstID = {}, .lastID = {}, .snap = CSizeBar::ESnap::First, .isAnimated = true });
    const auto doubleClick = [&] {
        platform::test::Click(PlaceIn(*scene.bar), 2);
        Serve();
        return scene.Left();
    };
    EXPECT_EQ(doubleClick(), 0);
    EXPECT_TRUE(scene.bar->IsSnapClosed());
    EXPECT_EQ(doubleClick(), 100);
    EXPECT_EQ(scene.Drag(-30), 70);
    EXPECT_EQ(scene.Drag(-200), 0);
    EXPECT_EQ(doubleClick(), 70) << "as wide as before the drag that closed it";
    EXPECT_EQ(doubleClick(), 0);
    // The closed bar is at 10 to 17 now, so with the right pane ending at 60 only 43 pixels are
    // left to open into. The scene's Drag can't be used from here on, as it expects 317.
    scene.right.SetEnclosureView({ 17, 10, 60, 110 });
    EXPECT_EQ(doubleClick(), 43) << "no further than the end of the other pane";
}

} // namespace Teskar
