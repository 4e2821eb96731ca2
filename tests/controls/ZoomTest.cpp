/*
 * Tests zooming and scrolling with input sent to a window: clicks, marquees, the wheel, keys and
 * scroll bars. Most scenes put a StripedPane into a CScroller, and the pane records its zoom
 * changes and the last marquee for the tests to compare. Pixels of the whole window show whether
 * drawing leaves traces behind. Keys are held by HeldKey objects, so the blocks around them decide
 * which input they affect.
 */
#include "TestControls.h"

#include "app/CKeyboard.h"
#include "controls/CSystemProgress.h"
#include "controls/buttons/CIconButton.h"
#include "controls/buttons/CPushButton.h"
#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/scrolling/CScrollBar.h"
#include "controls/scrolling/CScroller.h"
#include "controls/scrolling/CZoomPane.h"
#include "controls/scrolling/CZoomPanel.h"
#include "controls/scrolling/CZoomProgressCombo.h"
#include "controls/scrolling/CZoomTracker.h"
#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "views/CViewState.h"
#include "views/panes/CSizeBox.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kPicture("test/picture");

/// Shows stripes, so that every wrong pixel is noticed.
class StripedPane : public CZoomPane {
public:
    // The last two arguments limit the zoom to the range from 1/16 to 16.
    StripedPane(CView& parent, const CRectL& frame, const CPointL& base, double zoom = 1)
        : CZoomPane(parent, frame, kView_DrawParts, kBind_Sizeable | kBind_Scrollable, base.x, base.y,
            kPicture, { 72, 72 }, zoom, 0.0625, 16)
    {
    }
    // Called here because virtual calls from the destructor of the base class would no longer
    // reach the overrides of this class.
    ~StripedPane() override { DestructPane(); }

    void DrawBounds(const CViewState& state) override
    {
        const CRectL area = state.GetDrawBounds();
        // The colour depends on the row alone: row 1 gets 0x030507 and row 2 gets 0x060A0E. A
        // picture that is shifted by one row therefore differs everywhere. The mask keeps the
        // value within 24 bits.
        for (int32_t y = area.top; y < area.bottom; ++y)
            state.GetDrawPort()->FillRect(
                { area.left, y, area.right, y + 1 }, CBrush(CColor(uint32_t(y * 0x030507) & 0xFFFFFF)));
    }
    // Called for real changes only, so `zooms` also proves that a call changed nothing.
    void ZoomChanged() override { zooms.push_back(GetZoom()); }
    void DefaultClick(const CMouseClick& click) override
    {
        struct Tracker : CZoomTracker {
            using CZoomTracker::CZoomTracker;
            // Lets the base class update the marquee first, so the hook sees it on the screen.
            bool TrackChange(bool moved, bool modifiersChanged) override
            {
                CZoomTracker::TrackChange(moved, modifiersChanged);
                // The hook is taken out before it is called, so it runs once in a drag, at the
                // first change.
                if (const auto change = std::exchange(onChange, nullptr))
                    change();
                return true;
            }
            std::function<void()> onChange;
        } tracker(*this, kTrack_AutoScrollX | kTrack_AutoScrollY | kTrack_IdleEvents);
        // A copy, so the pane's own hook remains for the next drag until a test clears it.
        tracker.onChange = onMarquee;
        tracker.Track(click);
        // Valid only now, because Track() returns when the drag is over.
        marquee = tracker.GetZoomRect();
    }

    std::vector<double> zooms;
    CRectL marquee;
    std::function<void()> onMarquee;
};

struct ZoomScene {
    // The scroller is 300 by 200 pixels. The pane fills what the bars leave of it.
    explicit ZoomScene(const CPointL& base, uint32_t attributes = kScroller_AllControls)
        : scroller(*new CScroller(window, { 10, 10, 310, 210 }, kView_Target, kBind_Sizeable, "test/scroller",
            {}, attributes, EFrameStyle::Empty, EScrollbarStyle::Default))
        , pane(*new StripedPane(scroller, scroller.Interior(kInterior_ScrollerPane), base))
    {
        Serve();
    }

    ControlsProcess process;
    RecordingWindow window{ &process };
    // The order of these members matters: the scroller is created in the window, and the pane in
    // the scroller.
    CScroller& scroller;
    StripedPane& pane;
};

