/*
 * Draws into small windows and compares pixels of pictures taken of them, to check how views are
 * marked, clipped, scrolled and layered. The fixture shows one flipped view and runs a turn of the
 * event loop, so the first drawing is over before a test begins. Tests then set the view's draw
 * function and mark an area, or paint directly between lockFocus and unlockFocus. Taking a picture
 * also draws what is still marked, so several tests read pixels without running a turn. A
 * parameterized variant checks pixels at fractional desktop scales.
 */
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/CGImage.h"
#include "platform/drawing/HITheme.h"
#include "platform/drawing/IconServices.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <vector>

using namespace platform;
using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr uint32_t kRed = 0xFFFF0000;
constexpr uint32_t kBlue = 0xFF0000FF;
constexpr uint32_t kBlack = 0xFF000000;

// Uses just the red and blue bytes of 0xAARRGGBB, with green 0 and alpha 1, which is enough for
// the three constants above. There must be a current context.
void Fill(uint32_t color, const NSRect& rect)
{
    CGContext* context = NSGraphicsContext::currentContext()->graphicsPort();
    CGContextSetRGBFillColor(context, (color >> 16 & 255) / 255.0, 0, (color & 255) / 255.0, 1);
    CGContextFillRect(context, rect);
}

class DrawnView : public NSView {
public:
    using NSView::NSView;

    bool isFlipped() const override { return true; }
    void drawRect(const NSRect& rect) override
    {
        drawn.push_back(rect);
        if (draw)
            draw();
    }

    std::vector<NSRect> drawn;
    std::function<void()> draw;
};

/// A window of 8 × 6 points that shows a view.
class ViewPainting : public testing::Test {
protected:
    // Showing the window makes the view draw once. That happens in this turn and is then
    // forgotten, so a test starts with an empty list.
    ViewPainting()
    {
        window.setContentView(&view);
        window.orderFront();
        Turn();
        view.drawn.clear();
    }
    ~ViewPainting() override
    {
        window.release();
        view.release();
        pool.drain();
    }

    // With a time limit of 0 it doesn't wait, and with false as the last argument a waiting event
    // stays in the queue.
    static void Turn()
    {
        NSApplication::sharedApplication()->nextEventMatchingMask(
            NSAnyEventMask, 0, NSRunLoopMode::Default, false);
    }

    /// The colour of a pixel of the content, counted from the top.
    uint32_t Pixel(int x, int y) const
    {
        NSImage* picture = test::CreatePicture(window);
        // Skips what the picture has above the view, 0 rows for a borderless window. Points count
        // as pixels here, so it needs a scale of 1: Pixel(5, 4) of 8 × 6 reads index 4 * 8 + 5 =
        // 37.
        const int top = picture->height - int(view.frame().size.height);
        const uint32_t color = picture->pixels[size_t((top + y) * picture->width + x)];
        picture->release();
        return color;
    }

    std::vector<uint32_t> Pixels() const
    {
        NSImage* picture = test::CreatePicture(window);
        std::vector<uint32_t> pixels = picture->pixels;
        picture->release();
        return pixels;
    }

    NSAutoreleasePool pool;
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 8, 6 } }, NSBorderlessWindowMask);
    DrawnView& view = *new DrawnView;
};

struct DesktopScale {
    explicit DesktopScale(const char* scale) { setenv("QT_SCALE_FACTOR", scale, 1); }
};

/// On desktops where points and pixels have different edges.
class ScaledViewPainting : public testing::WithParamInterface<const char*>,
                           DesktopScale,
                           public ViewPainting {
protected:
    // Bases are constructed in the order of the class's list, so the scale is set before
    // ViewPainting creates its window.
    ScaledViewPainting()
        : DesktopScale(GetParam())
    {
    }
};

