/*
 * The port is constructed before the pixmap that refers to it, and destroyed after it.
 */
#include "graphics/CImage.h"

namespace Teskar {

CImage::CImage(EImageFormat format, int32_t depth, int32_t width, int32_t height)
    : CImagePort(format, depth, width, height)
    , fOwnPixmap(*this, width, height)
{
}

CImage::~CImage() = default;

} // namespace Teskar
