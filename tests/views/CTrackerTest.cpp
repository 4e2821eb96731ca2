/*
 * Checks the course of mouse tracking: a tracker is initialized, begins, reports changes, ends or
 * is cancelled, and is disposed of. A TrackedPane runs a CViewTracker in its Click, which stays
 * there until tracking is over, and writes down each callback as a step. Its onChange lets a test
 * interfere in the middle of tracking, and has to be set before the queued input is handled. The
 * last tests send the same kind of input to a wait for a drag and to a panner.
 */
#include "TestWindow.h"

#include "app/DisposeLater.h"
#include "views/tracking/CPanner.h"
#include "views/tracking/CViewTracker.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Tracks each click, and records the steps.
struct TrackedPane : ColoredPane {
    TrackedPane(CView& parent, const CRectL& frame, uint32_t trackOptions = 0, CFlags<uint32_t> binding = 0)
        : ColoredPane(parent, frame, 0x8888CC, 0, binding)
        , trackOptions(trackOptions)
    {
    }

    void Click(const CMouseClick& click) override
    {
        // The step "tracked" is added only if TrackView returns normally, so it is missing after
        // an exception.
        CViewTracker(this, trackOptions).TrackView(click);
        steps.push_back("tracked");
    }
    void TrackInitialize(CViewTracker&) override { steps.push_back("initialize"); }
    bool TrackBegin(CViewTracker&) override
    {
        steps.push_back("begin");
        return true;
    }
    bool TrackChange(CViewTracker& tracker, bool, bool) override
    {
        const CPointL where = tracker.CurrentState().Where();
        steps.push_back(std::to_string(where.x) + "," + std::to_string(where.y));
        // Taken out before the call, so that it runs for the first change only.
        if (const auto change = std::exchange(onChange, nullptr))
            change();
        return true;
    }
    void TrackEnd(CViewTracker&, bool cancelled) override
    {
        steps.push_back(cancelled ? "cancelled" : "end");
    }
    void TrackDispose(CViewTracker&) override { steps.push_back("dispose"); }

    uint32_t trackOptions;
    std::vector<std::string> steps;
    std::function<void()> onChange;
};

struct TrackedScene {
    TrackedScene()
    {
        window.Open();
        Serve();
    }

    TestDesktop process;
    ShownWindow window;
    TrackedPane& pane = *new TrackedPane(window, { 10, 10, 60, 60 });
};

} // namespace

TEST(CTracker, FollowsTheMouseToItsRelease)
{
    TrackedScene scene;
    Drag(scene.pane, { 5, 5 }, { { 20, 30 }, { 90, 5 } });
    EXPECT_THAT(
        scene.pane.steps, ElementsAre("initialize", "begin", "20,30", "90,5", "end", "dispose", "tracked"));
    EXPECT_EQ(CTracker::Get(), nullptr);

    scene.pane.steps.clear();
    scene.pane.trackOptions = kTrack_PinToBounds;
    // With pinning, 90 becomes 49, the last of the pane's 50 columns, and -20 becomes 0. Without
    // it, the 90 above was reported as it is.
    Drag(scene.pane, { 5, 5 }, { { 90, -20 } });
    EXPECT_THAT(scene.pane.steps, ElementsAre("initialize", "begin", "49,0", "end", "dispose", "tracked"));
}

TEST(CTracker, ScrollsTheViewThatTheMouseLeaves)
{
    TestDesktop process;
    ShownWindow window;
    auto* pane = new TrackedPane(
        window, { 10, 10, 60, 60 }, kTrack_AutoScrollX | kTrack_AutoScrollY, kBind_XScrollable);
    // The content is wider than the frame but no higher, so it can scroll only sideways although
    // both options are set.
    pane->SetBounds({ 0, 0, 500, 50 }, ERepaint::Never);
    window.Open();
    Serve();
    platform::test::PressMouse(OnScreen(*pane, { 5, 5 }));
    // 59 is 10 beyond the last column, 49. The view scrolls by 10 first, so the same place of the
    // mouse is then 69 in the view's coordinates.
    platform::test::MoveMouse(OnScreen(*pane, { 59, 90 }));
    pane->onChange = [&] {
        EXPECT_EQ(pane->GetScrollPosition(), CPointL(10, 0));
        // Released at the first change and without moving the mouse, or the view could go on
        // scrolling.
        platform::test::ReleaseMouse(platform::NSEvent::mouseLocation());
    };
    Serve();
    EXPECT_THAT(pane->steps, testing::Contains("69,90"));
}

