/*
 * Checks how views are placed, scrolled, found and shown, without a window. A Root with a size of
 * its own stands at the top, the tests hang panes into it, and Resize plays the part of a window
 * that changes its size. Panes made with new are left to the Root, which deletes them at the end
 * of the test.
 */
#include "TestWindow.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;

namespace {

/// A root view of any size, without a window.
struct Root : CContext {
    Root(int32_t width, int32_t height)
        : CContext(nullptr, { 0, 0, width, height }, 0, {})
        , size(width, height)
    {
    }
    ~Root() override { DeleteAllChildren(); }

    platform::NSWindow* GetOSWindow() const override { return nullptr; }
    platform::NSGraphicsContext* GetOSPort() const override { return nullptr; }
    void GetPortBounds(CRectL& bounds) const override { bounds = { 0, 0, size.x, size.y }; }

    // Takes a change for each edge, not a position: { 0, 0, 21, 11 } turns 100 × 100 into 121 ×
    // 111. The size is set first, so that GetPortBounds gives the new one during AdjustView.
    void Resize(const CRectL& change)
    {
        size = size + change.Size();
        AdjustView(change);
    }

    CPointL size;
};

struct Pane : CPane {
    using CPane::CPane;
    ~Pane() override { DestructPane(); }
};

} // namespace

TEST(CView, DoesNotMoveIfASubclassReportsASmallerArea)
{
    struct Inset : Pane {
        using Pane::Pane;
        CRectL GetEnclosureView() const override
        {
            CRectL rect = Pane::GetEnclosureView();
            rect.Inset(6);
            return rect;
        }
    };
    Root root(100, 100);
    auto* pane = new Inset(root, { 10, 20, 50, 60 }, 0, kBind_Sizeable, {});
    root.Resize({ 0, 0, 21, 11 });
    // The inset comes off once: 50 + 21 - 6 = 65. An adjustment that started from the overridden
    // result would apply it twice, and the left edge would be at 22.
    EXPECT_EQ(pane->GetEnclosureView(), CRectL(16, 26, 65, 65));
}

