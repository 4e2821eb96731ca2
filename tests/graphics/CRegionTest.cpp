/*
 * Compares CRegion with a simple model, a bitmap of 24 by 24 pixels, and with box lists worked out
 * by hand. The random test applies the same operation to a region and to the bits, then compares
 * them pixel by pixel and checks that the boxes are in their standard form. The other tests cover
 * frames, grids, polygons, scaling and the limits of 32-bit coordinates, where the exact boxes
 * matter.
 */
#include "graphics/CRegion.h"

#include "platform/desktop/NSGeometry.h"

#include <gmock/gmock.h>

#include <bitset>
#include <cmath>
#include <limits>
#include <ostream>
#include <random>

using namespace Teskar;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

namespace Teskar {

// GoogleTest finds this function through the namespace of its argument, so it has to be in Teskar
// and not in the unnamed namespace below.
void PrintTo(const CRectL& rect, std::ostream* out)
{
    *out << '{' << rect.left << ", " << rect.top << ", " << rect.right << ", " << rect.bottom << '}';
}

} // namespace Teskar

namespace {

constexpr int32_t kLowest = std::numeric_limits<int32_t>::min();
constexpr int32_t kHighest = std::numeric_limits<int32_t>::max();

/// An area as plain bits, for pixels from (0, 0) to (kSide, kSide).
constexpr int kSide = 24;
using Bits = std::bitset<kSide * kSide>;

// Asks the predicate about each pixel, row by row. Pixel (3, 2) becomes bit 2 * 24 + 3 = 51.
template <typename Includes> Bits MakeBits(Includes includes)
{
    Bits bits;
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            bits[y * kSide + x] = includes(x, y);
    return bits;
}

// Pixels outside the bitmap count as unset, so callers can ask for neighbours at the edges.
// Without the range check, (-1, 1) would read bit 23, which belongs to (23, 0).
bool At(const Bits& bits, int x, int y)
{
    return x >= 0 && x < kSide && y >= 0 && y < kSide && bits[y * kSide + x];
}

Bits BitsOf(const CRegion& region)
{
    return MakeBits([&](int x, int y) { return region.Contains(CPointL(x, y)); });
}

/// Whether the boxes are in the standard form, which is unique for each area.
bool IsInOrder(const RegionBoxes& boxes)
{
    for (size_t i = 1; i < boxes.size(); ++i) {
        const CRectL &a = boxes[i - 1], &b = boxes[i];
        // Boxes in the same band need a gap between them: with a.right == b.left they would have
        // to be a single box. Otherwise the next box must not start above the bottom of the
        // previous one.
        const bool isSameBand = a.top == b.top && a.bottom == b.bottom && a.right < b.left;
        if (!isSameBand && a.bottom > b.top)
            return false;
    }
    // If JoinBoxes returns the same list, there was nothing left to merge.
    return std::none_of(boxes.begin(), boxes.end(), [](const CRectL& box) { return box.IsEmpty(); })
        && JoinBoxes(boxes) == boxes;
}

} // namespace

