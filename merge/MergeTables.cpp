#include "merge/MergeTables.h"

#include <algorithm>
#include <cmath>

namespace Project {

namespace {

constexpr int32_t kDarkestSample = 25;
constexpr int32_t kMargin = 12;
constexpr float kMinimumTableWeight = 0.00010499999f;
/// The reference keeps this weight at every level, so that it decides where all others disagree with it.
constexpr float kMinimumReferenceWeight = 0.0003f;

float Level8(int32_t level)
{
    return (float(level) + 0.5f) / kLevels8;
}
float Level16(int32_t level)
{
    return (float(level) + 0.5f) / kLevels16;
}

/// The lowest level down to which the curve is positive and increasing.
int32_t LowestUsableLevel(const PCurve& curve)
{
    int32_t lowest = kLevels8;
    while (lowest > 19 && EvalResponse(Level8(lowest - 1), curve) > 0
        && EvalResponseDeriv(Level8(lowest - 1), curve) > 0)
        --lowest;
    return std::min(lowest, kLevels8 - 1);
}

/// The level where a source's weights start; below it, the next brighter source is still well exposed.
/// `brighter` is null for the brightest source.
int32_t LowerEdge(
    const std::vector<float>& radiance, const PSampledSource* brighter, const PSampledSource& source)
{
    const float enough
        = brighter ? ExposureFactor(*brighter) * radiance[std::max(0, brighter->highBound - kMargin)] : 0;
    int32_t edge = kDarkestSample;
    while (source.lowBound < edge && !(ExposureFactor(source) * radiance[edge + kMargin] < enough))
        --edge;
    return std::max(edge, source.lowBound);
}

/// 1 in the middle, falling to 0 at the edges.
float Hat(int32_t level, int32_t lowerEdge, int32_t upperEdge)
{
    const float u = 2 * float(level - lowerEdge) / float(upperEdge - lowerEdge) - 1;
    const float u4 = u * u * u * u;
    return std::max(0.0f, 1 - u4 * u4 * u4);
}

} // namespace

float ExposureFactor(const PSampledSource& source)
{
    return float(std::exp2(-double(source.logExposure)));
}

PMergeTables MakeMergeTables(
    const PCurve& curve, std::span<const PSampledSource> sources, int32_t reference, bool sixteenBit)
{
    // The curve isn't reliable for the darkest levels, so it is replaced with a straight line to the origin.
    const int32_t lowest = LowestUsableLevel(curve);
    const float darkSlope = EvalResponse(Level8(lowest), curve) / Level8(lowest);

    PMergeTables tables;
    tables.radiance.resize(kLevels8);
    std::array<float, kLevels8> plainWeights;
    for (int32_t k = 0; k < kLevels8; ++k) {
        const float x = Level8(k);
        tables.radiance[k] = k < lowest ? x * darkSlope : EvalResponse(x, curve);
        plainWeights[k] = tables.radiance[k] / (k > lowest ? EvalResponseDeriv(x, curve) : darkSlope);
    }

    const auto count = int32_t(sources.size());
    tables.weights.resize(count);
    for (int32_t s = 0; s < count; ++s) {
        const int32_t upperEdge = sources[s].highBound;
        const int32_t lowerEdge = s == reference
            ? sources[s].lowBound
            : LowerEdge(tables.radiance, s > 0 ? &sources[s - 1] : nullptr, sources[s]);
        const int32_t middle = (upperEdge + lowerEdge) / 2;
        auto& weights = tables.weights[s];
        for (int32_t k = kLevels8 - 1; k >= 0; --k) {
            weights[k] = plainWeights[k];
            if (k <= kDarkestSample)
                weights[k] = std::min(weights[k], 0.95f * weights[k + 1]);
            weights[k] = std::max(weights[k], kMinimumTableWeight);
            // In the shadows, no source is better than the brightest one; in the highlights, none is better
            // than the darkest.
            if ((s > 0 || k > middle) && (s < count - 1 || k < middle))
                weights[k] *= Hat(k, lowerEdge, upperEdge);
            if (s == reference)
                weights[k] = std::max(weights[k], kMinimumReferenceWeight);
        }
    }

    if (sixteenBit) {
        tables.radiance.resize(kLevels16);
        for (int32_t k = 0; k < kLevels16; ++k) {
            const float x = Level16(k);
            tables.radiance[k] = k < 128 * lowest ? x * darkSlope : EvalResponse(x, curve);
        }
    }
    return tables;
}

} // namespace Project
