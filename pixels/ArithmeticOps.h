#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Arithmetic on 8-bit samples: destination = a op b. Mod wraps around, Pin stays within 0 and 255.

void AddMod_8(const CPixels& destination, const CPixels& a, const CPixels& b);
void AddPin_8(const CPixels& destination, const CPixels& a, const CPixels& b);
/// Adds the entries that a table of 256 has for the samples of b, and pins.
void AddMap_8(const CPixels& destination, const CPixels& a, const CPixels& b, const int32_t* map);
void SubMod_8(const CPixels& destination, const CPixels& a, const CPixels& b);
void SubPin_8(const CPixels& destination, const CPixels& a, const CPixels& b);

inline void AddMod_8(const CPixels& destination, const CPixels& b)
{
    AddMod_8(destination, destination, b);
}
inline void AddPin_8(const CPixels& destination, const CPixels& b)
{
    AddPin_8(destination, destination, b);
}
inline void AddMap_8(const CPixels& destination, const CPixels& b, const int32_t* map)
{
    AddMap_8(destination, destination, b, map);
}
inline void SubMod_8(const CPixels& destination, const CPixels& b)
{
    SubMod_8(destination, destination, b);
}
inline void SubPin_8(const CPixels& destination, const CPixels& b)
{
    SubPin_8(destination, destination, b);
}

/// The mean of both, rounded down.
void Average_8(const CPixels& destination, const CPixels& source);

// Writes the mean of the source's first two, three or four planes to the destination's first plane. With
// three planes, a remainder of one already rounds up.
void SumAve2_8(const CPixels& destination, const CPixels& source);
void SumAve3_8(const CPixels& destination, const CPixels& source);
void SumAve4_8(const CPixels& destination, const CPixels& source);

/// Copies the source's first plane into the first `planes` planes of the destination.
void Replicate_8(int32_t planes, const CPixels& destination, const CPixels& source);

} // namespace Teskar
