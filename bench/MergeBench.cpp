/*
 * Times the merge of five 24-megapixel exposures into one floating-point picture, once with a
 * simple loop as a baseline and once with PResponseCurves. Both read the same synthetic sources
 * and write to the same result, held in one static object that is built on first use. The baseline
 * knows the square-root response used to make the sources, so it can invert it with a table.
 */
#include "merge/PResponseCurves.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace Project;
using namespace Teskar;

namespace {

constexpr int32_t kPhotographWidth = 6000;
constexpr int32_t kPhotographHeight = 4000;
constexpr int32_t kPhotographPlanes = 3;
constexpr size_t kSources = 5;

/// Five exposures of one scene, two stops apart, through a square-root response.
struct Exposures {
    Exposures()
    {
        for (auto& pixmap : sources)
            pixmap = std::make_unique<CMemoryPixmap>(
                8, kPhotographWidth, kPhotographHeight, kPhotographPlanes + 1, 1, 0);
        uint32_t noise = 1;
        for (int32_t c = 0; c < kPhotographPlanes; ++c) {
            for (int64_t i = 0; i < int64_t(kPhotographWidth) * kPhotographHeight; ++i) {
                noise = noise * 1664525 + 1013904223;
                // The noise is drawn once for each sample and shared by the five exposures, so
                // they differ in exposure alone.
                const float stops = 11 * float(i % kPhotographWidth) / kPhotographWidth
                    + float(noise >> 8) / float(1 << 24);
                for (size_t s = 0; s < kSources; ++s) {
                    const float light = std::exp2(stops - 8 + logExposures[s]);
                    // Without noise, column 0 of the first source has light 2^(0 - 8 + 4) = 1/16,
                    // which gives level 63. The index ignores rows, so these must follow one
                    // another without padding.
                    sources[s]->Base()[c * sources[s]->GetPlaneBytes() + i]
                        = uint8_t(255 * std::sqrt(std::min(1.0f, light)));
                }
            }
        }
    }

    static Exposures& Get()
    {
        static Exposures exposures;
        return exposures;
    }

    std::vector<float> logExposures = { 4, 2, 0, -2, -4 };
    PResponseCurves::Pixmaps sources{ kSources };
    CMemoryPixmap result{ 32, kPhotographWidth, kPhotographHeight, kPhotographPlanes + 1, 1, 0 };
};

/// The baseline: just one table of weights and one of radiances.
void PlainMerge(benchmark::State& state)
{
    auto& exposures = Exposures::Get();
    float weights[256];
    float radiances[256];
    for (int k = 0; k < 256; ++k) {
        // The half keeps each weight above zero, so the sum of weights that is divided by below
        // cannot be zero.
        weights[k] = (float(k) + 0.5f) / 256;
        radiances[k] = weights[k] * weights[k];
    }
    float times[kSources];
    for (size_t s = 0; s < kSources; ++s)
        times[s] = std::exp2(exposures.logExposures[s]);

    for (auto _ : state) {
        for (int32_t c = 0; c < kPhotographPlanes; ++c) {
            const uint8_t* planes[kSources];
            for (size_t s = 0; s < kSources; ++s)
                planes[s] = exposures.sources[s]->Plane<uint8_t>(c);
            auto* const result = exposures.result.Plane<float>(c);
            for (int64_t i = 0; i < exposures.result.Area(); ++i) {
                float sum = 0;
                float weight = 0;
                for (size_t s = 0; s < kSources; ++s) {
                    const uint8_t level = planes[s][i];
                    // Squaring undoes the response and the division undoes the exposure. Level 63
                    // in the first source gives (63.5 / 256)^2 / 16 = 0.0038, close to the true
                    // 2^-8 = 0.0039.
                    sum += weights[level] * radiances[level] / times[s];
                    weight += weights[level];
                }
                result[i] = sum / weight;
            }
        }
        benchmark::ClobberMemory();
    }
}

void ApplyResponseCurves(benchmark::State& state)
{
    auto& exposures = Exposures::Get();
    PResponseCurves curves(exposures.logExposures, 0, kPhotographPlanes, exposures.sources);
    curves.SetPreviousResponseCurves({ 0, 0, 1 });
    // The registered runs differ in this setting alone, so comparing them shows what a deghosting
    // reference costs.
    curves.SetDeghostingReference(int32_t(state.range(0)));
    for (auto _ : state) {
        curves.ApplyResponseCurves(exposures.sources, exposures.result);
        benchmark::ClobberMemory();
    }
}

BENCHMARK(PlainMerge)->Unit(benchmark::kMillisecond);
BENCHMARK(ApplyResponseCurves)
    ->ArgName("reference")
    ->Arg(PResponseCurves::kNoReference)
    ->Arg(2)
    ->Unit(benchmark::kMillisecond);

} // namespace
