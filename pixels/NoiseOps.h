#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

/// Carries on for the lifetime of the process.
extern uint32_t gRandomSeed;

// Noise for 8-bit samples. The same seed always gives the same noise; the seed is advanced for the next call.

void NoiseFill_8(const CPixels& view, uint32_t& seed = gRandomSeed);

/// `amount` is the standard deviation, in sample levels.
void AddGaussianNoise_8(
    const CPixels& destination, const CPixels& source, int32_t amount, uint32_t& seed = gRandomSeed);
inline void AddGaussianNoise_8(const CPixels& view, int32_t amount, uint32_t& seed = gRandomSeed)
{
    AddGaussianNoise_8(view, view, amount, seed);
}

// Sets a fraction of density / 32768 of the pixels to a colour, in the first planes of the view. The others
// come from the source or a background colour. Colours have one byte per plane.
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
