/*
 * Draws icons, pixmaps and pixels copied from other ports. An anchor point is first turned into a
 * rectangle; source and destination are then cropped together, the pixels become a platform image,
 * and this is drawn in a coordinate system flipped by EnterImageSpace. For pixmaps, cropping and
 * the check for a context come before the conversion, so no pixels are converted in vain. Stamping
 * differs in that the pixels only form a mask that a brush is painted through.
 */
#include "graphics/CSystemPort.h"

#include "graphics/CDrawTools.h"
#include "graphics/CIcon.h"
#include "graphics/CImage.h"
#include "graphics/CRetained.h"
#include "graphics/CTemporaryClipContext.h"
#include "graphics/ContextAttributes.h"
#include "pixels/CDisplayPixmap.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/DisplayOps.h"
#include "pixels/PixmapOps.h"
#include "pixels/ScalePixels.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/CGImage.h"
#include "platform/drawing/IconServices.h"

#include <cmath>

namespace Teskar {

namespace {

using OSImage = CRetained<platform::CGImage>;

/// The rectangle of an image placed with a given point of it at `at`.
CRectL PlaceAt(const CPointL& at, int32_t width, int32_t height, double fx, double fy, CRounding round)
{
    // A 16 by 16 image with fx and fy of 0.5 at (100, 50) gives (92, 42, 108, 58). The cast drops
    // any fraction that is left, so with KeepFraction a width of 15 is shifted by 7.
    const int32_t left = at.x - int32_t(round(fx * width));
    const int32_t top = at.y - int32_t(round(fy * height));
    return { left, top, left + width, top + height };
}

/// Crops the source to the limits, and the destination in proportion. Returns whether anything is left.
bool Crop(CRectL& source, CRectL& destination, const CRectL& limits)
{
    if (source.IsEmpty() || destination.IsEmpty())
        return false;
    CRectL cropped;
    if (!CRectL::_Intersect(source, limits, cropped))
        return false;
    // Cropping the source (0, 0, 10, 10) to a width of 5 turns the destination (0, 0, 20, 20) into
    // (0, 0, 10, 20).
    if (cropped != source) {
        CRectL part = cropped;
        part.Map(source, destination, [](double value) { return std::round(value); });
        source = cropped;
        destination = part;
    }
    // Rounding can leave a strongly shrunk destination without pixels.
    return !destination.IsEmpty();
}

/// Images are drawn upright only if y grows upwards, so this flips the context at `place`. Returns `place` in
/// the new coordinates.
platform::NSRect EnterImageSpace(platform::CGContext* context, const CRectL& place)
{
    // For a place with top 20 and height 10, y = 0 now means 30, the lower edge, and y = 10 means
    // 20. The change isn't undone here, so whatever is drawn next has to use image coordinates.
    CGContextTranslateCTM(context, place.left, place.top);
    CGContextConcatCTM(context, { 1, 0, 0, -1, 0, double(place.Height()) });
    return { {}, { double(place.Width()), double(place.Height()) } };
}

/// The part of a port's pixels to copy to the destination. Null if it is empty.
OSImage CopiedPixels(const CSystemPort& from, CRectL source, CRectL& destination)
{
    // The shared image isn't a snapshot: its pixels are read when it is drawn. The source is a
    // local copy, but the cropped destination reaches the caller.
    const OSImage image = OSImage::Adopt(from.GetOffscreenImage(EImagePixels::Shared, nullptr));
    if (!image || !Crop(source, destination, { 0, 0, image->width(), image->height() }))
        return {};
    return OSImage::Adopt(CGImageCreateWithImageInRect(image.Get(), OSRect(source)));
}

// At 32 bits a pixel this comes to 64 KB.
constexpr int32_t kCachedPixels = 1 << 14;

/// How pixmaps with a given number of planes are converted to images.
struct Conversion {
    void (*prepare)(const CMemoryPixmap&, CDisplayPixmap&, const CRectL&, const CRectL&);
    bool hasAlpha;
};

// The index is the number of planes less one. DrawPixmap takes its upper limit from the length of
// this table.
constexpr Conversion kConversions[] = {
    { PrepareDisplayGrayToRGBNoAlpha, true },
    { PrepareDisplayGrayAlpha, true },
    { PrepareDisplayRGB, false },
    { PrepareDisplayRGBAlphaNoBlend, true },
};

/// Draws a part of a pixmap at `place`, in image coordinates.
void DrawConverted(platform::CGContext* context, const platform::NSRect& place, const CMemoryPixmap& pixmap,
    const CRectL& part, platform::CGColorSpace* colorSpace)
{
    const Conversion& conversion = kConversions[pixmap.GetPlanes() - 1];
    // The conversion keeps the size of the part; scaling is left to CGContextDrawImage.
    CDisplayPixmap display(32, part.Width(), part.Height());
    conversion.prepare(pixmap, display, part, display.Bounds());
    const OSImage image = OSImage::Adopt(display.MakePlatformImage(conversion.hasAlpha, colorSpace));
    CGContextDrawImage(context, place, image.Get());
}

} // namespace

void CSystemPort::Plot(const CIcon& icon, const CPointL& at, double fx, double fy, CRounding round)
{
    Plot(icon, PlaceAt(at, icon.Width(), icon.Height(), fx, fy, round));
}

void CSystemPort::Plot(const CIcon& icon, const CRectL& rect)
{
    if (const CMemoryPixmap* pixmap = icon.Pixmap())
        DrawPixmap(*pixmap, pixmap->Bounds(), rect);
}

void CSystemPort::Stamp(const CIcon& icon, const CPointL& at, const CBrush& brush, EStamp stamp, double fx,
    double fy, CRounding round)
{
    Stamp(icon, PlaceAt(at, icon.Width(), icon.Height(), fx, fy, round), brush, stamp);
}

void CSystemPort::Stamp(const CIcon& icon, const CRectL& rect, const CBrush& brush, EStamp stamp)
{
    if (const CMemoryPixmap* pixmap = icon.Pixmap())
        FillPixmap(*pixmap, pixmap->Bounds(), rect, brush, stamp);
}

void CSystemPort::DrawPicture(
    const CPicture& picture, const CPointL& at, double fx, double fy, CRounding round)
{
    DrawPicture(picture, PlaceAt(at, picture.width, picture.height, fx, fy, round));
}

void CSystemPort::DrawPicture(const CPicture&, const CRectL&) { }

void CSystemPort::DrawPixmap(const CMemoryPixmap& pixmap, const CRectL& source, const CRectL& destination,
    platform::CGColorSpace* colorSpace)
{
    const int32_t planes = pixmap.GetPlanes();
    if (pixmap.GetPixBits() != 8 || planes < 1 || planes > int32_t(std::size(kConversions)) || !GetOSPort())
        return;
    // Cropped to the pixmap first, then, if unscaled, to the clip with the roles of the two
    // swapped. A 100 by 100 pixmap with only its top left 40 by 40 pixels inside the clip has just
    // those converted.
    CRectL from = source;
    CRectL to = destination;
    if (!Crop(from, to, pixmap.Bounds()))
        return;
    // Unscaled pixels can be cropped to the clip region exactly.
    if (from.Size() == to.Size() && !Crop(to, from, fClip.GetBounds()))
        return;

    const CTemporaryClipContext clip(*this);
    const platform::NSRect place = EnterImageSpace(clip.Context(), to);
    if (from.Size() != to.Size()) {
        DrawConverted(clip.Context(), place, pixmap, from, colorSpace);
        return;
    }
    // In strips, so that the converted pixels are still in the processor's cache when they are drawn
    const int32_t rows = std::max(kCachedPixels / from.Width(), 1);
    for (int32_t top = from.top; top < from.bottom; top += rows) {
        const int32_t bottom = std::min(top + rows, from.bottom);
        // Here y runs upwards, so the first strip is the highest. With 100 rows in strips of 64,
        // they are at y = 36 with height 64 and at y = 0 with height 36.
        DrawConverted(clip.Context(),
            { { 0, double(from.bottom) - bottom }, { double(from.Width()), double(bottom) - top } }, pixmap,
            { from.left, top, from.right, bottom }, colorSpace);
    }
}

void CSystemPort::FillPixmap(const CMemoryPixmap& pixmap, const CRectL& source, const CRectL& destination,
    const CBrush& brush, EStamp stamp)
{
    CRectL from = source;
    CRectL to = destination;
    if (pixmap.GetPixBits() != 8 || pixmap.GetPlanes() < 1 || !GetOSPort()
        || !Crop(from, to, pixmap.Bounds()))
        return;

    // The mask has the size of the destination, so ScalePixels does the scaling.
    CDisplayPixmap mask(8, to.Width(), to.Height());
    // Reading a pixmap checks out its tiles, which isn't const.
    ScalePixels(mask, const_cast<CMemoryPixmap&>(pixmap), mask.Bounds(), from, kPixSample_U8, 0, 1,
        pixmap.GetPlanes() - 1, 1);
    if (stamp == EStamp::Inverted)
        InvertPixels(mask);
    const OSImage image = OSImage::Adopt(mask.MakePlatformImage(false, nullptr));

    const CTemporaryClipContext clip(*this);
    const platform::NSRect place = EnterImageSpace(clip.Context(), to);
    CGContextClipToMask(clip.Context(), place, image.Get());
    // Applied directly rather than by SetBrush, so the port's current brush doesn't change.
    brush.Apply(*this);
    // Comes after Apply to have the last word: modes other than Xor are painted with normal
    // blending.
    if (brush.Data().mode != EDrawMode::Xor)
        CGContextSetBlendMode(clip.Context(), platform::kCGBlendModeNormal);
    CGContextFillRect(clip.Context(), place);
}

void CSystemPort::Copy(const CSystemPort& from, const CRectL& source, const CRectL& destination)
{
    CRectL to = destination;
    // Without a context the source isn't even asked for an image.
    const OSImage pixels = GetOSPort() ? CopiedPixels(from, source, to) : OSImage();
    if (!pixels)
        return;
    const CTemporaryClipContext clip(*this);
    const platform::NSRect place = EnterImageSpace(clip.Context(), to);
    CGContextDrawImage(clip.Context(), place, pixels.Get());
}

void CSystemPort::CopyBuffered(const CSystemPort& from, const CRectL& source, const CRectL& destination)
{
    CRectL to = destination;
    // Called to crop the destination and to stop early; the image itself is dropped.
    if (!CopiedPixels(from, source, to))
        return;
    CImage& buffer = CDrawTools::Get()->CopyDisplayImage(to);
    // This uses the caller's coordinates, so the buffer's top left pixel must correspond to that
    // of the cropped destination; the next call then reads from (0, 0). The source is read before
    // this port is drawn on, even if they are the same port.
    buffer.Copy(from, source, destination);
    Copy(buffer, { 0, 0, to.Width(), to.Height() }, to);
}

void CSystemPort::Plot(platform::OpaqueIconRef* icon, const CRectL& rect)
{
    Plot(icon, rect, platform::kAlignAbsoluteCenter, platform::kTransformNone, 0);
}

// The last parameter, the flags, has no effect.
void CSystemPort::Plot(
    platform::OpaqueIconRef* icon, const CRectL& rect, int16_t alignment, int16_t transform, uint32_t)
{
    const CTemporaryClipContext clip(*this);
    if (!clip || !icon)
        return;
    const platform::NSRect place = EnterImageSpace(clip.Context(), rect);
    PlotIconRefInContext(clip.Context(), place, alignment, transform, icon);
}

} // namespace Teskar
