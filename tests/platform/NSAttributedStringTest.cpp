/*
 * Checks fonts and text by measuring them, and by drawing into small pictures whose pixels are
 * then inspected. A drawing test locks the focus on an NSImage, draws through the current context,
 * unlocks it, and only then asks Marked where the text went. Strings and pictures made with new
 * belong to the test, which releases them, while fonts are shared objects that the tests compare
 * by address.
 */
#include "platform/drawing/NSAttributedString.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>

using namespace platform;

namespace {

/// The rectangle around all pixels of a text in a picture, measured from the top.
NSRect Marked(const NSImage& picture)
{
    // The search starts with an inside-out rectangle, so the first marked pixel sets all four
    // sides. Without one, an empty picture of 60 by 40 gives the origin (60, 40) and the size
    // (-60, -40).
    int left = picture.width, top = picture.height, right = 0, bottom = 0;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            // The top eight bits are the opacity. Pixels below half are left out, so that faint
            // smoothed edges don't widen the rectangle.
            if (picture.pixels[size_t(y * picture.width + x)] >> 24 < 128)
                continue;
            left = std::min(left, x);
            top = std::min(top, y);
            // The right and bottom ends lie one past the pixel: a single pixel at (3, 5) gives the
            // size 1 by 1.
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    }
    return { { double(left), double(top) }, { double(right - left), double(bottom - top) } };
}

} // namespace

TEST(NSFont, SharesOneObjectPerStyleAndSize)
{
    NSFontManager& manager = *NSFontManager::sharedFontManager();
    // A size of 0 asks for the default size, which is 13 here. The routes below that lead to the
    // same style and size must return the same pointer.
    NSFont* font = NSFont::systemFontOfSize(0);
    EXPECT_EQ(font->pointSize(), 13);
    EXPECT_EQ(NSFont::menuFontOfSize(0), font);
    EXPECT_EQ(manager.convertFontToSize(font, 13), font);
    EXPECT_EQ(manager.convertFontToHaveTrait(font, 0), font);
    EXPECT_EQ(manager.fontWithFamily("No such family", 0, 0, 12), nullptr);

    NSFont* bold = manager.convertFontToHaveTrait(font, NSBoldFontMask);
    EXPECT_EQ(bold, NSFont::boldSystemFontOfSize(13));
    EXPECT_EQ(bold->familyName(), font->familyName());
    EXPECT_GT(font->ascender(), 0);
    // The descender is measured upwards from the baseline, so it is negative.
    EXPECT_LT(font->descender(), 0);
}

TEST(NSFont, ExistsEvenIfNoFontIsInstalled)
{
    // The configuration names its own file as the font directory, so fontconfig finds no font
    // there.
    const std::string path = testing::TempDir() + "lumifuse-fonts.conf";
    std::ofstream(path) << "<fontconfig><dir>" << path << "</dir><cachedir>" << testing::TempDir()
                        << "</cachedir></fontconfig>";
    // Fontconfig takes the path from this variable when it loads its configuration, so it must be
    // set before the manager is asked.
    setenv("FONTCONFIG_FILE", path.c_str(), 1);
    EXPECT_FALSE(NSFontManager::sharedFontManager()->hasFonts());
    NSFont* const font = NSFont::systemFontOfSize(13);
    ASSERT_TRUE(font);
    EXPECT_EQ(NSFontManager::sharedFontManager()->convertFontToSize(font, 11)->pointSize(), 11);
    std::remove(path.c_str());
}

TEST(NSAttributedString, FitsIntoItsMeasuredSize)
{
    for (int i = 0; i < 2000; ++i) {
        // The factor varies the digits and the remainder varies the size: i = 1 gives "7919" at
        // size 11.
        NSAttributedString& text
            = *new NSAttributedString("Merge " + std::to_string(i * 7919) + " exposures, quickly",
                NSFont::systemFontOfSize(10 + i % 4));
        const NSSize size = text.size();
        // The measured width comes back as the limit. If it were rounded down even slightly, the
        // last word would move to a second line and the height would differ.
        const NSSize again
            = text.boundingRectWithSize({ size.width, 0 }, NSStringDrawingUsesLineFragmentOrigin).size;
        // Released before the check, because ASSERT_EQ leaves the test when it fails.
        text.release();
        ASSERT_EQ(again, size) << i;
    }
}

TEST(NSAttributedString, WrapsAndBreaksLines)
{
    NSAttributedString& text = *new NSAttributedString("one\ntwo three four");
    const NSSize whole = text.size();
    const NSSize narrow = text.boundingRectWithSize({ 40, 0 }, NSStringDrawingUsesLineFragmentOrigin).size;
    EXPECT_LE(narrow.width, 40);
    // The whole text has two lines. At a width of 40 the second one breaks into "two", "three" and
    // "four", which makes four.
    EXPECT_EQ(narrow.height, whole.height * 2);
    text.release();
}

TEST(NSAttributedString, DrawsUprightInTheCurrentContext)
{
    NSAttributedString& text = *new NSAttributedString("Ty");
    // No picture has the focus yet, so this call has to cope without a current context.
    text.drawInRect({ { 0, 0 }, { 10, 10 } });
    text.setForegroundColor(NSColor::whiteColor());
    for (const bool isFlipped : { false, true }) {
        SCOPED_TRACE(isFlipped ? "growing downwards" : "growing upwards");
        NSImage& picture = *new NSImage(60, 40);
        picture.lockFocus();
        CGContext* port = NSGraphicsContext::currentContext()->graphicsPort();
        // This maps y to 40 - y. Row 10 from the top is then y = 10, while in the upward case the
        // rectangle's top is 14 + 16 = 30, again 10 below the upper edge.
        if (isFlipped)
            CGContextConcatCTM(port, { 1, 0, 0, -1, 0, 40 });
        text.setAlignment(NSTextAlignment::Right);
        // Starts at the tenth row in both cases.
        text.drawInRect({ { 10, isFlipped ? 10.0 : 14.0 }, { 40, 16 } });
        picture.unlockFocus();
        const NSRect marked = Marked(picture);
        // The rectangle spans x from 10 to 50, so text aligned to the right ends at 50.
        EXPECT_NEAR(marked.origin.x + marked.size.width, 50, 1.5);
        EXPECT_NEAR(marked.origin.y, 13, 1);
        // The bar of the T is at the top left.
        EXPECT_EQ(picture.pixels[size_t(marked.origin.y * 60 + marked.origin.x + 3)], 0xFFFFFFFF);
        picture.release();
    }
    text.release();
}

TEST(NSAttributedString, ReadsInTheDirectionOfItsLanguage)
{
    // No alignment is set: the Hebrew letters at the start have to make the line run from right to
    // left.
    NSAttributedString& text = *new NSAttributedString("שש (1).");
    NSImage& picture = *new NSImage(100, 20);
    picture.lockFocus();
    text.drawInRect({ { 0, 0 }, { 100, 20 } });
    picture.unlockFocus();
    const NSRect marked = Marked(picture);
    EXPECT_NEAR(marked.origin.x + marked.size.width, 100, 2) << "the text starts on the right";
    // Half way up the marked area, a full stop leaves no pixels.
    const auto middle = size_t(marked.origin.y + marked.size.height / 2);
    const auto* row = &picture.pixels[middle * 100];
    const size_t left(marked.origin.x);
    EXPECT_TRUE(std::all_of(row + left, row + left + 2, [](uint32_t pixel) { return pixel >> 24 < 128; }))
        << "on the left is the full stop, which only marks the bottom of the line";
    picture.release();
    text.release();
}
