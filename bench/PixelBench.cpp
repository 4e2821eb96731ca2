/*
 * Times the loops that run over whole pixmaps: preparing pixels for display, compositing, copying,
 * filling and inverting tiles that are swapped out. Most work on pixmaps that fit in memory; the
 * last one limits the virtual heap to force swapping. Where sources hold noise, it comes from a
 * generator with a fixed seed, so runs can be compared.
 */
#include "pixels/CBlendTable.h"
#include "pixels/CDisplayPixmap.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CompositeOps.h"
#include "pixels/CVirtualPixmap.h"
#include "pixels/DisplayOps.h"
#include "pixels/PixmapOps.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Teskar;

namespace {

CMemoryPixmap Noise(int32_t width, int32_t height, int32_t planes)
{
    CMemoryPixmap pixmap(8, width, height, planes, 4, 0);
    std::mt19937 random(1);
    // The count is based on bytes per row, so any padding at the end of a row is filled as well.
    std::generate_n(pixmap.Base(), pixmap.GetRowBytes() * height * planes, [&] { return uint8_t(random()); });
    return pixmap;
}

// Drawing a preview at twice its size.

using Preparation = void (*)(const CMemoryPixmap&, CDisplayPixmap&, const CRectL&, const CRectL&);

void Prepare(benchmark::State& state, Preparation prepare)
{
    // The size is twice 1280 by 853. The source has four planes in all three cases, so they differ
    // just in the function that is called.
    const CMemoryPixmap source = Noise(2560, 1706, 4);
    CDisplayPixmap display(32, 2560, 1706);
    for (auto _ : state) {
        prepare(source, display, source.Bounds(), display.Bounds());
        benchmark::ClobberMemory();
    }
}
BENCHMARK_CAPTURE(Prepare, RGB, PrepareDisplayRGB)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Prepare, RGBAlphaNoBlend, PrepareDisplayRGBAlphaNoBlend)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Prepare, RGBAlpha, PrepareDisplayRGBAlpha)->Unit(benchmark::kMillisecond);

void Composite(benchmark::State& state)
{
    CMemoryPixmap images[] = { Noise(2560, 1706, 3), Noise(2560, 1706, 3), Noise(2560, 1706, 1) };
    // The views describe the memory of the images, which therefore have to stay alive through the
    // loop.
    CPixels views[3];
    for (int i = 0; i < 3; ++i)
        images[i].Pixels(views[i]);
    const uint8_t* table = CBlendTable::Get()->Pointer();
    for (auto _ : state) {
        Composite_8(3, views[0], views[1], views[2], table);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(Composite)->Unit(benchmark::kMillisecond);

// A photograph with four planes, by bit depth.

void Copy(benchmark::State& state)
{
    CMemoryPixmap source(int32_t(state.range(0)), 4000, 3000, 4, 4, 0);
    source.Clear();
    // Copying the cleared source gives a destination of the same size and depth, whose memory is
    // already in use before the timing starts.
    CMemoryPixmap destination = source;
    for (auto _ : state) {
        CopyPixels(destination, source);
        benchmark::ClobberMemory();
    }
    // This comes to 48 million bytes at 8 bits and 192 million at 32 bits, so the rates are
    // comparable although the times are not.
    state.SetBytesProcessed(state.iterations() * source.GetPlaneBytes() * 4);
}
BENCHMARK(Copy)->Arg(8)->Arg(32)->Unit(benchmark::kMillisecond);

void Fill(benchmark::State& state)
{
    CMemoryPixmap pixmap(int32_t(state.range(0)), 4000, 3000, 4, 4, 0);
    const uint32_t values[] = { 0x01020304, 0x05060708, 0x090A0B0C, 0x0D0E0F10 };
    for (auto _ : state) {
        FillPlanes(pixmap, values);
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(state.iterations() * pixmap.GetPlaneBytes() * 4);
}
BENCHMARK(Fill)->Arg(8)->Arg(32)->Unit(benchmark::kMillisecond);

// Four times as many tiles as fit in memory

void SwapTiles(benchmark::State& state)
{
    // The limit is 1 MiB, while 2048 by 2048 pixels at one byte each need 4 MiB. It has to be set
    // first because the pixmap allocates its tiles at once.
    CVirtualHeap::Get()->SetVirtualMaximum(1024 * 1024);
    CVirtualPixmap pixmap(3, 2048, 2048, 1, CVirtualPixmap::kPreset + 2,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::AtOnce);
    for (auto _ : state)
        InvertPixels(pixmap);
    state.SetBytesProcessed(state.iterations() * pixmap.GetWidth() * pixmap.GetHeight());
}
BENCHMARK(SwapTiles)->Unit(benchmark::kMillisecond);

} // namespace
