#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Conversions between RGB and HSV, with 8 bits per sample. The hue circle has 256 steps, with red at 0, green
// at 85 and blue at 170. Converting there and back can change samples slightly.

/// Replaces red, green and blue with hue, saturation and value.
void RGBToHSV_8(uint8_t& r, uint8_t& g, uint8_t& b);
/// Replaces hue, saturation and value with red, green and blue.
void HSVToRGB_8(uint8_t& h, uint8_t& s, uint8_t& v);

// The same for the first three planes of a view.
void RGBToHSV_8(const CPixels& destination, const CPixels& source);
inline void RGBToHSV_8(const CPixels& view)
{
    RGBToHSV_8(view, view);
}
void HSVToRGB_8(const CPixels& destination, const CPixels& source);
inline void HSVToRGB_8(const CPixels& view)
{
    HSVToRGB_8(view, view);
}

/// Writes only the value, to the first plane.
void RGBToV_8(const CPixels& destination, const CPixels& source);

} // namespace Teskar
