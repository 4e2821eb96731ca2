#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Mixes 8-bit images under a mask, the first plane of its view: 255 shows the foreground alone, 0 the
// background alone. Only the given number of planes is read and written. The table has the layout of
// CBlendTable.

/// Puts the source over what the destination holds.
void Composite_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& mask,
    const uint8_t* table);
void Composite_8(int32_t planes, const CPixels& destination, const CPixels& background,
    const CPixels& foreground, const CPixels& mask, const uint8_t* table);

/// Colours are given as one byte for each plane. An inverted mask shows the source where it is 0.
void CompositeOnSolid_8(int32_t planes, const CPixels& destination, const CPixels& source,
    const CPixels& mask, const uint8_t* color, const uint8_t* table, bool invert);
void CompositeSolids_8(int32_t planes, const CPixels& destination, const CPixels& mask,
    const uint8_t* foreground, const uint8_t* background, const uint8_t* table);

} // namespace Teskar
