/*
 * Converts between RGB and hue, saturation and value in integers, pixel by pixel. The functions
 * for both directions on views pass the pixel functions to ConvertPlanes. The hue circle is cut
 * into six sectors; converting back finds the sector, then builds the colour from the value, the
 * saturation and the position in the sector.
 */
#include "pixels/HueOps.h"

#include "pixels/PixelRows.h"

#include <algorithm>

namespace Teskar {

namespace {

// 256 / 6, rounded up, so that a hue divided by it is at most 5: 255 gives sector 5 and a
// remainder of 40.
constexpr int kSector = 43;

/// Converts the first three planes pixel by pixel.
template <typename Convert>
void ConvertPlanes(const CPixels& destination, const CPixels& source, Convert convert)
{
    for (int32_t y = 0; y < destination.Height(); ++y) {
        const uint8_t* from[3];
        uint8_t* to[3];
        for (int32_t plane = 0; plane < 3; ++plane) {
            from[plane] = PixelRow<uint8_t>(source, plane, y);
            to[plane] = PixelRow<uint8_t>(destination, plane, y);
        }
        for (int32_t x = 0; x < destination.Width(); ++x) {
            // All three samples are read before one is written, so source and destination may be
            // the same view.
            uint8_t samples[] = { from[0][x], from[1][x], from[2][x] };
            convert(samples[0], samples[1], samples[2]);
            for (int32_t plane = 0; plane < 3; ++plane)
                to[plane][x] = samples[plane];
        }
    }
}

} // namespace

void RGBToHSV_8(uint8_t& r, uint8_t& g, uint8_t& b)
{
    const int red = r;
    const int green = g;
    const int blue = b;
    const int value = std::max({ red, green, blue });
    const int range = value - std::min({ red, green, blue });
    const int saturation = value == 0 ? 0 : (range * 255 + value / 2) / value;
    int hue = 0;
    if (saturation > 0) {
        // A positive saturation implies a range above 0, so the divisions are valid. Red 200,
        // green 100 and blue 50 give 50 * 43 / 150 = 14. With green and blue exchanged, -14 wraps
        // to 242 in the cast below.
        hue = red == value   ? (green - blue) * kSector / range
            : green == value ? (blue - red) * kSector / range + 85
                             : (red - green) * kSector / range + 170;
    }
    r = uint8_t(hue);
    g = uint8_t(saturation);
    b = uint8_t(value);
}

void HSVToRGB_8(uint8_t& h, uint8_t& s, uint8_t& v)
{
    const uint32_t saturation = s;
    const uint32_t value = v;
    if (saturation == 0) {
        // Keeps grey exact: the formula for `low` would turn a value of 200 into 255 * 200 >> 8 =
        // 199.
        h = s = v;
        return;
    }
    const uint32_t sector = h / kSector;
    // At most 42 * 6 = 252, so the subtractions below can't go below zero.
    const uint32_t fraction = h % kSector * 6;
    const uint8_t low = uint8_t((255 - saturation) * value >> 8);
    const uint8_t falling = uint8_t((65535 - fraction * saturation) * value >> 16);
    const uint8_t rising = uint8_t((65535 - (255 - fraction) * saturation) * value >> 16);
    const uint8_t high = v;
    const uint8_t colors[6][3] = { { high, rising, low }, { falling, high, low }, { low, high, rising },
        { low, falling, high }, { rising, low, high }, { high, low, falling } };
    h = colors[sector][0];
    s = colors[sector][1];
    v = colors[sector][2];
}

void RGBToHSV_8(const CPixels& destination, const CPixels& source)
{
    ConvertPlanes(destination, source, [](uint8_t& r, uint8_t& g, uint8_t& b) { RGBToHSV_8(r, g, b); });
}

void HSVToRGB_8(const CPixels& destination, const CPixels& source)
{
    ConvertPlanes(destination, source, [](uint8_t& h, uint8_t& s, uint8_t& v) { HSVToRGB_8(h, s, v); });
}

void RGBToV_8(const CPixels& destination, const CPixels& source)
{
    for (int32_t y = 0; y < destination.Height(); ++y) {
        const uint8_t* red = PixelRow<uint8_t>(source, 0, y);
        const uint8_t* green = PixelRow<uint8_t>(source, 1, y);
        const uint8_t* blue = PixelRow<uint8_t>(source, 2, y);
        uint8_t* value = PixelRow<uint8_t>(destination, 0, y);
        for (int32_t x = 0; x < destination.Width(); ++x)
            value[x] = std::max({ red[x], green[x], blue[x] });
    }
}

} // namespace Teskar
