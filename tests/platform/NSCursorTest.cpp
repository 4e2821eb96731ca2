/*
 * Checks how one-bit bitmaps become 32-bit pixels, and how a cursor limits its hot spot and
 * becomes the current one.
 */
#include "platform/desktop/NSCursor.h"
#include "platform/drawing/NSImage.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(NSImage, SupportsWhiteBlackAndTransparentPixels)
{
    NSBitmapImageRep& bitmap = *new NSBitmapImageRep(9, 2);
    // A pixel takes one bit, so nine pixels fill two bytes per row.
    EXPECT_EQ(bitmap.bytesPerRow, 2);
    // The highest bit comes first. The last byte's 0x80 is column 8 of row 1, which is pixel 9 + 8
    // = 17.
    bitmap.white = { 0x80, 0x00, 0x00, 0x80 };
    bitmap.alpha = { 0xC0, 0x00, 0x00, 0x80 };
    NSImage& image = *new NSImage(9, 2);
    image.addRepresentation(bitmap);
    EXPECT_EQ(image.pixels[0], 0xFFFFFFFF);
    EXPECT_EQ(image.pixels[1], 0xFF000000);
    EXPECT_EQ(image.pixels[2], 0u);
    EXPECT_EQ(image.pixels[17], 0xFFFFFFFF);
    bitmap.release();
    image.release();
}

TEST(NSCursor, KeepsItsHotSpotInTheImage)
{
    NSImage& image = *new NSImage(16, 16);
    NSCursor& cursor = *new NSCursor(image, { 40, -1 });
    image.release();
    // Both coordinates are limited to the 16 by 16 image: 40 becomes 15 and -1 becomes 0.
    EXPECT_EQ(cursor.hotSpot(), (NSPoint{ 15, 0 }));
    cursor.set();
    EXPECT_EQ(NSCursor::currentCursor(), &cursor);
    cursor.release();
    NSCursor::arrowCursor()->set();
    EXPECT_EQ(NSCursor::currentCursor(), NSCursor::arrowCursor());
}
