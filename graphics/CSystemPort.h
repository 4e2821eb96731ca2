#pragma once

#include "foundation/CFlags.h"
#include "foundation/CRect.h"
#include "graphics/CBrush.h"
#include "graphics/CFont.h"
#include "graphics/CPen.h"
#include "graphics/CRegion.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace platform {
class CGColorSpace;
class CGImage;
class NSGraphicsContext;
class OpaqueIconRef;
enum class NSTextAlignment;
} // namespace platform

namespace Teskar {

class CDrawState;
class CGraphic;
class CIcon;
class CMemoryPixmap;
class CString;

class CGraphicsPort {
public:
    virtual ~CGraphicsPort() = default;
};

/// Whether an attribute is applied to the platform's context now, or by the next drawing call that uses it.
enum class EApply { Later, Now };
/// Which sides of a frame are drawn first; the others then own the corners.
enum class EFrameOrder { TopLeftFirst, BottomRightFirst };
enum class EStamp { Normal, Inverted };
/// What the rectangle of a themed frame refers to.
enum class EThemeRect { Outside, Interior };
/// Whether an image copies the port's pixels, or shows whatever they are when it is drawn.
enum class EImagePixels { Snapshot, Shared };

/// How the position of an anchor within an icon is rounded to whole pixels.
using CRounding = double (*)(double);
inline double KeepFraction(double value)
{
    return value;
}

/// A platform picture. These are never drawn.
struct CPicture {
    void* handle = nullptr;
    int32_t width = 0;
    int32_t height = 0;
};

/// The surface that everything is drawn on, through a platform context supplied by subclasses. Without a
/// context nothing is drawn, and nothing is ever drawn outside the clip region. Draw coordinates are pixels,
/// with y growing downwards; the origin is the coordinate of the top left pixel. The clip region is in draw
/// coordinates, too, and keeps covering the same pixels when the origin changes.
class CSystemPort : public CGraphicsPort {
public:
    CSystemPort();
    ~CSystemPort() override;

    // The platform side
    virtual platform::NSGraphicsContext* GetOSPort() const = 0;
    virtual void* GetOSDevice() const { return nullptr; }
    virtual void SetOSPort(platform::NSGraphicsContext*) { }
    /// Returns whether it made a context current; `UnlockFocus` is only called if it did.
    virtual bool LockFocus() { return false; }
    virtual void UnlockFocus() { }
    /// Starting at (0, 0)
    virtual void GetPortBounds(CRectL& bounds) const = 0;
    /// In draw coordinates
    virtual void GetDrawBounds(CRectL& bounds) const = 0;
    virtual CPointL GetGlobalOrigin() const { return {}; }
    virtual platform::NSGraphicsContext* SetCurrent() { return GetOSPort(); }
    virtual platform::NSGraphicsContext* DefaultDrawState() { return GetOSPort(); }
    virtual void* PrepareDevice() { return nullptr; }
    virtual void RestoreDevice(void*) { }
    virtual bool IsBusy() const { return false; }
    virtual int32_t PixelDepth() const { return 32; }
    bool IsColor() const { return PixelDepth() > 1; }
    bool IsIndexed() const { return PixelDepth() < 9; }
    void SetDefaults();
    void FlushPortBuffer();

    // Origin and clip
    CPointL GetOrigin() const { return fOrigin; }
    virtual void SetOrigin(const CPointL& origin);
    void GetClipRegion(CRegion& clip) const { clip = fClip; }
    const CRegion& ClipRegion() const { return fClip; }
    void SetClipRegion(const CRegion& clip) { fClip = clip; }
    void SetOriginAndClip(const CPointL& origin, const CRegion& clip);
    void AddOrigin(const CPointL& distance);
    void SubOrigin(const CPointL& distance);
    void DefaultOrigin() { SetOrigin({}); }
    void ClipAll();
    void GetOriginAndClip(CPointL& origin, CRegion& clip) const;
    void DefaultOriginAndClipAll();
    void InitOriginAndClip();
    /// An image of the port's pixels, owned by the caller, or null if there is none.
    virtual platform::CGImage* GetOffscreenImage(EImagePixels, platform::CGColorSpace*) const
    {
        return nullptr;
    }

    CPointL PortToDrawOffset() const { return GetOrigin(); }
    template <typename Shape> void PortToDraw(Shape& shape) const;
    template <typename Shape> void DrawToPort(Shape& shape) const;

