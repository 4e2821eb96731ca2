#pragma once

#include "platform/Memory.h"

namespace platform {
class CGImage;
}

namespace Teskar {

class CMemoryPixmap;

/// An image that uses the pixels of a 32-bit pixmap (alpha, red, green, blue) directly; null for other
/// formats. The caller owns it, and must release it before the pixmap.
platform::CGImage* MakeCGImageFromARGBPixmap(const CMemoryPixmap& pixmap);

/// A copy of a picture handle, owned by the caller; null for null.
platform::Handle DuplicateOSPicture(platform::Handle picture);

} // namespace Teskar
