/*
 * Provides colours as reference-counted objects and passes their components to the current
 * graphics context. Named colours come from a fixed table that is searched on each request.
 * Colours made on request are autoreleased, while white, black, clear and the system list are
 * created at first use and kept.
 */
#include "platform/drawing/NSColor.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace platform {

namespace {

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};

// Colours are 0xRRGGBB without opacity. Names must be unique, since the lookup stops at the first
// match.
constexpr NamedColor kSystemColors[] = {
    { "alternateSelectedControlColor", 0x308CC6 },
    { "controlBackgroundColor", 0xFFFFFF },
    { "controlColor", 0xEFEFEF },
    { "controlDarkShadowColor", 0x767676 },
    { "controlHighlightColor", 0xFFFFFF },
    { "controlLightHighlightColor", 0xFFFFFF },
    { "controlShadowColor", 0x9F9F9F },
    { "controlTextColor", 0x000000 },
    { "disabledControlTextColor", 0x9A9A9A },
    { "keyboardFocusIndicatorColor", 0x308CC6 },
    { "knobColor", 0xEFEFEF },
    { "scrollBarColor", 0xCACACA },
    { "secondarySelectedControlColor", 0xCACACA },
    { "selectTextBackgroundColor", 0xBCDDF0 },
    { "selectedControlColor", 0xBCDDF0 },
    { "selectedControlTextColor", 0x000000 },
    { "selectedMenuItemColor", 0x308CC6 },
    { "selectedMenuItemTextColor", 0xFFFFFF },
    { "selectedTextBackgroundColor", 0xBCDDF0 },
    { "textBackgroundColor", 0xFFFFFF },
    { "textColor", 0x000000 },
    { "windowBackgroundColor", 0xEFEFEF },
    { "windowFrameColor", 0x9F9F9F },
    { "windowFrameTextColor", 0x000000 },
};

// Null if there is no context or it has no port. The setters rely on this to do nothing in both
// cases.
CGContext* CurrentPort()
{
    const NSGraphicsContext* context = NSGraphicsContext::currentContext();
    return context ? context->graphicsPort() : nullptr;
}

} // namespace

NSColor::NSColor(double red, double green, double blue, double alpha)
    : fRed(red)
    , fGreen(green)
    , fBlue(blue)
    , fAlpha(alpha)
{
}

NSColor* NSColor::colorWithCalibratedRed(double red, double green, double blue, double alpha)
{
    // The pool owns the new colour, so a caller that keeps it for longer must retain it.
    return static_cast<NSColor*>((new NSColor(red, green, blue, alpha))->autorelease());
}

NSColor* NSColor::colorWithDeviceRed(double red, double green, double blue, double alpha)
{
    return colorWithCalibratedRed(red, green, blue, alpha);
}

NSColor* NSColor::whiteColor()
{
    // The initial reference is never given up, so the colour outlives every pool as long as
    // callers balance their own retains and releases. Being a reference to a heap object, it isn't
    // destroyed at exit either.
    static NSColor& white = *new NSColor(1, 1, 1, 1);
    return &white;
}

NSColor* NSColor::blackColor()
{
    static NSColor& black = *new NSColor(0, 0, 0, 1);
    return &black;
}

NSColor* NSColor::clearColor()
{
    static NSColor& clear = *new NSColor(0, 0, 0, 0);
    return &clear;
}

void NSColor::set() const
{
    setFill();
    setStroke();
}

void NSColor::setFill() const
{
    if (CGContext* context = CurrentPort())
        CGContextSetRGBFillColor(context, fRed, fGreen, fBlue, fAlpha);
}

void NSColor::setStroke() const
{
    if (CGContext* context = CurrentPort())
        CGContextSetRGBStrokeColor(context, fRed, fGreen, fBlue, fAlpha);
}

NSColorList* NSColorList::colorListNamed(std::string_view name)
{
    // The list has no state of its own, so one object serves all callers.
    static NSColorList& system = *new NSColorList;
    return name == "System" ? &system : nullptr;
}

NSColor* NSColorList::colorWithKey(std::string_view name) const
{
    // Names are compared exactly, including case.
    for (const NamedColor& color : kSystemColors) {
        if (color.name == name) {
            // The shift comes before the mask. For 0x308CC6, the channels are 48, 140 and 198, or
            // about 0.19, 0.55 and 0.78.
            const auto channel = [&](int shift) { return (color.rgb >> shift & 0xFF) / 255.0; };
            // Each lookup makes a new object, so two results for one name have equal components
            // but different addresses.
            return NSColor::colorWithCalibratedRed(channel(16), channel(8), channel(0), 1);
        }
    }
    return nullptr;
}

} // namespace platform
