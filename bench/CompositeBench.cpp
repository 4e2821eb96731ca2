/*
 * Times how long a window takes to repaint after a change to a view inside a scroller: a scrolled
 * picture, a zoomed picture and a sheet of cells. Each benchmark builds a stage and a view, then
 * changes the view and calls UpdateAll with ERepaint::Now in the loop, so that the painting falls
 * within the measured time.
 */
#include "bench/Stage.h"
#include "controls/scrolling/CScroller.h"
#include "controls/scrolling/CZoomPane.h"
#include "controls/sheets/CCellSheet.h"
#include "graphics/CImage.h"
#include "views/CViewState.h"

#include <benchmark/benchmark.h>

using namespace Teskar;

namespace {

constexpr CRectL kPicture(0, 0, 1280, 853);

/// Shows a picture, like a preview.
struct PicturePane : CZoomPane {
    explicit PicturePane(CScroller& scroller)
        : CZoomPane(scroller, scroller.Interior(kInterior_ScrollerPane), kView_DrawParts,
            kBind_Sizeable | kBind_Scrollable, kPicture.right, kPicture.bottom, "picture", { 72, 72 }, 1, 0.1,
            16)
    {
        // The picture is filled once here, so drawing later costs just the copy.
        image.FillRect(kPicture, CBrush(CColor(0x8080C0)));
    }
    // At this point the image still exists and virtual calls still reach DrawBounds, which would
    // no longer hold in a base destructor.
    ~PicturePane() override { DestructPane(); }

    void DrawBounds(const CViewState& state) override
    {
        CRectL preview;
        CRectL covered;
        PreviewFit(state.GetDrawBounds(), preview, covered);
        FixedCopy(image, preview, covered);
    }

    CImage image{ EImageFormat::Color, 32, kPicture.right, kPicture.bottom };
};

// The window belongs to the base and so exists before the scroller is built on it, and outlives
// it.
struct ScrollerStage : Stage {
    ScrollerStage()
        : Stage({ 1000, 700 })
    {
    }

    CScroller scroller{ window, { 0, 0, 1000, 700 }, kView_Target, kBind_Sizeable, "scroller", {},
        kScroller_AllControls, EFrameStyle::Empty, EScrollbarStyle::Default };
};

void ScrollPicture(benchmark::State& state)
{
    ScrollerStage stage;
    PicturePane pane(stage.scroller);
    // The first full paint is done ahead of the loop, so it does not count as scrolling.
    stage.window.UpdateAll(ERepaint::Now);
    int32_t distance = 8;
    for (auto _ : state) {
        pane.ScrollView(0, distance);
        stage.window.UpdateAll(ERepaint::Now);
        // The steps 8, -8, 8 cancel out in pairs, so the view does not run into the end of its
        // range however many iterations there are.
        distance = -distance;
    }
}
BENCHMARK(ScrollPicture)->Unit(benchmark::kMillisecond);

void ZoomPicture(benchmark::State& state)
{
    ScrollerStage stage;
    PicturePane pane(stage.scroller);
    for (auto _ : state) {
        pane.SetZoom(pane.GetZoom() > 1 ? 1 : 1.1);
        stage.window.UpdateAll(ERepaint::Now);
    }
}
BENCHMARK(ZoomPicture)->Unit(benchmark::kMillisecond);

/// A sheet with the given number of cells, a few hundred of which are visible
void PaintSheet(benchmark::State& state)
{
    ScrollerStage stage;
    CCellSheet sheet(stage.scroller, stage.scroller.Interior(kInterior_ScrollerPane), 0,
        kBind_Scrollable | kBind_LimitTopLeft, "sheet",
        { .count = int32_t(state.range(0)),
            .size = { 38, 38 },
            .spacing = { 2, 2 },
            .margin = {},
            .options = 0 });
    sheet.ScrollTo({ 0, sheet.GetScrollMax().y / 2 });
    for (auto _ : state) {
        sheet.InvalidateAll();
        stage.window.UpdateAll(ERepaint::Now);
    }
}
// Both counts are painted in a window of the same size, so a difference between them shows a cost
// that grows with the cells out of sight.
BENCHMARK(PaintSheet)->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);

} // namespace
