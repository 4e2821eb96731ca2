/*
 * Checks operations that work on whole planes: copying, filling, inverting, swapping, table
 * lookups and arithmetic between two images. The images have only a few samples, chosen so that
 * overflow, rounding and untouched neighbors show in the result. The blend table gets a full check
 * against computed products, because dimming here and blending elsewhere take their results from
 * it.
 */
#include "pixels/PlaneOps.h"

#include "foundation/CService.h"
#include "pixels/ArithmeticOps.h"
#include "pixels/CBlendTable.h"
#include "TestPlanes.h"

#include <gmock/gmock.h>

#include <cmath>
#include <functional>

using namespace Teskar;
using testing::ElementsAre;

TEST(PlaneOps, CopyRowsThatOverlap)
{
    CTestBytes image(6, { { 1, 2, 3, 4, 5, 6, 11, 12, 13, 14, 15, 16 } });
    const CPixels from = image.Part(5, 2);
    // This view shares its memory with the other, one column further right. Copying forwards would
    // read samples already overwritten and spread the 1 over the row; the copy back has the
    // opposite risk.
    const CPixels to(from, { 1, 0, 6, 2 });
    CopyPix<uint8_t>(to, from);
    EXPECT_THAT(image.planes[0], ElementsAre(1, 1, 2, 3, 4, 5, 11, 11, 12, 13, 14, 15));
    CopyPix<uint8_t>(from, to);
    EXPECT_THAT(image.planes[0], ElementsAre(1, 2, 3, 4, 5, 5, 11, 12, 13, 14, 15, 15));
}

TEST(PlaneOps, FillEachPlaneWithItsValue)
{
    CTestPlanes<uint16_t> image(2, { { 1, 1, 1, 1 }, { 1, 1, 1, 1 } });
    const uint16_t values[] = { 0x1234, 0xFFFF };
    // The part is one column wide, so the second column must keep its 1s.
    FillPix(image.Part(1, 2), values);
    EXPECT_THAT(image.planes[0], ElementsAre(0x1234, 1, 0x1234, 1));
    EXPECT_THAT(image.planes[1], ElementsAre(0xFFFF, 1, 0xFFFF, 1));
    // Without values the planes are filled with 0.
    FillPix<uint16_t>(image, nullptr);
    EXPECT_THAT(image.planes[1], ElementsAre(0, 0, 0, 0));
}

TEST(PlaneOps, InvertSwapAndMapSamples)
{
    CTestPlanes<uint32_t> a(2, { { 0, 0xFFFF0000 } });
    CTestPlanes<uint32_t> b(2, { { 7, 8 } });
    InvertPix<uint32_t>(a);
    SwapPix<uint32_t>(a, b);
    EXPECT_THAT(a.planes[0], ElementsAre(7, 8));
    EXPECT_THAT(b.planes[0], ElementsAre(0xFFFFFFFF, 0xFFFF));

    std::vector<uint8_t> halves(256);
    for (int i = 0; i < 256; ++i)
        halves[i] = uint8_t(i / 2);
    CTestBytes bytes(3, { { 0, 101, 255 } });
    MapLUT_8(bytes, halves.data());
    EXPECT_THAT(bytes.planes[0], ElementsAre(0, 50, 127));
}

TEST(CBlendTable, HoldsEveryRoundedProduct)
{
    // Starts without a table, so that Get(false) can be seen to return null instead of creating
    // one. After a plain Get it returns that same table.
    CService::DisposeAll();
    ASSERT_EQ(CBlendTable::Get(false), nullptr);
    const CBlendTable* table = CBlendTable::Get();
    ASSERT_EQ(CBlendTable::Get(false), table);
    for (int alpha = 0; alpha < 256; ++alpha) {
        // A product divided by 255 never ends in exactly one half, as 255 is odd, so the rounding
        // has no ties to settle.
        for (int sample = 0; sample < 256; ++sample)
            ASSERT_EQ(table->Pointer()[alpha * 256 + sample], std::lround(alpha * sample / 255.0));
    }
}

TEST(PlaneOps, DimThroughTheBlendTable)
{
    const struct {
        uint32_t level;
        std::vector<uint8_t> dimmed;
    } cases[] = { { 255, { 0, 1, 255 } }, { 128, { 0, 1, 128 } }, { 0, { 0, 0, 0 } } };
    // At level 128 a sample of 1 gives 128 / 255 = 0.502, which rounds up to 1.
    for (const auto& c : cases) {
        CTestBytes image(3, { { 0, 1, 255 } });
        DimPix_8(image, CBlendTable::Get()->Pointer(), c.level);
        EXPECT_EQ(image.planes[0], c.dimmed) << "at level " << c.level;
    }
}

TEST(ArithmeticOps, WrapPinAndMapSums)
{
    std::vector<int32_t> map(256);
    map[100] = 1000;
    map[200] = -30;
    // The inputs are 200 and 55 with 100 and 200. Wrapping gives 300 - 256 = 44 and 55 - 200 + 256
    // = 111. The map turns 200 into -30, so 55 becomes 25, and the mean of 127.5 is cut to 127.
    const struct {
        const char* what;
        std::function<void(const CPixels&, const CPixels&)> operation;
        std::vector<uint8_t> result;
    } cases[] = {
        { "add and wrap", [](auto& d, auto& s) { AddMod_8(d, s); }, { 44, 255 } },
        { "add and pin", [](auto& d, auto& s) { AddPin_8(d, s); }, { 255, 255 } },
        { "add mapped", [&](auto& d, auto& s) { AddMap_8(d, s, map.data()); }, { 255, 25 } },
        { "subtract and wrap", [](auto& d, auto& s) { SubMod_8(d, s); }, { 100, 111 } },
        { "subtract and pin", [](auto& d, auto& s) { SubPin_8(d, s); }, { 100, 0 } },
        { "mean", [](auto& d, auto& s) { Average_8(d, s); }, { 150, 127 } },
    };
    for (const auto& c : cases) {
        CTestBytes destination(2, { { 200, 55 } });
        c.operation(destination, CTestBytes(2, { { 100, 200 } }));
        EXPECT_EQ(destination.planes[0], c.result) << c.what;
    }
}

TEST(ArithmeticOps, AverageAndReplicatePlanes)
{
    // Halves round up: the first two planes give 3 / 2 as 2 and 1 / 2 as 1. Over four planes 3 / 4
    // becomes 1 and 1 / 4 becomes 0.
    const CTestBytes source(2, { { 1, 1 }, { 2, 0 }, { 0, 0 }, { 0, 0 } });
    CTestBytes result(2, { { 9, 9 }, { 9, 9 }, { 9, 9 } });
    SumAve2_8(result, source);
    EXPECT_THAT(result.planes[0], ElementsAre(2, 1));
    SumAve3_8(result, source);
    EXPECT_THAT(result.planes[0], ElementsAre(1, 1));
    SumAve4_8(result, source);
    EXPECT_THAT(result.planes[0], ElementsAre(1, 0));
    // The first source plane goes to two result planes; the third keeps its 9s.
    Replicate_8(2, result, source);
    EXPECT_THAT(result.planes, ElementsAre(ElementsAre(1, 1), ElementsAre(1, 1), ElementsAre(9, 9)));
}