TEST(CTracker, EndsWhenItsViewOrWindowCloses)
{
    TestDesktop process;
    const struct {
        const char* what;
        void (*end)(TrackedPane& pane);
    } cases[] = {
        { "the view goes", [](TrackedPane& pane) { DisposeLater(&pane); } },
        { "its parent goes", [](TrackedPane& pane) { DisposeLater(static_cast<CPane*>(pane.GetParent())); } },
        { "the window closes", [](TrackedPane& pane) { pane.GetWindow()->Close(); } },
        { "it is cancelled", [](TrackedPane&) { CTracker::Get()->Cancel(); } },
        { "the view goes while another tracker works",
            [](TrackedPane& pane) {
                // A second tracker, which is the current one when the pane goes. It returns false
                // to finish at once, and the pane's own tracker has to be cancelled all the same.
                struct Inner : CTracker {
                    explicit Inner(TrackedPane& pane)
                        : CTracker(0, pane.GetContext())
                        , pane(pane)
                    {
                    }
                    bool TrackBegin() override
                    {
                        DisposeLater(&pane);
                        return false;
                    }
                    TrackedPane& pane;
                };
                Inner(pane).Track({});
            } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ShownWindow window;
        auto* parent = new ColoredPane(window, { 0, 0, 100, 100 }, 0);
        auto* pane = new TrackedPane(*parent, { 10, 10, 60, 60 });
        window.Open();
        Serve();
        std::vector<std::string> steps;
        // The steps are copied at once, while the pane still exists, because it may be gone after
        // the drag. They show that the tracker is cancelled and disposed of before the call that
        // ends it returns, and so before Click can add "tracked".
        pane->onChange = [&] {
            c.end(*pane);
            steps = pane->steps;
        };
        Drag(*pane, { 5, 5 }, { { 20, 30 }, { 21, 30 } });
        EXPECT_THAT(steps, ElementsAre("initialize", "begin", "20,30", "cancelled", "dispose"));
        EXPECT_EQ(CTracker::Get(), nullptr);
    }
    EXPECT_THAT(Alerts(), IsEmpty());
}

TEST(CTracker, ContinuesAfterANestedTracker)
{
    TrackedScene scene;
    scene.pane.onChange = [&] {
        CTracker* const outer = CTracker::Get();
        // An empty distance counts as a drag at once, so the inner wait finishes here. The outer
        // tracker must then be current again, both in CTracker and in the window.
        EXPECT_TRUE(scene.pane.WaitMinDrag(outer->OriginalClick(), {}));
        EXPECT_EQ(CTracker::Get(), outer);
        EXPECT_EQ(scene.window.GetTracker(), outer);
    };
    Drag(scene.pane, { 5, 5 }, { { 20, 30 } });
    EXPECT_THAT(scene.pane.steps, ElementsAre("initialize", "begin", "20,30", "end", "dispose", "tracked"));
    EXPECT_EQ(CTracker::Get(), nullptr);
}

TEST(CTracker, IsCancelledByAnError)
{
    TrackedScene scene;
    // The exception also leaves Click, so "tracked" is missing, and it ends up as an alert.
    scene.pane.onChange = [] { throw CError("track", "", false, true); };
    Drag(scene.pane, { 5, 5 }, { { 20, 30 }, { 21, 30 } });
    EXPECT_THAT(scene.pane.steps, ElementsAre("initialize", "begin", "20,30", "cancelled", "dispose"));
    EXPECT_THAT(Alerts(), ElementsAre("track"));
}

TEST(CTracker, NoticesAReleaseHandledElsewhere)
{
    TrackedScene scene;
    scene.pane.onChange = [&] {
        // Handles the release in a separate event loop, like an alert.
        platform::test::ReleaseMouse(OnScreen(scene.pane, { 20, 30 }));
        // Uses up the release before the tracker can see it. At the next move the tracker has to
        // notice that the button is up, and end without reporting 40,40.
        while (Turn()) { }
        platform::test::MoveMouse(OnScreen(scene.pane, { 40, 40 }));
    };
    platform::test::PressMouse(OnScreen(scene.pane, { 5, 5 }));
    platform::test::MoveMouse(OnScreen(scene.pane, { 20, 30 }));
    Serve();
    EXPECT_THAT(scene.pane.steps, ElementsAre("initialize", "begin", "20,30", "end", "dispose", "tracked"));
}

TEST(CTracker, EndsImmediatelyIfTheButtonWasAlreadyReleased)
{
    struct LatePane : TrackedPane {
        using TrackedPane::TrackedPane;
        void Click(const CMouseClick& click) override
        {
            // The button is up before tracking starts. The tracker still has to begin and end in
            // order, but without a change.
            platform::test::ReleaseMouse(OnScreen(*this, { 5, 5 }));
            while (Turn()) { }
            platform::test::MoveMouse(OnScreen(*this, { 40, 40 }));
            TrackedPane::Click(click);
        }
    };
    TestDesktop process;
    ShownWindow window;
    auto& pane = *new LatePane(window, { 10, 10, 60, 60 });
    // If a change came all the same, this would end the tracking, and the test would fail instead
    // of waiting for a release.
    pane.onChange = [] { CTracker::Get()->Cancel(); };
    window.Open();
    Serve();
    platform::test::PressMouse(OnScreen(pane, { 5, 5 }));
    Serve();
    EXPECT_THAT(pane.steps, ElementsAre("initialize", "begin", "end", "dispose", "tracked"));
}

TEST(CMouseWait, DistinguishesADragFromAClick)
{
    TestDesktop process;
    const struct {
        const char* what;
        // The distance has to be reached in one direction only: from 5,5 to 5,9 is 4 down and
        // counts, but to 8,8 is 3 each way and doesn't. With 0 in one direction, it is a drag
        // before the mouse moves.
        CPointL distance;
        std::vector<CPointL> path;
        bool isDrag;
    } cases[] = {
        { "no way to go", { 0, 5 }, {}, true },
        { "not far enough", { 4, 4 }, { { 8, 8 } }, false },
        { "far enough", { 4, 4 }, { { 5, 9 } }, true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        struct Waiting : ColoredPane {
            using ColoredPane::ColoredPane;
            void Click(const CMouseClick& click) override { wasDragged = WaitMinDrag(click, distance); }
            CPointL distance;
            bool wasDragged = false;
        };
        ShownWindow window;
        auto* pane = new Waiting(window, { 10, 10, 60, 60 }, 0);
        pane->distance = c.distance;
        window.Open();
        Serve();
        Drag(*pane, { 5, 5 }, c.path);
        EXPECT_EQ(pane->wasDragged, c.isDrag);
    }
}

TEST(CPanner, MovesTheContentWithTheMouse)
{
    struct Paper : ColoredPane {
        explicit Paper(CView& parent)
            : ColoredPane(parent, { 10, 10, 60, 60 }, 0, 0, kBind_Scrollable)
        {
            // The bounds come before the position, which needs content larger than the frame to
            // scroll in.
            SetBounds({ 0, 0, 500, 500 }, ERepaint::Never);
            SetScrollPosition({ 100, 100 });
        }
        void Click(const CMouseClick& click) override { CPanner(this, options).Track(click); }
        uint32_t options = 0;
    };
    constexpr uint32_t kBoth = kTrack_AutoScrollX | kTrack_AutoScrollY;
    const struct {
        const char* what;
        uint32_t options;
        bool holdsShift;
        // The mouse goes 30 right and 8 down and takes the content along, so the position falls
        // from 100,100 to 70,92. With one option, only that direction moves. Shift keeps to the
        // longer way, here the 30, but only if both options are set: in the first case it has no
        // effect.
        CPointL position;
    } cases[] = {
        { "freely", 0, true, { 70, 92 } },
        { "sideways", kTrack_AutoScrollX, false, { 70, 100 } },
        { "both ways", kBoth, false, { 70, 92 } },
        { "along the longer way", kBoth, true, { 70, 100 } },
    };
    TestDesktop process;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ShownWindow window;
        auto* paper = new Paper(window);
        paper->options = c.options;
        window.Open();
        Serve();
        if (c.holdsShift)
            platform::test::PressKey(kCode_Shift, platform::NSShiftKeyMask);
        // The points are in the content's coordinates. At position 100,100 the visible part begins
        // at 100, so 105 is 5 inside the pane.
        Drag(*paper, { 105, 105 }, { { 120, 100 }, { 135, 113 } });
        // Released in each case, so that Shift isn't still down in the next one.
        platform::test::ReleaseKey(kCode_Shift);
        Serve();
        EXPECT_EQ(paper->GetScrollPosition(), c.position);
    }
}
