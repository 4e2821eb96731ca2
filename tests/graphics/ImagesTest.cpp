/*
 * Draws small pixmaps, masks, images and icons into test canvases, and compares the result as rows
 * of letters or as the rectangle that has ink. Colors builds the pixmap that most of the pixmap
 * cases share, with a different colour in each column so that a shift or swapped planes show up.
 * The last tests turn to CDrawTools: how it reuses its offscreen image, hands out the same tools
 * again and treats pictures that can't be loaded.
 */
#include "tests/graphics/ResourceTest.h"
#include "tests/graphics/TestImage.h"

#include "foundation/CException.h"
#include "graphics/CMaskIcon.h"
#include "pixels/CMemoryPixmap.h"

#include <gmock/gmock.h>

#include <cmath>
#include <fstream>

using namespace Teskar;
using testing::ElementsAre;
using testing::ElementsAreArray;

namespace {

const CBrush kImageRed(CColor(0xFF0000));
const CBrush kImageBlue(CColor(0x0000FF));

/// Red, green and blue from left to right, with black below. With an even number of planes, the last one
/// makes the right column transparent.
CMemoryPixmap Colors(int planes, int bits = 8)
{
    CMemoryPixmap pixmap(bits, 3, 2, planes, 1, 0);
    // The size is in bytes: 6 pixels * 4 planes * 8 bits / 8 = 24. Everything that isn't set below
    // has to be 0, for the black row and the transparent column.
    std::fill_n(pixmap.Base(), 6 * planes * bits / 8, uint8_t(0));
    // Plane 0 sets pixel 0, plane 1 pixel 1 and so on, which gives red, green and blue. A single
    // plane has just one white pixel, at the left.
    for (int plane = 0; plane < std::min(planes, 3); ++plane)
        pixmap.Plane<uint8_t>(plane)[plane] = 255;
    // The pixels are numbered through both rows, so leaving out 2 and 5 keeps the right column
    // transparent.
    if (planes % 2 == 0)
        for (const int opaque : { 0, 1, 3, 4 })
            pixmap.Plane<uint8_t>(planes - 1)[opaque] = 255;
    return pixmap;
}

} // namespace

TEST(CSystemPort, DrawsPixmaps)
{
    // A dot stands for white as well as for the background. That's why the gray picture begins
    // with a dot: its first pixel is white, the others are black.
    struct {
        const char* what;
        int planes;
        CRectL source, destination;
        std::vector<std::string> rows;
    } cases[] = {
        { "colour in its size", 3, { 0, 0, 3, 2 }, { 1, 1, 4, 3 },
            { "......", ".rgb..", ".###..", "......" } },
        { "colour with alpha", 4, { 0, 0, 3, 2 }, { 1, 1, 4, 3 },
            { "......", ".rg...", ".##...", "......" } },
        { "gray", 1, { 0, 0, 3, 2 }, { 0, 0, 3, 2 }, { ".##...", "###...", "......", "......" } },
        { "a part", 3, { 1, 0, 2, 1 }, { 5, 3, 6, 4 }, { "......", "......", "......", ".....g" } },
        { "more than there is", 3, { 1, 0, 5, 9 }, { 0, 0, 4, 9 },
            { "gb....", "##....", "......", "......" } },
        { "half beyond the clip", 3, { 0, 0, 3, 2 }, { -1, -1, 2, 1 },
            { "##....", "......", "......", "......" } },
        { "nothing of it", 3, { 3, 0, 9, 2 }, { 0, 0, 6, 2 }, { "......", "......", "......", "......" } },
        { "planes that mean nothing", 5, { 0, 0, 3, 2 }, { 0, 0, 3, 2 },
            { "......", "......", "......", "......" } },
    };
    // Source parts beyond the pixmap are left out and not stretched. With a source from 1 to 5,
    // only columns 1 and 2 exist, and they land at 0 and 1 of the destination.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestImage canvas(6, 4);
        // A pen that was set before must not cut holes into the pixmap.
        canvas.SetPen(CPen(CColor(0)), EApply::Now);
        canvas.DrawPixmap(Colors(c.planes), c.source, c.destination);
        EXPECT_THAT(canvas.Rows(), ElementsAreArray(c.rows));
    }
}

