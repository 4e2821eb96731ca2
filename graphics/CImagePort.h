#pragma once

#include "graphics/CRetained.h"
#include "graphics/CSystemPort.h"
#include "pixels/CDisplayPixmap.h"

namespace platform {
class CGContext;
}

namespace Teskar {

/// Draws into the pixels of a display pixmap instead of a window. Colour has 16, 24 or 32 bits for each
/// pixel, gray 8 or 16; with other depths nothing is drawn.
class CImagePort : public CSystemPort, public CPixmapPort {
public:
    /// The pixmap that is attached decides the size.
    CImagePort(EImageFormat format, int32_t depth, int32_t width, int32_t height);
    ~CImagePort() override;

    platform::NSGraphicsContext* GetOSPort() const override;
    void GetPortBounds(CRectL& bounds) const override;
    void GetDrawBounds(CRectL& bounds) const override;
    using CSystemPort::SetOrigin;
    /// The pixmap's origin moves along.
    void SetOrigin(const CPointL& origin) override;
    platform::CGImage* GetOffscreenImage(
        EImagePixels pixels, platform::CGColorSpace* colorSpace) const override;

    int32_t GetPixmapDepth() const override { return fDepth; }
    CDisplayPixmap* GetPixmap() const override { return fPixmap; }
    void SetPixmap(CDisplayPixmap* pixmap) override;
    void AttachPixmap() override;
    void DetachPixmap() override;

    void GetBounds(CRectL& bounds) const;
    /// New pixels, undefined at first; the origin becomes the new top left corner.
    void SetBounds(const CRectL& bounds);
    void PreparePort();
    void VacatePort();
    void Dispose() { VacatePort(); }

private:
    /// Port and pixmap count alike, and all of the pixmap can be drawn on.
    void MatchPixmap();

    CDisplayPixmap* fPixmap = nullptr;
    EImageFormat fFormat;
    int32_t fDepth;
    CRetained<platform::NSGraphicsContext> fGraphicsContext;
    platform::CGContext* fBitmapContext = nullptr;
};

} // namespace Teskar
