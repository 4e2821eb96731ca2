/*
 * Draws theme controls, frames and icons into small transparent pictures and examines the pixels,
 * without comparing them to stored images. Draw() supplies the pixels, and the tests either
 * compare whole pictures with each other or probe single points with IsOpaqueAt(). Probes on both
 * sides of an edge show where a shape ends, whatever its colours are.
 */
#include "platform/drawing/HITheme.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/IconServices.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

#include <functional>
#include <set>

using namespace platform;

namespace {

using Pixels = std::vector<uint32_t>;

/// Draws on a transparent picture of 40 × 24 pixels, and returns its pixels.
Pixels Draw(const std::function<void(CGContext*)>& draw)
{
    // lockFocus() makes the picture the target of the current context, so the callback has to run
    // before unlockFocus(). The pixels are copied out before release() gives up the picture.
    NSImage& picture = *new NSImage(40, 24);
    picture.lockFocus();
    draw(NSGraphicsContext::currentContext()->graphicsPort());
    picture.unlockFocus();
    Pixels pixels = picture.pixels;
    picture.release();
    return pixels;
}

// Rows are 40 pixels long and alpha is the top byte, so (12, 12) is element 492. Partly
// transparent pixels don't count as opaque.
bool IsOpaqueAt(const Pixels& pixels, int x, int y)
{
    return pixels[size_t(y * 40 + x)] >> 24 == 255;
}

} // namespace

TEST(HITheme, ButtonsShowWhetherTheyAreOnAndActive)
{
    for (const uint16_t kind :
        { kThemePushButton, kThemeCheckBox, kThemeRadioButton, kThemeSmallBevelButton }) {
        // Equal pictures collapse in the set, so a size of 4 means that both states and both
        // values can all be told apart.
        std::set<Pixels> looks;
        for (const uint32_t state : { kThemeStateActive, kThemeStateInactive }) {
            for (const uint16_t value : { 0, 1 }) {
                looks.insert(Draw([&](CGContext* context) {
                    HIThemeDrawButton(
                        { {}, { 40, 24 } }, kind, { state, value, kThemeAdornmentNone }, context);
                }));
            }
        }
        EXPECT_EQ(looks.size(), 4U) << kind;
    }
    const Pixels bevel = Draw([](CGContext* context) {
        HIThemeDrawButton({ {}, { 40, 24 } }, kThemeSmallBevelButton, {}, context);
    });
    EXPECT_TRUE(IsOpaqueAt(bevel, 0, 0)) << "nothing else paints its corners";
}

TEST(HITheme, CheckBoxesDontGrowWithTheDesktopsFonts)
{
    // 144 is one and a half times the usual 96. Qt reads the variable when it starts, so it has to
    // be set before the first drawing.
    setenv("QT_FONT_DPI", "144", 1);
    const Pixels box = Draw([](CGContext* context) {
        HIThemeDrawButton({ {}, { 40, 24 } }, kThemeCheckBox, {}, context);
    });
    EXPECT_TRUE(IsOpaqueAt(box, 6, 12));
    EXPECT_FALSE(IsOpaqueAt(box, 15, 12)) << "their text begins there";
}

TEST(HITheme, FramesAreAroundOrInsideTheirRectangle)
{
    // Covers columns 10 to 29, and row 12 crosses its left and right sides. A focus ring that lies
    // 4 outside has its outermost lines in columns 6 and 33, so 5 and 34 must not be opaque.
    constexpr NSRect kRect{ { 10, 8 }, { 20, 8 } };
    struct {
        const char* what;
        std::function<void(CGContext*)> draw;
        /// Distance of the outermost line from the rectangle
        int outside;
    } cases[] = {
        { "focus ring", [&](CGContext* c) { HIThemeDrawFocusRect(kRect, true, c); }, 4 },
        { "text frame",
            [&](CGContext* c) { HIThemeDrawFrame(kRect, HIThemeFrameKind::TextFieldSquare, 1, false, c); },
            1 },
        { "well", [&](CGContext* c) { HIThemeDrawGenericWell(kRect, 1, c); }, 3 },
        { "placard", [&](CGContext* c) { HIThemeDrawPlacard(kRect, 1, c); }, 0 },
        { "group box", [&](CGContext* c) { HIThemeDrawGroupBox(kRect, 1, c); }, 0 },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        const Pixels pixels = Draw(each.draw);
        EXPECT_TRUE(IsOpaqueAt(pixels, 10 - each.outside, 12));
        EXPECT_FALSE(IsOpaqueAt(pixels, 9 - each.outside, 12));
        EXPECT_TRUE(IsOpaqueAt(pixels, 29 + each.outside, 12));
        EXPECT_FALSE(IsOpaqueAt(pixels, 30 + each.outside, 12));
    }
}

TEST(IconServices, HasTheIconsOfAlerts)
{
    EXPECT_EQ(GetIconRef('none'), nullptr);
    IconRef icon = GetIconRef(kAlertStopIcon);
    ASSERT_NE(icon, nullptr);
    const auto plot = [&](int16_t transform) {
        return Draw([&](CGContext* context) {
            // A square that fits into 24 rows is at most 24 wide. Centred in 40 columns it stays
            // within 8 to 31, which includes column 12 but not column 2.
            PlotIconRefInContext(context, { {}, { 40, 24 } }, kAlignAbsoluteCenter, transform, icon);
        });
    };
    const Pixels normal = plot(kTransformNone);
    EXPECT_TRUE(IsOpaqueAt(normal, 12, 12));
    EXPECT_FALSE(IsOpaqueAt(normal, 2, 12)) << "the icon stays square";
    // The same point that is opaque in the normal icon has to let the background through when the
    // icon is disabled.
    EXPECT_FALSE(IsOpaqueAt(plot(kTransformDisabled), 12, 12));
    ReleaseIconRef(icon);
}