TEST(CRegion, MatchesPlainBitmaps)
{
    // The fixed seed repeats the same steps in each run, so a reported step number can be
    // reproduced.
    std::mt19937 random(7);
    const auto pick = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };
    CRegion region;
    Bits bits;
    for (int step = 0; step < 4000; ++step) {
        const int left = pick(0, kSide - 1), top = pick(0, kSide - 1);
        // The right and bottom edges may equal the left and top ones, so empty rectangles occur
        // too. For left = 20, right is between 20 and 24.
        const CRectL rect(
            left, top, pick(left, std::min(left + 9, kSide)), pick(top, std::min(top + 9, kSide)));
        const Bits rectBits = MakeBits([&](int x, int y) {
            return x >= rect.left && x < rect.right && y >= rect.top && y < rect.bottom;
        });
        const CRegion other(rect);
        const Bits old = bits;
        const int operation = pick(0, 11);
        // The number of labels sets how often an operation runs: union has 4 of 12, about a third
        // of the steps.
        switch (operation) {
        case 0:
        case 1:
        case 2:
        case 3:
            // The region is both an operand and the result, which the function has to support. Its
            // return value tells whether the result has any pixels. The bits are updated inside
            // the expectation, so it can't be removed without breaking the later steps.
            EXPECT_EQ(CRegion::UnionF(other, region, region), (bits |= rectBits).any());
            break;
        case 4:
        case 5:
            EXPECT_EQ(CRegion::DifferenceF(region, other, region), (bits &= ~rectBits).any());
            break;
        case 6:
        case 7:
            EXPECT_EQ(CRegion::XOrF(region, other, region), (bits ^= rectBits).any());
            break;
        case 8: {
            // Covers x from 1 to 22 and y from 1 to 21, as the right and bottom edges are
            // exclusive.
            const CRegion most(CRectL(1, 1, kSide - 1, kSide - 2));
            CRegion::IntersectF(region, most, region);
            bits = MakeBits([&](int x, int y) { return At(old, x, y) && most.Contains(CPointL(x, y)); });
            break;
        }
        case 9: {
            const int dx = pick(-2, 2), dy = pick(-2, 2);
            region.Offset(dx, dy);
            // A pixel is set if the one it came from was set. What moves out of the bitmap is lost
            // here, and the intersection after the switch removes it from the region.
            bits = MakeBits([&](int x, int y) { return At(old, x - dx, y - dy); });
            break;
        }
        case 10: {
            const bool isGrowing = pick(0, 1);
            region.Inset(isGrowing ? -1 : 1, 0);
            // Insets horizontally by one pixel. A run from 5 to 8 grows to 4 to 9, or shrinks to 6
            // to 7, as a pixel then stays only if both neighbours are set.
            bits = MakeBits([&](int x, int y) {
                const bool left = At(old, x - 1, y), right = At(old, x + 1, y);
                return isGrowing ? left || right || At(old, x, y) : left && right && At(old, x, y);
            });
            break;
        }
        case 11: {
            // Works on a copy, so region and bits stay as they are.
            CRegion outline = region;
            const bool isInner = pick(0, 1);
            outline.CreateOutline(isInner);
            EXPECT_EQ(BitsOf(outline), MakeBits([&](int x, int y) {
                const bool sides[]
                    = { At(old, x - 1, y), At(old, x + 1, y), At(old, x, y - 1), At(old, x, y + 1) };
                const int count = std::count(std::begin(sides), std::end(sides), true);
                // The inner outline has the set pixels with at least one unset neighbour, the
                // outer one the unset pixels with at least one set neighbour. Diagonal neighbours
                // don't count.
                return isInner ? At(old, x, y) && count < 4 : !At(old, x, y) && count > 0;
            }));
            break;
        }
        }
        // Cuts off parts outside the bitmap, so that they can't return.
        CRegion::IntersectF(region, CRegion(0, 0, kSide, kSide), region);
        // Stops at the first difference, since the following steps build on this state.
        ASSERT_EQ(BitsOf(region), bits) << "step " << step << ", operation " << operation;
        ASSERT_TRUE(IsInOrder(region.Boxes())) << "step " << step << ", operation " << operation;
        // An empty rectangle is never contained, even though it has no pixel that is missing.
        EXPECT_EQ(region.Contains(rect), !rect.IsEmpty() && (rectBits & ~bits).none());
    }
}

