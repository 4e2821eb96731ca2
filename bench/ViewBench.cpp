/*
 * Times three operations on an open window: repainting 500 small panes, finding the view at a
 * point among them, and scrolling one large pane. Each benchmark makes its own stage before the
 * timed loop, so opening the window isn't measured.
 */
#include "bench/Stage.h"
#include "graphics/CBrush.h"
#include "graphics/CColor.h"
#include "graphics/CSystemPort.h"
#include "views/CPane.h"
#include "views/CViewState.h"

#include <benchmark/benchmark.h>

using namespace Teskar;

namespace {

struct Pane : CPane {
    using CPane::CPane;
    ~Pane() override { DestructPane(); }

    void Draw(const CViewState& state) override
    {
        state.GetDrawPort()->FillRegion(state.GetDrawArea(), CBrush(CColor(0x8080C0)));
    }
};

constexpr CPointL kSize(1280, 853);

void FillWithPanes(CWindow& window)
{
    // 25 columns and 20 rows: pane 499 is at (1200, 760) and ends at (1245, 795), inside the 1280
    // by 853 window.
    for (int32_t i = 0; i < 500; ++i) {
        const CPointL at(i % 25 * 50, i / 25 * 40);
        new Pane(window, { at.x, at.y, at.x + 45, at.y + 35 }, 0, 0, {});
    }
}

void PaintPanes(benchmark::State& state)
{
    Stage stage(kSize);
    FillWithPanes(stage.window);
    for (auto _ : state) {
        stage.window.InvalidateAll();
        stage.window.UpdateAll(ERepaint::Now);
    }
}

void MoveMouseOverPanes(benchmark::State& state)
{
    Stage stage(kSize);
    FillWithPanes(stage.window);
    // This point is in the pane that was added last.
    for (auto _ : state)
        benchmark::DoNotOptimize(stage.window.FindViewByLocation({ 1210, 770 }));
}

void ScrollPane(benchmark::State& state)
{
    Stage stage(kSize);
    // Declared after the stage, so it is destroyed before its window.
    Pane pane(stage.window, { 0, 0, kSize.x, kSize.y }, 0, kBind_Scrollable, 1280, 100000, {});
    stage.window.UpdateAll(ERepaint::Now);
    int32_t distance = 4;
    for (auto _ : state) {
        pane.ScrollView(0, distance);
        // Turning at both ends keeps every iteration scrolling.
        if (pane.GetScrollPosition().y > 90000 || pane.GetScrollPosition().y == 0)
            distance = -distance;
    }
}

BENCHMARK(PaintPanes)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveMouseOverPanes);
BENCHMARK(ScrollPane)->Unit(benchmark::kMillisecond);

} // namespace
