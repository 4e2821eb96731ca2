/*
 * Times the work on five large JPEG files in two ways: loading them within this process, and
 * merging them by starting the editor as a child process that writes a float map. Both benchmarks
 * take the files from one shared series, which is generated on first use, so this costly setup
 * stays out of the timed loops.
 */
#include "editor/Photograph.h"
#include "tests/editor/TestFiles.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>

namespace {

constexpr int kLongSide = 6000;
constexpr int kShortSide = 4000;
constexpr int kSeriesLength = 5;

/// 24-megapixel photographs, two stops apart, with camera noise.
struct Series {
    Series()
    {
        Picture picture{ kLongSide, kShortSide, 3, 8,
            std::vector<uint16_t>(size_t(kLongSide) * kShortSide * 3) };
        uint32_t noise = 1;
        for (int i = 0; i < kSeriesLength; ++i) {
            for (size_t sample = 0; sample < picture.samples.size(); ++sample) {
                noise = noise * 1664525 + 1013904223;
                // Brightness rises by 11 stops from left to right, and each further photograph is
                // 2 stops darker. Apart from the noise, the first one starts at 255 * sqrt(1/8) =
                // 90 and is saturated from column 1637 on.
                const float stops = 11 * float(sample / 3 % kLongSide) / kLongSide - 3 - 2 * float(i);
                const float level
                    = 255 * std::sqrt(std::exp2(stops)) + 30 * (float(noise >> 8) / (1 << 24) - 0.5f);
                picture.samples[sample] = uint16_t(std::clamp(level, 0.0f, 255.0f));
            }
            files.push_back({ folder.Path(std::to_string(i) + ".jpg") });
            WriteJpeg(files.back().path, picture);
        }
    }

    static const Series& Get()
    {
        static const Series series;
        return series;
    }

    TestFolder folder;
    std::vector<editor::PhotographFile> files;
};

void PhotographsAreLoaded(benchmark::State& state)
{
    const Series& series = Series::Get();
    for (auto _ : state)
        benchmark::DoNotOptimize(editor::LoadPhotographs(series.files));
}

/// The whole command, run without a dialog
void FloatMapIsMerged(benchmark::State& state)
{
    const Series& series = Series::Get();
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const std::string result = series.folder.Path("merged.pfm");
    // The `lumifuse` script sets memory options before it starts the editor.
    std::string command = "eval \"$(grep ^export '" + (build / "../../lumifuse").string() + "')\"; exec '"
        + (build / "editor/lumifuse-editor").string() + "' --silent --output " + result;
    // The exposures 16, 4, 1, 0.25 and 0.0625 match the 2 stops between the files, so the order of
    // the files matters.
    for (int i = 0; i < kSeriesLength; ++i)
        command += " --exposure " + std::to_string(std::exp2(4 - 2 * i)) + ' ' + series.files[size_t(i)].path;
    for (auto _ : state) {
        if (std::system(command.c_str()) != 0)
            state.SkipWithError("it failed");
        state.PauseTiming();
        std::filesystem::remove(result); // overwriting it would have to wait for the disk
        state.ResumeTiming();
    }
}

BENCHMARK(PhotographsAreLoaded)->Unit(benchmark::kMillisecond)->UseRealTime();
// Real time is needed because the work happens in a child process, whose processor time is not
// charged to this one.
BENCHMARK(FloatMapIsMerged)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
