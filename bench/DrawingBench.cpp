/*
 * Times the basic drawing operations on images held in memory: showing a preview, filling
 * rectangles through a clip region, combining regions and shortening a text. Copying the same
 * number of pixels with memcpy serves as the yardstick for the preview. Sources, images and
 * regions are set up ahead of the loops.
 */
#include "graphics/CDrawTools.h"
#include "graphics/CImage.h"
#include "pixels/CMemoryPixmap.h"

#include <benchmark/benchmark.h>

#include <cstring>

using namespace Teskar;

namespace {

// A preview at actual size. Drawing it should take at most fifteen times as long as copying it.

constexpr CRectL kPreview(0, 0, 1280, 853);

void CopyPreview(benchmark::State& state)
{
    const std::vector<uint32_t> source(kPreview.Width() * kPreview.Height(), 1);
    std::vector<uint32_t> destination(source.size());
    for (auto _ : state) {
        std::memcpy(destination.data(), source.data(), source.size() * sizeof source[0]);
        // Makes the compiler treat the destination as read, so it cannot drop the copy.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CopyPreview)->Unit(benchmark::kMicrosecond);

void DrawPreview(benchmark::State& state)
{
    const CMemoryPixmap pixmap(kPreview, 8, int32_t(state.range(0)), 4, 0);
    // The planes lie one after another, so a single call covers all of them: bytes per row, times
    // rows, times planes.
    std::memset(
        const_cast<uint8_t*>(pixmap.Base()), 99, pixmap.GetRowBytes() * kPreview.Height() * state.range(0));
    CImage image(EImageFormat::Color, 32, kPreview.Width(), kPreview.Height());
    for (auto _ : state)
        image.DrawPixmap(pixmap, kPreview, kPreview);
}
BENCHMARK(DrawPreview)->ArgName("planes")->Arg(3)->Arg(4)->Unit(benchmark::kMicrosecond);

// Ten thousand small rectangles, clipped to a region with the given number of boxes.

void FillRects(benchmark::State& state, const CBrush& brush)
{
    CImage image(EImageFormat::Color, 32, 1000, 1000);
    CRegion clip;
    clip.SetGrid({ 0, 0 }, { int32_t(state.range(0)), 1 }, { 9, 1000 }, { 1, 0 });
    image.SetClipRegion(clip);
    // The rectangles are 8 wide and 8 high at a distance of 10, in 100 columns and 100 rows. For
    // example, i = 1234 gives column 34 and row 12, and so the rectangle from (340, 120) to (348,
    // 128).
    for (auto _ : state)
        for (int i = 0; i < 10000; ++i)
            image.FillRect({ i % 100 * 10, i / 100 * 10, i % 100 * 10 + 8, i / 100 * 10 + 8 }, brush);
}
// The macro evaluates the brush when the benchmark function is called, not at registration, and
// the loop reuses it.
BENCHMARK_CAPTURE(FillRects, solid, CBrush(CColor(0x336699)))
    ->Arg(1)
    ->Arg(100)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FillRects, themed, CBrush(EDrawTheme::Theme, 5, 0, 0, 0))
    ->Arg(1)
    ->Unit(benchmark::kMillisecond);

// Two regions of ten thousand boxes each.

void CombineRegions(benchmark::State& state, CRegion::Operation operation)
{
    CRegion a, b, result;
    a.SetGrid({ 0, 0 }, { 100, 100 }, { 7, 7 }, { 3, 3 });
    // The offset of 4 makes the boxes of the two grids overlap in part, so none of the three
    // operations has a trivial result.
    b.SetGrid({ 4, 4 }, { 100, 100 }, { 7, 7 }, { 3, 3 });
    for (auto _ : state)
        operation(a, b, result);
}
// The macro merely turns the case name into text, which is why a keyword can stand here.
BENCHMARK_CAPTURE(CombineRegions, union, CRegion::UnionF)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(CombineRegions, intersection, CRegion::IntersectF)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(CombineRegions, difference, CRegion::DifferenceF)->Unit(benchmark::kMicrosecond);

void TrimLongText(benchmark::State& state)
{
    const CImage port(EImageFormat::Color, 32, 1, 1);
    const CFont& font = CDrawTools::Get()->Font_UI();
    const CString text(U'm', 1000);
    for (auto _ : state) {
        // Trimming changes the string in place, so each iteration needs the long text again. The
        // limit of 2000 leaves just 2 units for each of the 1000 letters.
        CString trimmed = text;
        port.TrimStringToFit(trimmed, font, 2000, ETextTrim::End);
    }
}
BENCHMARK(TrimLongText)->Unit(benchmark::kMicrosecond);

} // namespace
