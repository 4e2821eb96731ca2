/*
 * Sorts the pixels of a picture into bins by the logarithm of their radiance, and answers from the
 * stored result where the whole stops lie, which radiance a bin stands for and where most pixels
 * end. BuildHistogram must run first, since the other methods just read what it stored.
 */
#include "merge/PHistogramData.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace Project {

namespace {

constexpr float kDarkestLight = 0.00001f;
constexpr float kMinimumHistogramRange = 0.00001f;
constexpr double kMajority = 0.9;

/// Limits the light to positive, finite values.
float LogLight(float light)
{
    // NaN fails the comparison and becomes 0, like negative light, so the logarithm stays finite:
    // 0 gives about -11.5.
    const float sound = light > 0 ? std::min(light, std::numeric_limits<float>::max()) : 0;
    return std::log(sound + kDarkestLight);
}

} // namespace

void PHistogramData::BuildHistogram(std::span<const float* const> planes, int64_t area)
{
    std::vector<float> logs(static_cast<size_t>(area));
    for (int64_t i = 0; i < area; ++i)
        logs[i] = LogLight(LightAt(planes, i));

    fPixelCount = area;
    fLogMinimum = std::numeric_limits<float>::max();
    fLogMaximum = -fLogMinimum;
    for (const float log : logs) {
        fLogMinimum = std::min(fLogMinimum, log);
        fLogMaximum = std::max(fLogMaximum, log);
    }
    const float range = fLogMaximum - fLogMinimum;
    // The brightest pixel falls into bin 255. If all pixels are equal, the differences are 0 and
    // they share bin 0.
    fBinScale = (kBins - 1) / (range > 0 ? range : kMinimumHistogramRange);
    fBins = {};
    for (const float log : logs)
        ++fBins[std::min(int32_t((log - fLogMinimum) * fBinScale), kBins - 1)];
    fLargestBin = *std::ranges::max_element(fBins);

    const float stop = float(std::log(2.0));
    // Rounds inwards: logarithms from -1.5 to 2 are -2.16 to 2.89 stops, which gives -2 to 2.
    fMinimumEV = int32_t(std::ceil(fLogMinimum / stop));
    fMaximumEV = int32_t(std::floor(fLogMaximum / stop));
}

void PHistogramData::GetEVScaleParameters(
    int32_t& minimumEV, int32_t& maximumEV, float& logMinimum, float& binScale) const
{
    minimumEV = fMinimumEV;
    maximumEV = fMaximumEV;
    logMinimum = fLogMinimum;
    binScale = fBinScale;
}

float PHistogramData::GetPreviewScaleFactor(int32_t bin) const
{
    return std::exp(fLogMinimum + (fLogMaximum - fLogMinimum) * (float(bin) / (kBins - 1)));
}

int32_t PHistogramData::GetPreviewMajorityScaleFactor() const
{
    const auto wanted = int64_t(double(fPixelCount) * kMajority);
    int64_t sum = 0;
    int32_t bin = 0;
    // Ends one past the last bin counted: if bin 0 holds everything, the result is 1.
    while (bin < kBins - 1 && sum < wanted)
        sum += fBins[bin++];
    return bin;
}

} // namespace Project
