/*
 * Checks how pixels are sorted into 256 bins by the logarithm of their light, from the darkest to
 * the brightest value present. Count passes a pointer to each plane along with the length of the
 * first, so the others must not be shorter.
 */
#include "merge/PHistogramData.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <vector>

using namespace Project;

namespace {

PHistogramData Count(const std::vector<std::vector<float>>& planes)
{
    std::vector<const float*> pointers;
    for (const auto& plane : planes)
        pointers.push_back(plane.data());
    PHistogramData histogram;
    histogram.BuildHistogram(pointers, int64_t(planes[0].size()));
    return histogram;
}

} // namespace

TEST(PHistogramData, CountsLightByStops)
{
    // From 1/8 to 32, which is 8 stops, with half of the pixels dark
    const PHistogramData histogram = Count({ { 32, 0.125f, 0.125f, 0.125f, 0.125f, 0.125f, 1, 1, 1, 1 } });
    EXPECT_EQ(histogram.GetHistogramCount(0), 5u);
    // 1 lies 3 of the 8 stops above 1/8, so it falls in bin 95.
    EXPECT_EQ(histogram.GetHistogramCount(255 * 3 / 8), 4u);
    EXPECT_EQ(histogram.GetHistogramCount(255), 1u);
    EXPECT_EQ(histogram.GetMaxCount(), 5u);

    int32_t first;
    int32_t last;
    float logMinimum;
    float binScale;
    histogram.GetEVScaleParameters(first, last, logMinimum, binScale);
    EXPECT_EQ(first, -2);
    EXPECT_EQ(last, 5);
    EXPECT_NEAR((std::log(32.0f) - logMinimum) * binScale, 255, 0.1);

    const int32_t white = histogram.GetPreviewMajorityScaleFactor();
    EXPECT_EQ(white, 255 * 3 / 8 + 1);
    EXPECT_NEAR(histogram.GetPreviewScaleFactor(white), 1, 0.02);
}

TEST(PHistogramData, HandlesInvalidRadiance)
{
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    // NaN and negative values go to the darkest bin, infinity to the brightest. When all values
    // are alike, the range has no width and everything is in bin 0.
    const struct {
        const char* what;
        std::vector<float> light;
        uint32_t darkest, brightest;
    } cases[] = {
        { "all alike", { 3, 3, 3 }, 3, 0 },
        { "less than nothing", { -5, 0, 1 }, 2, 1 },
        { "no numbers", { NAN, 1, 0 }, 2, 1 },
        { "without end", { kInfinity, -kInfinity, 0 }, 2, 1 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const PHistogramData histogram = Count({ c.light });
        EXPECT_EQ(histogram.GetHistogramCount(0), c.darkest);
        // Rounding decides which of the last two bins is used.
        EXPECT_EQ(histogram.GetHistogramCount(254) + histogram.GetHistogramCount(255), c.brightest);
        EXPECT_TRUE(std::isfinite(histogram.GetPreviewScaleFactor(0)));
    }
    // Three planes are weighted as colours: equal light in the first and second gives different
    // sums, so just one pixel reaches the top bin. With four planes, the second makes no
    // difference and both pixels count as alike.
    EXPECT_EQ(Count({ { 1, 0 }, { 0, 1 }, { 0, 0 } }).GetHistogramCount(255), 1u);
    EXPECT_EQ(Count({ { 1, 1 }, { 0, 1 }, { 0, 0 }, { 0, 0 } }).GetHistogramCount(0), 2u);
}
