/*
 * Makes a pixmap's memory a target for platform drawing. Attaching a pixmap leads to PreparePort,
 * which wraps the pixels in a bitmap context and that in the graphics context GetOSPort returns;
 * VacatePort drops both. The contexts draw straight into the pixmap's memory, so they are valid
 * only while it stays in place. The port's origin has to match the pixmap's: MatchPixmap copies it
 * to the port, and SetOrigin sets it in both.
 */
#include "graphics/CImagePort.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/CGImage.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

namespace {

/// The pixel layout for a format and depth; 0 bits if nothing can draw into it.
struct Layout {
    int bitsPerComponent = 0;
    platform::CGImageAlphaInfo alpha = platform::kCGImageAlphaNone;
};

Layout LayoutOf(EImageFormat format, int32_t depth)
{
    using namespace platform;
    switch (format) {
    case EImageFormat::Color:
        // At 32 bits alpha comes first and the colours are premultiplied by it; 16 bits hold a
        // skipped bit and three components of 5.
        return depth == 32 ? Layout{ 8, kCGImageAlphaPremultipliedFirst }
            : depth == 24  ? Layout{ 8, kCGImageAlphaNone }
            : depth == 16  ? Layout{ 5, kCGImageAlphaNoneSkipFirst }
                           : Layout{};
    case EImageFormat::Gray:
        return depth == 8 || depth == 16 ? Layout{ depth, kCGImageAlphaNone } : Layout{};
    default:
        return { 8, kCGImageAlphaPremultipliedFirst };
    }
}

CRetained<platform::CGColorSpace> ColorSpaceOf(EImageFormat format)
{
    using ColorSpace = CRetained<platform::CGColorSpace>;
    // The Create functions return a reference that the caller owns, hence Adopt.
    return format == EImageFormat::Color ? ColorSpace::Adopt(platform::CGColorSpaceCreateDeviceRGB())
        : format == EImageFormat::Gray   ? ColorSpace::Adopt(platform::CGColorSpaceCreateDeviceGray())
                                         : ColorSpace();
}

} // namespace

CImagePort::CImagePort(EImageFormat format, int32_t depth, int32_t, int32_t)
    : fFormat(format)
    , fDepth(depth)
{
}

CImagePort::~CImagePort()
{
    VacatePort();
    // The pixmap isn't owned by the port, so it is told that the port is going away.
    if (fPixmap)
        fPixmap->ForgetPort();
}

platform::NSGraphicsContext* CImagePort::GetOSPort() const
{
    return fGraphicsContext.Get();
}

void CImagePort::GetPortBounds(CRectL& bounds) const
{
    // Starts at (0, 0) whatever the origin is, unlike GetBounds.
    bounds = fPixmap ? CRectL(0, 0, fPixmap->GetWidth(), fPixmap->GetHeight()) : CRectL();
}

void CImagePort::GetDrawBounds(CRectL& bounds) const
{
    GetBounds(bounds);
}

void CImagePort::GetBounds(CRectL& bounds) const
{
    bounds = fPixmap ? fPixmap->Bounds() : CRectL();
}

void CImagePort::SetBounds(const CRectL& bounds)
{
    if (!fPixmap)
        return;
    fPixmap->SetBounds(bounds);
    MatchPixmap();
}

void CImagePort::SetOrigin(const CPointL& origin)
{
    CSystemPort::SetOrigin(origin);
    if (fPixmap)
        fPixmap->SetOrigin(origin);
}

void CImagePort::MatchPixmap()
{
    // Calls the base class directly, because this class's own SetOrigin would write the origin
    // back to the pixmap.
    CSystemPort::SetOrigin(fPixmap->Origin());
    SetClipRegion(CRegion(fPixmap->Bounds()));
}

platform::CGImage* CImagePort::GetOffscreenImage(
    EImagePixels pixels, platform::CGColorSpace* colorSpace) const
{
    if (!fBitmapContext)
        return nullptr;
    // An image made from the context is a snapshot that later drawing doesn't change. It keeps the
    // context's colour space, so the parameter matters only for shared pixels.
    return pixels == EImagePixels::Shared ? fPixmap->MakePlatformImage(false, colorSpace)
                                          : CGBitmapContextCreateImage(fBitmapContext);
}

void CImagePort::SetPixmap(CDisplayPixmap* pixmap)
{
    // The contexts on the old pixels go before the pointer changes. Setting the same pixmap again
    // rebuilds them without breaking its link to the port, and null just detaches.
    DetachPixmap();
    if (fPixmap && fPixmap != pixmap)
        fPixmap->ForgetPort();
    fPixmap = pixmap;
    AttachPixmap();
}

void CImagePort::AttachPixmap()
{
    if (fPixmap)
        PreparePort();
}

void CImagePort::DetachPixmap()
{
    VacatePort();
}

void CImagePort::PreparePort()
{
    // Allows repeated calls: contexts from an earlier one are released first.
    VacatePort();
    MatchPixmap();
    const Layout layout = LayoutOf(fFormat, fDepth);
    // The pixmap may have fewer bits per pixel than the port.
    const bool doesFit = int64_t(fPixmap->GetWidth()) * fDepth <= int64_t(fPixmap->GetRowBytes()) * 8;
    // A pixmap with 12 bytes per row has room for 96 bits; at a width of 10 a 32-bit port needs
    // 320, so it gets no context.
    if (!layout.bitsPerComponent || !doesFit)
        return;
    const int32_t height = fPixmap->GetHeight();
    fBitmapContext = platform::CGBitmapContextCreate(fPixmap->Base(), fPixmap->GetWidth(), height,
        layout.bitsPerComponent, fPixmap->GetRowBytes(), ColorSpaceOf(fFormat).Get(), layout.alpha);
    if (!fBitmapContext)
        return;
    // The platform counts y upwards from the bottom. After the shift and the flip, y = 0 is the
    // top edge and y = height the bottom one.
    CGContextTranslateCTM(fBitmapContext, 0, height);
    CGContextScaleCTM(fBitmapContext, 1, -1);
    // The factory method returns an autoreleased object. The pool drops that reference at the end
    // of the function, while the member holds its own.
    const platform::NSAutoreleasePool pool;
    fGraphicsContext = CRetained<platform::NSGraphicsContext>(
        platform::NSGraphicsContext::graphicsContextWithGraphicsPort(fBitmapContext, true));
}

void CImagePort::VacatePort()
{
    // The graphics context goes first, since it wraps the bitmap context.
    fGraphicsContext = {};
    if (fBitmapContext)
        CGContextRelease(fBitmapContext);
    fBitmapContext = nullptr;
}

} // namespace Teskar
