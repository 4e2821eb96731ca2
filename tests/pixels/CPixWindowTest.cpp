/*
 * Checks a window that shows a rectangle of a pixmap, including parts that lie outside it. Most
 * tests use a 3 by 3 pixmap with counting samples, so an expected row shows at once which samples
 * were taken. They place the window with SetWindow, read or write through its view, and call
 * Changed to have writes carried back to the pixmap, by Flush or when the window is destroyed.
 */
#include "pixels/CPixWindow.h"

#include "TiledPixmap.h"

#include <gmock/gmock.h>

#include <numeric>

using namespace Teskar;
using testing::ElementsAre;

namespace {

using WindowBytes = std::vector<uint8_t>;

/// Samples count up from 1 in the first plane, and from 101 in the second.
CMemoryPixmap CountingPixmap(int32_t planes = 1)
{
    // With a row alignment of 1 the rows lie back to back, so a plane takes exactly 9 bytes and
    // can be filled in one run.
    CMemoryPixmap pixmap(8, 3, 3, planes, 1, 0);
    for (int32_t plane = 0; plane < planes; ++plane)
        std::iota(pixmap.Base() + plane * 9, pixmap.Base() + (plane + 1) * 9, uint8_t(1 + 100 * plane));
    return pixmap;
}

WindowBytes Row(const CPixWindow& window, int32_t y, int32_t plane = 0)
{
    const CPixels& view = window.View();
    const uint8_t* row = view.GetPtr(plane) + y * view.RowBytes();
    return { row, row + view.Width() };
}

} // namespace

TEST(CPixWindow, RepeatsTheNearestSampleOutside)
{
    CMemoryPixmap pixmap = CountingPixmap();
    for (const EEdgeFill edges : { kEdgeFill_Repeat, kEdgeFill_Mirror }) {
        CPixWindow window(pixmap, 0, -1, edges);
        // Row 0 of the view is y = -1 and row 4 is y = 3. At x = -2 both modes are expected to
        // give the edge sample, not one further inside.
        window.SetWindow({ -2, -1, 5, 4 });
        EXPECT_THAT(Row(window, 0), ElementsAre(1, 1, 1, 2, 3, 3, 3));
        EXPECT_THAT(Row(window, 1), ElementsAre(1, 1, 1, 2, 3, 3, 3));
        EXPECT_THAT(Row(window, 2), ElementsAre(4, 4, 4, 5, 6, 6, 6));
        EXPECT_THAT(Row(window, 4), ElementsAre(7, 7, 7, 8, 9, 9, 9));
    }
}

TEST(CPixWindow, FillsTheOutsideOfEachPlane)
{
    CMemoryPixmap pixmap = CountingPixmap(2);
    const uint8_t value = 50;
    CPixWindow window(pixmap, CMemoryBlock(&value, 0, 1, 1), 0, -1);
    window.SetWindow({ 2, 1, 4, 4 });
    EXPECT_THAT(Row(window, 0), ElementsAre(6, 50));
    EXPECT_THAT(Row(window, 2), ElementsAre(50, 50));
    // Only one fill value is given, so the second plane gets 0 outside.
    EXPECT_THAT(Row(window, 0, 1), ElementsAre(106, 0)) << "a plane without a value";
    window.SetWindow({ 10, 10, 12, 11 });
    EXPECT_THAT(Row(window, 0), ElementsAre(50, 50));
}

TEST(CPixWindow, UsesThePixmapsMemoryIfPossible)
{
    CMemoryPixmap pixmap = CountingPixmap();
    CPixWindow window(pixmap, 0, -1, kEdgeFill_None);
    window.SetWindow({ 1, 1, 3, 3 });
    *window.View().GetPtr(0) = 77;
    EXPECT_EQ(pixmap.Base()[4], 77);
}

TEST(CPixWindow, WritesBackWhatIsMarkedAsChanged)
{
    CMemoryPixmap pixmap = CountingPixmap();
    const auto write = [&](uint8_t value, bool changed) {
        // The window is destroyed when the lambda returns, which writes a marked change back
        // without Flush. Of its four samples only (2, 2), index 8, exists in the pixmap.
        CPixWindow window(pixmap, 0, -1, kEdgeFill_Repeat);
        window.SetWindow({ 2, 2, 4, 4 });
        *window.View().GetPtr(0) = value;
        if (changed)
            window.Changed();
    };
    write(77, false);
    EXPECT_EQ(pixmap.Base()[8], 9);
    write(88, true);
    EXPECT_THAT(WindowBytes(pixmap.Base(), pixmap.Base() + 9), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 88));
}

TEST(CPixWindow, KeepsChangesUntilTheyAreWrittenBack)
{
    TiledPixmap pixmap(4, 4, 1, 2);
    CPixWindow window(pixmap, 0, -1, kEdgeFill_None);
    window.SetWindow({ 0, 0, 4, 4 });
    *window.View().GetPtr(0) = 77;
    window.Changed();
    pixmap.isBroken = true;
    // Moving the window must first write the pending change, so it fails too. The 77 has to
    // survive both failures.
    EXPECT_THROW(window.SetWindow({ 2, 2, 4, 4 }), CSystemError);
    EXPECT_THROW(window.Flush(), CSystemError);
    pixmap.isBroken = false;
    window.Flush();
    EXPECT_EQ(pixmap.At(0, 0, 0), 77);
}

TEST(CPixWindow, ReadsAgainOnlyWhenForced)
{
    CMemoryPixmap pixmap = CountingPixmap();
    CPixWindow window(pixmap, 0, -1, kEdgeFill_Repeat, true);
    const CRectL area(0, 0, 1, 1);
    window.SetWindow(area);
    pixmap.Base()[0] = 42;
    window.SetWindow(area);
    EXPECT_THAT(Row(window, 0), ElementsAre(1));
    window.SetWindow(area, true);
    EXPECT_THAT(Row(window, 0), ElementsAre(42));
}