/// Covers the view with columns of one point, every other of them an image.
void DrawColumns()
{
    // One pixel is stretched over 1 × 6 points. At a scale of 1.25 the first image column runs
    // from 1.25 to 2.5 pixels, so blending at its edges would show as a mixed colour.
    constexpr uint8_t kBlackPixel[3] = {};
    CGImage* black = CGImageCreate(kBlackPixel, 1, 1, 24, 3, nullptr, kCGImageAlphaNone);
    CGContext* context = NSGraphicsContext::currentContext()->graphicsPort();
    for (double x = 0; x < 8; x += 2) {
        Fill(kBlue, { { x, 0 }, { 1, 6 } });
        CGContextDrawImage(context, { { x + 1, 0 }, { 1, 6 } }, black);
    }
    black->release();
}

/// Draws some columns of a photograph that is black on the left and white on the right.
void DrawPhotograph(int left, int right)
{
    // Needs 0 <= left < right <= 8. For 2 and 7 the image starts at the third byte, is 5 pixels
    // wide and covers the points from 2 to 7, where the whole row would put them too.
    constexpr uint8_t kRow[] = { 0, 0, 0, 0, 255, 255, 255, 255 };
    CGImage* part = CGImageCreate(kRow + left, right - left, 1, 8, 8, nullptr, kCGImageAlphaNone);
    CGContextDrawImage(NSGraphicsContext::currentContext()->graphicsPort(),
        { { double(left), 0 }, { double(right - left), 6 } }, part);
    part->release();
}

} // namespace

TEST_P(ScaledViewPainting, LeavesNoSeams)
{
    // The red lies under the columns that are drawn next. A gap between two of them would leave
    // red, or a mixture with it, in the picture.
    view.lockFocus();
    Fill(kRed, { {}, { 8, 6 } });
    view.unlockFocus();
    view.draw = DrawColumns;
    view.setNeedsDisplay(true);
    const std::vector<uint32_t> whole = Pixels();
    EXPECT_THAT(whole, Each(AnyOf(kBlue, kBlack)));

    for (double x = 0; x < 8; ++x) {
        view.setNeedsDisplayInRect({ { x, 1 }, { 1, 3 } });
        EXPECT_EQ(Pixels(), whole) << "after drawing column " << x << " again";
    }
    view.scrollRect({ {}, { 8, 6 } }, { 1, 1 });
    EXPECT_EQ(Pixels(), whole) << "pixels that can't be moved exactly are drawn again";

    // The scroll before this one was by 1.25 to 1.75 pixels. 4 points are 5, 6 or 7 pixels, so the
    // picture can be moved without calling drawRect.
    view.drawn.clear();
    view.scrollRect({ {}, { 8, 6 } }, { 0, 4 });
    Turn();
    EXPECT_THAT(view.drawn, IsEmpty()) << "4 points are whole pixels";
}

TEST_P(ScaledViewPainting, PhotographsStayInPlaceWhenAPartIsDrawnAgain)
{
    view.draw = [] { DrawPhotograph(0, 8); };
    view.setNeedsDisplay(true);
    const std::vector<uint32_t> whole = Pixels();
    for (int left = 0; left < 3; ++left) {
        // The part has to be scaled as if the rest of the row were there, or the blend between
        // black and white would shift. Column 7 is not marked and keeps its pixels.
        view.draw = [left] { DrawPhotograph(left, 7); };
        view.setNeedsDisplayInRect({ { double(left), 0 }, { 7.0 - left, 6 } });
        EXPECT_EQ(Pixels(), whole) << "from column " << left;
    }
}

