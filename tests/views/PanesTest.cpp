/*
 * Checks how panes scroll, scale, lay out their contents, switch cases and follow their window,
 * using small windows built in code. Except for the calculation of a fitting scale, the tests
 * declare a TestDesktop before the window, because the window's constructor calls CProcess::Get()
 * and the window must be destroyed before the process. Serve() follows simulated input, so that
 * the events are handled before the expectations are checked. Results are read from bounds, scroll
 * positions, recorded messages and, for the frame, from pixels.
 */
#include "TestWindow.h"

#include "app/CCommandMessage.h"
#include "app/CScrollMessage.h"
#include "views/ControlInterfaces.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CFrameInsert.h"
#include "views/panes/CFramePane.h"
#include "views/panes/CGridPane.h"
#include "views/panes/CScalePane.h"
#include "views/panes/CSizeBox.h"
#include "views/panes/CSwitchPane.h"
#include "views/ViewIds.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

constexpr uint32_t kRed = 0xCC3333;

/// A stand-in for the scroll bars around a pane.
struct Scroller : ColoredPane, CScrollFrame {
    Scroller(CView& parent, const CRectL& frame)
        : ColoredPane(parent, frame, 0x888888)
    {
    }

    // HandleOther compares this ID with that of each scroll message, so it must be set before the
    // first scroll.
    void SetScrollPaneID(CObjID id) override { paneID = id; }
    void SynchronizeScrollBars() override { ++synchronized; }
    bool HandleOther(const CMessage& message) override
    {
        const auto* scroll = dynamic_cast<const CScrollMessage*>(&message);
        if (scroll) {
            EXPECT_EQ(scroll->ID(), paneID);
            scrolled.push_back(scroll->Axes());
            positions.push_back(scroll->Position());
        }
        // The pointer becomes a bool: true for a scroll message, and false for others, which stay
        // unhandled.
        return scroll;
    }

    CObjID paneID;
    int synchronized = 0;
    std::vector<CPointL> scrolled;
    std::vector<CPointL> positions;
};

} // namespace

TEST(CScrollPane, ScrollsWithTheWheelAndNotifiesItsScroller)
{
    TestDesktop process;
    ShownWindow window;
    auto* scroller = new Scroller(window, { 0, 0, 100, 100 });
    auto* pane = new CScrollPane(
        *scroller, { 0, 0, 80, 80 }, 0, kBind_Scrollable | kBind_LimitTopLeft, 80, 500, "pane");
    window.Open();
    Serve();
    // The point is inside the 80 by 80 pane. Serving after each turn gives each its own entry in
    // the lists.
    const auto turn = [&](double lines) {
        platform::test::Scroll(OnScreen(*scroller, { 40, 40 }), lines);
        Serve();
    };
    turn(-1);
    turn(-2);
    turn(1);
    // A disabled pane must ignore the wheel, so the last turn adds no fourth entry.
    pane->Disable();
    turn(1);
    // One line is 48 pixels, and negative turns scroll down: -1, -2 and 1 give steps of 48, 96 and
    // -48, hence the positions 48, 144 and 96.
    EXPECT_THAT(scroller->scrolled, ElementsAre(CPointL(0, 48), CPointL(0, 96), CPointL(0, -48)));
    EXPECT_THAT(scroller->positions, ElementsAre(CPointL(0, 48), CPointL(0, 144), CPointL(0, 96)));
    // With a height of 100 in a view of 80, only 20 pixels are left to scroll, so the position
    // falls back from 96 to 20.
    pane->SetBounds({ 0, 0, 80, 100 }, ERepaint::Later);
    EXPECT_EQ(scroller->synchronized, 1);
    EXPECT_EQ(pane->GetScrollPosition(), CPointL(0, 20));
}

