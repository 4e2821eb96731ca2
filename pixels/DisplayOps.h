#pragma once

#include "foundation/CRect.h"
#include "pixels/CPixels.h"

namespace Teskar {

class CDisplayPixmap;
class CMemoryPixmap;

// Conversions between planes of 8-bit samples and display pixels, whose bytes are alpha, red, green and blue.
// A planar view has red, green and blue or grey, optionally followed by alpha. The destination comes first
// and determines the size.

// Display pixels without alpha: byte 0 is set to 0.
void MakeRGBDisplayPix_RGB(const CPixels& display, const CPixels& source);
void MakeRGBDisplayPix_Gray(const CPixels& display, const CPixels& source);

// Display pixels with alpha, or 255 if the source has none.
void MakeARGBDisplayPix_ARGB(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_RGB(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_AGray(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_Gray(const CPixels& display, const CPixels& source);

/// Reverses the four bytes of each pixel.
void SwapRGBDisplayPix(const CPixels& display);

// The host provides interleaved colour, with an unused byte 0, or ink (0 is white), and the transparency in a
// separate view. The merges convert these to planes; the mattes also premultiply them, using a table laid out
// like CBlendTable.
void Merge_RGBX8_Color32_X8(const CPixels& planes, const CPixels& color, const CPixels& transparency);
void Merge_MX8_Gray8_X8(const CPixels& planes, const CPixels& gray, const CPixels& transparency);
void BlackMat_RGBX8_Color32_X8(
    const CPixels& planes, const CPixels& color, const CPixels& transparency, const uint8_t* table);
void BlackMat_MX8_Gray8_X8(
    const CPixels& planes, const CPixels& gray, const CPixels& transparency, const uint8_t* table);
void BlackMat_MX8(const CPixels& planes, const uint8_t* table);

// Whole pixmaps, for the drawing port. If the areas differ in size, their common size is converted, from the
// top left corner of each. `Gray` and `RGB` refer to the source, which must have those planes.

/// Premultiplied colour.
void PrepareDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
/// Writes colour and alpha to two display pixmaps. Byte 0 of the colour is left unchanged.
void PrepareDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& color, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea);
void PrepareDisplayRGBAlphaNoBlend(const CMemoryPixmap& source, CDisplayPixmap& display,
    const CRectL& sourceArea, const CRectL& displayArea);
/// Byte 0 is left unchanged.
void PrepareDisplayRGB(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
void PrepareDisplayGrayToRGBNoAlpha(const CMemoryPixmap& source, CDisplayPixmap& display,
    const CRectL& sourceArea, const CRectL& displayArea);
void PrepareDisplayGrayAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
void PrepareDisplayGrayAlpha(const CMemoryPixmap& source, CDisplayPixmap& gray, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea);
/// One inverted byte per pixel.
void PrepareDisplayGray(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
/// Sets the alpha of display pixels from the source's first plane, and premultiplies their colours.
void MatDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);

} // namespace Teskar
