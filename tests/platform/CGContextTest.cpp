/*
 * Draws lines, rectangles and images into small bitmaps and compares the pixels with pictures made
 * of characters or with exact bytes. A context draws straight into memory that the caller owns,
 * whose first row is the top one, while its y coordinates grow upwards from the bottom unless the
 * matrix is flipped. The tables run each case in a new context, so clips, colours and matrices
 * don't carry over. Contexts, images and colour spaces are counted references and are released by
 * hand.
 */
#include "platform/drawing/CGContext.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

namespace platform {

namespace {

using Rows = std::vector<std::string>;

/// A greyscale bitmap, initially white, whose pixels can be read as text: '#' is black, '.' white, and '+'
/// anything in between.
class Bitmap {
public:
    Bitmap(int width, int height)
        : fWidth(width)
        , fPixels(size_t(width) * size_t(height), 255)
    {
        CGColorSpace* space = CGColorSpaceCreateDeviceGray();
        // The context draws into the vector's memory, so fPixels must not be resized while the
        // context lives. A row takes width bytes.
        fContext = CGBitmapContextCreate(fPixels.data(), width, height, 8, width, space, kCGImageAlphaNone);
        space->release();
    }
    ~Bitmap() { fContext->release(); }

    CGContext* Context() const { return fContext; }

