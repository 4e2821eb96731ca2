#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Filters over a sample and its eight neighbours. The destination sample (x, y) is centred on the source
// sample (x + 1, y + 1). A gain table maps sums of samples to an amount of light; results are pinned to 0 to
// 255.

/// Where the light comes from.
enum class EDirection : uint32_t { Right, Bottom, Left, Top, BottomRight, BottomLeft, TopLeft, TopRight };

/// Adds the gain of four times the sample minus that of its four nearest neighbours.
void Sharp3x3Gain_8(const CPixels& destination, const CPixels& source, const int32_t* gain);
/// The mean of the four nearest neighbours and the sample, which is weighted by `centerWeight`.
void Soften3x3Scale_8(const CPixels& destination, const CPixels& source, int32_t centerWeight);
/// Adds the gain of the three neighbours on the lit side minus that of the opposite three.
void Emboss3x3Gain_8(
    const CPixels& destination, const CPixels& source, const int32_t* gain, EDirection direction);

// Adds the light on the first plane of a relief to the first planes of an image of the destination's size, or
// to a colour with one byte per plane.
void Texturize_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& relief,
    const int32_t* gain, EDirection direction);
void TexturizeSolid_8(int32_t planes, const CPixels& destination, const CPixels& relief, const uint8_t* color,
    const int32_t* gain, EDirection direction);

} // namespace Teskar
