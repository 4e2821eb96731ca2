#pragma once

#include "platform/Memory.h"

namespace platform {
class CGImage;
}

namespace Teskar {

class CMemoryPixmap;

/// An image over the pixmap's own pixels, which are 32 bits: alpha, red, green, blue. Null for others. It
/// belongs to the caller and ends before the pixmap.
platform::CGImage* MakeCGImageFromARGBPixmap(const CMemoryPixmap& pixmap);

/// A copy of a picture's handle that belongs to the caller; null for null.
platform::Handle DuplicateOSPicture(platform::Handle picture);

} // namespace Teskar