/// Sends the whole drag at once. Posted steps wouldn't run, because trackers that work while the mouse rests
/// never let the event loop wait.
void DragAtOnce(const CView& view, const CPointL& from, const CPointL& to)
{
    platform::test::PressMouse(OnScreen(view, from));
    platform::test::MoveMouse(OnScreen(view, to));
    platform::test::ReleaseMouse(OnScreen(view, to));
    Serve();
}

} // namespace

TEST(CZoomPane, StepsThroughThePresetZooms)
{
    ZoomScene scene({ 400, 300 });
    CZoomPane& pane = scene.pane;
    const struct {
        double zoom, more, less;
    } steps[] = {
        { 0.3, 1.0 / 3, 0.25 },
        { 1.0 / 3, 0.5, 0.25 },
        { 0.7, 1, 2.0 / 3 },
        { 1, 2, 2.0 / 3 },
        { 12, 16, 10 },
        { 0.0625, 0.125, 0.0625 },
        { 16, 16, 12 },
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.zoom);
        EXPECT_EQ(pane.NextIncZoom(step.zoom), step.more);
        EXPECT_EQ(pane.NextDecZoom(step.zoom), step.less);
    }
    // 100 is cut to 16, so the next two calls change nothing. 0 is raised to 0.0625 in the same
    // way, which leaves two changes out of five calls.
    pane.SetZoom(100);
    pane.SetZoom(16);
    pane.IncZoom();
    pane.SetZoom(0);
    pane.DecZoom();
    EXPECT_THAT(scene.pane.zooms, ElementsAre(16, 0.0625));
}

TEST(CZoomPane, PreviewIsNeverLargerThanTheBase)
{
    ZoomScene scene({ 2000, 1000 });
    scene.pane.SetZoom(0.25);
    EXPECT_EQ(scene.pane.GetPreviewBounds(), CRectL(0, 0, 500, 250));
    // Twice the size would be 4000 by 2000, but the preview stops at the size of the base.
    scene.pane.SetZoom(2);
    EXPECT_EQ(scene.pane.GetPreviewBounds(), CRectL(0, 0, 2000, 1000));
    CRectL preview;
    CRectL covered;
    // The zoom is still 2, so a preview pixel covers two pixels of the view. The left edge 100 / 2
    // = 50 moves out to 49, and the right edge 201 / 2 = 100.5 goes up to 101. `covered` is that
    // preview doubled, from 98 to 202, and so contains the whole requested area.
    scene.pane.PreviewFit({ 100, 100, 201, 151 }, preview, covered);
    EXPECT_EQ(preview, CRectL(49, 49, 101, 76));
    EXPECT_EQ(covered, CRectL(98, 98, 202, 152));
}

TEST(CZoomPane, ZoomsByClicksAndMarquee)
{
    ZoomScene scene({ 1280, 853 });
    {
        const HeldKey command(kCode_Command);
        // A drag without a distance is a click, which zooms from 1 to the next preset, 2.
        DragAtOnce(scene.pane, { 50, 40 }, { 50, 40 });
        // The marquee is to fill the view, starting from zoom 2: 2 * 285 / 138 is about 4.13. That
        // isn't a preset, so the click with the Option key then goes down to 4.
        DragAtOnce(scene.pane, { 100, 100 }, { 237, 180 });
    }
    const HeldKey option(kCode_Option);
    Click(scene.pane);
    // The marquee is 138 pixels wide, and the view 285.
    EXPECT_THAT(scene.pane.zooms, ElementsAre(2, testing::DoubleNear(4.13, 0.01), 4));
}

TEST(CZoomPane, SpaceBarPansWithoutTheFocus)
{
    constexpr uint16_t kSpaceBar = 49;
    ZoomScene scene({ 1280, 853 });
    auto& button = *new CPushButton(scene.window, { 320, 10, 390, 30 }, kView_Bullseye, 0, "test/button",
        scene.window.ControlFont(), "Go", false, false);
    Serve();
    // The button must have the focus, or the test wouldn't show that the pane gets the space bar
    // before it.
    ASSERT_TRUE(button.BecomeBullseye());
    scene.pane.ScrollTo({ 100, 100 });
    {
        const HeldKey space(kSpaceBar);
        // The picture follows the mouse. Moving 10 to the left and 20 up raises the scroll
        // position from (100, 100) to (110, 120).
        DragAtOnce(scene.pane, { 150, 150 }, { 140, 130 });
    }
    EXPECT_EQ(scene.pane.GetScrollPosition(), CPointL(110, 120));
    EXPECT_TRUE(button.IsBullseye());
    EXPECT_THAT(scene.window.Take(), IsEmpty()) << "the button isn't pressed";
}

