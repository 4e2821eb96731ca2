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

/// The platform's number for a way of drawing.
int16_t OSDrawMode(EDrawMode mode);
int16_t OSTextMode(ETextMode mode);
/// The blend mode of a drawing context for one of these numbers.
int32_t penModeToBlendMode(int16_t osMode);

// Colours of the platform. They live as long as the innermost pool, or longer.
platform::NSColor* RGBColorToNSColor(const platform::RGBColor& color);
platform::NSColor* ARGBColorToNSColor(const ARGBColor& color);

// The colours of the theme, by the theme's numbers; null for numbers without a colour.
platform::NSColor* ThemeBrushToNSColor(int16_t brush);
platform::NSColor* ThemeTextColorToNSColor(int16_t textColor);
platform::NSColor* ThemeBackgroundKindToNSColor(uint32_t kind);

// Set the colour of the context that is current to that of the theme with this number, unless it has none.
void SetFillColor(int16_t brush);
void SetStrokeColor(int16_t brush);
void SetTextColor(int16_t textColor);

} // namespace Teskar