TEST(CView, AdaptsToItsEnclosureAccordingToItsBinding)
{
    const CRectL frame(10, 20, 30, 60);
    // The parent grows by 21 and 11, both odd, which shows the rounding: a width of 20, centred in
    // 121, starts at 50. Sizing around the centre adds the 21 first, so a width of 41 goes from 40
    // to 81.
    const struct {
        const char* what;
        uint32_t binding;
        CRectL grown;
    } cases[] = {
        { "stays", kBind_Fixed, frame },
        { "right edge", kBind_FixedRight | kBind_FixedBottom, { 31, 31, 51, 71 } },
        { "left edge", kBind_FixedTopLeft, frame },
        { "size", kBind_Sizeable, { 10, 20, 51, 71 } },
        { "size from the right", kBind_SizeRight | kBind_SizeBottom, { 10, 20, 51, 71 } },
        { "centre", kBind_FixedMiddle, { 50, 35, 70, 75 } },
        { "size around the centre", kBind_SizeMidX | kBind_SizeMidY, { 40, 30, 81, 81 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Root root(100, 100);
        auto* pane = new Pane(root, frame, 0, c.binding, {});
        root.Resize({ 0, 0, 21, 11 });
        EXPECT_EQ(pane->GetEnclosureView(), c.grown);
    }
}

TEST(CView, KeepsContentWhereItIsPinned)
{
    // Content of 100 in a frame of 300 leaves 200. Centred, the view starts at -100; pinned to the
    // right, at -200.
    const struct {
        const char* what;
        uint32_t binding;
        CRectL view;
        CRectL limit;
    } cases[] = {
        { "small content, centred", kBind_XScrollable, { -100, 0, 200, 50 }, { -100, 0, 200, 50 } },
        { "at the left", kBind_XScrollable | kBind_LimitLeft, { 0, 0, 300, 50 }, { 0, 0, 300, 50 } },
        { "at the right", kBind_XScrollable | kBind_LimitRight, { -200, 0, 100, 50 }, { -200, 0, 100, 50 } },
        { "left wins", kBind_XScrollable | kBind_LimitLeft | kBind_LimitRight, { 0, 0, 300, 50 },
            { 0, 0, 300, 50 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Root root(500, 500);
        const Pane pane(root, { 0, 0, 300, 50 }, 0, c.binding, 100, 40, {});
        EXPECT_EQ(pane.GetView(), c.view);
        EXPECT_EQ(pane.GetLimit(), c.limit);
    }
}

TEST(CView, ScrollsWithinItsContent)
{
    Root root(500, 500);
    for (const uint32_t options : { kView_NoOptions, kView_BigCoordinates }) {
        SCOPED_TRACE(options);
        Pane pane(root, { 0, 0, 100, 100 }, options, kBind_Scrollable, 300, 100, {});
        // Content of 300 × 100 in a pane of 100 × 100 lets x go up to 200 and keeps y at 0.
        pane.ScrollTo({ 50, 50 });
        EXPECT_EQ(pane.GetScrollPosition(), CPointL(50, 0));
        EXPECT_EQ(pane.GetView().left, options == kView_BigCoordinates ? 0 : 50);
        pane.ScrollTo({ 900, 0 });
        EXPECT_EQ(pane.GetScrollPosition(), CPointL(200, 0));

        // Each case starts where the one before has left the pane, 200 at first, so their order
        // matters. From 10, the last one needs 260 - 100 = 160.
        const struct {
            const char* what;
            int32_t left;
            int32_t right;
            EExpose expose;
            int32_t position;
        } cases[] = {
            { "partly there", 190, 210, EExpose::Part, 200 },
            { "wholly wanted", 190, 210, EExpose::Whole, 190 },
            { "left of it", 10, 30, EExpose::Part, 10 },
            { "right of it", 250, 260, EExpose::Part, 160 },
        };
        for (const auto& c : cases) {
            SCOPED_TRACE(c.what);
            CRectL rect(c.left, 0, c.right, 10);
            rect.Offset(pane.GetBounds().left, 0);
            pane.ScrollMinToExpose(rect, c.expose);
            EXPECT_EQ(pane.GetScrollPosition().x, c.position);
        }
        CRectL rect(20, 0, 40, 10);
        rect.Offset(pane.GetBounds().left, 0);
        // Centring 20 to 40 would need a position of 30 - 50 = -20, so it stops at 0.
        pane.ScrollToRect(rect);
        EXPECT_EQ(pane.GetScrollPosition().x, 0) << "as close to the centre as possible";
    }
}

TEST(CView, FindsThePaneOnTheNearestLevel)
{
    Root root(100, 100);
    const CRectL frame(0, 0, 10, 10);
    auto* first = new Pane(root, frame, 0, 0, "first");
    auto* deep = new Pane(*first, frame, 0, 0, "wanted");
    EXPECT_EQ(root.FindChildPane("wanted", ESearch::Children), nullptr);
    EXPECT_EQ(root.FindChildPane("wanted"), deep);
    auto* near = new Pane(root, frame, 0, 0, "wanted");
    EXPECT_EQ(root.FindChildPane("wanted"), near);
    // Unlike FindChildPane, Locate still returns the deeper pane, which is inside the child that
    // was added first.
    EXPECT_EQ(root.Locate("wanted"), deep);
    EXPECT_EQ(deep->FindParentView("first", ESearch::Descendants), first);
}

TEST(CView, IsVisibleAndEnabledOnlyIfItsParentsAre)
{
    Root root(100, 100);
    root.SetSeen(true);
    root.SetCapable(true);
    struct Recorder : Pane {
        using Pane::Pane;
        void DoShow() override { steps += "show "; }
        void DoHide() override { steps += "hide "; }
        void DoEnable() override { steps += "enable "; }
        void DoDisable() override { steps += "disable "; }
        std::string steps;
    };
    auto* parent = new Pane(root, { 0, 0, 50, 50 }, 0, 0, {});
    // Starts hidden and disabled, so that Show and Enable are real changes and give a step.
    auto* child = new Recorder(*parent, { 0, 0, 10, 10 }, kView_Invisible | kView_Disabled, 0, {});
    child->Show();
    child->Enable();
    EXPECT_EQ(child->steps, "show enable ");
    parent->Hide();
    parent->Disable();
    EXPECT_EQ(child->steps, "show enable hide disable ");
    EXPECT_FALSE(child->IsVisible());
    // Neither call gives a step while the parent is hidden, but Show lets the child appear
    // together with the parent. No enable follows, since the parent is still disabled.
    child->Hide();
    child->Show();
    parent->Show();
    EXPECT_EQ(child->steps, "show enable hide disable show ");
}