TEST(CZoomTracker, ErasesItsMarquee)
{
    ZoomScene scene({ 1280, 853 });
    const std::vector<uint32_t> before = Pixels(scene.window);
    std::vector<uint32_t> during;
    // Takes the picture during the drag, while the marquee is visible.
    scene.pane.onMarquee = [&] { during = Pixels(scene.window); };
    DragAtOnce(scene.pane, { 60, 50 }, { 20, 30 });
    // The drag went up and to the left, but the rectangle is in normal order. It includes the
    // pixel where the drag began, so it ends at 61 and 51 instead of 60 and 50.
    EXPECT_EQ(scene.pane.marquee, CRectL(20, 30, 61, 51));
    EXPECT_NE(during, before);
    EXPECT_EQ(Pixels(scene.window), before);

    // The view scrolls under the marquee when the mouse leaves the view.
    scene.pane.onMarquee = nullptr;
    DragAtOnce(scene.pane, { 200, 100 }, { 150, 300 });
    EXPECT_GT(scene.pane.GetScrollPosition().y, 0);
    const std::vector<uint32_t> after = Pixels(scene.window);
    // Painting everything again must give the same pixels, or scrolling has left parts of the
    // marquee behind.
    scene.window.InvalidateAll();
    EXPECT_EQ(Pixels(scene.window), after);
}

TEST(CZoomPane, HandlesTheMouseWheel)
{
    ZoomScene scene({ 1280, 853 });
    const platform::NSPoint place = PlaceIn(scene.pane);
    const auto scroll = [&](const platform::NSPoint& where, double lines) {
        platform::test::Scroll(where, lines);
        Serve();
        return scene.pane.GetScrollPosition();
    };
    // Negative lines scroll down. The distance of one line isn't assumed here, only kept for the
    // comparisons below.
    const CPointL down = scroll(place, -1);
    EXPECT_GT(down.y, 0);
    EXPECT_EQ(scroll(place, 1), CPointL());
    // The wheel works over the scroll bar as it does over the pane. The position is now `down`
    // again, where the next step starts.
    EXPECT_EQ(scroll(PlaceIn(dynamic_cast<CScrollBar&>(*scene.scroller.GetScrollBarY())), -1), down);
    {
        const HeldKey command(kCode_Command);
        EXPECT_EQ(scroll(place, -1).y, down.y + scene.pane.GetView().Height() - 16) << "scrolls by a page";
    }
    EXPECT_THAT(scene.pane.zooms, IsEmpty());

    const HeldKey option(kCode_Option);
    scroll(place, 1);
    ASSERT_FALSE(scene.pane.zooms.empty());
    // One line up multiplies the zoom of 1 by 1.1. Only the first change is compared.
    EXPECT_DOUBLE_EQ(scene.pane.zooms[0], 1.1);
}

TEST(CScroller, KeepsBarsAndPaneInSync)
{
    ZoomScene scene({ 1280, 853 });
    auto& bar = dynamic_cast<CScrollBar&>(*scene.scroller.GetScrollBarY());
    const int32_t height = scene.pane.GetView().Height();
    // The bar's maximum is the part of the picture that doesn't fit into the view.
    EXPECT_EQ(bar.GetMaximum(), 853 - height);
    EXPECT_EQ(bar.GetPage(), height);

    const struct {
        const char* what;
        std::function<void()> act;
        int32_t position;
    } steps[] = {
        { "page down", [&] { scene.scroller.DoPageDown(); }, height - 16 },
        { "line up", [&] { scene.scroller.DoLineUp(); }, height - 32 },
        { "end", [&] { scene.scroller.DoEnd(); }, 853 - height },
        { "home", [&] { scene.scroller.DoHome(); }, 0 },
        { "the bar's message",
            [&] { scene.scroller.HandleValue(CValMsg<CNumber>(&bar, bar.ID(), 7, 37.5, 0, 0)); }, 38 },
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.what);
        step.act();
        EXPECT_EQ(scene.pane.GetScrollPosition().y, step.position);
    }
    scene.scroller.DoPageDown();
    EXPECT_EQ(bar.GetValue(), height - 16 + 38);
    // Clicks below the middle of the bar. How far this scrolls is left open, but the pane must
    // move down and agree with the bar.
    Click(bar, 0.5, 0.6);
    EXPECT_EQ(scene.pane.GetScrollPosition().y, bar.GetValue().Int());
    EXPECT_GT(scene.pane.GetScrollPosition().y, height - 16 + 38);
}

