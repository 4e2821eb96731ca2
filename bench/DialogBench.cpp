/*
 * Times the preview in the real dialog of the plugin, from a slider change to the finished
 * repaint. AtDialog prepares a synthetic merge and starts it; a repeating timer waits for the
 * dialog to become visible, runs the benchmark loop there and then closes the dialog. The
 * benchmark state therefore passes through a callback, and the finishing call follows once the
 * start call has returned.
 */
#include "controls/sliders/CEditSlider.h"
#include "merge/PLumifuseUIPlugin.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/files/Resources.h"
#include "plugin/DialogIds.h"
#include "plugin/PDialog.h"
#include "tests/TestRun.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <filesystem>
#include <functional>

using namespace Project;

namespace {

constexpr int kWidth = 1280;
constexpr int kHeight = 853;

uint16_t SampleOf(int photograph, int plane, int x, int y)
{
    // Each photograph is one stop darker than the one before, with stripes 40 rows high. For
    // photograph 0, plane 0 and x = 640 the power is 1, so row 0 gets light 0.7 and level 217, and
    // row 40 gets light 1 and level 255.
    const double light
        = std::exp2(10.0 * x / kWidth - 5 - photograph) * (0.7 + 0.1 * plane + 0.3 * (y / 40 % 2));
    return uint16_t(std::lround(255 * std::pow(std::min(light, 1.0), 1 / 2.2)));
}

/// Opens the dialog for a merge of five photographs, and does the work there.
void AtDialog(const std::function<void(PDialog& dialog)>& work)
{
    platform::test::SetScreens({ { 1920, 1080 } });
    TestRun run(5, kWidth, kHeight, 8, SampleOf);
    run.parameters.playMode = host::kPlayWithDialog;
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const int16_t resources = platform::OpenResFile(build / "Lumifuse.plugin/resources");
    run.Call(host::kPrepare);
    bool isDone = false;
    platform::NSTimer* const timer
        = platform::NSTimer::scheduledTimerWithTimeInterval(0.01, true, [&](platform::NSTimer*) {
              auto* const dialog = dynamic_cast<PDialog*>(PLumifuseUIPlugin::Get()->GetProjectDialog());
              if (isDone || !dialog || !dialog->IsVisible())
                  return;
              // Set before the work, so that another tick, during the work or before the dialog
              // has closed, cannot run it a second time.
              isDone = true;
              work(*dialog);
              dialog->SetClosing(true);
          });
    run.Call(host::kStart);
    // The callback refers to local variables of this function, so the timer must stop before they
    // go out of scope.
    timer->invalidate();
    run.Call(host::kFinish);
    platform::CloseResFile(resources);
}

/// From a new slider value to the repainted preview.
void PreviewFollowsSlider(benchmark::State& state)
{
    const auto method = int32_t(state.range(0));
    AtDialog([&](PDialog& dialog) {
        PLumifuseUIPlugin::Get()->GetMerger()->GetToningVars().method = method;
        PPreviewPane& preview = *dialog.GetPreviewPane();
        preview.SetZoom(double(state.range(1)) / 100);
        auto& slider = *dialog.FindChild<Teskar::CEditSlider>(
            method == host::kLocalAdaptation ? kProject_Shadow : kProject_Exposure);
        double value = 0;
        for (auto _ : state) {
            // Starts at 0.1 and returns to 0 after the first value above 1, so consecutive
            // iterations never ask for the same value.
            value = value > 1 ? 0 : value + 0.1;
            slider.SetValue(value);
            PLumifuseUIPlugin::Get()->GetMerger()->GetToningVars().exposure = float(value);
            preview.RecomputePreviewImage();
            // Paints at once instead of leaving it to the event loop, which does not run between
            // iterations.
            dialog.GetOSWindow()->contentView()->displayIfNeededIgnoringOpacity();
        }
    });
}

} // namespace

BENCHMARK(PreviewFollowsSlider)
    ->ArgNames({ "method", "zoom" })
    ->Args({ host::kExposureAndGamma, 67 })
    ->Args({ host::kExposureAndGamma, 100 })
    ->Args({ host::kExposureAndGamma, 200 })
    ->Args({ host::kLocalAdaptation, 100 })
    ->Unit(benchmark::kMillisecond);