    Rows Read() const
    {
        Rows rows;
        for (size_t i = 0; i < fPixels.size(); ++i) {
            if (i % size_t(fWidth) == 0)
                rows.emplace_back();
            rows.back() += fPixels[i] == 0 ? '#' : fPixels[i] == 255 ? '.' : '+';
        }
        return rows;
    }

private:
    int fWidth;
    std::vector<uint8_t> fPixels;
    CGContext* fContext;
};

// Maps y to height - y: with a height of 4, y = 1 ends up 3 above the bottom, which is 1 below the
// top.
void GrowDownwards(CGContext* context, double height)
{
    CGContextTranslateCTM(context, 0, height);
    CGContextScaleCTM(context, 1, -1);
}

void Line(CGContext* context, double x1, double y1, double x2, double y2)
{
    CGContextMoveToPoint(context, x1, y1);
    CGContextAddLineToPoint(context, x2, y2);
    CGContextStrokePath(context);
}

} // namespace

TEST(CGContext, DrawsWholePixels)
{
    // A horizontal line on the border between two rows blackens the one above, and a vertical line
    // the column to its right. The pixel after the end point is left out: from 1 to 5, columns 1
    // to 4 are black.
    struct {
        const char* what;
        std::function<void(CGContext*)> draw;
        Rows pixels;
    } cases[] = {
        { "a row", [](CGContext* c) { Line(c, 1, 2, 5, 2); }, { "......", ".####.", "......", "......" } },
        { "a row, backwards", [](CGContext* c) { Line(c, 5, 2, 1, 2); },
            { "......", ".####.", "......", "......" } },
        { "a column", [](CGContext* c) { Line(c, 2, 1, 2, 4); }, { "......", "..#...", "..#...", "..#..." } },
        { "one pixel", [](CGContext* c) { Line(c, 3, 2, 4, 2); },
            { "......", "...#..", "......", "......" } },
        { "a slope", [](CGContext* c) { Line(c, 0, 1, 3, 4); }, { "......", "#.....", ".#....", "..#..." } },
        { "a frame",
            [](CGContext* c) {
                CGContextStrokeRect(c, { { 1, 1 }, { 4, 3 } });
            },
            { ".#####", ".#...#", ".#...#", ".#####" } },
        { "a wide line",
            [](CGContext* c) {
                CGContextSetLineWidth(c, 2);
                Line(c, 1, 2, 5, 2);
            },
            { "......", ".####.", ".####.", "......" } },
        { "dashes",
            [](CGContext* c) {
                CGContextSetLineDash(c, 0, std::vector<double>{ 2, 1 });
                Line(c, 0, 1, 6, 1);
            },
            { "##.##.", "......", "......", "......" } },
        { "an odd list of dashes",
            [](CGContext* c) {
                // An odd list is repeated to get pairs: 1 on, 1 off, 2 on, 1 off, 1 on, 2 off.
                // Starting at 1 skips the first dash, which leaves 1 off, 2 on, 1 off, 1 on.
                CGContextSetLineDash(c, 1, std::vector<double>{ 1, 1, 2 });
                Line(c, 0, 1, 6, 1);
            },
            { ".##.#.", "......", "......", "......" } },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Bitmap bitmap(6, 4);
        GrowDownwards(bitmap.Context(), 4);
        // Antialiasing could leave grey pixels, which Read shows as '+'. A width of 0.5 still has
        // to blacken whole pixels.
        CGContextSetShouldAntialias(bitmap.Context(), false);
        CGContextSetLineWidth(bitmap.Context(), 0.5);
        each.draw(bitmap.Context());
        EXPECT_EQ(bitmap.Read(), each.pixels);
    }
}

TEST(CGContext, FillsInsideItsClips)
{
    const NSRect all{ { 0, 0 }, { 6, 4 } };
    struct {
        const char* what;
        std::function<void(CGContext*)> draw;
        Rows pixels;
    } cases[] = {
        { "upwards",
            [&](CGContext* c) {
                CGContextFillRect(c, { { 1, 0 }, { 2, 1 } });
            },
            { "......", "......", "......", ".##..." } },
        { "two boxes in any order",
            [&](CGContext* c) {
                // Boxes in one call add up: the left two columns and the box in the top row both
                // let colour through.
                CGContextClipToRects(
                    c, std::vector<NSRect>{ { { 0, 0 }, { 2, 4 } }, { { 1, 3 }, { 4, 1 } } });
                CGContextFillRect(c, all);
            },
            { "#####.", "##....", "##....", "##...." } },
        { "clips narrow each other",
            [&](CGContext* c) {
                // Separate calls leave only what lies in both boxes: column 2 in the lower two
                // rows.
                CGContextClipToRect(c, { { 0, 0 }, { 3, 4 } });
                CGContextClipToRect(c, { { 2, 0 }, { 3, 2 } });
                CGContextFillRect(c, all);
            },
            { "......", "......", "..#...", "..#..." } },
        { "an empty box lets nothing through",
            [&](CGContext* c) {
                CGContextClipToRect(c, { { 2, 2 }, { 0, 0 } });
                CGContextFillRect(c, all);
            },
            { "......", "......", "......", "......" } },
        { "an empty list doesn't clip",
            [&](CGContext* c) {
                CGContextClipToRects(c, {});
                CGContextFillRect(c, all);
            },
            { "######", "######", "######", "######" } },
        { "restoring takes back clip, colour and matrix",
            [&](CGContext* c) {
                // Had any of the three changes survived, the rectangle would be cut off, white or
                // shifted.
                CGContextSaveGState(c);
                CGContextClipToRect(c, { { 0, 0 }, { 1, 1 } });
                CGContextSetRGBFillColor(c, 1, 1, 1, 1);
                CGContextTranslateCTM(c, 1, 0);
                CGContextRestoreGState(c);
                CGContextFillRect(c, { { 0, 0 }, { 2, 2 } });
            },
            { "......", "......", "##....", "##...." } },
        { "inverted twice, whatever the colour",
            [&](CGContext* c) {
                // This mode inverts what is there, and the fill colour doesn't matter. Columns 2
                // and 3 are covered by both rectangles, so they turn white again.
                CGContextSetBlendMode(c, kCGBlendModeXOR);
                CGContextSetRGBFillColor(c, 0.5, 0, 1, 1);
                CGContextFillRect(c, { { 0, 0 }, { 4, 2 } });
                CGContextFillRect(c, { { 2, 0 }, { 4, 2 } });
            },
            { "......", "......", "##..##", "##..##" } },
        { "half a colour",
            [&](CGContext* c) {
                CGContextSetRGBFillColor(c, 0, 0, 0, 0.5);
                CGContextFillRect(c, { { 0, 0 }, { 2, 1 } });
                CGContextSetBlendMode(c, kCGBlendModeCopy);
                CGContextSetRGBFillColor(c, 0, 0, 0, 1);
                CGContextFillRect(c, { { 1, 0 }, { 1, 1 } });
            },
            { "......", "......", "......", "+#...." } },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Bitmap bitmap(6, 4);
        each.draw(bitmap.Context());
        EXPECT_EQ(bitmap.Read(), each.pixels);
    }
}

TEST(CGContext, DrawsImagesUprightAndFillsThroughMasks)
{
    // The first row, which is at the top, is black. The others have one black pixel each.
    const std::vector<uint8_t> pixels{ 0, 0, 0, 255, 0, 255, 0, 255, 255 };
    CGImage* image = CGImageCreate(pixels.data(), 3, 3, 8, 3, nullptr, kCGImageAlphaNone);
    const NSRect place{ { 1, 0 }, { 3, 3 } };
    struct {
        const char* what;
        std::function<void(CGContext*)> draw;
        Rows pixels;
    } cases[] = {
        { "growing upwards", [&](CGContext* c) { CGContextDrawImage(c, place, image); },
            { ".....", ".###.", "..#..", ".#..." } },
        { "with the caller's own flip, growing downwards",
            [&](CGContext* c) {
                GrowDownwards(c, 4);
                CGContextTranslateCTM(c, 2, 1);
                // Together with GrowDownwards this flips twice, so the image stands upright: y
                // becomes 3 - y within its 3 rows, shifted by (2, 1).
                CGContextConcatCTM(c, { 1, 0, 0, -1, 0, 3 });
                CGContextDrawImage(c, { {}, place.size }, image);
            },
            { ".....", "..###", "...#.", "..#.." } },
        { "a mask",
            [&](CGContext* c) {
                // White parts of the mask let colour through and black ones hold it back, so the
                // black first row stays empty. Outside of the image nothing is drawn.
                CGContextClipToMask(c, place, image);
                CGContextFillRect(c, { { 0, 0 }, { 5, 4 } });
            },
            { ".....", ".....", ".#.#.", "..##." } },
        { "a mask that inverts a part",
            [&](CGContext* c) {
                // Columns 3 and 4 are black before the mask lets columns 2 and 3 through.
                // Inverting blackens 2 and clears 3, while 4 stays as it was.
                CGContextFillRect(c, { { 3, 0 }, { 2, 1 } });
                CGContextClipToMask(c, place, image);
                CGContextSetBlendMode(c, kCGBlendModeXOR);
                CGContextFillRect(c, { { 0, 0 }, { 5, 1 } });
            },
            { ".....", ".....", ".....", "..#.#" } },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Bitmap bitmap(5, 4);
        each.draw(bitmap.Context());
        EXPECT_EQ(bitmap.Read(), each.pixels);
    }
    image->release();
}

TEST(CGContext, DrawsIntoTheCallersMemory)
{
    constexpr auto RGB = CGColorSpace::Model::RGB;
    constexpr auto Gray = CGColorSpace::Model::Gray;
    // The last field has the expected bytes of one pixel in memory order, and is empty if the
    // format is refused. With 5 bits, red is 31 << 10 and blue is 0.2 * 31 = 6.2, rounded to 6,
    // which gives 0x7C06, stored low byte first.
    struct {
        int bitsPerPixel;
        int bitsPerComponent;
        CGColorSpace::Model model;
        CGImageAlphaInfo alphaInfo;
        std::vector<uint8_t> pixel;
    } cases[] = {
        { 32, 8, RGB, kCGImageAlphaPremultipliedFirst, { 255, 255, 0, 51 } },
        { 24, 8, RGB, kCGImageAlphaNone, { 255, 0, 51 } },
        { 16, 5, RGB, kCGImageAlphaNoneSkipFirst, { 0x06, 0x7C } },
        { 8, 8, Gray, kCGImageAlphaNone, { 51 } },
        { 16, 16, Gray, kCGImageAlphaNone, { 51, 51 } },
        { 32, 8, Gray, kCGImageAlphaPremultipliedFirst, {} },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::to_string(each.bitsPerPixel) + (each.model == RGB ? " colour" : " gray"));
        const size_t bytes = size_t(each.bitsPerPixel / 8);
        // Rows take 16 bytes, more than 3 pixels need, and the 0x77 reveals writes outside the
        // pixel that is filled.
        std::vector<uint8_t> pixels(16 * 2, 0x77);
        auto* space = new CGColorSpace(each.model);
        CGContext* context
            = CGBitmapContextCreate(pixels.data(), 3, 2, each.bitsPerComponent, 16, space, each.alphaInfo);
        space->release();
        ASSERT_EQ(context != nullptr, !each.pixel.empty());
        if (!context)
            continue;
        const double red = each.model == RGB ? 1 : 0.2;
        const double green = each.model == RGB ? 0 : 0.2;
        CGContextSetRGBFillColor(context, red, green, 0.2, 1);
        CGContextFillRect(context, { { 1, 0 }, { 1, 1 } });

        std::vector<uint8_t> expected(pixels.size(), 0x77);
        // With y growing upwards, the rectangle at y = 0 is in the second row, 16 bytes in.
        std::copy(each.pixel.begin(), each.pixel.end(), expected.begin() + 16 + int64_t(bytes));
        EXPECT_EQ(pixels, expected);

        // A copy keeps the original pixels. The rectangle of a part is measured from the top.
        CGImage* image = CGBitmapContextCreateImage(context);
        std::fill(pixels.begin(), pixels.end(), 0);
        // The rectangle reaches beyond the image and is cut to the 2 x 1 pixels that exist. One
        // that lies wholly outside gives null.
        CGImage* part = CGImageCreateWithImageInRect(image, { { 1, 1 }, { 9, 9 } });
        EXPECT_EQ(CGImageCreateWithImageInRect(image, { { 3, 0 }, { 1, 1 } }), nullptr);
        // The part has to keep the pixels it needs after its image is released.
        image->release();
        ASSERT_NE(part, nullptr);
        EXPECT_EQ(std::vector(part->pixels(), part->pixels() + bytes), each.pixel);
        EXPECT_EQ(part->width(), 2);
        EXPECT_EQ(part->height(), 1);

        // Drawing the part restores the original pixel.
        CGContextDrawImage(context, { { 1, 0 }, { 2, 1 } }, part);
        EXPECT_TRUE(std::equal(each.pixel.begin(), each.pixel.end(), pixels.begin() + 16 + int64_t(bytes)));
        part->release();
        context->release();
    }
}

TEST(CGContext, DrawsPicturesWithoutAlphaAsOpaque)
{
    const uint8_t gray[] = { 0, 51, 51, 51 };
    // The first byte is padding that happens to be 0. Taken as alpha, it would make the picture
    // invisible; instead the result gets an alpha of 255. The single pixel is stretched over both
    // rows.
    CGImage* image = CGImageCreate(gray, 1, 1, 32, 4, nullptr, kCGImageAlphaNoneSkipFirst);
    std::vector<uint8_t> pixels(8);
    auto* space = new CGColorSpace(CGColorSpace::Model::RGB);
    CGContext* context
        = CGBitmapContextCreate(pixels.data(), 1, 2, 8, 4, space, kCGImageAlphaPremultipliedFirst);
    CGContextDrawImage(context, { {}, { 1, 2 } }, image);
    EXPECT_EQ(pixels, std::vector<uint8_t>({ 255, 51, 51, 51, 255, 51, 51, 51 }));
    context->release();
    space->release();
    image->release();
}

} // namespace platform
