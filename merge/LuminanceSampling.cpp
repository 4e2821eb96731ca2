/*
 * Reduces images to 8-bit luminance, finds the usable levels of a source and averages small
 * patches at regular positions. FindExtrema must run before CreateLuminanceSamples, since its
 * bounds decide which patches are rejected. Sources have to share their size and stride, so that
 * sample k is at the same place in each of them, and a brighter source must be sampled before the
 * one that refers to it.
 */
#include "merge/LuminanceSampling.h"

#include "host/HostProtocol.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>
#include <numeric>
#include <type_traits>

namespace Project {

namespace {

constexpr int32_t kPatchSide = 8;
constexpr int32_t kPatchPixels = kPatchSide * kPatchSide;
constexpr int64_t kSampleCount = 600;

/// Between these levels, people and things are easy to recognise.
constexpr int32_t kDarkestClear = 20;
constexpr int32_t kBrightestClear = 200;

uint8_t ToByte(uint8_t level)
{
    return level;
}
uint8_t ToByte(uint16_t level)
{
    // A uint16_t can exceed the host's white, so the level is limited before it is converted.
    return host::To8Bits(std::min<uint32_t>(level, host::kWhite16));
}

/// Limits a spike of burnt-out or black pixels, which says nothing about the levels next to it.
void CutSpike(int64_t& spike, int64_t neighbor, int64_t& counted)
{
    if (spike > neighbor) {
        // The total shrinks with the spike: 5000 black pixels next to 200 at level 1 are cut to
        // 200, and `counted` drops by 4800.
        counted -= spike - neighbor;
        spike = neighbor;
    }
}

/// The mean luminance of a patch, or 0 if it exceeds the bounds or varies too much.
uint8_t PatchLumSample(const uint8_t* patch, int32_t width, const PSampledSource& source, bool mustBeUniform)
{
    int32_t sum = 0;
    int32_t squares = 0;
    for (int32_t row = 0; row < kPatchSide; ++row, patch += width) {
        for (int32_t column = 0; column < kPatchSide; ++column) {
            const int32_t level = patch[column];
            if (level < source.lowBound || level > source.highBound)
                return 0;
            sum += level;
            squares += level * level;
        }
    }
    // This equals the variance divided by the mean. Half the pixels at 98 and half at 102 give 4 /
    // 100 = 0.04, which passes; 90 and 110 give 1, which doesn't. The sum can't be 0 once
    // FindExtrema has set lowBound, which is then at least 2.
    const double varianceToMean = double(squares) / sum - double(sum) / kPatchPixels;
    if (mustBeUniform && varianceToMean > 0.3)
        return 0;
    return uint8_t((sum + kPatchPixels / 2) / kPatchPixels);
}

/// How unevenly the neighbours of a sample are distributed around it, or infinity if one is too close.
double Unevenness(int32_t width, int64_t area, int64_t span, int64_t stride)
{
    const auto column = [&](int64_t position) { return position % width; };
    const auto offCenter = [&](int64_t position) { return std::abs(column(position) - width / 2); };
    // Starts at the last sample in the first half of the image, then takes the later sample
    // closest to the middle column, so that the side edges distort the distances as little as
    // possible.
    int64_t center = area / (2 * stride) * stride;
    for (int64_t position = center + stride; position < area; position += stride) {
        if (offCenter(position) < offCenter(center))
            center = position;
    }

    const auto distance = [&](int64_t position) {
        const double x = double(column(position) - column(center));
        const double y = double(position / width - center / width);
        return x * x + y * y;
    };
    std::array<double, 4> nearest;
    nearest.fill(std::numeric_limits<double>::infinity());
    // Keeps the four smallest values in ascending order: a smaller value takes the place of a kept
    // one, which moves on to the next.
    const auto add = [&](double value) {
        for (double& kept : nearest) {
            if (value < kept)
                std::swap(value, kept);
        }
    };
    for (int64_t away = stride; away < span; away += stride) {
        add(distance(center + away));
        add(distance(center - away));
    }

    // The distances are squared, so this compares with the squared radius of a circle whose area
    // is `stride` pixels. For a stride of 314, the nearest sample must be more than about 10
    // pixels away.
    if (!(nearest[0] > stride / std::numbers::pi))
        return std::numeric_limits<double>::infinity();
    // If fewer than four neighbours were found, an infinity is left and the result is NaN, which
    // can't win the comparison in FindBestSkip.
    const double mean = std::accumulate(nearest.begin(), nearest.end(), 0.0) / nearest.size();
    return std::accumulate(nearest.begin(), nearest.end(), 0.0,
        [&](double error, double value) { return error + std::abs(value - mean); });
}

} // namespace

uint8_t GetLumSample(uint8_t red, uint8_t green, uint8_t blue)
{
    return uint8_t(0.3 * red + 0.59 * green + 0.11 * blue);
}

uint8_t GetLumSample16(uint16_t red, uint16_t green, uint16_t blue)
{
    return ToByte(uint16_t(0.3 * red + 0.59 * green + 0.11 * blue));
}

template <typename Sample>
std::vector<uint8_t> GetLuminance(std::span<const Sample* const> planes, int64_t area)
{
    std::vector<uint8_t> luminance(area);
    // At least one plane is required, even for an empty image.
    if (planes.size() < 3) {
        std::transform(
            planes[0], planes[0] + area, luminance.begin(), [](Sample level) { return ToByte(level); });
        return luminance;
    }
    for (int64_t i = 0; i < area; ++i) {
        if constexpr (std::is_same_v<Sample, uint16_t>)
            luminance[i] = GetLumSample16(planes[0][i], planes[1][i], planes[2][i]);
        else
            luminance[i] = GetLumSample(planes[0][i], planes[1][i], planes[2][i]);
    }
    return luminance;
}

// The template's body is only visible here, so other files can use just these two sample types.
template std::vector<uint8_t> GetLuminance(std::span<const uint8_t* const>, int64_t);
template std::vector<uint8_t> GetLuminance(std::span<const uint16_t* const>, int64_t);

void FindExtrema(std::span<const uint8_t> luminance, PSampledSource& source)
{
    std::array<int64_t, 256> histogram{};
    for (const uint8_t level : luminance)
        ++histogram[level];
    auto counted = int64_t(luminance.size());
    // The spikes must be cut before the share to ignore is calculated, or a large burnt-out area
    // would push the bounds inwards.
    CutSpike(histogram[0], histogram[1], counted);
    CutSpike(histogram[255], histogram[254], counted);

    // A 500th of the pixels, rounded: 100000 give 200. Below 250 it is 0, and the bounds become 2
    // and 251.
    const int64_t ignored = (counted + 250) / 500;
    int32_t low = 0;
    for (int64_t rest = ignored; low <= 24 && rest > 0; ++low)
        rest -= histogram[low];
    int32_t high = 255;
    for (int64_t rest = ignored; high > 232 && rest > 0; --high)
        rest -= histogram[high];
    // The loops stop at 25 and 232 at the latest, so lowBound is from 2 to 27 and highBound from
    // 228 to 251.
    source.lowBound = low + 2;
    source.highBound = high - 4;

    source.clearPixels = std::accumulate(
        histogram.begin() + kDarkestClear, histogram.begin() + kBrightestClear + 1, int64_t(0));
}

void CreateLuminanceSamples(std::span<const uint8_t> luminance, int32_t width, int32_t stride,
    const PSampledSource* brighter, PSampledSource& source)
{
    const auto area = int64_t(luminance.size());
    source.samples.assign(area / stride, 0);
    // Images smaller than a patch keep zeros, which mean no sample. Testing the width first also
    // avoids a division by zero.
    if (width < kPatchSide || area / width < kPatchSide)
        return;
    for (size_t k = 0; k < source.samples.size(); ++k) {
        // Near the bottom and right edges, the patch is moved so that it fits.
        int64_t position = int64_t(k) * stride;
        // Moving up by whole rows keeps the column.
        while (position >= width && position + kPatchSide * width > area)
            position -= width;
        // In an image 100 wide, a patch at column 97 moves left by 5 to column 92.
        position -= std::max<int64_t>(0, position % width - (width - kPatchSide));
        const bool mustBeUniform = !brighter || brighter->samples[k] == 0;
        source.samples[k] = PatchLumSample(luminance.data() + position, width, source, mustBeUniform);
    }
}

int32_t ChooseSampleStride(int32_t width, int32_t height)
{
    // For 6000 x 4000 pixels the target is 40000, and strides from 36000 to 44000 are tried.
    const int64_t target = std::max<int64_t>(1, int64_t(width) * height / kSampleCount);
    if (int64_t(width) * height <= kSampleCount)
        return 1;
    const int32_t best = FindBestSkip(width, height, double(target), 0.1);
    return best > 0 ? best : int32_t(target);
}

int32_t FindBestSkip(int32_t width, int32_t height, double target, double tolerance)
{
    const int64_t area = int64_t(width) * height;
    const double radius = std::sqrt(target / std::numbers::pi);
    // Neighbours are looked for within three radii's worth of rows, where a radius is that of a
    // circle of `target` pixels, but at most half the image away.
    const auto span = int64_t(std::min(double(area / 2), 3 * radius * width));
    int32_t best = 0;
    double least = std::numeric_limits<double>::infinity();
    const auto last = int32_t(std::ceil(target + tolerance * target));
    for (auto stride = std::max(1, int32_t(std::floor(target - tolerance * target))); stride <= last;
         ++stride) {
        const double error = Unevenness(width, area, span, stride);
        // On a tie the smaller stride stays. Infinity and NaN never pass, so `best` remains 0 if
        // no stride is suitable.
        if (error < least) {
            least = error;
            best = stride;
        }
    }
    return best;
}

} // namespace Project
