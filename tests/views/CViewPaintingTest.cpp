/*
 * Checks what ends up on the screen and how many pixels are painted for it. The tests build panes
 * in a window, open it, and then compare colours read with Pixel or the count kept by Rows. Serve
 * comes before the count is reset, so that the first painting is not included. Some colours are
 * read directly after a change, without Serve, and rely on Pixel to show what has been marked
 * until then.
 */
#include "TestWindow.h"

#include "app/DisposeLater.h"
#include "graphics/CImage.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CFrameBorder.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

constexpr uint32_t kPaintRed = 0xCC3333;
constexpr uint32_t kGreen = 0x33CC33;
constexpr uint32_t kBlue = 0x3333CC;

/// Content with a different colour for every ten rows of pixels. Counts the pixels that it had to paint.
struct Rows : CPane {
    explicit Rows(CView& parent)
        : CPane(parent, { 0, 0, 100, 100 }, 0, kBind_Scrollable | kBind_LimitTopLeft, 100, 1000, {})
    {
    }
    ~Rows() override { DestructPane(); }

    void Draw(const CViewState& state) override
    {
        // Adds up the area that was asked for, not the stripes filled below, which are the same at
        // each call.
        for (const CRectL& box : state.GetDrawArea().Boxes())
            painted += box.Width() * box.Height();
        // Row 5 gets 6 * 0x020101 = 0x0C0606. The last factor, 100, gives 0xC86464, so no colour
        // part runs over into the next and the row can be worked out from the colour.
        for (int32_t row = 0; row < 100; ++row)
            state.GetDrawPort()->FillRect(
                { 0, row * 10, 100, row * 10 + 10 }, CBrush(CColor(uint32_t(row + 1) * 0x020101)));
    }

    int32_t painted = 0;
};

} // namespace

TEST(Painting, CanDrawAWindowsBackgroundInAnotherContext)
{
    TestDesktop process;
    ShownWindow window;
    window.Open();
    CImage image(EImageFormat::Color, 32, 30, 20);
    std::fill_n(image.GetPixmap()->Base(), 20 * image.GetPixmap()->GetRowBytes(), uint8_t(0));
    // Not empty at first, so that the test notices whether PaintWindowContent resets it.
    CRegion done(0, 0, 5, 5);
    window.PaintWindowContent(nullptr, image.GetOSPort(), CRegion(4, 2, 10, 6), done);
    EXPECT_TRUE(done.IsEmpty());
    const auto isPainted = [&](int x, int y) {
        // A pixel of 32 bits takes four bytes. The image starts as zeros, so another value means
        // paint.
        return image.GetPixmap()->Base()[y * image.GetPixmap()->GetRowBytes() + x * 4] != 0;
    };
    EXPECT_TRUE(isPainted(4, 2) && isPainted(9, 5));
    EXPECT_FALSE(isPainted(3, 2) || isPainted(10, 5) || isPainted(4, 1) || isPainted(9, 6));
}

TEST(Painting, ShowsTheFrontPaneAtEachPixel)
{
    TestDesktop process;
    ShownWindow window;
    // The pane added first is in front. Green is placed relative to back, so it starts at 30 + 40
    // = 70 and is cut off where back ends, at 90.
    auto* front = new ColoredPane(window, { 10, 10, 50, 50 }, kPaintRed);
    auto* back = new ColoredPane(window, { 30, 30, 90, 90 }, kBlue);
    new ColoredPane(*back, { 40, 40, 100, 100 }, kGreen);
    window.Open();
    const uint32_t behind = window.Pixel(5, 5);
    const auto pixels = [&] {
        return std::vector<uint32_t>{ window.Pixel(40, 40), window.Pixel(55, 55), window.Pixel(75, 75),
            window.Pixel(95, 95) };
    };
    EXPECT_THAT(pixels(), ElementsAre(kPaintRed, kBlue, kGreen, behind));
    front->Hide();
    EXPECT_THAT(pixels(), ElementsAre(kBlue, kBlue, kGreen, behind));
    // Moves all four edges by 5: back now goes from 35 to 95, so 32 is uncovered and 95 is just
    // outside.
    back->ChangeEnclosureView({ 5, 5, 5, 5 });
    EXPECT_THAT(pixels(), ElementsAre(kBlue, kBlue, kGreen, behind));
    EXPECT_EQ(window.Pixel(32, 32), behind);
    DisposeLater(back);
    EXPECT_THAT(pixels(), ElementsAre(behind, behind, behind, behind));
}

TEST(Painting, IsImmediateOnRequest)
{
    TestDesktop process;
    ShownWindow window;
    auto* pane = new ColoredPane(window, { 10, 10, 50, 50 }, kPaintRed);
    window.Open();
    Serve();
    pane->color = kGreen;
    // A new colour marks nothing, so the old pixels remain until RedrawPane.
    EXPECT_EQ(window.Pixel(20, 20), kPaintRed);
    pane->RedrawPane(ERepaint::Now);
    EXPECT_EQ(window.Pixel(20, 20), kGreen);
}

