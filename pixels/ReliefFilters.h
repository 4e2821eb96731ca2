#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Filters over a sample and its eight neighbours. The middle of what makes the destination sample (x, y)
// is the source sample (x + 1, y + 1). A gain table answers sums of samples with an amount of light;
// results stay within 0 and 255.

/// Where the light comes from.
enum class EDirection : uint32_t { Right, Bottom, Left, Top, BottomRight, BottomLeft, TopLeft, TopRight };

/// Adds what the gain table makes of four times the sample less that of the four nearest neighbours.
void Sharp3x3Gain_8(const CPixels& destination, const CPixels& source, const int32_t* gain);
/// The mean of the four nearest neighbours and the sample, which counts `centerWeight` times.
void Soften3x3Scale_8(const CPixels& destination, const CPixels& source, int32_t centerWeight);
/// Adds the gain of the three neighbours on the lit side less that of the opposite three.
void Emboss3x3Gain_8(
    const CPixels& destination, const CPixels& source, const int32_t* gain, EDirection direction);

// The light that falls on the first plane of a relief, added to the first planes of an image of the
// destination's size, or to a colour with one byte for each plane.
void Texturize_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& relief,
    const int32_t* gain, EDirection direction);
void TexturizeSolid_8(int32_t planes, const CPixels& destination, const CPixels& relief, const uint8_t* color,
    const int32_t* gain, EDirection direction);

} // namespace Teskar
