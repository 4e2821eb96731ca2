/*
 * Translates theme numbers, draw modes and colour values into what the platform's drawing calls
 * take. Each theme lookup has its own static ColorTable, filled on the first call, so that later
 * calls only index an array. The functions that set a colour use these lookups, and leave the
 * context alone if a number has no colour. Plain colours go from 16-bit parts to fractions in
 * ARGBColor, and from there to an NSColor.
 */
#include "graphics/ThemeColors.h"

#include "graphics/CRetained.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSColor.h"

#include <array>
#include <initializer_list>

namespace Teskar {

namespace {

using platform::NSColor;
using platform::NSColorList;

// FindColor compares the addresses of these two names, not their text, so the tables must use the
// constants instead of spelling the names out.
constexpr const char* kWhite = "white";
constexpr const char* kBlack = "black";

/// A platform colour, and the theme numbers that refer to it.
struct NumberedColor {
    const char* name;
    std::initializer_list<int> numbers;
};

NSColor* FindColor(const char* name)
{
    return name == kWhite ? NSColor::whiteColor()
        : name == kBlack  ? NSColor::blackColor()
                          : NSColorList::colorListNamed("System")->colorWithKey(name);
}

/// Colours by the theme's numbers, looked up only once, since every drawing call with a themed brush or pen
/// needs one.
class ColorTable {
public:
    ColorTable(std::initializer_list<NumberedColor> colors)
    {
        // The colours have to outlive this pool, which is why the table holds them in CRetained.
        const platform::NSAutoreleasePool pool;
        for (const NumberedColor& color : colors) {
            const CRetained<NSColor> found(FindColor(color.name));
            for (const int number : color.numbers)
                fColors[number - kLowest] = found;
        }
    }

    // The 64-bit parameter keeps large unsigned kinds positive: 0xFFFFFFFF is out of range and
    // gives null, instead of being taken for -1. Numbers within the range that no entry lists give
    // null too.
    NSColor* operator[](int64_t number) const
    {
        return number >= kLowest && number <= kHighest ? fColors[number - kLowest].Get() : nullptr;
    }

private:
    // These limits must cover the numbers in all tables, because the constructor uses them as
    // indexes without a check. Number -5 goes to index 0, and 58 to index 63.
    static constexpr int kLowest = -5;
    static constexpr int kHighest = 58;

    std::array<CRetained<NSColor>, kHighest - kLowest + 1> fColors{};
};

} // namespace

platform::RGBColor MakeOSColor(uint8_t red, uint8_t green, uint8_t blue)
{
    // Multiplying by 257 repeats the byte, so the full range is used: 255 becomes 65535, and 128
    // becomes 32896.
    return { uint16_t(red * 257), uint16_t(green * 257), uint16_t(blue * 257) };
}

void RGBColorToARGBColor(const platform::RGBColor& color, ARGBColor& out)
{
    out = { color.red / 65535.0, color.green / 65535.0, color.blue / 65535.0, 1 };
}

int16_t OSDrawMode(EDrawMode mode)
{
    constexpr int kFirstMode = 8;
    const int number = int(mode);
    // Modes 0 to 7 become 8 to 15, and any other value becomes 8.
    return int16_t(number >= 0 && number < 8 ? kFirstMode + number : kFirstMode);
}

int16_t OSTextMode(ETextMode mode)
{
    return mode == ETextMode::Opaque ? 0 : 1;
}

// Accepts the results of both OSDrawMode and OSTextMode. Opaque text, with the number 0, is copied
// like draw mode 8, and other text, with the number 1, is blended normally.
int32_t penModeToBlendMode(int16_t osMode)
{
    switch (osMode) {
    case 0:
    case 8:
        return platform::kCGBlendModeCopy;
    case 2:
    case 10:
        return platform::kCGBlendModeXOR;
    default:
        return platform::kCGBlendModeNormal;
    }
}

NSColor* RGBColorToNSColor(const platform::RGBColor& color)
{
    ARGBColor parts;
    RGBColorToARGBColor(color, parts);
    return ARGBColorToNSColor(parts);
}

NSColor* ARGBColorToNSColor(const ARGBColor& color)
{
    return NSColor::colorWithCalibratedRed(color.red, color.green, color.blue, color.alpha);
}

// Some numbers between the listed ones, such as 0 and 10, have no colour, so callers must expect
// null.
NSColor* ThemeBrushToNSColor(int16_t brush)
{
    static const ColorTable colors{
        { "alternateSelectedControlColor", { -5 } },
        { "secondarySelectedControlColor", { -4 } },
        { "selectedControlColor", { -3, 21, 31 } },
        { kWhite, { -2 } },
        { kBlack, { -1 } },
        { "windowBackgroundColor", { 1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 15, 16, 48, 49, 50, 51, 52, 53, 54 } },
        { "scrollBarColor", { 12, 17, 18, 58 } },
        { "controlColor", { 13, 20, 22, 27, 28, 29, 30, 44, 45, 46, 47 } },
        { "controlHighlightColor", { 14, 33, 37, 41 } },
        { "keyboardFocusIndicatorColor", { 19 } },
        { "knobColor", { 23 } },
        { "selectedTextBackgroundColor", { 24, 57 } },
        { "controlBackgroundColor", { 25, 26 } },
        { "controlDarkShadowColor", { 32, 36, 40 } },
        { "controlShadowColor", { 34, 38, 42 } },
        { "controlLightHighlightColor", { 35, 39, 43 } },
        { "selectedMenuItemColor", { 55 } },
        { "textBackgroundColor", { 56 } },
    };
    return colors[brush];
}

NSColor* ThemeTextColorToNSColor(int16_t textColor)
{
    static const ColorTable colors{
        { kWhite, { -2 } },
        { kBlack, { -1 } },
        { "controlTextColor", { 1, 3, 5, 9, 12, 15, 18, 21, 22, 31, 34, 37, 39, 40, 45 } },
        { "disabledControlTextColor",
            { 2, 4, 6, 8, 10, 13, 16, 19, 24, 26, 28, 30, 33, 36, 38, 42, 43, 46 } },
        { "windowFrameTextColor", { 7, 23, 25, 27, 29 } },
        { "selectedControlTextColor", { 11, 14, 17, 20, 41, 44 } },
        { "selectedMenuItemTextColor", { 32, 35 } },
        { "textColor", { 47, 48 } },
    };
    return colors[textColor];
}

NSColor* ThemeBackgroundKindToNSColor(uint32_t kind)
{
    static const ColorTable colors{
        { "windowBackgroundColor", { 1, 2, 5 } },
        { "windowFrameColor", { 3, 4, 6 } },
    };
    return colors[kind];
}

void SetFillColor(int16_t brush)
{
    if (NSColor* color = ThemeBrushToNSColor(brush))
        color->setFill();
}

void SetStrokeColor(int16_t brush)
{
    if (NSColor* color = ThemeBrushToNSColor(brush))
        color->setStroke();
}

// Text shares the fill colour with shapes, so this replaces what SetFillColor has set, and the
// reverse.
void SetTextColor(int16_t textColor)
{
    if (NSColor* color = ThemeTextColorToNSColor(textColor))
        color->setFill();
}

} // namespace Teskar
