#pragma once

#include "pixels/CPixels.h"

namespace Teskar {

// Blends 8-bit images using a mask, the first plane of its view: 255 shows only the foreground, 0 only the
// background. Only the given number of planes is read and written. The table is laid out like CBlendTable.

/// Draws the source over the destination.
void Composite_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& mask,
    const uint8_t* table);
void Composite_8(int32_t planes, const CPixels& destination, const CPixels& background,
    const CPixels& foreground, const CPixels& mask, const uint8_t* table);

/// Colours have one byte per plane. An inverted mask shows the source where it is 0.
void CompositeOnSolid_8(int32_t planes, const CPixels& destination, const CPixels& source,
    const CPixels& mask, const uint8_t* color, const uint8_t* table, bool invert);
void CompositeSolids_8(int32_t planes, const CPixels& destination, const CPixels& mask,
    const uint8_t* foreground, const uint8_t* background, const uint8_t* table);

} // namespace Teskar
