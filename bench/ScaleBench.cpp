/*
 * Times ScalePixels against a plain filter written here, for one enlarged and two reduced sizes of
 * a preview. The plain filter works plane by plane: it computes the source positions and weights
 * for columns and rows once, scales source rows horizontally into float buffers, and then blends
 * these rows into the output. Both variants go through the same Run function, with the same noise
 * as source.
 */
#include "pixels/CMemoryPixmap.h"
#include "pixels/ScalePixels.h"
#include "platform/CpuClones.h"

#include <benchmark/benchmark.h>

#include <random>

using namespace Teskar;

namespace {

// The preview, which has four 8-bit planes, at common zoom levels.

constexpr int32_t kScaledPlanes = 4;
constexpr int32_t kSourceWidth = 1280;
constexpr int32_t kSourceHeight = 853;

CMemoryPixmap Preview()
{
    CMemoryPixmap pixmap(8, kSourceWidth, kSourceHeight, kScaledPlanes, 1, 0);
    std::mt19937 random(1);
    std::generate_n(pixmap.Base(), pixmap.Area() * kScaledPlanes, [&] { return uint8_t(random()); });
    return pixmap;
}

// The baseline: a plain separable filter in single precision, with a triangle for enlarging and a box for
// reducing.

struct CTap {
    int32_t first;
    int32_t last;
    float firstWeight;
    float lastWeight;
};

std::vector<CTap> TriangleTaps(int32_t count, int32_t sourceCount)
{
    std::vector<CTap> taps;
    for (int32_t i = 0; i < count; ++i) {
        // Maps the first and last output exactly onto the first and last source, so count must be
        // at least 2. From 1280 to 2560, output 1 lies at 0.4998 and mixes sources 0 and 1 almost
        // equally. At the far end the fraction is 0, and the index is clamped to stay within the
        // row.
        const double position = double(i) * (sourceCount - 1) / (count - 1);
        const int32_t first = int32_t(position);
        const float fraction = float(position - first);
        taps.push_back({ first, std::min(first + 1, sourceCount - 1), 1 - fraction, fraction });
    }
    return taps;
}

std::vector<CTap> BoxTaps(int32_t count, int32_t sourceCount)
{
    std::vector<CTap> taps;
    for (int32_t i = 0; i < count; ++i) {
        // From 1280 to 1000, output 1 covers 1.28 to 2.56, so source 1 counts 0.72 and source 2
        // counts 0.56, together 1.28. This works for reducing only, where a box is wider than one
        // source pixel and first and last differ.
        const double start = double(i) * sourceCount / count;
        const double end = double(i + 1) * sourceCount / count;
        const int32_t first = int32_t(start);
        const int32_t last = std::min(int32_t(end), sourceCount - 1);
        taps.push_back({ first, last, float(first + 1 - start), float(end - last) });
    }
    return taps;
}

void TriangleColumns(float* row, const uint8_t* source, const CTap* taps, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        row[i] = taps[i].firstWeight * source[taps[i].first] + taps[i].lastWeight * source[taps[i].last];
}

void BoxColumns(float* row, const uint8_t* source, const CTap* taps, float scale, int32_t count)
{
    for (int32_t i = 0; i < count; ++i) {
        float sum = taps[i].firstWeight * source[taps[i].first] + taps[i].lastWeight * source[taps[i].last];
        for (int32_t column = taps[i].first + 1; column < taps[i].last; ++column)
            sum += source[column];
        // The weights add up to the width of the box, so the scale has to be its inverse to give
        // an average.
        row[i] = sum * scale;
    }
}

CPU_CLONES void MixRows(
    uint8_t* samples, const float* a, float weightA, const float* b, float weightB, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        samples[i] = uint8_t(int32_t(weightA * a[i] + weightB * b[i] + 0.5f));
}

CPU_CLONES void AddRow(float* sum, const float* row, float weight, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        sum[i] += weight * row[i];
}

CPU_CLONES void RoundRow(uint8_t* samples, const float* row, float scale, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        samples[i] = uint8_t(int32_t(row[i] * scale + 0.5f));
}

void TrianglePlane(uint8_t* to, const uint8_t* from, int32_t width, int32_t height)
{
    const std::vector<CTap> x = TriangleTaps(width, kSourceWidth);
    std::vector<float> rows[2] = { std::vector<float>(width), std::vector<float>(width) };
    int32_t passed = -1;
    for (const CTap& y : TriangleTaps(height, kSourceHeight)) {
        // Source row r is kept in buffer r % 2, and passed is the last row scaled so far. An
        // output row needs two neighbouring source rows at most, so the two newest are enough, and
        // each source row is scaled once.
        for (; passed < y.last; ++passed)
            TriangleColumns(
                rows[(passed + 1) % 2].data(), from + (passed + 1) * kSourceWidth, x.data(), width);
        MixRows(to, rows[y.first % 2].data(), y.firstWeight, rows[y.last % 2].data(), y.lastWeight, width);
        to += width;
    }
}

void BoxPlane(uint8_t* to, const uint8_t* from, int32_t width, int32_t height)
{
    const std::vector<CTap> x = BoxTaps(width, kSourceWidth);
    std::vector<float> row(width);
    std::vector<float> sum(width);
    int32_t passed = -1;
    for (const CTap& y : BoxTaps(height, kSourceHeight)) {
        std::fill(sum.begin(), sum.end(), 0.0f);
        for (int32_t line = y.first; line <= y.last; ++line) {
            // Neighbouring boxes share the source line on their border. It was the last one scaled
            // for the previous output row, so the buffer still holds it and is used again with the
            // other weight.
            if (line > passed)
                BoxColumns(
                    row.data(), from + line * kSourceWidth, x.data(), float(width) / kSourceWidth, width);
            passed = line;
            AddRow(sum.data(), row.data(),
                line == y.first      ? y.firstWeight
                    : line == y.last ? y.lastWeight
                                     : 1,
                width);
        }
        RoundRow(to, sum.data(), float(height) / kSourceHeight, width);
        to += width;
    }
}

void PlainScale(CMemoryPixmap& destination, CMemoryPixmap& source)
{
    // The width alone decides for both directions, so the height has to be enlarged or reduced
    // along with it. Of the registered widths, 2560 takes the triangle, 1000 and 640 the box.
    const auto scalePlane = destination.GetWidth() > kSourceWidth ? TrianglePlane : BoxPlane;
    for (int32_t plane = 0; plane < kScaledPlanes; ++plane) {
        scalePlane(destination.Base() + plane * destination.GetPlaneBytes(),
            source.Base() + plane * source.GetPlaneBytes(), destination.GetWidth(), destination.GetHeight());
    }
}

void Run(benchmark::State& state, void (*scale)(CMemoryPixmap& destination, CMemoryPixmap& source))
{
    CMemoryPixmap source = Preview();
    CMemoryPixmap destination(8, int32_t(state.range(0)), int32_t(state.range(1)), kScaledPlanes, 1, 0);
    for (auto _ : state) {
        scale(destination, source);
        benchmark::ClobberMemory();
    }
}

void Zooms(benchmark::internal::Benchmark* benchmark)
{
    // These are 200, about 78 and 50 percent of the source size.
    benchmark->Args({ 2560, 1706 })->Args({ 1000, 666 })->Args({ 640, 427 })->Unit(benchmark::kMillisecond);
}

// The lambda supplies the sample type and converts to the plain function pointer that Run expects.
BENCHMARK_CAPTURE(Run, ScalePixels, [](auto& to, auto& from) { ScalePixels(to, from, kPixSample_U8); })
    -> Apply(Zooms);
BENCHMARK_CAPTURE(Run, PlainFilter, PlainScale)->Apply(Zooms);

} // namespace
