#pragma once

#include "graphics/CRetained.h"
#include "graphics/CSystemPort.h"
#include "pixels/CDisplayPixmap.h"

namespace platform {
class CGContext;
}

namespace Teskar {

/// Draws into the pixels of a display pixmap instead of a window. Colour images have 16, 24 or 32 bits per
/// pixel, grey ones 8 or 16; at other depths nothing is drawn.
class CImagePort : public CSystemPort, public CPixmapPort {
public:
    /// The size comes from the pixmap that is attached.
    CImagePort(EImageFormat format, int32_t depth, int32_t width, int32_t height);
    ~CImagePort() override;

    platform::NSGraphicsContext* GetOSPort() const override;
    void GetPortBounds(CRectL& bounds) const override;
    void GetDrawBounds(CRectL& bounds) const override;
    using CSystemPort::SetOrigin;
    /// Moves the pixmap's origin as well.
    void SetOrigin(const CPointL& origin) override;
    platform::CGImage* GetOffscreenImage(
        EImagePixels pixels, platform::CGColorSpace* colorSpace) const override;

    int32_t GetPixmapDepth() const override { return fDepth; }
    CDisplayPixmap* GetPixmap() const override { return fPixmap; }
    void SetPixmap(CDisplayPixmap* pixmap) override;
    void AttachPixmap() override;
    void DetachPixmap() override;

    void GetBounds(CRectL& bounds) const;
    /// Allocates new, uninitialised pixels; the origin becomes the new top left corner.
    void SetBounds(const CRectL& bounds);
    void PreparePort();
    void VacatePort();
    void Dispose() { VacatePort(); }

private:
    /// Aligns the port's coordinates with the pixmap's, and makes the whole pixmap drawable.
    void MatchPixmap();

    CDisplayPixmap* fPixmap = nullptr;
    EImageFormat fFormat;
    int32_t fDepth;
    CRetained<platform::NSGraphicsContext> fGraphicsContext;
    platform::CGContext* fBitmapContext = nullptr;
};

} // namespace Teskar
