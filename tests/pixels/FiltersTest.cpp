/*
 * Checks filters that compute a sample from its neighborhood, and operations that add noise. The
 * area filters are compared with a slow but simple reference that collects and sorts the samples
 * of each box. The relief filters work on one 3 by 3 neighborhood whose sums are written out.
 * Noise is checked by repeating a seed and by statistics over 10000 samples, with fixed seeds so
 * that a run gives the same outcome each time.
 */
#include "pixels/AreaFilters.h"
#include "pixels/NoiseOps.h"
#include "pixels/ReliefFilters.h"

#include "TestPlanes.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <numeric>
#include <random>

using namespace Teskar;
using testing::Each;
using testing::ElementsAre;

namespace {

// Gives values from 0 to largest inclusive, so largest may be at most 255. The generator's
// sequence is fixed by the C++ standard, whereas the results of a standard distribution may differ
// between libraries; hence the plain remainder.
std::vector<uint8_t> RandomBytes(size_t count, int largest)
{
    std::mt19937 random(1);
    std::vector<uint8_t> bytes(count);
    for (uint8_t& byte : bytes)
        byte = uint8_t(random() % (largest + 1));
    return bytes;
}

} // namespace

TEST(AreaFilters, MatchTheSortedSamplesOfEachBox)
{
    constexpr int32_t kWidth = 7;
    constexpr int32_t kHeight = 5;
    // The source must cover the boxes of the last result sample. Its column is at most 6 + 2 + 3 =
    // 11, from result column, box column and shear shift, and 5 rows with a box height of 4 need 8
    // rows.
    constexpr int32_t kSourceWidth = 12;
    // Only a few different values, so that some occur often.
    const CTestBytes source(kSourceWidth, { RandomBytes(kSourceWidth * 8, 9) });
    const std::vector<uint32_t> wide(source.planes[0].begin(), source.planes[0].end());
    const CTestPlanes<uint32_t> wideSource(kSourceWidth, { wide });

    for (const CFilterBox& box : { CFilterBox{ 3, 3 }, CFilterBox{ 3, 4, 1 }, CFilterBox{ 2, 4, -1 } }) {
        CTestBytes mean(kWidth, { std::vector<uint8_t>(kWidth * kHeight) });
        CTestBytes rank(kWidth, mean.planes);
        CTestBytes mode(kWidth, mean.planes);
        CTestPlanes<uint32_t> wideRank(kWidth, { std::vector<uint32_t>(kWidth * kHeight) });
        AreaBlur_8(mean, source, box, true);
        AreaRank_8(rank, source, box, 5);
        AreaMode_8(mode, source, box);
        // One counter for each possible sample value, 0 to 9, matching the limit passed to
        // RandomBytes.
        uint32_t histogram[10];
        AreaRank_U32(wideRank, wideSource, histogram, 10, box, 5);

        for (int32_t i = 0; i < kWidth * kHeight; ++i) {
            SCOPED_TRACE(testing::Message() << "shear " << box.shear << ", sample " << i);
            std::vector<int> samples;
            std::map<int, int> counts;
            for (int32_t row = 0; row < box.height; ++row) {
                // A positive shear moves the top row of the box furthest to the right, a negative
                // one the bottom row. With height 4 and shear 1 the shifts are 3, 2, 1, 0 from the
                // top, so no shift is ever negative.
                const int32_t shift = box.shear == 0 ? 0 : box.shear > 0 ? box.height - 1 - row : row;
                for (int32_t column = 0; column < box.width; ++column) {
                    const int32_t at = (i / kWidth + row) * kSourceWidth + i % kWidth + column + shift;
                    samples.push_back(source.planes[0][at]);
                    ++counts[samples.back()];
                }
            }
            std::sort(samples.begin(), samples.end());
            const int sum = std::accumulate(samples.begin(), samples.end(), 0);
            const int area = int(samples.size());
            // The map is ordered by value and max_element returns the first maximum, so of several
            // equally frequent values the smallest is expected.
            const auto mostFrequent = std::max_element(counts.begin(), counts.end(),
                [](const auto& a, const auto& b) { return a.second < b.second; });
            // The mean is rounded to the nearest: for 9 samples with a sum of 41 it is (41 + 4) /
            // 9 = 5. Rank 5 counts from one and is therefore samples[4].
            ASSERT_EQ(mean.planes[0][i], (sum + area / 2) / area);
            ASSERT_EQ(rank.planes[0][i], samples[4]);
            ASSERT_EQ(wideRank.planes[0][i], uint32_t(samples[4]));
            ASSERT_EQ(mode.planes[0][i], mostFrequent->first);
        }
    }
}

