#pragma once

#include "foundation/CBlock.h"
#include "pixels/CBasicPixmap.h"

namespace platform {
class CGColorSpace;
class CGImage;
} // namespace platform

namespace Teskar {

class CDisplayPixmap;

/// A drawing port that draws into the pixels of a display pixmap.
class CPixmapPort {
public:
    virtual ~CPixmapPort() = default;

    virtual int32_t GetPixmapDepth() const = 0;
    virtual CDisplayPixmap* GetPixmap() const = 0;
    virtual void SetPixmap(CDisplayPixmap* pixmap) = 0;
    /// Releases the pixels while they are reallocated, and attaches to them again.
    virtual void DetachPixmap() = 0;
    virtual void AttachPixmap() = 0;
};

/// A single plane of interleaved pixels in display format: bytes alpha, red, green, blue. A port can draw
/// into it; whichever of the two is destroyed first detaches from the other.
class CDisplayPixmap : public CBasicPixmap {
public:
    CDisplayPixmap(int32_t bits, int32_t width, int32_t height);
    CDisplayPixmap(CPixmapPort& port, int32_t width, int32_t height);
    /// The copy has no port.
    CDisplayPixmap(const CDisplayPixmap& other);
    ~CDisplayPixmap() override;
    CDisplayPixmap& operator=(const CDisplayPixmap& other);

    void SetDimensions(int32_t width, int32_t height) override;
    using CBasicPixmap::Base;
    uint8_t* Base() override { return fPixels.Pointer(); }

    CPixmapPort* Port() const { return fPort; }
    void SetPort(CPixmapPort* port);
    /// Called by a port that is destroyed or attached to another pixmap.
    void ForgetPort() { fPort = nullptr; }

    /// An image that uses these pixels directly, or null if the depth doesn't support it. The caller owns it,
    /// and must release it before the pixmap is resized or destroyed.
    platform::CGImage* MakePlatformImage(bool alphaFirst, platform::CGColorSpace* colorSpace) const;

protected:
    void ResizePixels(uint64_t bytes) override;

private:
    /// Whether the port still draws into this pixmap.
    bool HasPort() const;
    template <typename Change> void WithPortDetached(Change change);

    CPixmapPort* fPort = nullptr;
    CMemoryBlock fPixels;
};

} // namespace Teskar
