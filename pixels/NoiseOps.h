#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// Goes on through the whole life of the process.
extern uint32_t gRandomSeed;

// Noise in 8-bit samples. The same seed always gives the same noise; the seed is left where the next call
// goes on.

void NoiseFill_8(const CPixels& view, uint32_t& seed = gRandomSeed);

/// `amount` is the standard deviation in steps of the samples.
void AddGaussianNoise_8(
    const CPixels& destination, const CPixels& source, int32_t amount, uint32_t& seed = gRandomSeed);
inline void AddGaussianNoise_8(const CPixels& view, int32_t amount, uint32_t& seed = gRandomSeed)
{
    AddGaussianNoise_8(view, view, amount, seed);
}

// Gives a share of density / 32768 of the pixels a colour, in the first planes of the view. The others are
// those of the source or of a background colour. Colours have one byte for each plane.
void AddSolidNoise_8(int32_t planes, const CPixels& destination, const CPixels& source, const uint8_t* color,
    int32_t density, uint32_t& seed = gRandomSeed);
inline void AddSolidNoise_8(
    int32_t planes, const CPixels& view, const uint8_t* color, int32_t density, uint32_t& seed = gRandomSeed)
{
    AddSolidNoise_8(planes, view, view, color, density, seed);
}
void AddSolidNoise_8(int32_t planes, const CPixels& destination, const uint8_t* background,
    const uint8_t* color, int32_t density, uint32_t& seed = gRandomSeed);

} // namespace Teskar
