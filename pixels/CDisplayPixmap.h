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
    /// Lets go of the pixels while they are reallocated, and takes them up again.
    virtual void DetachPixmap() = 0;
    virtual void AttachPixmap() = 0;
};

/// One plane of interleaved pixels as the display takes them: bytes alpha, red, green, blue. A port may
/// draw into it; whichever of the two ends first lets go of the other.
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
    /// For a port that ends or takes another pixmap.
    void ForgetPort() { fPort = nullptr; }

    /// An image over these same pixels, or null for depths that have none. It belongs to the caller
    /// and ends its use before the pixmap changes size or dies.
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