TEST(CScalePane, FitsItsBaseIntoItself)
{
    // The smaller ratio of view to base wins: 100 / 400 = 0.25 beats 100 / 200 = 0.5. The cushion
    // is taken off both sides, (120 - 2 * 10) / 400 = 0.25, and only the size of the base counts,
    // not its origin: 100 / 50 = 2.
    const struct {
        const char* what;
        CRectL view;
        CRectL base;
        int32_t cushion;
        double scale;
    } cases[] = {
        { "the width decides", { 0, 0, 100, 100 }, { 0, 0, 400, 200 }, 0, 0.25 },
        { "the height decides", { 0, 0, 100, 50 }, { 0, 0, 200, 200 }, 0, 0.25 },
        { "with space around", { 0, 0, 120, 120 }, { 0, 0, 400, 200 }, 10, 0.25 },
        { "enlarged", { 0, 0, 100, 100 }, { 10, 10, 60, 60 }, 0, 2 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_DOUBLE_EQ(
            CScalePane::CalcFitScale(c.view, c.base, { 72, 72 }, { 72, 72 }, c.cushion), c.scale);
    }
}

TEST(CScalePane, KeepsItsCenterWhenScaled)
{
    TestDesktop process;
    ShownWindow window;
    auto* pane
        = new CScalePane(window, { 0, 0, 100, 100 }, 0, kBind_Sizeable | kBind_Scrollable, 400, 200, {});
    EXPECT_EQ(pane->GetBounds(), CRectL(0, 0, 400, 200));
    // The middle of the 100 by 100 view is now at (200, 100). At twice the scale that point is at
    // (400, 200), and subtracting half the view gives the position (350, 150).
    pane->ScrollTo({ 150, 50 });
    pane->SetScale({ .scale = CPointD(2, 2) });
    EXPECT_EQ(pane->GetBounds(), CRectL(0, 0, 800, 400));
    EXPECT_EQ(pane->GetScrollPosition(), CPointL(350, 150));
    CPointL center(400, 200);
    pane->LocalToBase(center, FloorF);
    EXPECT_EQ(center, CPointL(200, 100));

    // This anchor is outside the bounds, so the position ends at the limits: 400 - 100 = 300 to
    // the right, and 0 at the top.
    pane->SetScale({ .scale = CPointD(1, 1), .anchor = CPointL(900, -5), .fx = 0, .fy = 0 });
    EXPECT_EQ(pane->GetScrollPosition(), CPointL(300, 0)) << "no further than the base";
    // Zero and negative values must leave a usable scale.
    pane->SetScale({ .scale = CPointD(0, -1), .localResolution = CPointD(0, -3) });
    EXPECT_EQ(pane->GetScale(), CPointD(1, 1));

    pane->FitInViewOn();
    EXPECT_EQ(pane->GetScale(), CPointD(0.25, 0.25));
    // While fitting is on, a new view size changes the scale without another call: 200 / 400 =
    // 0.5.
    pane->SetViewSize(200, 200);
    EXPECT_EQ(pane->GetScale(), CPointD(0.5, 0.5));
    pane->SetViewSize(0, 0);
    EXPECT_EQ(pane->GetScale(), CPointD(0.5, 0.5)) << "nothing fits into an empty view";
    pane->SetViewSize(100, 100);
    // The scale passed here replaces the fitted one, so the bounds return to the size of the base.
    pane->FitInViewOff({ 1, 1 });
    EXPECT_EQ(pane->GetBounds(), CRectL(0, 0, 400, 200));
    pane->SetScale({ .scale = CPointD(0.1, 0.1) });
    // Fits once while fitting is off. The base is drawn at 40 by 20 before this, so it has to
    // grow.
    pane->ScaleToFitInView(true);
    EXPECT_EQ(pane->GetScale(), CPointD(0.25, 0.25));
}

TEST(CFramePane, LeavesSpaceForItsInserts)
{
    TestDesktop process;
    ShownWindow window;
    auto* frame
        = new CFramePane(window, { 10, 10, 110, 90 }, { 4, 10, 4, 4 }, 0, 0, {}, EFrameStyle::SolidDark);
    // The frame is 100 by 80, and the interior is in its own coordinates: 100 - 4 = 96 and 80 - 4
    // = 76.
    EXPECT_EQ(frame->Interior(kInterior_FrameInterior), CRectL(4, 10, 96, 76));
    auto* insert = new CFrameInsert(*frame, { 10, 0, 60, 18 }, 0, 0, {}, ESide::Top);
    new ColoredPane(*insert, { 10, 4, 40, 14 }, kRed);
    // An insert of 18 pixels needs more than the 10 reserved at the top, so the larger value
    // counts.
    EXPECT_EQ(frame->Interior(kInterior_FrameInterior), CRectL(4, 18, 96, 76));
    EXPECT_EQ(frame->Interior(kInterior_FrameInsertTop), CRectL(0, 0, 100, 18));
    window.Open();

    // The band is 18 pixels high and the line 1. Half of the rest is above the line, plus the odd pixel.
    const int32_t line = 10 + 9;
    // A point in the empty interior gives the background colour, which shows where the line is
    // interrupted.
    const uint32_t behind = window.Pixel(60, 50);
    // In the window, the insert spans 20 to 70 and its coloured pane 30 to 60. The line is still
    // drawn at 22, so the gap follows the content of the insert and not its whole width. 29 and 61
    // are just beside the content.
    const auto alongTop = [&](int32_t y) {
        return std::vector<bool>{ window.Pixel(15, y) == behind, window.Pixel(22, y) == behind,
            window.Pixel(29, y) == behind, window.Pixel(61, y) == behind, window.Pixel(80, y) == behind };
    };
    EXPECT_THAT(alongTop(line), ElementsAre(false, false, true, true, false));
    EXPECT_THAT(alongTop(line - 1), ElementsAre(true, true, true, true, true));
    EXPECT_EQ(window.Pixel(35, line), kRed);
}

TEST(CSwitchPane, ShowsOneCase)
{
    TestDesktop process;
    ShownWindow window;
    // The case is chosen by its ID before any case exists, and must be shown once it has been
    // added.
    auto* pane = new CSwitchPane(window, { 0, 0, 100, 100 }, 0, 0, {}, "second");
    const auto add = [&](const char* id) { return new CCasePane(*pane, { 0, 0, 100, 100 }, 0, 0, id, id); };
    auto* first = add("first");
    auto* beside = new ColoredPane(*pane, { 0, 0, 10, 10 }, kRed);
    auto* second = add("second");
    const auto shown = [&] { return std::vector<bool>{ first->IsVisible(), second->IsVisible() }; };
    window.Open();
    EXPECT_THAT(shown(), ElementsAre(false, true));
    // Cases count from 1 and other children are skipped, so the second case is 2 although it is
    // the third child. 0 means that no case is shown.
    EXPECT_EQ(pane->GetCaseIndex(), 2u);
    for (const uint32_t index : { 1u, 2u, 1u }) {
        // Updating first makes sure that the invalid area comes from the switch itself. Starting
        // at 2, each index in the list is a real change.
        window.UpdateAll(ERepaint::Now);
        pane->SetCaseIndex(index);
        EXPECT_TRUE(window.GetContextInvalid().Contains(CRectL(20, 20, 100, 100))) << index;
    }
    EXPECT_THAT(shown(), ElementsAre(true, false));
    EXPECT_EQ(pane->GetCasePane(), first);
    // An unknown ID hides all cases, but not the children that aren't cases.
    pane->SetCaseID("third");
    EXPECT_THAT(shown(), ElementsAre(false, false));
    EXPECT_EQ(pane->GetCaseIndex(), 0u);
    EXPECT_TRUE(beside->IsVisible());
}

TEST(CGridPane, NumbersItsCellsRowByRow)
{
    TestDesktop process;
    ShownWindow window;
    auto* grid = new CGridPane(window, { 12, 12 }, { 3, 2 }, { 20, 10 }, { 4, 2 }, { 2, 2, 2, 2 }, 0, 0, {});
    // The position is that of the first cell, and the margin of 2 lies outside it, so the pane
    // starts at 10. It is 3 * 20 + 2 * 4 + 2 * 2 = 72 wide and 2 * 10 + 2 + 2 * 2 = 26 high.
    EXPECT_EQ(grid->GetEnclosureView(), CRectL(10, 10, 82, 36));
    EXPECT_EQ(grid->Interior(0), CRectL(2, 2, 22, 12));
    // Cell 4 is in column 1 of row 1: 2 + 20 + 4 = 26 from the left and 2 + 10 + 2 = 14 from the
    // top.
    EXPECT_EQ(grid->Interior(4), CRectL(26, 14, 46, 24));
}

TEST(CSizeBox, StaysInTheCornerOfItsWindow)
{
    TestDesktop process;
    struct Sizeable : CWindow {
        Sizeable()
            : CWindow(
                CProcess::Get(), kWin_Document, kWin_AllFeatures, At(100, 100, 200, 100), "window", false)
        {
        }
        // Called here because virtual calls still reach this class, and its list still exists,
        // while this body runs.
        ~Sizeable() override { DestructWindow(); }
        bool HandleCommand(const CCommandMessage& message) override
        {
            commands.push_back(message.ID());
            return true;
        }
        std::vector<CObjID> commands;
    } window;
    window.Open();
    Serve();
    platform::test::ResizeWindow(*window.GetOSWindow(), { 300, 250 });
    Serve();
    // The test creates no size box itself. It looks for the one that belongs to the window.
    auto* box = window.FindChild<CSizeBox>(kID_SizeBox);
    ASSERT_TRUE(box);
    const CPointL corner(window.GetBounds().right, window.GetBounds().bottom);
    EXPECT_EQ(corner.x, 300);
    EXPECT_EQ(box->GetEnclosureView(), CRectL(corner.x - 15, corner.y - 15, corner.x, corner.y));
    // Forgets commands from opening and resizing, so that only those of the click are compared.
    window.commands.clear();
    platform::test::Click(OnScreen(*box, { 5, 5 }));
    Serve();
    EXPECT_THAT(window.commands, ElementsAre(kMsg_SizeBoxBegin, kMsg_SizeBoxEnd));
    // As a filler the box must ignore clicks, so the count stays at the two commands from before.
    box->SetFiller(true);
    platform::test::Click(OnScreen(*box, { 5, 5 }));
    Serve();
    EXPECT_EQ(window.commands.size(), 2u);
}