TEST_P(ScaledViewPainting, LinesAreOnePixelWideAndStayInsideTheirPoints)
{
    const auto countPixels = [this](const std::function<void(CGContext*)>& draw) {
        view.lockFocus();
        Fill(kRed, { {}, { 8, 6 } });
        draw(NSGraphicsContext::currentContext()->graphicsPort());
        view.unlockFocus();
        return std::ranges::count_if(Pixels(), [](uint32_t pixel) { return pixel != kRed; });
    };
    const double scale = std::stod(GetParam());
    for (double at = 0; at < 3; ++at) {
        SCOPED_TRACE(at);
        const auto drawLine = [at](CGContext* context) {
            CGContextSetShouldAntialias(context, false);
            CGContextMoveToPoint(context, 0, at + 1);
            CGContextAddLineToPoint(context, 8, at + 1);
            CGContextStrokePath(context);
        };
        // Covering the row of points above the line's coordinate hides the line completely, so its
        // pixels lie between at and at + 1.
        const auto coverLine = [&](CGContext* context) {
            drawLine(context);
            Fill(kRed, { { 0, at }, { 8, 1 } });
        };
        const auto drawFrame = [at](CGContext* context) {
            HIThemeDrawFrame({ { at + 1, at + 1 }, { 2, 2 } }, HIThemeFrameKind::ListBox, 1, false, context);
        };
        EXPECT_EQ(countPixels(drawLine), 8 * scale);
        EXPECT_EQ(countPixels(coverLine), 0);
        // The frame lies one point outside the 2 × 2 rectangle that is passed. At 1.25 a side of 4
        // points is 5 pixels, and 4 * 5 counts the corners twice, which leaves 16.
        EXPECT_EQ(countPixels(drawFrame), 4 * 4 * scale - 4) << "around 4 × 4 points, less the corners";
    }
}

TEST_P(ScaledViewPainting, IconsHaveSmoothEdges)
{
    IconRef icon = GetIconRef(kAlertCautionIcon);
    view.draw = [icon] {
        PlotIconRefInContext(NSGraphicsContext::currentContext()->graphicsPort(), { {}, { 8, 6 } },
            kAlignAbsoluteCenter, kTransformNone, icon);
    };
    view.setNeedsDisplay(true);
    const std::vector<uint32_t> pixels = Pixels();
    EXPECT_GT(std::set(pixels.begin(), pixels.end()).size(), 10U) << "it only has four colours itself";
    ReleaseIconRef(icon);
}

INSTANTIATE_TEST_SUITE_P(Scales, ScaledViewPainting, testing::Values("1.25", "1.5", "1.75"),
    [](const testing::TestParamInfo<const char*>& scale) {
        // Test names can't contain a dot, so "1.25" becomes "125".
        return std::to_string(int(std::stod(scale.param) * 100));
    });

TEST_F(ViewPainting, DrawsMarkedAreasOncePerTurn)
{
    view.setNeedsDisplayInRect({ { 1, 1 }, { 2, 1 } });
    view.setNeedsDisplayInRect({ { 5, 3 }, { 1, 2 } });
    EXPECT_TRUE(view.drawn.empty());
    view.draw = [] { Fill(kRed, { { 0, 0 }, { 8, 6 } }); };
    Turn();
    Turn();
    // The two areas are joined into one rectangle, from x 1 to 6 and y 1 to 5. The second turn
    // adds nothing, as drawing removes the marks.
    EXPECT_THAT(view.drawn, ElementsAre(NSRect{ { 1, 1 }, { 5, 4 } }));
    EXPECT_EQ(Pixel(5, 4), kRed);
    EXPECT_NE(Pixel(0, 0), kRed) << "nothing is drawn outside the marked areas";

    // Areas that no longer need drawing can be unmarked piece by piece.
    view.setNeedsDisplay(true);
    // 3 and 5 columns make up the 8 of the view, so nothing is left to draw and the count stays at
    // 1.
    view.setNeedsDisplayInRect({ { 0, 0 }, { 3, 6 } }, false);
    view.setNeedsDisplayInRect({ { 3, 0 }, { 5, 6 } }, false);
    Turn();
    EXPECT_EQ(view.drawn.size(), 1U);
}

