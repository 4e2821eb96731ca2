/*
 * Holds display pixels in one memory block and keeps the link with a drawing port consistent while
 * that block changes. Assignment and resizing go through WithPortDetached, since both can move the
 * memory under the port. SetPort and the constructor with a port allocate first and connect
 * afterwards.
 */
#include "pixels/CDisplayPixmap.h"

#include "foundation/SystemQueries.h"
#include "platform/drawing/CGImage.h"

namespace Teskar {

namespace {

constexpr int32_t kRowAlign = 4;
constexpr int32_t kFirstSystemWithOwnColors = 0x1060;

} // namespace

CDisplayPixmap::CDisplayPixmap(int32_t bits, int32_t width, int32_t height)
    : CBasicPixmap(bits, width, height, 1, kRowAlign)
{
    ResizePixels(PixelBytes());
}

CDisplayPixmap::CDisplayPixmap(CPixmapPort& port, int32_t width, int32_t height)
    : CDisplayPixmap(port.GetPixmapDepth(), width, height)
{
    fPort = &port;
    port.SetPixmap(this);
}

CDisplayPixmap::CDisplayPixmap(const CDisplayPixmap& other)
    : CBasicPixmap(other)
    , fPixels(other.fPixels)
{
}

CDisplayPixmap::~CDisplayPixmap()
{
    // A port that has moved to another pixmap is left alone.
    if (HasPort())
        fPort->SetPixmap(nullptr);
}

CDisplayPixmap& CDisplayPixmap::operator=(const CDisplayPixmap& other)
{
    if (this != &other) {
        WithPortDetached([&] {
            // Memory comes first, so that if copying it throws, the old dimensions still apply.
            fPixels = other.fPixels;
            CBasicPixmap::operator=(other);
        });
    }
    return *this;
}

void CDisplayPixmap::SetDimensions(int32_t width, int32_t height)
{
    if (width != GetWidth() || height != GetHeight())
        WithPortDetached([=, this] { CBasicPixmap::SetDimensions(width, height); });
}

void CDisplayPixmap::SetPort(CPixmapPort* port)
{
    if (port == fPort)
        return;
    if (HasPort())
        fPort->SetPixmap(nullptr);
    fPort = nullptr;
    if (!port) {
        // The dimensions stay, and a later call with a port allocates for them again.
        fPixels.BaseFree();
        return;
    }
    ResizePixels(PixelBytes());
    fPort = port;
    port->SetPixmap(this);
}

bool CDisplayPixmap::HasPort() const
{
    // The port is asked because it may have switched pixmaps while fPort still points to it.
    return fPort && fPort->GetPixmap() == this;
}

template <typename Change> void CDisplayPixmap::WithPortDetached(Change change)
{
    if (!HasPort()) {
        change();
        return;
    }
    fPort->DetachPixmap();
    try {
        change();
    } catch (...) {
        // The port is attached again even on failure, before the exception continues.
        fPort->AttachPixmap();
        throw;
    }
    fPort->AttachPixmap();
}

platform::CGImage* CDisplayPixmap::MakePlatformImage(
    bool alphaFirst, platform::CGColorSpace* colorSpace) const
{
    const int32_t bits = GetPixBits();
    if (bits != 8 && bits != 24 && bits != 32)
        return nullptr;
    if (GSystemVersion() < kFirstSystemWithOwnColors)
        colorSpace = nullptr;
    // Only 32-bit pixels have an alpha byte; without alphaFirst it is skipped.
    const auto info = bits != 32 ? platform::kCGImageAlphaNone
        : alphaFirst             ? platform::kCGImageAlphaFirst
                                 : platform::kCGImageAlphaNoneSkipFirst;
    return platform::CGImageCreate(Base(), GetWidth(), GetHeight(), bits, GetRowBytes(), colorSpace, info);
}

void CDisplayPixmap::ResizePixels(uint64_t bytes)
{
    fPixels.BaseAlloc(bytes, false);
}

} // namespace Teskar