TEST(AreaFilters, FindExtremesAndTheirDifference)
{
    const CTestBytes source(4, { { 5, 1, 7, 7, 2, 9, 7, 7, 3, 3, 3, 8 } });
    // A box of 2 by 2 fits into the 4 by 3 source at 3 by 2 places. The first covers 5, 1, 2 and
    // 9, with maximum 9, minimum 1 and difference 8.
    CTestBytes result(3, { { 0, 0, 0, 0, 0, 0 } });
    AreaMax_8(result, source, 2, 2);
    EXPECT_THAT(result.planes[0], ElementsAre(9, 9, 7, 9, 9, 8));
    AreaMin_8(result, source, 2, 2);
    EXPECT_THAT(result.planes[0], ElementsAre(1, 1, 7, 2, 3, 3));
    AreaDiff_8(result, source, 2, 2);
    EXPECT_THAT(result.planes[0], ElementsAre(8, 8, 0, 7, 6, 5));
}

TEST(AreaFilters, AverageWholeTilesOnly)
{
    const CTestBytes source(5, { { 0, 1, 4, 4, 50, 0, 0, 4, 7, 50, 60, 60, 60, 60, 60 } });
    CTestBytes result(5, { std::vector<uint8_t>(15, 99) });
    TileAve_8(result, source, 2, 2, true);
    // The second tile holds 4, 4, 4 and 7, and 19 / 4 = 4.75 is rounded to 5. The last column and
    // row do not fill a tile and keep their 99.
    EXPECT_THAT(result.planes[0], ElementsAre(0, 0, 5, 5, 99, 0, 0, 5, 5, 99, 99, 99, 99, 99, 99));
    // A tile without a width must leave the result alone.
    TileAve_8(result, source, 0, 2, true);
    EXPECT_EQ(result.planes[0][14], 99);
    TileAve_8(result, source, 5, 3, true);
    // The sum of the samples is 420, and 420 / 15 = 28.
    EXPECT_THAT(result.planes[0], Each(28)) << "one tile";
}