TEST_F(ViewPainting, KeepsWhatIsDrawnOutsidePaintEvents)
{
    view.lockFocus();
    Fill(kRed, { { 0, 0 }, { 8, 1 } });
    view.lockFocus();
    Fill(kBlue, { { 0, 1 }, { 1, 1 } });
    view.unlockFocus();
    Fill(kRed, { { 7, 5 }, { 1, 1 } });
    // Moves rows 0 to 2 right by 2 and down by 1: red from (0, 0) arrives at (2, 1), blue from (0,
    // 1) at (2, 2). The red at (7, 5) is outside and stays.
    view.scrollRect({ { 0, 0 }, { 8, 3 } }, { 2, 1 });
    view.unlockFocus();
    EXPECT_EQ(NSGraphicsContext::currentContext(), nullptr);

    EXPECT_EQ(Pixel(2, 1), kRed);
    EXPECT_EQ(Pixel(2, 2), kBlue);
    EXPECT_EQ(Pixel(7, 5), kRed);
    EXPECT_TRUE(view.drawn.empty());
}

TEST_F(ViewPainting, ScrollsOnlyInsideTheClip)
{
    view.lockFocus();
    Fill(kRed, { { 0, 0 }, { 8, 1 } });
    // The clip ends at x = 3, so the red arrives in row 2 at column 2 but not at column 3.
    CGContextClipToRect(NSGraphicsContext::currentContext()->graphicsPort(), { { 0, 0 }, { 3, 6 } });
    view.scrollRect({ { 0, 0 }, { 8, 6 } }, { 0, 2 });
    view.unlockFocus();
    EXPECT_EQ(Pixel(2, 2), kRed);
    EXPECT_NE(Pixel(3, 2), kRed);
}

TEST_F(ViewPainting, AWindowsContextFollowsItsContent)
{
    NSGraphicsContext::setCurrentContext(NSGraphicsContext::graphicsContextWithWindow(&window));
    window.setFrame({ { 100, 100 }, { 12, 10 } });
    Turn();
    Fill(kRed, { { 11, 9 }, { 1, 1 } });
    EXPECT_EQ(Pixel(11, 9), kRed);

    auto* growingUpwards = new NSView;
    window.setContentView(growingUpwards);
    Turn();
    window.setFrame({ { 100, 100 }, { 12, 16 } });
    Turn();
    Fill(kBlue, { { 0, 0 }, { 1, 1 } });
    NSImage* picture = test::CreatePicture(window);
    // A plain view counts y from the bottom, so its origin is in the last of 16 rows of 12 pixels.
    // Pixel() doesn't fit here, as it measures a view that is no longer the content.
    EXPECT_EQ(picture->pixels[15 * 12], kBlue);
    picture->release();
    growingUpwards->release();
    NSGraphicsContext::setCurrentContext(nullptr);
}

TEST_F(ViewPainting, SubviewsAreInFront)
{
    view.draw = [] { Fill(kRed, { { 0, 0 }, { 8, 6 } }); };
    auto* child = new DrawnView({ { 2, 2 }, { 4, 2 } });
    child->draw = [] { Fill(kBlue, { { 0, 0 }, { 1, 1 } }); };
    view.addSubview(child);
    view.setNeedsDisplay(true);
    EXPECT_EQ(Pixel(2, 2), kBlue);
    EXPECT_EQ(Pixel(3, 2), kRed) << "the superview shows where the view draws nothing";
    child->removeFromSuperview();
    child->release();
}

TEST_F(ViewPainting, TheWindowsColorIsBehindTheContent)
{
    window.setBackgroundColor(NSColor::colorWithDeviceRed(0, 0, 1, 1));
    view.setNeedsDisplay(true);
    EXPECT_EQ(Pixel(3, 3), kBlue);
}

/// A view can delete itself while it draws.
TEST_F(ViewPainting, AViewCanDeleteItselfWhileDrawing)
{
    auto* child = new DrawnView({ { 2, 2 }, { 4, 2 } });
    view.addSubview(child);
    // Leaves the superview as the owner, so removing the child while it draws gives up its last
    // reference. The fill afterwards still needs a working context.
    child->release();
    child->draw = [&] {
        child->removeFromSuperview();
        Fill(kBlue, { { 0, 0 }, { 1, 1 } });
    };
    Turn();
    // Nothing but the draw function removes the child, so this also shows that it was called.
    EXPECT_TRUE(view.subviews().empty());
}