    // Attributes. Those passed to a drawing call become the port's current ones.
    void GetDrawState(CDrawState& state) const;
    void SetDrawState(const CDrawState& state);
    const CBrush& GetBrush() const { return fBrush; }
    const CPen& GetPen() const { return fPen; }
    const CBrush& GetEraser() const { return fEraser; }
    const CFont& GetFont() const { return fFont; }
    void SetBrush(const CBrush& brush, EApply apply = EApply::Later);
    void SetPen(const CPen& pen, EApply apply = EApply::Later);
    void SetBrushWithPen(const CBrush& brush, const CPen& pen, EApply apply = EApply::Later);
    void SetEraser(const CBrush& brush, EApply apply = EApply::Later);
    void SetFont(const CFont& font, EApply apply = EApply::Later);

    // Lines. Horizontal and vertical ones include the pixels at both ends.
    void RenderLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, const CPen& pen);
    void MoveTo(int32_t x, int32_t y) { fPenLocation = { x, y }; }
    void MoveTo(const CPointL& to) { fPenLocation = to; }
    void LineTo(int32_t x, int32_t y) { DrawLine(fPenLocation.x, fPenLocation.y, x, y); }
    void LineTo(const CPointL& to) { LineTo(to.x, to.y); }
    void Line(int32_t dx, int32_t dy) { LineTo(fPenLocation.x + dx, fPenLocation.y + dy); }
    void Line(const CPointL& distance) { Line(distance.x, distance.y); }
    void DrawLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2) { DrawLine(x1, y1, x2, y2, fPen); }
    void DrawLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, const CPen& pen);
    void DrawLine(const CPointL& from, const CPointL& to) { DrawLine(from.x, from.y, to.x, to.y); }
    void DrawLine(const CPointL& from, const CPointL& to, const CPen& pen)
    {
        DrawLine(from.x, from.y, to.x, to.y, pen);
    }

    // Rectangles. Fill, stroke and erase can each be null; erase only counts if the other two are.
    void RenderRect(const CRectL& rect, const CBrush* fill, const CPen* stroke, const CBrush* erase);
    void FillRect(const CRectL& rect) { RenderRect(rect, &fBrush, nullptr, nullptr); }
    void FillRect(const CRectL& rect, const CBrush& brush) { RenderRect(rect, &brush, nullptr, nullptr); }
    void StrokeRect(const CRectL& rect) { RenderRect(rect, nullptr, &fPen, nullptr); }
    void StrokeRect(const CRectL& rect, const CPen& pen) { RenderRect(rect, nullptr, &pen, nullptr); }
    void DrawRect(const CRectL& rect) { RenderRect(rect, &fBrush, &fPen, nullptr); }
    void DrawRect(const CRectL& rect, const CBrush& brush, const CPen& pen)
    {
        RenderRect(rect, &brush, &pen, nullptr);
    }
    void EraseRect(const CRectL& rect) { RenderRect(rect, nullptr, nullptr, &fEraser); }
    void EraseRect(const CRectL& rect, const CBrush& brush) { RenderRect(rect, nullptr, nullptr, &brush); }
    void InvertRect(const CRectL& rect);

    // Ovals, given by their bounding rectangle
    void RenderOval(const CRectL& rect, const CBrush* fill, const CPen* stroke, const CBrush* erase);
    void FillOval(const CRectL& rect) { RenderOval(rect, &fBrush, nullptr, nullptr); }
    void FillOval(const CRectL& rect, const CBrush& brush) { RenderOval(rect, &brush, nullptr, nullptr); }
    void StrokeOval(const CRectL& rect) { RenderOval(rect, nullptr, &fPen, nullptr); }
    void StrokeOval(const CRectL& rect, const CPen& pen) { RenderOval(rect, nullptr, &pen, nullptr); }
    void DrawOval(const CRectL& rect) { RenderOval(rect, &fBrush, &fPen, nullptr); }
    void DrawOval(const CRectL& rect, const CBrush& brush, const CPen& pen)
    {
        RenderOval(rect, &brush, &pen, nullptr);
    }
    void EraseOval(const CRectL& rect) { RenderOval(rect, nullptr, nullptr, &fEraser); }
    void EraseOval(const CRectL& rect, const CBrush& brush) { RenderOval(rect, nullptr, nullptr, &brush); }
    void InvertOval(const CRectL& rect);

    // Rounded rectangles. Their short sides are always semicircles, whatever corner size is passed.
    void RenderRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight, const CBrush* fill,
        const CPen* stroke, const CBrush* erase);
    void FillRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, &fBrush, nullptr, nullptr);
    }
    void FillRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight, const CBrush& brush)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, &brush, nullptr, nullptr);
    }
    void StrokeRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, nullptr, &fPen, nullptr);
    }
    void StrokeRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight, const CPen& pen)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, nullptr, &pen, nullptr);
    }
    void DrawRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, &fBrush, &fPen, nullptr);
    }
    void DrawRoundRect(
        const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight, const CBrush& brush, const CPen& pen)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, &brush, &pen, nullptr);
    }
    void EraseRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, nullptr, nullptr, &fEraser);
    }
    void EraseRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight, const CBrush& brush)
    {
        RenderRoundRect(rect, cornerWidth, cornerHeight, nullptr, nullptr, &brush);
    }
    void InvertRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight);

    // Regions. Stroking outlines each of the region's rectangles.
    void RenderRegion(const CRegion& region, const CBrush* fill, const CPen* stroke, const CBrush* erase);
    void FillRegion(const CRegion& region) { RenderRegion(region, &fBrush, nullptr, nullptr); }
    void FillRegion(const CRegion& region, const CBrush& brush)
    {
        RenderRegion(region, &brush, nullptr, nullptr);
    }
    void StrokeRegion(const CRegion& region) { RenderRegion(region, nullptr, &fPen, nullptr); }
    void StrokeRegion(const CRegion& region, const CPen& pen)
    {
        RenderRegion(region, nullptr, &pen, nullptr);
    }
    void DrawRegion(const CRegion& region) { RenderRegion(region, &fBrush, &fPen, nullptr); }
    void DrawRegion(const CRegion& region, const CBrush& brush, const CPen& pen)
    {
        RenderRegion(region, &brush, &pen, nullptr);
    }
    void EraseRegion(const CRegion& region) { RenderRegion(region, nullptr, nullptr, &fEraser); }
    void EraseRegion(const CRegion& region, const CBrush& brush)
    {
        RenderRegion(region, nullptr, nullptr, &brush);
    }
    void InvertRegion(const CRegion& region);

    // Frames inside a rectangle. `sides` holds the widths of the four sides; a null brush skips its part.
    void Frame(const CRectL& outer, const CRectL& sides, const CBrush& brush);
    void Frame(const CRectL& outer, const CRectL& sides, const CBrush* left, const CBrush* top,
        const CBrush* right, const CBrush* bottom, EFrameOrder order);
    void Frame(const CRectL& outer, const CRectL& sides, const CBrush* left, const CBrush* topLeft,
        const CBrush* top, const CBrush* topRight, const CBrush* right, const CBrush* bottomRight,
        const CBrush* bottom, const CBrush* bottomLeft);

    // Text. The flags are `ETextFlags`. Measuring needs no context.
    void FontMetrics(CFontMetrics& metrics) const { FontMetrics(fFont, metrics); }
    void FontMetrics(const CFont& font, CFontMetrics& metrics) const { metrics = font.Metrics(); }
    int32_t StringWidth(const CString& text, CFlags<uint32_t> flags = 0) const
    {
        return StringWidth(text, fFont, flags);
    }
    static int32_t StringWidth(const CString& text, const CFont& font, CFlags<uint32_t> flags = 0);
    /// With `kText_Wrap`, the size of the text when wrapped at the width.
    CPointL TextDimensions(
        const CString& text, const CFont& font, int32_t width, CFlags<uint32_t> flags) const;
    void TrimStringToFit(CString& text, int32_t width, ETextTrim trim, CFlags<uint32_t> flags = 0) const
    {
        TrimStringToFit(text, fFont, width, trim, flags);
    }
    void TrimStringToFit(
        CString& text, const CFont& font, int32_t width, ETextTrim trim, CFlags<uint32_t> flags = 0) const;
    void DrawString(const CString& text, const CPointL& at, ETextAlign align, ETextPos position,
        CFlags<uint32_t> flags = 0)
    {
        DrawString(text, at, fFont, align, position, flags);
    }
    void DrawString(const CString& text, const CPointL& at, const CFont& font, ETextAlign align,
        ETextPos position, CFlags<uint32_t> flags = 0);
    void DrawString(const CString& text, const CRectL& rect, ETextAlign horizontal, ETextAlign vertical,
        CFlags<uint32_t> flags = 0)
    {
        DrawString(text, rect, fFont, horizontal, vertical, flags);
    }
    void DrawString(const CString& text, const CRectL& rect, const CFont& font, ETextAlign horizontal,
        ETextAlign vertical, CFlags<uint32_t> flags = 0);
    static platform::NSTextAlignment OSAlignment(ETextAlign align);
    /// Wraps the text in the rectangle. The brush becomes the port's erase brush.
    void DrawTextBox(const CString& text, const CRectL& rect, const CFont& font, const CBrush& brush,
        ETextAlign align, CFlags<uint32_t> flags = 0);
    void DrawTextBox(const CString& text, const CRectL& rect, const CFont& font, ETextAlign align,
        CFlags<uint32_t> flags = 0)
    {
        DrawTextBox(text, rect, font, fEraser, align, flags);
    }
    void DrawTextBox(const CString& text, const CRectL& rect, ETextAlign align, CFlags<uint32_t> flags = 0)
    {
        DrawTextBox(text, rect, fFont, align, flags);
    }

    // Images. `fx` and `fy` say which point of the image is placed there: 0.5 and 0.5 is its centre.
    void Plot(const CIcon& icon, const CPointL& at, double fx, double fy, CRounding round = KeepFraction);
    void Plot(const CIcon& icon, const CRectL& rect);
    /// Paints a brush through the icon.
    void Stamp(const CIcon& icon, const CPointL& at, const CBrush& brush, EStamp stamp, double fx, double fy,
        CRounding round = KeepFraction);
    void Stamp(const CIcon& icon, const CRectL& rect, const CBrush& brush, EStamp stamp = EStamp::Normal);
    void DrawPicture(const CPicture& picture, const CPointL& at, double fx, double fy, CRounding round);
    void DrawPicture(const CPicture& picture, const CRectL& rect);
    void DrawPixmap(const CMemoryPixmap& pixmap, const CRectL& source, const CRectL& destination,
        platform::CGColorSpace* colorSpace = nullptr);
    /// Paints a brush through the pixmap's last plane.
    void FillPixmap(const CMemoryPixmap& pixmap, const CRectL& source, const CRectL& destination,
        const CBrush& brush, EStamp stamp = EStamp::Normal);
    void DrawGraphic(const CGraphic& graphic);
    /// Copies pixels from an image port. `source` is relative to the image's top left pixel.
    void Copy(const CSystemPort& from, const CRectL& source, const CRectL& destination);
    void CopyBuffered(const CSystemPort& from, const CRectL& source, const CRectL& destination);
    void Plot(platform::OpaqueIconRef* icon, const CRectL& rect);
    void Plot(platform::OpaqueIconRef* icon, const CRectL& rect, int16_t alignment, int16_t transform,
        uint32_t flags);

    // The platform's theme, by its numbers
    platform::NSGraphicsContext* SetThemeBackground(int16_t color);
    platform::NSGraphicsContext* SetThemeForeground(int16_t color);
    platform::NSGraphicsContext* SetThemeTextColor(int16_t color);
    void DrawThemeFrame(const CRectL& rect, EThemeFrame frame, uint32_t state, EThemeRect meaning);
    void DrawThemeButton(
        const CRectL& rect, uint16_t kind, uint16_t value, uint32_t state, uint16_t adornment);

private:
    friend class CSaveGraphicsPort;
    friend class CTemporaryClipContext;

    CPointL fPenLocation;
    CBrush fBrush;
    CPen fPen;
    CBrush fEraser{ CColor(0x00FFFFFF) };
    CFont fFont;
    CPointL fOrigin;
    CRegion fClip;
};

template <typename Shape> void CSystemPort::PortToDraw(Shape& shape) const
{
    const CPointL offset = PortToDrawOffset();
    shape.Offset(offset.x, offset.y);
}

template <typename Shape> void CSystemPort::DrawToPort(Shape& shape) const
{
    const CPointL offset = PortToDrawOffset();
    shape.Offset(-offset.x, -offset.y);
}

} // namespace Teskar
