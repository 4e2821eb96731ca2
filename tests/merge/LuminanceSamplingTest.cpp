/*
 * Checks how luminance is taken from colours or gray, how the usable range of levels is found and
 * how patches are reduced to samples, where 0 stands for no usable sample. The sample stride is
 * judged by density and spacing instead of exact values.
 */
#include "merge/LuminanceSampling.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace Project;

namespace {

/// 8 by 8 pixels, half of them with each level.
std::vector<uint8_t> Patch(uint8_t a, uint8_t b)
{
    std::vector<uint8_t> patch(64, a);
    std::fill_n(patch.begin(), 32, b);
    return patch;
}

} // namespace

TEST(LuminanceSampling, SamplesWhatIsWellExposedAndUniform)
{
    // The bounds belong to the range: 20 passes, a mix of 20 and 19 doesn't. A patch of 90 and 110
    // is too varied, unless the brighter source has a sample there; then its mean, 100, is used.
    const struct {
        const char* what;
        std::vector<uint8_t> patch;
        uint8_t brighterSample;
        uint8_t sample;
    } cases[] = {
        { "uniform", Patch(100, 100), 0, 100 },
        { "on the bounds", Patch(20, 20), 0, 20 },
        { "below the bounds", Patch(20, 19), 0, 0 },
        { "above the bounds", Patch(240, 241), 0, 0 },
        { "varied", Patch(90, 110), 0, 0 },
        { "varied where a brighter source was uniform", Patch(90, 110), 200, 100 },
    };
    for (const auto& c : cases) {
        PSampledSource brighter;
        brighter.samples = { c.brighterSample };
        PSampledSource source;
        source.lowBound = 20;
        source.highBound = 240;
        CreateLuminanceSamples(c.patch, 8, 64, &brighter, source);
        EXPECT_EQ(source.samples, std::vector<uint8_t>{ c.sample }) << c.what;
    }
}

TEST(LuminanceSampling, IgnoresClippedPixelsWhenFindingTheBounds)
{
    // The 300 pixels at 255 must not pull the upper bound to the top. The 690 clear pixels are
    // those at 100, the only ones between 13 and 247.
    std::vector<uint8_t> luminance(1000, 100);
    std::fill_n(luminance.begin(), 300, 255);
    std::fill_n(luminance.begin() + 300, 5, 252);
    std::fill_n(luminance.begin() + 305, 5, 10);
    PSampledSource source;
    FindExtrema(luminance, source);
    EXPECT_EQ(source.lowBound, 13);
    EXPECT_EQ(source.highBound, 247);
    EXPECT_EQ(source.clearPixels, 690);
}

TEST(LuminanceSampling, WeightsColorsAndKeepsGray)
{
    // A plain mean would give 116.
    EXPECT_EQ(GetLumSample(200, 100, 50), 124);
    EXPECT_EQ(GetLumSample16(32768, 32768, 32768), 255);

    std::vector<uint8_t> levels(256);
    for (int32_t k = 0; k < 256; ++k)
        levels[k] = uint8_t(k);
    const uint8_t* const gray = levels.data();
    EXPECT_EQ(GetLuminance<uint8_t>({ &gray, 1 }, 256), levels);

    // Full scale is 32768 here: 16384 gives 127.5, rounded to 128, and larger values stay at 255.
    const uint16_t levels16[] = { 0, 16384, 32768, 65535 };
    const uint16_t* const gray16 = levels16;
    EXPECT_EQ(GetLuminance<uint16_t>({ &gray16, 1 }, 4), (std::vector<uint8_t>{ 0, 128, 255, 255 }));
}

TEST(LuminanceSampling, DistributesAboutSixHundredSamplesEvenly)
{
    EXPECT_EQ(ChooseSampleStride(30, 20), 1);
    for (const auto& [width, height] : { std::pair(512, 341), std::pair(384, 512), std::pair(512, 288) }) {
        SCOPED_TRACE(testing::Message() << width << " by " << height);
        const int32_t stride = ChooseSampleStride(width, height);
        EXPECT_NEAR(double(width) * height / stride, 600, 70);
        double nearest = width;
        // Turns a distance along the pixels into the nearest offset in columns and rows: with a
        // width of 512, 500 becomes 12 to the left and 1 down. In a square grid, samples would be
        // the root of the stride apart.
        for (int32_t away = stride; away < width * height / 2; away += stride) {
            const int32_t x = (away + width / 2) % width - width / 2;
            nearest = std::min(nearest, std::hypot(x, (away - x) / width));
        }
        EXPECT_GT(nearest, 0.9 * std::sqrt(stride));
    }
}
