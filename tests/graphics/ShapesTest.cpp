/*
 * Checks drawing by painting onto small white canvases and reading the result back, either as rows
 * of letters or as the rectangle that holds all ink. The largest test is a table of cases, each
 * drawn on a canvas of its own, so no port state carries over from one case to the next. The tests
 * after it follow the state a port keeps: its last brush, its origin and clip, and what
 * CSaveGraphicsPort puts back at the end of a scope. The last two cover resizing an image and the
 * byte layout of its formats.
 */
#include "tests/graphics/TestImage.h"

#include "graphics/CSaveGraphicsPort.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <gmock/gmock.h>

using namespace Teskar;
using testing::ElementsAre;
using testing::ElementsAreArray;

namespace {

// Pure colours, because Rows() has letters only for these and white; any blended shade would show
// up as '?'.
const CBrush kRed(CColor(0xFF0000));
const CBrush kGreen(CColor(0x00FF00));
const CBrush kBlue(CColor(0x0000FF));
const CBrush kBlack(CColor(0x000000));

} // namespace

TEST(CSystemPort, DrawsExactPixels)
{
    // The functions can't capture anything, since draw is a plain function pointer. The rows are
    // five strings of six letters, matching the 6 by 5 canvas made in the loop.
    struct {
        const char* what;
        void (*draw)(CSystemPort&);
        std::vector<std::string> rows;
    } cases[] = {
        { "a horizontal line, both ends included", [](CSystemPort& port) { port.DrawLine(1, 1, 4, 1); },
            { "......", ".####.", "......", "......", "......" } },
        { "the same from right to left", [](CSystemPort& port) { port.DrawLine(4, 1, 1, 1); },
            { "......", ".####.", "......", "......", "......" } },
        { "a vertical line", [](CSystemPort& port) { port.DrawLine(2, 3, 2, 1); },
            { "......", "..#...", "..#...", "..#...", "......" } },
        { "a single point", [](CSystemPort& port) { port.DrawLine(5, 4, 5, 4); },
            { "......", "......", "......", "......", ".....#" } },
        { "lines on from where the last one ended",
            [](CSystemPort& port) {
                // LineTo takes a point, Line a distance: from (3, 0) the last call goes 0 across
                // and 2 down, to (3, 2).
                port.MoveTo(0, 0);
                port.LineTo(3, 0);
                port.Line(0, 2);
            },
            { "####..", "...#..", "...#..", "......", "......" } },
        { "a filled rectangle",
            [](CSystemPort& port) {
                // Right and bottom are exclusive, so this fills columns 1 to 3 and rows 1 to 2.
                port.FillRect({ 1, 1, 4, 3 }, kBlue);
            },
            { "......", ".bbb..", ".bbb..", "......", "......" } },
        { "an outline inside its rectangle",
            [](CSystemPort& port) {
                // The outline takes columns 1 and 5 and rows 0 and 3, the outermost pixels that
                // still belong to the rectangle.
                port.StrokeRect({ 1, 0, 6, 4 });
            },
            { ".#####", ".#...#", ".#...#", ".#####", "......" } },
        { "both",
            [](CSystemPort& port) {
                // The outline covers the edge of the filling, which leaves red only in columns 1
                // and 2 of row 1.
                port.DrawRect({ 0, 0, 4, 3 }, kRed, CPen(CColor(0x00FF00)));
            },
            { "gggg..", "grrg..", "gggg..", "......", "......" } },
        { "a frame",
            [](CSystemPort& port) {
                // The widths are in the order left, top, right, bottom: one column, two rows,
                // three columns and one row.
                port.Frame({ 0, 0, 6, 5 }, { 1, 2, 3, 1 }, kBlack);
            },
            { "######", "######", "#..###", "#..###", "######" } },
        { "sides that leave the corners to the right and bottom",
            [](CSystemPort& port) {
                // The brushes follow the same order as the widths. Right and bottom are painted
                // last and so own the corners they share with the other sides, at (4, 0) and (0,
                // 3).
                port.Frame(
                    { 0, 0, 5, 4 }, { 1, 1, 1, 1 }, &kRed, &kRed, &kBlue, &kBlue, EFrameOrder::TopLeftFirst);
            },
            { "rrrrb.", "r...b.", "r...b.", "bbbbb.", "......" } },
        { "sides that leave the corners to the left and top, without a right one",
            [](CSystemPort& port) {
                // Here the left side is painted after the bottom one and takes the corner at (0,
                // 3). A null brush leaves its side out, but top and bottom still run the full
                // width to column 4.
                port.Frame({ 0, 0, 5, 4 }, { 1, 1, 1, 1 }, &kRed, &kRed, nullptr, &kBlue,
                    EFrameOrder::BottomRightFirst);
            },
            { "rrrrr.", "r.....", "r.....", "rbbbb.", "......" } },
        { "a frame of eight parts",
            [](CSystemPort& port) {
                // The eight brushes go clockwise from the left side: left, top left, top, top
                // right, right, bottom right, bottom, bottom left. The last is null, so the corner
                // of 2 by 2 pixels at the lower left stays white.
                port.Frame({ 0, 0, 6, 5 }, { 2, 1, 1, 2 }, &kRed, &kGreen, &kRed, &kGreen, &kRed, &kBlue,
                    &kRed, nullptr);
            },
            { "ggrrrg", "rr...r", "rr...r", "..rrrb", "..rrrb" } },
        { "a region, each of its boxes",
            [](CSystemPort& port) {
                // The region is the outer rectangle without the inner one, so a ring one pixel
                // wide is filled.
                CRegion region;
                region.SetFrame({ 0, 0, 5, 4 }, { 1, 1, 4, 3 });
                port.FillRegion(region, kGreen);
            },
            { "ggggg.", "g...g.", "g...g.", "ggggg.", "......" } },
        { "what was inverted twice, and once",
            [](CSystemPort& port) {
                // Row 1 is inverted a second time and returns to white, between two rows that stay
                // black.
                port.InvertRect({ 0, 0, 6, 3 });
                port.InvertRect({ 0, 1, 6, 2 });
            },
            { "######", "......", "######", "......", "......" } },
        { "inside the clip region alone",
            [](CSystemPort& port) {
                // The clip has a hole in columns 2 and 3 of rows 1 to 3. The filling spans columns
                // 1 to 4, so only columns 1 and 4 are painted beside the hole.
                CRegion clip;
                clip.SetFrame({ 0, 0, 6, 5 }, { 2, 1, 4, 4 });
                port.SetClipRegion(clip);
                port.FillRect({ 1, 0, 5, 5 }, kBlack);
            },
            { ".####.", ".#..#.", ".#..#.", ".#..#.", ".####." } },
        { "nothing under an empty clip region",
            [](CSystemPort& port) {
                port.SetClipRegion(CRegion());
                port.FillRect({ 0, 0, 6, 5 }, kBlack);
            },
            { "......", "......", "......", "......", "......" } },
        { "by the origin, with which the clip moves",
            [](CSystemPort& port) {
                // The clip is set before the origin, so it moves along and then starts at (100,
                // 50). The filling begins at 101, which is pixel column 1, and is cut after column
                // 2, where the clip ends.
                port.SetClipRegion(CRegion(0, 0, 3, 5));
                port.SetOrigin({ 100, 50 });
                port.FillRect({ 101, 51, 106, 53 }, kBlack);
            },
            { "......", ".##...", ".##...", "......", "......" } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestImage canvas(6, 5);
        c.draw(canvas);
        EXPECT_THAT(canvas.Rows(), ElementsAreArray(c.rows));
    }
}

TEST(CSystemPort, RoundsOvalsAndCapsules)
{
    // The ink must reach all four sides of the rectangle, while a pixel close to its corner stays
    // white and the centre is black.
    TestImage canvas(40, 30);
    canvas.FillOval({ 4, 5, 34, 25 }, kBlack);
    EXPECT_EQ(canvas.Ink(), CRectL(4, 5, 34, 25));
    EXPECT_EQ(canvas.Pixel(5, 6), 0xFFFFFFu);
    EXPECT_EQ(canvas.Pixel(19, 15), 0u);

    // The edge point lies half the shorter side away from the corner, along the longer side: 4 +
    // 10 / 2 = 9 for the wide shape, 2 + 8 / 2 = 6 for the tall one.
    const struct {
        CRectL rect;
        CPointL corner, edge;
    } capsules[] = {
        { { 4, 5, 34, 15 }, { 4, 5 }, { 9, 5 } },
        { { 4, 2, 12, 28 }, { 4, 2 }, { 4, 6 } },
    };
    for (const auto& c : capsules) {
        TestImage capsule(40, 30);
        capsule.FillRoundRect(c.rect, 2, 2, kBlack);
        EXPECT_EQ(capsule.Ink(), c.rect);
        EXPECT_EQ(capsule.Pixel(c.corner.x, c.corner.y), 0xFFFFFFu);
        EXPECT_EQ(capsule.Pixel(c.edge.x, c.edge.y), 0u);
    }
}

TEST(CSystemPort, UsesTheLastBrushByDefault)
{
    // A brush passed to FillRect stays set, which is why the second rectangle is red too, until
    // SetBrush replaces it.
    TestImage canvas(3, 1);
    canvas.FillRect({ 0, 0, 1, 1 }, kRed);
    canvas.FillRect({ 1, 0, 2, 1 });
    canvas.SetBrush(kBlue);
    canvas.FillRect({ 2, 0, 3, 1 });
    EXPECT_THAT(canvas.Rows(), ElementsAre("rrb"));
}

TEST(CSystemPort, MovesTheClipWithTheOrigin)
{
    TestImage canvas(100, 100);
    canvas.SetOrigin({ 10, 20 });
    CPointL origin;
    CRegion clip;
    canvas.GetOriginAndClip(origin, clip);
    // The clip still covers the same 100 by 100 pixels, but is now expressed in coordinates that
    // start at (10, 20).
    EXPECT_EQ(origin, CPointL(10, 20));
    EXPECT_EQ(clip.GetBounds(), CRectL(10, 20, 110, 120));

    const CRegion other(1, 2, 3, 4);
    // Unlike SetOrigin, this takes the clip as given in the new coordinates and doesn't shift it.
    canvas.SetOriginAndClip({ 5, 5 }, other);
    canvas.GetClipRegion(clip);
    EXPECT_TRUE(clip.Equals(other));
}

TEST(CSaveGraphicsPort, RestoresOriginAndClip)
{
    TestImage canvas(10, 10);
    canvas.SetOrigin({ 3, 3 });
    {
        // The destructor restores the state, so the inner scope has to end before the checks.
        const CSaveGraphicsPort save(canvas);
        canvas.SetOriginAndClip({ 7, 7 }, CRegion());
    }
    EXPECT_EQ(canvas.GetOrigin(), CPointL(3, 3));
    CRegion clip;
    canvas.GetClipRegion(clip);
    EXPECT_EQ(clip.GetBounds(), CRectL(3, 3, 13, 13));
}

namespace {

/// A port that only has a context while its focus is locked, like a window.
class LockingPort : public CSystemPort {
public:
    // The context is only kept for later; GetOSPort() returns null until SetOSPort() is called.
    explicit LockingPort(platform::NSGraphicsContext* context)
        : fLockable(context)
    {
    }

    platform::NSGraphicsContext* GetOSPort() const override { return fContext; }
    void SetOSPort(platform::NSGraphicsContext* context) override
    {
        // Origin and clip are initialised on every change of context, including its removal, so a
        // caller that wants to keep them has to save them first.
        fContext = context;
        InitOriginAndClip();
    }
    bool LockFocus() override
    {
        // Without a context the current one is left alone and the result is false. The second half
        // of the test below depends on this, as another port's context is current there.
        if (fLockable)
            platform::NSGraphicsContext::setCurrentContext(fLockable);
        return fLockable != nullptr;
    }
    void UnlockFocus() override { platform::NSGraphicsContext::setCurrentContext(nullptr); }
    void GetPortBounds(CRectL& bounds) const override { bounds = { 0, 0, 4, 2 }; }
    void GetDrawBounds(CRectL& bounds) const override { GetPortBounds(bounds); }

private:
    platform::NSGraphicsContext* fLockable;
    platform::NSGraphicsContext* fContext = nullptr;
};

} // namespace

TEST(CSaveGraphicsPort, GetsAContextIfPossible)
{
    TestImage canvas(4, 2);
    LockingPort port(canvas.GetOSPort());
    // Relative to the origin, the clip covers columns 1 and 2 of both rows, which gives \".rr.\"
    // at the end although the filling is far larger.
    port.SetOriginAndClip({ 10, 10 }, CRegion(11, 10, 13, 12));
    {
        const CSaveGraphicsPort save(port);
        port.FillRect({ 0, 0, 100, 100 }, kRed);
    }
    // The context was only borrowed for the scope, while origin and clip survived both changes.
    EXPECT_EQ(port.GetOSPort(), nullptr);
    EXPECT_EQ(port.GetOrigin(), CPointL(10, 10));
    EXPECT_EQ(port.ClipRegion().GetBounds(), CRectL(11, 10, 13, 12));

    // A port without a context doesn't draw into the current one.
    LockingPort hidden(nullptr);
    hidden.ClipAll();
    // With the canvas as current context, a stray drawing call would leave blue pixels in the rows
    // checked below.
    platform::NSGraphicsContext::setCurrentContext(canvas.GetOSPort());
    {
        const CSaveGraphicsPort save(hidden);
        hidden.FillRect({ 0, 0, 100, 100 }, kBlue);
    }
    platform::NSGraphicsContext::setCurrentContext(nullptr);
    EXPECT_THAT(canvas.Rows(), ElementsAre(".rr.", ".rr."));
}

TEST(CImage, CanBeResizedAndMoved)
{
    TestImage canvas(4, 4);
    // The new size is 6 by 2. The port bounds start at zero again, while the position becomes the
    // origin.
    canvas.SetBounds({ 10, 20, 16, 22 });
    CRectL bounds;
    canvas.GetPortBounds(bounds);
    EXPECT_EQ(bounds, CRectL(0, 0, 6, 2));
    EXPECT_EQ(canvas.GetOrigin(), CPointL(10, 20));
    canvas.FillRect({ 0, 0, 100, 100 }, kRed);
    // Minus the origin this is columns 2 and 3 of row 1.
    canvas.FillRect({ 12, 21, 14, 22 }, kBlue);
    EXPECT_THAT(canvas.Rows(), ElementsAre("rrrrrr", "rrbbrr"));
}

TEST(CImage, DrawsInEverySupportedFormat)
{
    // The expected bytes of the first pixel, in memory order. An empty list stands for a
    // combination that gets no context. With 32 bits the first byte is alpha, followed by red,
    // green and blue.
    struct {
        EImageFormat format;
        int depth;
        std::vector<uint8_t> pixel;
    } cases[] = {
        { EImageFormat::Color, 32, { 0xFF, 0xFF, 0, 0xFF } },
        { EImageFormat::Color, 24, { 0xFF, 0, 0xFF } },
        { EImageFormat::Gray, 8, { 0 } },
        { EImageFormat::Gray, 32, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.depth);
        CImage image(c.format, c.depth, 5, 5);
        ASSERT_EQ(image.GetOSPort() != nullptr, !c.pixel.empty());
        image.FillRect({ 0, 0, 5, 5 }, c.format == EImageFormat::Gray ? kBlack : CBrush(CColor(0xFF00FF)));
        const uint8_t* base = image.GetPixmap()->Base();
        EXPECT_THAT(std::vector<uint8_t>(base, base + c.pixel.size()), ElementsAreArray(c.pixel));
    }
}