TEST(CScroller, IgnoresScrollersInsideItsPane)
{
    ZoomScene scene({ 1280, 853 }, kScroller_YBar);
    auto& inner = *new CScroller(scene.pane, { 0, 0, 100, 100 }, 0, 0, "test/inner", {},
        kScroller_XBar | kScroller_SizeBox, EFrameStyle::Empty, EScrollbarStyle::Default);
    // The inner pane is 400 wide in a scroller of 100, which gives its bar a maximum of 300. The
    // outer scroller must not take the inner bar or size box for its own.
    new StripedPane(inner, inner.Interior(kInterior_ScrollerPane), { 400, 50 });
    scene.scroller.SynchronizeScrollBars();
    EXPECT_EQ(inner.GetScrollBarX()->GetMaximum(), 300);
    EXPECT_EQ(scene.scroller.GetScrollBarX(), nullptr);
    EXPECT_EQ(scene.scroller.GetSizeBox(), nullptr);
}

TEST(CScroller, GivesTheSpaceOfHiddenBarsToItsPane)
{
    ZoomScene scene({ 100, 853 }, kScroller_AllControls | kScroller_AutoHideScrollBars);
    const int32_t barSpace = CScrollBar::DefaultThickness();
    // One character for each control, in the order horizontal bar, vertical bar, size box, with
    // '+' for a visible one.
    const auto shown = [&] {
        std::string bars;
        for (const CObjID& id : { kID_ScrollerXBar, kID_ScrollerYBar, kID_ScrollerSizeBox })
            bars += scene.scroller.FindChildPane(id)->IsVisible() ? '+' : '-';
        return bars;
    };
    EXPECT_EQ(shown(), "-++");
    EXPECT_EQ(scene.pane.GetView().Size(), CPointL(300 - barSpace, 200));
    // 853 / 8 is about 107, so the picture fits in both directions. At zoom 4 it is 400 by 3412
    // and fits in neither.
    scene.pane.SetZoom(0.125);
    EXPECT_EQ(shown(), "---");
    EXPECT_EQ(scene.pane.GetView().Size(), CPointL(300, 200));
    scene.pane.SetZoom(4);
    EXPECT_EQ(shown(), "+++");
    EXPECT_EQ(scene.pane.GetView().Size(), CPointL(300 - barSpace, 200 - barSpace));
}

TEST(CZoomPanel, ReportsWhatIsPressed)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& combo = *new CZoomProgressCombo(window, { 10, 10, 243, 28 }, 0, 0, "test/combo", false);
    // The panel and the bar are used below without further checks, so the test must stop here if
    // one is missing.
    ASSERT_TRUE(combo.GetZoomPanel() && combo.GetProgressBar());
    CZoomPanel& panel = *combo.GetZoomPanel();
    CMenu zooms(CMenuID("test/zooms"), kMenuItem_EnabledByDefault);
    const CItemID half("test/half");
    zooms.Append(std::make_unique<CCommandItem>("50%", half, kMenuItem_EnabledByDefault));
    Serve();
    Click(*panel.GetDecButton());
    Click(*panel.GetIncButton());
    // There is no menu yet, so this click sends nothing. The same click sends the item's message
    // once the menu is set, which makes three messages from four clicks.
    Click(panel, 0.95);
    panel.SetZoomPopup(&zooms);
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    Click(panel, 0.95);
    EXPECT_THAT(window.Take(),
        ElementsAre(testing::Field(&Heard::id, kZoomPanel_DecButton),
            testing::Field(&Heard::id, kZoomPanel_IncButton), testing::Field(&Heard::id, half)));
    // The menu is destroyed before the window, so the panel must not keep a pointer to it.
    panel.SetZoomPopup(nullptr);
}

} // namespace Teskar
