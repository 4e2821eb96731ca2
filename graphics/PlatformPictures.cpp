/*
 * Wraps pixmap memory as a platform image and copies picture handles, giving the caller a new
 * object in both cases.
 */
#include "graphics/PlatformPictures.h"

#include "foundation/CException.h"
#include "pixels/CMemoryPixmap.h"
#include "platform/Status.h"
#include "platform/drawing/CGImage.h"

#include <cstring>

namespace Teskar {

platform::CGImage* MakeCGImageFromARGBPixmap(const CMemoryPixmap& pixmap)
{
    if (pixmap.GetPixBits() != 32)
        return nullptr;
    return platform::CGImageCreate(pixmap.Base(), pixmap.GetWidth(), pixmap.GetHeight(), 32,
        pixmap.GetRowBytes(), nullptr, platform::kCGImageAlphaFirst);
}

platform::Handle DuplicateOSPicture(platform::Handle picture)
{
    if (!picture)
        return nullptr;
    const uint64_t size = platform::GetHandleSize(picture);
    platform::Handle copy = platform::NewHandle(size);
    // Null is returned only when there was no picture. Running out of memory throws, so a caller
    // can tell the two apart.
    if (!copy)
        throw CSystemError(platform::memFullErr);
    std::memcpy(*copy, *picture, size);
    return copy;
}

} // namespace Teskar
