/*
 * Times three operations of the user interface controls without a user: a slider being dragged, a
 * menu bar updating its keys, and a popup being refilled. Each benchmark first creates a process
 * object, which has to outlive the windows and menus built on it. The slider and the popup are
 * placed in a small dialog window that is opened before the loop starts.
 */
#include "app/CKeyboard.h"
#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenuBar.h"
#include "controls/popups/CRadioPopup.h"
#include "controls/sliders/CEditSlider.h"
#include "foundation/text/NumberText.h"
#include "tests/controls/TestControls.h"
#include "views/CDesktop.h"
#include "views/windows/CWindow.h"

#include <benchmark/benchmark.h>

using namespace Teskar;

namespace {

struct Window : CWindow {
    explicit Window(CProcess& process)
        : CWindow(&process, kWin_Dialog, 0, CWindowState(0, { 300, 200 }, { 20, 20 }), kID_NULL, false)
    {
        Open();
        // Pending work from opening the window is served here, so that it does not fall into the
        // first timed iteration.
        test::Serve();
    }
    ~Window() override { DestructWindow(); }
    // Answers every value message at once, so the handling by the dialog adds next to nothing to
    // the time.
    bool HandleValue(const CValueMessage&) override { return true; }
};

/// One step of a drag: the indicator moves, the field shows another number, and the dialog is notified.
void DragEditSlider(benchmark::State& state)
{
    test::ControlsProcess process;
    Window window(process);
    auto& slider = *new CEditSlider(window, { 10, 10, 260, 60 }, { 1, 1, 1, 1 }, {}, {},
        CObjID("bench/slider"), window.ControlFont(), 50, 0, ETextAlign::Right, 0, {}, 0, 0, 200, 1, 10);
    CVarnelSlider& indicator = slider.Slider();
    int32_t value = 0;
    for (auto _ : state) {
        ++value;
        // The value runs 1, 2 up to 199, then 0, and so differs from the one before in each
        // iteration. The position is derived from the same number to keep the two consistent.
        indicator.SetState(kSlider_Tracking | kSlider_InTrack | kSlider_InDrag, value % 200,
            indicator.ValueToPosition(value % 200), ERepaint::Now);
        indicator.Report(kValue_Tracking, indicator.GetValue(), 0, 0);
    }
}
BENCHMARK(DragEditSlider)->Name("Controls/DragEditSlider")->Unit(benchmark::kMicrosecond);

/// The cost of every keyboard shortcut before it takes effect, with ten menus of thirty items each.
void UpdateMenuBar(benchmark::State& state)
{
    test::ControlsProcess process;
    CMenuBar bar(&process);
    CDesktop::Get()->InstallMenuBar(&bar);
    for (int i = 0; i < 10; ++i) {
        // The bar takes ownership through the unique pointer, and the reference is used to fill
        // the menu in place.
        CMenu& menu = bar.Append(std::make_unique<CMenu>("Menu", CMenuID("bench/menu"), kMenuItem_NoOptions));
        for (int j = 0; j < 30; ++j)
            menu.Append(std::make_unique<CCommandItem>("Item",
                CKeyCommand(kKey_A + 1, CKeyboardMod::kCommand), CItemID("bench/item"), kMenuItem_NoOptions));
    }
    for (auto _ : state)
        bar.Update(EMenuUpdate::Keys);
}
BENCHMARK(UpdateMenuBar)->Name("Controls/UpdateMenuBar")->Unit(benchmark::kMicrosecond);

/// Like the list of presets after saving one.
void RefillPopup(benchmark::State& state)
{
    test::ControlsProcess process;
    Window window(process);
    auto& popup = *new CRadioPopup(window, { 10, 10, 160, 34 }, {}, {}, kID_NULL, window.ControlFont());
    for (auto _ : state) {
        // Emptying the popup first makes each iteration add the same number of items; otherwise
        // the list would grow with the iterations.
        popup.RemoveAllItems();
        for (int32_t i = 0; i < state.range(0); ++i)
            popup.AppendItem(Int32ToString(i));
    }
}
BENCHMARK(RefillPopup)->Name("Controls/RefillPopup")->Arg(50)->Arg(500)->Unit(benchmark::kMicrosecond);

} // namespace