TEST(ReliefFilters, LightFallsFromEachDirection)
{
    // The table maps each number to itself, so the light is not scaled. It ends at 1020 = 4 * 255,
    // the largest difference that sharpening can produce from four neighbors.
    std::vector<int32_t> gain(1021);
    std::iota(gain.begin(), gain.end(), 0);
    const CTestBytes source(3, { { 1, 2, 3, 4, 100, 16, 32, 48, 64 } });
    // Three neighbors on the lit side count positively and the three opposite ones negatively. The
    // value 8 is expected to act like TopLeft.
    const struct {
        EDirection direction;
        int lit;
        int shaded;
    } cases[] = {
        { EDirection::Right, 3 + 16 + 64, 1 + 4 + 32 },
        { EDirection::Bottom, 32 + 48 + 64, 1 + 2 + 3 },
        { EDirection::Left, 1 + 4 + 32, 3 + 16 + 64 },
        { EDirection::Top, 1 + 2 + 3, 32 + 48 + 64 },
        { EDirection::BottomRight, 48 + 64 + 16, 2 + 1 + 4 },
        { EDirection::BottomLeft, 48 + 32 + 4, 2 + 3 + 16 },
        { EDirection::TopLeft, 2 + 1 + 4, 48 + 64 + 16 },
        { EDirection::TopRight, 2 + 3 + 16, 48 + 32 + 4 },
        { EDirection(8), 2 + 1 + 4, 48 + 64 + 16 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(uint32_t(c.direction));
        const int light = c.lit - c.shaded;
        const auto pinned = [](int value) { return uint8_t(std::clamp(value, 0, 255)); };
        CTestBytes result(1, { { 0 }, { 0 }, { 0 } });
        CTestBytes embossed(1, { { 0 } });
        // Embossing adds the light to the center sample, 100, while texturizing adds it to the
        // color of the plane. From the right the light is 83 - 37 = 46, so the results are 146,
        // 166, 186 and 255, the last pinned from 296.
        Emboss3x3Gain_8(embossed, source, gain.data(), c.direction);
        EXPECT_EQ(embossed.planes[0][0], pinned(100 + light));
        const uint8_t color[] = { 120, 140, 250 };
        TexturizeSolid_8(3, result, source, color, gain.data(), c.direction);
        EXPECT_THAT(result.planes,
            ElementsAre(ElementsAre(pinned(120 + light)), ElementsAre(pinned(140 + light)),
                ElementsAre(pinned(250 + light))));
    }
}

TEST(ReliefFilters, SharpenAndSoften)
{
    std::vector<int32_t> gain(1021);
    std::iota(gain.begin(), gain.end(), 0);
    const CTestBytes source(3, { { 99, 10, 99, 20, 30, 25, 99, 35, 99 } });
    CTestBytes result(1, { { 0 } });
    Sharp3x3Gain_8(result, source, gain.data());
    EXPECT_EQ(result.planes[0][0], 30 + 4 * 30 - (10 + 20 + 25 + 35));
    Soften3x3Scale_8(result, source, 2);
    EXPECT_EQ(result.planes[0][0], (10 + 20 + 25 + 35 + 2 * 30) / 6);
    // The total weight would be 4 - 4 = 0, which cannot divide the sum. The expected 25 is also
    // what the previous call left.
    Soften3x3Scale_8(result, source, -4);
    EXPECT_EQ(result.planes[0][0], 25);
}

TEST(NoiseOps, GiveTheSameNoiseForTheSameSeed)
{
    CTestBytes image(2, { { 0, 0 }, { 0, 0 } });
    // The call without a seed uses gRandomSeed, which must still be 1 here to match the second
    // image. Any earlier use of it in the same program would change the result.
    NoiseFill_8(image);
    EXPECT_EQ(image.planes[1][1], 131);
    const uint32_t seedAfter = gRandomSeed;

    CTestBytes same(2, { { 0, 0 }, { 0, 0 } });
    uint32_t seed = 1;
    NoiseFill_8(same, seed);
    EXPECT_EQ(same.planes, image.planes);
    EXPECT_EQ(seed, seedAfter);
    // A seed of the caller's own must leave the global one alone.
    EXPECT_EQ(gRandomSeed, seedAfter);
}

TEST(NoiseOps, GaussianNoiseHasTheRequestedDeviation)
{
    CTestBytes image(100, { std::vector<uint8_t>(10000, 128) });
    uint32_t seed = 1;
    AddGaussianNoise_8(image, 10, seed);
    double sum = 0;
    double squares = 0;
    for (const int sample : image.planes[0]) {
        sum += sample - 128;
        squares += (sample - 128) * (sample - 128);
    }
    // The mean of 10000 samples itself deviates by about 10 / 100 = 0.1, so 0.3 leaves room.
    // Starting at 128 keeps both limits of a byte over 12 deviations away, so pinning does not
    // distort the figures.
    EXPECT_NEAR(sum / 10000, 0, 0.3);
    EXPECT_NEAR(std::sqrt(squares / 10000), 10, 0.5);
}

TEST(NoiseOps, DensityIsTheShareOfColoredPixels)
{
    const uint8_t color[] = { 1, 2 };
    const uint8_t background[] = { 8, 9 };
    CTestBytes image(100, { std::vector<uint8_t>(10000, 50), std::vector<uint8_t>(10000, 60) });
    AddSolidNoise_8(2, image, color, 0);
    EXPECT_THAT(image.planes[1], Each(60));
    AddSolidNoise_8(2, image, background, color, 8192);
    // A pixel is colored in both planes or in neither, so the planes must agree.
    for (size_t i = 0; i < 10000; ++i)
        ASSERT_EQ(image.planes[0][i] == 1, image.planes[1][i] == 2);
    // A density of 32768 colors every pixel, so 8192 colors a quarter. The count varies by about
    // 43 around 2500, which the tolerance of 200 covers.
    EXPECT_NEAR(std::count(image.planes[0].begin(), image.planes[0].end(), 1), 2500, 200);
    AddSolidNoise_8(2, image, color, 32768);
    EXPECT_THAT(image.planes[1], Each(2));
}
