/*
 * Times how long it takes to parse and measure a dialog description given as text, without
 * creating its views. One benchmark uses a generated description with 200 nested views, the other
 * a single view, which shows the fixed cost of a call. Both need the framework initialized and a
 * window to measure for.
 */
#include "app/CProcess.h"
#include "foundation/Framework.h"
#include "layout/CJorvane.h"
#include "views/windows/CWindow.h"

#include <benchmark/benchmark.h>

#include <string>

using namespace Teskar;

namespace {

constexpr int kDepth = 6;
constexpr int kViews = 200;

/// Nested containers with plain views at every level, and ten parameters each.
void AddViews(std::string& text, int depth, int& remaining)
{
    static constexpr const char* kParameters = "(width: 3 * a, height: b + 2, horizontal: align_fill, "
                                               "vertical: align_center, spacing: 4, margin: 1,"
                                               "view_binding: kBind_FixedTopLeft, view_tabstop: 1, view_id: "
                                               "'bench/view', text: 'A label of some length')";
    // Each level defines the variables that its parameters use: a = 10 and b = 20 give a width of
    // 30 and a height of 22.
    text += "a = 10; b = a * 2;";
    while (remaining > 0) {
        text += "CPane";
        text += kParameters;
        // The counter is shared by all levels, which bounds the total. From 199, the third view
        // leaves 196, a multiple of 7, and opens the first nested block.
        if (--remaining % 7 == 0 && depth < kDepth) {
            text += "{";
            AddViews(text, depth + 1, remaining);
            text += "}";
        } else {
            text += ";";
        }
        // The caller sees the same counter after the nested call, so a multiple of 11 ends all
        // open levels down to the first. That one goes on until no views remain.
        if (depth > 1 && remaining % 11 == 0)
            return;
    }
}

/// The work between a click and the open dialog, apart from creating the views.
void MeasureLayout(benchmark::State& state)
{
    TeskarInitialize();
    CProcess process(false);
    CWindow window(&process, kWin_Dialog, 0, CWindowState(), kID_NULL, false);
    std::string text = "CPane() {";
    int remaining = kViews - 1;
    AddViews(text, 1, remaining);
    text += "}";
    // An empty size stands for a failed parse, which would otherwise be timed as a very fast
    // layout.
    if (MeasureKivPane(text.c_str(), window, nullptr) == CPointL())
        state.SkipWithError("the text is faulty");
    for (auto _ : state)
        benchmark::DoNotOptimize(MeasureKivPane(text.c_str(), window, nullptr));
}

void MeasureOneView(benchmark::State& state)
{
    TeskarInitialize();
    CProcess process(false);
    CWindow window(&process, kWin_Dialog, 0, CWindowState(), kID_NULL, false);
    for (auto _ : state)
        benchmark::DoNotOptimize(MeasureKivPane("CPane(width: 5);", window, nullptr));
}

BENCHMARK(MeasureLayout)->Name("Layout/Measure200Views")->Unit(benchmark::kMicrosecond);
BENCHMARK(MeasureOneView)->Name("Layout/MeasureOneView")->Unit(benchmark::kMicrosecond);

} // namespace
