#pragma once

#include "graphics/CColor.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace platform {
class NSColor;
}

namespace Teskar {

struct ARGBColor {
    double red = 0;
    double green = 0;
    double blue = 0;
    double alpha = 1;
};

platform::RGBColor MakeOSColor(uint8_t red, uint8_t green, uint8_t blue);
void RGBColorToARGBColor(const platform::RGBColor& color, ARGBColor& out);

/// The platform's number for a draw mode.
int16_t OSDrawMode(EDrawMode mode);
int16_t OSTextMode(ETextMode mode);
/// The context's blend mode for one of these numbers.
int32_t penModeToBlendMode(int16_t osMode);

// Platform colours. They stay valid at least until the innermost autorelease pool ends.
platform::NSColor* RGBColorToNSColor(const platform::RGBColor& color);
platform::NSColor* ARGBColorToNSColor(const ARGBColor& color);

// Theme colours by the theme's numbers; null for numbers that have none.
platform::NSColor* ThemeBrushToNSColor(int16_t brush);
platform::NSColor* ThemeTextColorToNSColor(int16_t textColor);
platform::NSColor* ThemeBackgroundKindToNSColor(uint32_t kind);

// Set the current context's colour to the theme colour with this number, if there is one.
void SetFillColor(int16_t brush);
void SetStrokeColor(int16_t brush);
void SetTextColor(int16_t textColor);

} // namespace Teskar
