/*
 * Calculates a smooth base of a picture's brightness that still follows strong edges. The
 * constructor shrinks the picture, and each pass of Smooth fits lines to the small copy, filters
 * the copy with them and merges them into fSlope and fOffset. ReadRow interpolates the merged
 * lines and applies them to the stops at full size, so fine positions of edges come from the
 * caller's row and not from the small copy. It changes no members, so rows can be read in any
 * order.
 */
#include "editor/LocalBase.h"

#include "platform/Parallel.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numeric>

namespace editor {

namespace {

/// The filter's radius, in pixels of the smaller copy.
constexpr float kRadiusInCopy = 4;
/// Columns that are blurred together, because they share cache lines.
constexpr int kColumns = 32;

/// The line that converts the brightness around a pixel, in stops, to its base.
struct Line {
    float slope, offset;
};

/// Applies a moving average to neighbouring lines. The samples of a line are `step` apart.
void BlurLines(float* samples, int lines, int count, int64_t step, int radius, std::vector<double>& sums)
{
    // Entry i holds the sum of the first i samples of each line, so the sum of a window takes one
    // subtraction whatever the radius. The sums are complete before the first sample is
    // overwritten, which allows blurring in place.
    sums.assign(size_t(count + 1) * size_t(lines), 0);
    const auto sumsAt = [&](int place) { return sums.data() + int64_t(place) * lines; };
    for (int i = 0; i < count; ++i) {
        for (int line = 0; line < lines; ++line)
            sumsAt(i + 1)[line] = sumsAt(i)[line] + samples[i * step + line];
    }
    for (int i = 0; i < count; ++i) {
        // The window gets shorter at the ends: with 5 samples and a radius of 1, place 0 is the
        // average of samples 0 and 1 only.
        const int start = std::max(0, i - radius);
        const int end = std::min(count, i + radius + 1);
        for (int line = 0; line < lines; ++line)
            samples[i * step + line] = float((sumsAt(end)[line] - sumsAt(start)[line]) / (end - start));
    }
}

} // namespace

LocalBase::Plane LocalBase::Shrink(int width, int height, int factor, const ReadStops& readStops)
{
    // Rounds up, so that 103 pixels at a factor of 10 give 11 columns, the last of which averages
    // only 3 pixels.
    Plane small{ (width + factor - 1) / factor, (height + factor - 1) / factor, {} };
    small.samples.resize(size_t(small.width) * size_t(small.height));
    platform::InParallel(small.height, [&](int first, int last) {
        std::vector<float> stops(static_cast<size_t>(width));
        for (int y = first; y < last; ++y) {
            const int bottom = std::min(height, (y + 1) * factor);
            float* const sums = small.Row(y);
            for (int row = y * factor; row < bottom; ++row) {
                readStops(row, stops.data());
                for (int x = 0; x < small.width; ++x)
                    sums[x] = std::accumulate(stops.data() + int64_t(x) * factor,
                        stops.data() + std::min(width, (x + 1) * factor), sums[x]);
            }
            for (int x = 0; x < small.width; ++x)
                sums[x] /= float((bottom - y * factor) * (std::min(width, (x + 1) * factor) - x * factor));
        }
    });
    return small;
}

void LocalBase::Blur(Plane& plane, int radius)
{
    platform::InParallel(plane.height, [&](int first, int last) {
        std::vector<double> sums;
        for (int y = first; y < last; ++y)
            BlurLines(plane.Row(y), 1, plane.width, 1, radius, sums);
    });
    platform::InParallel(plane.width, [&](int first, int last) {
        std::vector<double> sums;
        for (int x = first; x < last; x += kColumns)
            BlurLines(
                plane.Row(0) + x, std::min(kColumns, last - x), plane.height, plane.width, radius, sums);
    });
}

LocalBase::LocalBase(int width, int height, const Filter& filter, const ReadStops& readStops)
    : fWidth(width)
    , fFactor(std::max(1, int(filter.radius / kRadiusInCopy)))
{
    Plane small = Shrink(width, height, fFactor, readStops);
    // A slope of 1 and an offset of 0 leave the stops unchanged, which is also the result if there
    // are no passes.
    fSlope = { small.width, small.height, std::vector<float>(small.samples.size(), 1) };
    fOffset = { small.width, small.height, std::vector<float>(small.samples.size(), 0) };
    // A filter radius of 30 gives a factor of 7 and a radius of 4 in the copy.
    const int radius = std::max(1, int(std::lround(filter.radius / float(fFactor))));
    for (int pass = 0; pass < filter.passes; ++pass)
        Smooth(small, radius, filter.tolerance);
}

/// Fits a line to the surroundings of each pixel; the less they vary, the flatter it is.
void LocalBase::Smooth(Plane& small, int radius, float tolerance)
{
    Plane slope = small;
    for (float& sample : slope.samples)
        sample *= sample;
    Plane offset = small;
    Blur(slope, radius);
    Blur(offset, radius);
    for (size_t i = 0; i < small.samples.size(); ++i) {
        const float mean = offset.samples[i];
        // The blurred squares minus the square of the mean. Rounding can make this slightly
        // negative, hence the limit.
        const float variance = std::max(0.0f, slope.samples[i] - mean * mean);
        // With a tolerance of 0.5, a variance of 0.25 gives a slope of 0.5. A much larger variance
        // brings the slope close to 1, which preserves an edge, and a much smaller one brings it
        // close to 0, which leaves the mean.
        slope.samples[i] = variance / (variance + tolerance * tolerance);
        offset.samples[i] = mean * (1 - slope.samples[i]);
    }
    Blur(slope, radius);
    Blur(offset, radius);
    for (size_t i = 0; i < small.samples.size(); ++i) {
        // The new line is applied to the result of the earlier passes. Inserting one line into the
        // other multiplies the slopes, while the old offset goes through the new line.
        const auto apply = [&](float stops) { return slope.samples[i] * stops + offset.samples[i]; };
        small.samples[i] = apply(small.samples[i]);
        fSlope.samples[i] *= slope.samples[i];
        fOffset.samples[i] = apply(fOffset.samples[i]);
    }
}

void LocalBase::ReadRow(int y, const float* stops, float* base) const
{
    const auto place = [this](int pixel, int count, int& first, int& second) {
        // Aligns the centres of the pixels: at a factor of 10, pixel 10 is at 10.5 / 10 - 0.5 =
        // 0.55, between small pixels 0 and 1. Pixel 2 would be at -0.25 and is moved to 0.
        const float at = std::clamp((float(pixel) + 0.5f) / float(fFactor) - 0.5f, 0.0f, float(count - 1));
        first = int(at);
        second = std::min(first + 1, count - 1);
        return at - float(first);
    };
    int above;
    int below;
    const float down = place(y, fSlope.height, above, below);
    std::vector<Line> lines(static_cast<size_t>(fSlope.width));
    for (int x = 0; x < fSlope.width; ++x) {
        const auto between
            = [=](const Plane& plane) { return std::lerp(plane.Row(above)[x], plane.Row(below)[x], down); };
        lines[size_t(x)] = { between(fSlope), between(fOffset) };
    }
    for (int x = 0; x < fWidth; ++x) {
        int left;
        int right;
        const float across = place(x, fSlope.width, left, right);
        const Line from = lines[size_t(left)];
        const Line to = lines[size_t(right)];
        base[x] = (from.slope + (to.slope - from.slope) * across) * stops[x] + from.offset
            + (to.offset - from.offset) * across;
    }
}

} // namespace editor
