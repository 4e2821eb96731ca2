/*
 * Checks the merger in a state that the fixture sets up: each test gets its own run, prepared
 * before and finished after it, with four photographs one stop apart. The tests share one way to
 * the object, which Merger fetches from the plug-in at each call. Merged fills the merger's
 * radiance buffer from the photographs, while the test of the displayed range writes its own
 * values there.
 */
#include "merge/PLumifuseUIPlugin.h"
#include "tests/TestRun.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Project;
using Teskar::CMemoryPixmap;
using Teskar::CPointL;

namespace {

/// A prepared run with four photographs of light that increases from left to right.
class PreparedMerger : public testing::Test {
protected:
    void SetUp() override { ASSERT_EQ(fRun.Call(host::kPrepare), 0); }
    void TearDown() override { fRun.Call(host::kFinish); }

    PMerger& Merger() { return *PLumifuseUIPlugin::Get()->GetMerger(); }

    std::vector<float> Merged()
    {
        CMemoryPixmap& preview = *Merger().GetHDRPixels();
        Merger().ApplyResponseCurves(preview);
        const auto* samples = reinterpret_cast<const float*>(preview.Base());
        // Copies the first row, because the next merge writes to the same buffer.
        return { samples, samples + preview.GetWidth() };
    }

private:
    TestRun fRun{ 4, 320, 200, 8, [](int photograph, int, int x, int) {
                     const double light = std::exp2(9.0 * x / 320 - 7 - photograph);
                     return uint16_t(255 * std::sqrt(std::min(1.0, light)));
                 } };
};

} // namespace

TEST_F(PreparedMerger, ScalesPicturesDownToALimit)
{
    // Pictures aren't enlarged, and no side falls below 1. With a limit of 100 for the width, the
    // height is 200 * 100 / 320 = 62.5, cut to 62.
    const struct {
        double limit;
        PMerger::EMaxParameter side;
        CPointL size;
    } cases[] = {
        { 320, PMerger::kLongerSide, { 320, 200 } },
        { 100, PMerger::kLongerSide, { 100, 62 } },
        { 100, PMerger::kWidth, { 100, 62 } },
        { 100, PMerger::kHeight, { 160, 100 } },
        { 200, PMerger::kHeight, { 320, 200 } },
        { 1, PMerger::kLongerSide, { 1, 1 } },
    };
    PMerger::Pixmaps pixmaps;
    for (const auto& c : cases) {
        // The list is reused, so loading has to replace its contents instead of adding to them.
        Merger().LoadLayers(pixmaps, c.limit, c.side);
        ASSERT_EQ(pixmaps.size(), 4u);
        EXPECT_EQ(pixmaps[3]->Size(), c.size) << c.limit << " for side " << c.side;
    }
}

TEST_F(PreparedMerger, ShowsARangeOfRadiance)
{
    // Even if nothing is darker than the white point, the exposure is finite.
    Merger().SetPixelScaleValue(-1);
    EXPECT_TRUE(std::isfinite(Merger().GetExposureSetting()));

    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    // Radiance from 2 to 1022 is spread over the levels along a curve: 512 is halfway, yet gives
    // 173 rather than 127. Values outside, infinities included, go to the nearest end, and NaN
    // goes to 0.
    const struct {
        float radiance;
        int level;
    } cases[] = { { 2, 0 }, { 3, 5 }, { 102, 70 }, { 512, 173 }, { 1021, 254 }, { 1022, 255 }, { 1, 0 },
        { -kInfinity, 0 }, { NAN, 0 }, { 1e9f, 255 }, { kInfinity, 255 } };
    auto* const radiance = reinterpret_cast<float*>(Merger().GetHDRPixels()->Base());
    for (size_t i = 0; i < std::size(cases); ++i)
        radiance[i] = cases[i].radiance;
    CMemoryPixmap out(8, 320, 200, 4, 1, 0);
    Merger().ScaleHDRData(out, 2, 1);
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(out.Base()[i], cases[i].level) << cases[i].radiance;
    EXPECT_DOUBLE_EQ(Merger().GetExposureSetting(), -std::log2(1020));
}

TEST_F(PreparedMerger, UpdatesWhenSourcesAreExcluded)
{
    const std::vector<float> all = Merged();
    const int32_t reference = Merger().EnableDeghosting(true);
    EXPECT_GE(reference, 0);
    EXPECT_EQ(Merger().GetDeghostingReference(), reference);

    PLumifuseUIPlugin::Get()->GetPiece(0)->fUsed = false;
    PLumifuseUIPlugin::Get()->GetPiece(1)->fUsed = false;
    // Excluding sources also drops the reference for deghosting. Once they are back, the result
    // must equal the first one exactly, so nothing may remain from the calculation without them.
    Merger().RecomputeResponseCurves();
    EXPECT_EQ(Merger().GetDeghostingReference(), -1);
    EXPECT_NE(Merged(), all);

    PLumifuseUIPlugin::Get()->GetPiece(0)->fUsed = true;
    PLumifuseUIPlugin::Get()->GetPiece(1)->fUsed = true;
    Merger().RecomputeResponseCurves();
    EXPECT_EQ(Merged(), all);
}

TEST_F(PreparedMerger, ScalesTheRadiusForThePreview)
{
    CMemoryPixmap whole(8, 320, 200, 4, 1, 0);
    Merger().TonemapHDRData(whole, 1);
    const float radius = Merger().GetToningVars().radius;
    EXPECT_FLOAT_EQ(radius, 6);
    CMemoryPixmap part(8, 320, 200, 4, 1, 0);
    // The scale applies to this picture alone; the radius in the settings has to stay at 6.
    Merger().TonemapHDRData(part, 0.1f);
    EXPECT_EQ(Merger().GetToningVars().radius, radius);
    EXPECT_GT(whole.Base()[300], whole.Base()[40]);

    // A preset that can't be loaded changes neither the settings nor the host's defaults.
    Merger().ResetDefaultToningVars().saturation = 30;
    EXPECT_EQ(Merger().GetPresetToningVars(1000), nullptr);
    EXPECT_EQ(Merger().GetToningVars().saturation, 30);
    // This call resets the settings again, so the check for 30 has to come before it.
    EXPECT_EQ(Merger().ResetDefaultToningVars().saturation, 0);
}
