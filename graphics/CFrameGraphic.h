#pragma once

#include "foundation/CRect.h"
#include "graphics/CGraphic.h"
#include "graphics/DrawModes.h"

namespace Teskar {

class CBrush;

/// A frame inside a rectangle, in one of the framework's styles, and the properties of those styles. The
/// widths of the four sides are passed as a rectangle.
class CFrameGraphic : public CGraphic {
public:
    explicit CFrameGraphic(EFrameStyle style);
    CFrameGraphic(const CRectL& bounds, EFrameStyle style);

    void Draw(CSystemPort& port) const override;
    virtual bool TransparentFrame() const;
    bool FillBrush(CBrush& brush) const { return FrameFillBrush(fStyle, brush); }
    CRectL GetInterior() const { return InnerFrame(fBounds, fStyle); }
    void GetInterior(CRectL& interior) const { interior = GetInterior(); }

    static void DrawFrame(CSystemPort& port, const CRectL& rect, EFrameStyle style);
    static CRectL FrameSize(EFrameStyle style);
    static void FrameSize(EFrameStyle style, CRectL& sides) { sides = FrameSize(style); }
    static int32_t FrameLeft(EFrameStyle style) { return FrameSize(style).left; }
    static int32_t FrameTop(EFrameStyle style) { return FrameSize(style).top; }
    static int32_t FrameRight(EFrameStyle style) { return FrameSize(style).right; }
    static int32_t FrameBottom(EFrameStyle style) { return FrameSize(style).bottom; }
    static void FrameInset(CRectL& rect, EFrameStyle style) { rect.Inset(FrameSize(style)); }
    static void FrameOutset(CRectL& rect, EFrameStyle style) { rect.Outset(FrameSize(style)); }
    static CRectL InnerFrame(const CRectL& rect, EFrameStyle style);
    static CRectL OuterFrame(const CRectL& rect, EFrameStyle style);
    /// Whether the background shows through.
    static bool FrameIsTransparent(EFrameStyle style);
    /// Returns whether the style fills its interior; if not, the brush is left unchanged.
    static bool FrameFillBrush(EFrameStyle style, CBrush& brush);

private:
    CRectL fBounds;
    EFrameStyle fStyle;
};

} // namespace Teskar