TEST(Painting, PaintsMarkedAreasOnce)
{
    TestDesktop process;
    ShownWindow window;
    auto* rows = new Rows(window);
    window.Open();
    Serve();
    rows->painted = 0;
    rows->InvalidatePane(CRegion(10, 10, 20, 20));
    rows->InvalidatePane(CRegion(15, 10, 30, 20));
    rows->UpdatePane();
    // 10 to 20 and 15 to 30 overlap and are painted as 10 to 30. Separately they would make 250
    // pixels.
    EXPECT_EQ(rows->painted, 20 * 10);
    Serve();
    EXPECT_EQ(rows->painted, 20 * 10);
}

TEST(Painting, CanBePostponed)
{
    TestDesktop process;
    ShownWindow window;
    auto* rows = new Rows(window);
    window.Open();
    Serve();
    rows->painted = 0;
    window.StartPostponeUpdates();
    window.StartPostponeUpdates();
    rows->InvalidatePane();
    Serve();
    // The calls nest: after two starts, the first end paints nothing yet.
    window.EndPostponeUpdates();
    Serve();
    EXPECT_EQ(rows->painted, 0);
    window.EndPostponeUpdates();
    Serve();
    EXPECT_EQ(rows->painted, 100 * 100);

    // Neither call paints by itself, and both together lead to one painting in Serve.
    window.UpdateBeforeWaiting();
    window.UpdateBeforeWaiting();
    EXPECT_EQ(rows->painted, 100 * 100);
    Serve();
    EXPECT_EQ(rows->painted, 2 * 100 * 100);
}

TEST(Painting, ScrollsByMovingPixels)
{
    TestDesktop process;
    ShownWindow window;
    auto* cover = new ColoredPane(window, { 40, 40, 60, 60 }, kGreen);
    auto* rows = new Rows(window);
    window.Open();
    Serve();
    const auto rowAt = [&](int32_t x, int32_t y) { return window.Pixel(x, y) / 0x020101 - 1; };
    EXPECT_EQ(rowAt(10, 55), 5u);
    rows->painted = 0;
    rows->ScrollTo({ 0, 20 });
    EXPECT_EQ(rowAt(10, 5), 2u);
    EXPECT_EQ(rowAt(10, 95), 11u);
    EXPECT_EQ(rowAt(50, 35), 5u) << "covered until now";
    EXPECT_EQ(window.Pixel(50, 50), cover->color);
    Serve();
    // The cover hid 40 to 60, which is at 20 to 40 after scrolling. These 400 pixels could not be
    // moved and are painted along with the 2000 at the bottom, instead of all 10000.
    EXPECT_EQ(rows->painted, 100 * 20 + 20 * 20) << "what scrolled in at the bottom, and what was covered";
}

TEST(Painting, ContinuesInTheSamePortAfterScrolling)
{
    TestDesktop process;
    ShownWindow window;
    auto* rows = new Rows(window);
    window.Open();
    Serve();
    const CSaveGraphicsPort saved(window);
    rows->Orient();
    rows->ClipView();
    rows->ScrollView(0, 20, EScrollBars::Update, EScrollArea::Clip);
    // Code that scrolls while it draws can go on without another Orient and ClipView, as origin
    // and clip already fit the new position.
    EXPECT_EQ(window.GetOrigin(), rows->CalcOrigin());
    EXPECT_EQ(window.ClipRegion().GetBounds(), rows->GetVisibleView().GetBounds());
}

TEST(Painting, FramesAreAroundTheView)
{
    TestDesktop process;
    ShownWindow window;
    auto* pane = new ColoredPane(window, { 20, 20, 60, 60 }, kPaintRed);
    window.Open();
    const uint32_t behind = window.Pixel(19, 30);
    pane->GiveBorder(std::make_unique<CFrameBorder>(EFrameStyle::TargetRing), ERepaint::Later);
    // 19 is directly left of the view and 20 is its first column: the ring takes no room from the
    // content.
    EXPECT_NE(window.Pixel(19, 30), behind);
    EXPECT_EQ(window.Pixel(20, 30), kPaintRed);
    pane->GiveBorder(nullptr, ERepaint::Now);
    EXPECT_EQ(window.Pixel(19, 30), behind);
}

TEST(Painting, ReportsAFailureOnceUntilItSucceeds)
{
    TestDesktop process;
    struct Broken : ColoredPane {
        using ColoredPane::ColoredPane;
        void Draw(const CViewState& state) override
        {
            if (isBroken)
                throw CError("paint", "", false, true);
            ColoredPane::Draw(state);
        }
        bool isBroken = true;
    };
    ShownWindow window;
    auto* pane = new Broken(window, { 0, 0, 50, 50 }, kPaintRed);
    testing::internal::CaptureStderr();
    window.Open();
    for (int i = 0; i < 3; ++i) {
        window.InvalidateAll();
        Serve();
    }
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("paint"));
    // The pane fails whenever it is painted, but three rounds give one alert.
    EXPECT_THAT(Alerts(), ElementsAre("paint"));
    pane->isBroken = false;
    window.InvalidateAll();
    EXPECT_EQ(window.Pixel(20, 20), kPaintRed);
}