TEST(CSystemPort, ScalesPixmaps)
{
    CMemoryPixmap half(8, 20, 10, 3, 4, 0);
    std::fill_n(half.Base(), half.GetPlaneBytes() * 3, uint8_t(255));
    // Without red, the left 10 columns become cyan. The right half stays white and leaves no ink.
    for (int y = 0; y < 10; ++y)
        std::fill_n(half.Plane<uint8_t>(0) + y * half.GetRowBytes(), 10, uint8_t(0));
    TestImage canvas(60, 40);
    canvas.DrawPixmap(half, half.Bounds(), { 10, 5, 50, 25 });
    EXPECT_EQ(canvas.Ink().TopLeft(), CPointL(10, 5));
    EXPECT_EQ(canvas.Ink().bottom, 25);
    // The picture is doubled in size, so its coloured half ends at 10 + 10 * 2 = 30. The tolerance
    // allows for blending at that edge.
    EXPECT_NEAR(canvas.Ink().right, 30, 1);
}

TEST(CSystemPort, UsesPixmapsAsMasks)
{
    TestImage canvas(6, 4);
    // The brush set here must survive the two fills with a brush of their own, because FillRect
    // below uses it.
    canvas.SetBrush(kImageBlue);
    canvas.FillPixmap(Colors(4), { 0, 0, 3, 2 }, { 0, 0, 3, 2 }, kImageRed);
    // The inverted stamp paints where the mask is transparent, which is only its right column: x =
    // 3 + 2 = 5.
    canvas.FillPixmap(Colors(4), { 0, 0, 3, 2 }, { 3, 2, 6, 4 }, kImageRed, EStamp::Inverted);
    canvas.FillRect({ 5, 0, 6, 1 });
    EXPECT_THAT(canvas.Rows(), ElementsAre("rr...b", "rr....", ".....r", ".....r"));
}

TEST(CSystemPort, CopiesFromImages)
{
    TestImage from(4, 2);
    from.FillRect({ 0, 0, 4, 2 }, kImageRed);
    from.FillRect({ 1, 1, 2, 2 }, kImageBlue);
    // The origin is moved after drawing. The copies still count their source from the top left
    // pixel of the image.
    from.SetOrigin({ 50, 50 });

    TestImage canvas(6, 3);
    canvas.Copy(from, { 1, 0, 3, 2 }, { 0, 0, 2, 2 });
    // Only columns 1 to 3 of the source exist, so three pixels arrive, at 3 to 5, although both
    // rectangles are 8 wide.
    canvas.CopyBuffered(from, { 1, 1, 9, 2 }, { 3, 2, 11, 3 });
    EXPECT_THAT(canvas.Rows(), ElementsAre("rr....", "br....", "...brr"));
    // Pixels that the previous copy left in the buffer aren't copied again.
    canvas.CopyBuffered(from, { 3, 1, 9, 2 }, { 0, 2, 6, 3 });
    EXPECT_THAT(canvas.Rows(), ElementsAre("rr....", "br....", "r..brr"));
}

TEST(CSystemPort, IgnoresUnsupportedPictures)
{
    TestImage canvas(6, 4);
    canvas.DrawPixmap(Colors(3, 16), { 0, 0, 3, 2 }, { 0, 0, 3, 2 });
    canvas.FillPixmap(Colors(3, 16), { 0, 0, 3, 2 }, { 0, 0, 3, 2 }, kImageRed);
    // A mask icon without a picture has to be ignored as well. All three calls share the canvas,
    // so any ink fails the test.
    canvas.Plot(CMaskIcon().IconRef(), { 0, 0, 6, 4 });
    EXPECT_TRUE(canvas.Ink().IsEmpty());
}

TEST(CImagePort, IgnoresPixmapsWithFewerBits)
{
    CImagePort port(EImageFormat::Color, 32, 0, 0);
    CDisplayPixmap pixmap(8, 16, 16);
    port.SetPixmap(&pixmap);
    // Drawing without a usable pixmap must do nothing, as the port rejects 8 bits where it was
    // made for 32.
    port.FillRect({ 0, 0, 16, 16 }, kImageRed);
    EXPECT_FALSE(port.GetOSPort());
    // The pixmap is declared after the port and destroyed before it, so the port has to let go of
    // it here.
    port.SetPixmap(nullptr);
}

class Icons : public ResourceTest { };