TEST(CRegion, LaysOutFramesAndGrids)
{
    struct {
        const char* what;
        void (*set)(CRegion&);
        RegionBoxes boxes;
    } cases[] = {
        { "a frame",
            [](CRegion& region) {
                region.SetFrame({ 0, 0, 10, 10 }, { 2, 2, 8, 8 });
            },
            { { 0, 0, 10, 2 }, { 0, 2, 2, 8 }, { 8, 2, 10, 8 }, { 0, 8, 10, 10 } } },
        { "an inverted rectangle", [](CRegion& region) { region.SetRectangle(10, 10, 5, 20); }, {} },
        { "cells",
            [](CRegion& region) {
                // The last argument is the gap, so cells repeat every 10 + 5 = 15 pixels.
                region.SetGrid({ 0, 0 }, { 2, 2 }, { 10, 10 }, { 5, 5 });
            },
            { { 0, 0, 10, 10 }, { 15, 0, 25, 10 }, { 0, 15, 10, 25 }, { 15, 15, 25, 25 } } },
        { "cells that touch and overlap",
            [](CRegion& region) {
                // Columns repeat every 10 pixels and touch, rows every 10 - 4 = 6 pixels and
                // overlap. The result reaches from 3 to 3 + 3 * 10 = 33 across and to 3 + 6 + 10 =
                // 19 down.
                region.SetGrid({ 3, 3 }, { 3, 2 }, { 10, 10 }, { 0, -4 });
            },
            { { 3, 3, 33, 19 } } },
        { "cells from right to left",
            [](CRegion& region) {
                // The second cell is at 4 - 10 = -6, left of the first, but the boxes are still
                // sorted from left to right.
                region.SetGrid({ 0, 0 }, { 2, 1 }, { 4, 4 }, { -10, 0 });
            },
            { { -6, 0, -2, 4 }, { 0, 0, 4, 4 } } },
        { "no cells",
            [](CRegion& region) {
                region.SetGrid({ 0, 0 }, { 3, 0 }, { 4, 4 }, { 1, 1 });
            },
            {} },
        { "moved to a point",
            [](CRegion& region) {
                region.SetRectangle(0, 0, 11, 20);
                // The rounding applies to the distance from the anchor, not to the final position:
                // 11 * 0.5 = 5.5 becomes 5, so left is 100 - 5 = 95. Rounding 94.5 down would give
                // 94.
                region.SetLoc({ 100, 100 }, 0.5, 1, std::floor);
            },
            { { 95, 80, 106, 100 } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // Starts with a box in the region, so that a setter that doesn't replace the old area is
        // noticed.
        CRegion region(1, 2, 3, 4);
        c.set(region);
        EXPECT_THAT(region.Boxes(), ElementsAreArray(c.boxes));
    }
}

TEST(CRegion, FillsPolygons)
{
    const CPointL square[] = { { 2, 1 }, { 8, 1 }, { 8, 5 }, { 2, 5 } };
    const CPointL triangle[] = { { 0, 0 }, { 4, 0 }, { 0, 4 } };
    // Two squares, one inside the other, as a single outline
    const CPointL twice[] = { { 0, 0 }, { 9, 0 }, { 9, 9 }, { 0, 9 }, { 0, 0 }, { 3, 3 }, { 6, 3 }, { 6, 6 },
        { 3, 6 }, { 3, 3 } };
    CRegion region;
    region.SetPolygon(square, EFillRule::EvenOdd);
    EXPECT_THAT(region.Boxes(), ElementsAre(CRectL(2, 1, 8, 5)));
    region.SetPolygon(triangle, EFillRule::Winding);
    // The sloping edge cuts one pixel of each row in half, such as (3, 0), and these pixels belong
    // to the area.
    EXPECT_THAT(region.Boxes(),
        ElementsAre(CRectL(0, 0, 4, 1), CRectL(0, 1, 3, 2), CRectL(0, 2, 2, 3), CRectL(0, 3, 1, 4)));
    // Both squares run in the same direction, so the winding number inside the inner one is 2 and
    // it's filled. Under the even-odd rule the same 2 makes it a hole.
    region.SetPolygon(twice, EFillRule::Winding);
    EXPECT_THAT(region.Boxes(), ElementsAre(CRectL(0, 0, 9, 9)));
    region.SetPolygon(twice, EFillRule::EvenOdd);
    EXPECT_FALSE(region.Contains(CPointL(4, 4)));
    EXPECT_TRUE(region.Contains(CPointL(1, 8)));
    region.SetPolygon({}, EFillRule::EvenOdd);
    EXPECT_TRUE(region.IsEmpty());
}

TEST(CRegion, StretchesOutwards)
{
    CRegion region;
    region.SetFrame({ 0, 0, 4, 4 }, { 1, 1, 3, 3 });
    // The hole from 1 to 3 is scaled by 5 / 4 to 1.25 to 3.75. Rounded inwards, only the pixel
    // from 2 to 3 is left.
    region.SetBounds({ 10, 10, 15, 15 });
    // A quarter of 5 isn't a whole number. Pixels that are partly inside the frame belong to it.
    EXPECT_THAT(region.Boxes(),
        ElementsAre(
            CRectL(10, 10, 15, 12), CRectL(10, 12, 12, 13), CRectL(13, 12, 15, 13), CRectL(10, 13, 15, 15)));
    region.Map({ 10, 10, 15, 15 }, { 0, 0, 50, 100 }, std::floor);
    EXPECT_EQ(region.GetBounds(), CRectL(0, 0, 50, 100));
    region.SetBounds({ 5, 5, 5, 9 });
    EXPECT_TRUE(region.IsEmpty());
}

TEST(CRegion, IsClippedToTheCoordinateRange)
{
    // Moving by 5 shifts the left edge while the right one stays at the limit. After the second
    // move both edges would be at the limit, so nothing is left.
    CRegion region(kHighest - 10, 0, kHighest, 10);
    region.Offset(5, 0);
    EXPECT_THAT(region.Boxes(), ElementsAre(CRectL(kHighest - 5, 0, kHighest, 10)));
    region.Offset(5, 0);
    EXPECT_THAT(region.Boxes(), IsEmpty());

    region.SetRectangle(kLowest, kLowest, kHighest, kHighest);
    region.Inset(-5, -5);
    EXPECT_EQ(region.GetBounds(), CRectL(kLowest, kLowest, kHighest, kHighest));
    // The old width is 2^32 - 1, more than an int32_t can hold, so the scaling has to calculate
    // with a wider type.
    region.SetBounds({ 40000, 70000, 40100, 70100 });
    EXPECT_THAT(region.Boxes(), ElementsAre(CRectL(40000, 70000, 40100, 70100)));
    // The left edge keeps only the low 16 bits here: 40000 - 65536 = -25536.
    EXPECT_EQ(region.GetOSBounds().left, int16_t(40000));
}
