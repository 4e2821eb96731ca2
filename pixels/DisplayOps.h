#pragma once

#include "foundation/CRect.h"
#include "pixels/CPixels.h"

namespace Teskar {

class CDisplayPixmap;
class CMemoryPixmap;

// Between planes of 8-bit samples and display pixels, which are bytes alpha, red, green, blue in this
// order. A planar view holds red, green, blue and perhaps alpha, or gray and perhaps alpha. The
// destination view is the first one and gives the size.

// Display pixels without alpha: byte 0 becomes 0.
void MakeRGBDisplayPix_RGB(const CPixels& display, const CPixels& source);
void MakeRGBDisplayPix_Gray(const CPixels& display, const CPixels& source);

// Display pixels with alpha, 255 where the source has none.
void MakeARGBDisplayPix_ARGB(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_RGB(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_AGray(const CPixels& display, const CPixels& source);
void MakeARGBDisplayPix_Gray(const CPixels& display, const CPixels& source);

/// Reverses the four bytes of each pixel.
void SwapRGBDisplayPix(const CPixels& display);

// The host hands out interleaved colour, whose byte 0 means nothing, or ink (0 is white), with the
// transparency in a view of its own. The merges give planes; the mattes also premultiply them through a
// table that has the layout of CBlendTable.
void Merge_RGBX8_Color32_X8(const CPixels& planes, const CPixels& color, const CPixels& transparency);
void Merge_MX8_Gray8_X8(const CPixels& planes, const CPixels& gray, const CPixels& transparency);
void BlackMat_RGBX8_Color32_X8(
    const CPixels& planes, const CPixels& color, const CPixels& transparency, const uint8_t* table);
void BlackMat_MX8_Gray8_X8(
    const CPixels& planes, const CPixels& gray, const CPixels& transparency, const uint8_t* table);
void BlackMat_MX8(const CPixels& planes, const uint8_t* table);

// Whole pixmaps for the drawing port. Of unequal areas the part common to both sizes is converted, from
// the top left corner of each. `Gray` and `RGB` say what the source has; its planes must be there.

/// Premultiplied colour.
void PrepareDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
/// Colour and alpha into two display pixmaps. Byte 0 of the colour stays.
void PrepareDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& color, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea);
void PrepareDisplayRGBAlphaNoBlend(const CMemoryPixmap& source, CDisplayPixmap& display,
    const CRectL& sourceArea, const CRectL& displayArea);
/// Byte 0 stays.
void PrepareDisplayRGB(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
void PrepareDisplayGrayToRGBNoAlpha(const CMemoryPixmap& source, CDisplayPixmap& display,
    const CRectL& sourceArea, const CRectL& displayArea);
void PrepareDisplayGrayAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
void PrepareDisplayGrayAlpha(const CMemoryPixmap& source, CDisplayPixmap& gray, CDisplayPixmap& alpha,
    const CRectL& sourceArea, const CRectL& displayArea);
/// One inverted byte for each pixel.
void PrepareDisplayGray(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);
/// Gives display pixels that hold colour the alpha of the source's first plane, and premultiplies them.
void MatDisplayRGBAlpha(const CMemoryPixmap& source, CDisplayPixmap& display, const CRectL& sourceArea,
    const CRectL& displayArea);

} // namespace Teskar
