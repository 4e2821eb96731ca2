/*
 * Checks points converted between number types, and rectangles intersected, united and mapped,
 * against fixed values. The rectangle tests reuse one variable from call to call, so a result must
 * not depend on what was in it before.
 */
#include "foundation/CRect.h"

#include <gtest/gtest.h>

using namespace Teskar;

TEST(CPoint, TruncatesToIntegers)
{
    EXPECT_EQ(CPointL(CPointF(2.9f, -2.9f)), CPointL(2, -2));
    EXPECT_EQ(CPointS(CPointL(70000, 0)), CPointS(4464, 0));
    // The fraction goes first, then the upper bits: 70000 - 65536 = 4464, where saturating to 16
    // bits would give 32767.
    EXPECT_EQ(CPointS(CPointD(70000.9, 0)), CPointS(4464, 0));
    EXPECT_EQ(CPointL(CPointD(1e20, -1e20)), CPointL(INT32_MAX, INT32_MIN));
}

TEST(CRect, IntersectsAndUnites)
{
    struct {
        const char* what;
        CRectL a, b, common, both;
    } cases[] = {
        { "overlapping", { 0, 0, 10, 10 }, { 5, 5, 20, 8 }, { 5, 5, 10, 8 }, { 0, 0, 20, 10 } },
        { "touching", { 0, 0, 10, 10 }, { 10, 0, 20, 10 }, {}, { 0, 0, 20, 10 } },
        { "one empty", { 5, 5, 5, 9 }, { 1, 2, 3, 4 }, {}, { 1, 2, 3, 4 } },
        { "both empty", { 5, 5, 5, 9 }, { 7, 7, 1, 1 }, {}, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CRectL result;
        EXPECT_EQ(CRectL::_Intersect(c.a, c.b, result), !c.common.IsEmpty());
        EXPECT_EQ(result, c.common);
        EXPECT_EQ(CRectL::_Union(c.a, c.b, result), !c.both.IsEmpty());
        EXPECT_EQ(result, c.both);
    }
}

TEST(CRect, MapsFromFrameToFrame)
{
    CRectL rect(5, 5, 10, 10);
    // 5 lies halfway across a frame of width 10, so left becomes 100 + 5 * 2.5 = 112.5, which is
    // rounded to 113.
    rect.Map({ 0, 0, 10, 10 }, { 100, 0, 125, 30 }, RoundF);
    EXPECT_EQ(rect, CRectL(113, 15, 125, 30));
    // A source frame without width gives no scale, so both sides land on the target's left edge,
    // 7.
    rect.Map({ 3, 3, 3, 9 }, { 7, 0, 17, 6 }, RoundF);
    EXPECT_EQ(rect.left, 7);
    EXPECT_EQ(rect.right, 7);
    EXPECT_TRUE(CRectL(CPointL(4, 5)).Contains({ 4, 5 }));
}