TEST_F(Icons, CanBeAnchoredAtAnyPoint)
{
    const CIcon icon('PICn', "Dial.png"); // 36 pixels wide and high
    // The fractions say which point of the icon lands on (50, 50). For 0.49 the distance is 36 *
    // 0.49 = 17.64. KeepFraction ends up at 50 - 17 = 33, and rounding up at 50 - 18 = 32. For
    // -0.49 the distance is cut to -17, so left is 67.
    struct {
        double fx, fy;
        CRounding round;
        CRectL place;
    } cases[] = {
        { 0, 0, KeepFraction, { 50, 50, 86, 86 } },
        { 0.5, 0.5, [](double value) { return std::round(value); }, { 32, 32, 68, 68 } },
        { 0.49, 1, KeepFraction, { 33, 14, 69, 50 } },
        { 0.49, 1, [](double value) { return std::ceil(value); }, { 32, 14, 68, 50 } },
        { -0.49, 0, KeepFraction, { 67, 50, 103, 86 } },
    };
    for (const auto& c : cases) {
        TestImage plotted(110, 110), stamped(110, 110);
        plotted.Plot(icon, { 50, 50 }, c.fx, c.fy, c.round);
        EXPECT_EQ(plotted.Ink(), c.place);
        stamped.Stamp(icon, CPointL(50, 50), kImageBlue, EStamp::Normal, c.fx, c.fy, c.round);
        EXPECT_EQ(stamped.Ink(), c.place);
        // The pixel in the middle of the icon has the colour of the brush, not that of the
        // picture.
        EXPECT_EQ(stamped.Pixel(c.place.left + 18, c.place.top + 18), 0x0000FFu);
    }
}

TEST(CDrawTools, ReusesItsOffscreenImages)
{
    CDrawTools tools;
    CImage& image = tools.CopyDisplayImage({ 10, 20, 50, 60 });
    const auto bounds = [&] {
        CRectL rect;
        image.GetBounds(rect);
        return rect;
    };
    // The request is 40 pixels wide and high, but the image gets 128. Only the clip region has the
    // requested size.
    EXPECT_EQ(bounds(), CRectL(10, 20, 138, 148));
    EXPECT_EQ(image.ClipRegion().GetBounds(), CRectL(10, 20, 50, 60));
    EXPECT_EQ(&tools.CopyDisplayImage({ 0, 0, 300, 100 }), &image);
    // The width grows to 304 to hold 300 pixels, while 128 is still enough for the height.
    EXPECT_EQ(bounds(), CRectL(0, 0, 304, 128));
    tools.CopyDisplayImage({ 5, 5, 20, 20 });
    // The image doesn't shrink for a smaller request. It keeps 304 by 128 and moves to the new
    // corner: 5 + 304 = 309 and 5 + 128 = 133.
    EXPECT_EQ(bounds(), CRectL(5, 5, 309, 133));
    EXPECT_EQ(image.ClipRegion().GetBounds(), CRectL(5, 5, 20, 20));
}

TEST(CDrawTools, CreatesEachToolOnce)
{
    CDrawTools::Reset();
    CDrawTools& tools = *CDrawTools::Get();
    // Compares addresses, so an equal brush created anew would fail.
    EXPECT_EQ(&tools.Brush_3DFace(), &tools.Brush_3DFace());
    EXPECT_EQ(tools.Brush_3DFace().GetColor(), CColor(0x00DDDDDD));
    EXPECT_EQ(tools.Color_ActiveBorder(), CColor(0xFF828282));
    EXPECT_TRUE(tools.Brush_TabFaceFront().Equals(tools.Brush_WindowFace()));
    // The number 22 falls back to the system font.
    EXPECT_EQ(&GetDrawToolsFont(EFont(22)), &tools.Font_System());
    EXPECT_EQ(&GetDrawToolsFont(EFont::UISmallBold), &tools.Font_UISmallBold());
    EXPECT_EQ(tools.Font_UISmall().GetSize(), 11);
}

TEST(CDrawTools, ReportsADamagedPictureOnce)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "damaged";
    for (const char* file : { "Tskr/0", "PICn/Dial.png", "PICn/DialHub.png" }) {
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << "This is no picture.";
    }
    // This file is too large for the memory. Since that can change, each call tries again.
    std::filesystem::resize_file(folder / "PICn/DialHub.png", uintmax_t(2) << 40);
    const int16_t file = platform::OpenResFile(folder.string());
    ClearResourceRefNum();
    {
        // The block destroys the tools before the resource file is closed and its folder removed.
        CDrawTools tools;
        EXPECT_THROW(tools.IconSet_DialHub(), CSystemError);
        EXPECT_THROW(tools.IconSet_DialHub(), CSystemError);
        EXPECT_THROW(tools.IconSet_Dial(), CException);
        // After the first error the damaged picture counts as loaded, so the second call returns
        // an empty set and doesn't throw.
        EXPECT_EQ(tools.IconSet_Dial().Width(), 0);
    }
    platform::CloseResFile(file);
    ClearResourceRefNum();
    std::filesystem::remove_all(folder);
}
