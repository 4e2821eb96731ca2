/*
 * Draws lines, shapes and frames into a port's platform context and keeps the port's origin, clip
 * and current attributes. Calls such as FillRect end in a Render method, which opens a
 * CTemporaryClipContext, applies the brush or pen and stores it as the current one, and then
 * issues the platform calls. SetOrigin shifts the clip, so code that sets both has to set the
 * origin first. Inverting and framing are built from the fill methods.
 */
#include "graphics/CSystemPort.h"

#include "graphics/CDrawState.h"
#include "graphics/CDrawTools.h"
#include "graphics/CTemporaryClipContext.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <algorithm>

namespace Teskar {

namespace {

using platform::CGContext;

/// The rectangle to stroke so that the line covers the outermost pixels inside `rect`.
platform::NSRect OutlineOf(const CRectL& rect)
{
    // With antialiasing off, a 10 by 10 rectangle at (0, 0) is stroked as 9 by 9 at (0, 1).
    // RenderLine moves horizontal lines down by one in the same way.
    platform::NSRect outline = OSRect(rect);
    outline.origin.y += 1;
    outline.size.width -= 1;
    outline.size.height -= 1;
    return outline;
}

/// Draws a shape with each of the attributes that aren't null.
template <typename Fill, typename Stroke>
void Render(CSystemPort& port, const CBrush* fill, const CPen* stroke, const CBrush* erase, Fill fillShape,
    Stroke strokeShape)
{
    // Without a context this returns before the attributes are set, so the port's current ones
    // stay as they were.
    const CTemporaryClipContext clip(port);
    if (!clip)
        return;
    if (fill) {
        port.SetBrush(*fill, EApply::Now);
        fillShape(*clip.Context());
    }
    // The stroke follows the fill so that the outline isn't painted over.
    if (stroke) {
        port.SetPen(*stroke, EApply::Now);
        strokeShape(*clip.Context());
    }
    if (erase && !fill && !stroke) {
        port.SetEraser(*erase, EApply::Now);
        fillShape(*clip.Context());
    }
}

/// Its short sides are semicircles, near enough.
void AddCapsule(CGContext& context, const CRectL& rect)
{
    const double left = rect.left, top = rect.top, right = rect.right, bottom = rect.bottom;
    // In a 40 by 20 rectangle at (0, 0) the radius is 10. The path starts at (10, 20) and curves
    // around the corner (0, 20) to (0, 10); the straight part of that side then has no length.
    const double radius = std::min(right - left, bottom - top) / 2;
    CGContextBeginPath(&context);
    CGContextMoveToPoint(&context, left + radius, bottom);
    CGContextAddQuadCurveToPoint(&context, left, bottom, left, bottom - radius);
    CGContextAddLineToPoint(&context, left, top + radius);
    CGContextAddQuadCurveToPoint(&context, left, top, left + radius, top);
    CGContextAddLineToPoint(&context, right - radius, top);
    CGContextAddQuadCurveToPoint(&context, right, top, right, top + radius);
    CGContextAddLineToPoint(&context, right, bottom - radius);
    CGContextAddQuadCurveToPoint(&context, right, bottom, right - radius, bottom);
    CGContextAddLineToPoint(&context, left + radius, bottom);
}

// The Invert methods fill with this brush, so drawing with them also leaves it behind as the
// port's current brush.
const CBrush& InvertingBrush()
{
    return CDrawTools::Get()->Brush_Invert();
}

} // namespace

CSystemPort::CSystemPort() = default;
CSystemPort::~CSystemPort() = default;

void CSystemPort::SetDefaults()
{
    DefaultOriginAndClipAll();
    DefaultDrawState();
}

void CSystemPort::FlushPortBuffer()
{
    if (platform::NSGraphicsContext* context = GetOSPort())
        context->flushGraphics();
}

void CSystemPort::SetOrigin(const CPointL& origin)
{
    // Going from (0, 0) to (10, 5) turns a clip of (0, 0, 100, 100) into (10, 5, 110, 105),
    // because the top left pixel is now called (10, 5).
    const CPointL old = fOrigin;
    fOrigin = origin;
    fClip.Offset(origin.x - old.x, origin.y - old.y);
}

void CSystemPort::SetOriginAndClip(const CPointL& origin, const CRegion& clip)
{
    // The clip is given in the coordinates of the new origin. Set before the origin, it would be
    // shifted by SetOrigin.
    SetOrigin(origin);
    SetClipRegion(clip);
}

void CSystemPort::AddOrigin(const CPointL& distance)
{
    SetOrigin({ fOrigin.x + distance.x, fOrigin.y + distance.y });
}

void CSystemPort::SubOrigin(const CPointL& distance)
{
    SetOrigin({ fOrigin.x - distance.x, fOrigin.y - distance.y });
}

void CSystemPort::ClipAll()
{
    CRectL bounds;
    GetDrawBounds(bounds);
    SetClipRegion(CRegion(bounds));
}

void CSystemPort::GetOriginAndClip(CPointL& origin, CRegion& clip) const
{
    origin = fOrigin;
    clip = fClip;
}

void CSystemPort::DefaultOriginAndClipAll()
{
    // The bounds that ClipAll asks for are in draw coordinates, so the origin has to be final by
    // then.
    DefaultOrigin();
    ClipAll();
}

void CSystemPort::InitOriginAndClip()
{
    // Writes the fields directly, so a subclass's SetOrigin isn't called. With an empty clip
    // nothing shows until a clip is set.
    fClip.SetEmpty();
    fOrigin = {};
}

void CSystemPort::GetDrawState(CDrawState& state) const
{
    state.Record(*this);
}

void CSystemPort::SetDrawState(const CDrawState& state)
{
    state.Apply(*this);
}

void CSystemPort::SetBrush(const CBrush& brush, EApply apply)
{
    // Calls such as FillRect(rect) pass fBrush itself, so the parameter can be the very object
    // that is assigned to below.
    if (apply == EApply::Now)
        brush.Apply(*this);
    fBrush = brush;
}

void CSystemPort::SetPen(const CPen& pen, EApply apply)
{
    if (apply == EApply::Now)
        pen.Apply(*this);
    fPen = pen;
}

void CSystemPort::SetBrushWithPen(const CBrush& brush, const CPen& pen, EApply apply)
{
    if (apply == EApply::Now)
        brush.ApplyWithPen(*this, pen);
    fBrush = brush;
    fPen = pen;
}

void CSystemPort::SetEraser(const CBrush& brush, EApply apply)
{
    if (apply == EApply::Now)
        brush.ApplyErase(*this);
    fEraser = brush;
}

void CSystemPort::SetFont(const CFont& font, EApply apply)
{
    if (apply == EApply::Now)
        font.Apply(*this);
    fFont = font;
}

void CSystemPort::RenderLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, const CPen& pen)
{
    const CTemporaryClipContext clip(*this);
    if (!clip)
        return;
    SetPen(pen, EApply::Now);

    // Moves the far end to the outer edge of its pixel.
    if (y1 == y2)
        ++(x2 >= x1 ? x2 : x1);
    // Here x1 equals x2 only for a vertical line of several pixels; a single point has already had
    // x2 raised. A line from (2, 5) to (6, 5) becomes (2, 6) to (7, 6), and one from (3, 2) to (3,
    // 8) becomes (3, 2) to (3, 9).
    if (x1 != x2) {
        ++y1;
        ++y2;
    } else {
        ++(y2 >= y1 ? y2 : y1);
    }
    CGContext* context = clip.Context();
    // Whole coordinates lie between pixels, so antialiasing would smear a thin line over the
    // pixels on both sides.
    CGContextSetShouldAntialias(context, false);
    CGContextBeginPath(context);
    CGContextMoveToPoint(context, x1, y1);
    CGContextAddLineToPoint(context, x2, y2);
    CGContextStrokePath(context);
}

void CSystemPort::DrawLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, const CPen& pen)
{
    RenderLine(x1, y1, x2, y2, pen);
    // RenderLine changes only its own copies of the points, so this is the end as passed. The
    // location moves even if nothing was drawn.
    fPenLocation = { x2, y2 };
}

void CSystemPort::RenderRect(const CRectL& rect, const CBrush* fill, const CPen* stroke, const CBrush* erase)
{
    Render(
        *this, fill, stroke, erase, [&](CGContext& context) { CGContextFillRect(&context, OSRect(rect)); },
        [&](CGContext& context) {
            CGContextSetShouldAntialias(&context, false);
            CGContextStrokeRect(&context, OutlineOf(rect));
        });
}

void CSystemPort::InvertRect(const CRectL& rect)
{
    FillRect(rect, InvertingBrush());
}

void CSystemPort::RenderOval(const CRectL& rect, const CBrush* fill, const CPen* stroke, const CBrush* erase)
{
    Render(
        *this, fill, stroke, erase,
        [&](CGContext& context) { CGContextFillEllipseInRect(&context, OSRect(rect)); },
        [&](CGContext& context) { CGContextStrokeEllipseInRect(&context, OSRect(rect)); });
}

void CSystemPort::InvertOval(const CRectL& rect)
{
    FillOval(rect, InvertingBrush());
}

void CSystemPort::RenderRoundRect(
    const CRectL& rect, int32_t, int32_t, const CBrush* fill, const CPen* stroke, const CBrush* erase)
{
    Render(
        *this, fill, stroke, erase,
        [&](CGContext& context) {
            AddCapsule(context, rect);
            CGContextFillPath(&context);
        },
        [&](CGContext& context) {
            // Filling or stroking uses up the context's path, so it is built again for the
            // outline.
            AddCapsule(context, rect);
            CGContextStrokePath(&context);
        });
}

void CSystemPort::InvertRoundRect(const CRectL& rect, int32_t cornerWidth, int32_t cornerHeight)
{
    FillRoundRect(rect, cornerWidth, cornerHeight, InvertingBrush());
}

void CSystemPort::RenderRegion(
    const CRegion& region, const CBrush* fill, const CPen* stroke, const CBrush* erase)
{
    Render(
        *this, fill, stroke, erase,
        [&](CGContext& context) {
            for (const CRectL& box : region.Boxes())
                CGContextFillRect(&context, OSRect(box));
        },
        [&](CGContext& context) {
            for (const CRectL& box : region.Boxes())
                CGContextStrokeRect(&context, OSRect(box));
        });
}

void CSystemPort::InvertRegion(const CRegion& region)
{
    FillRegion(region, InvertingBrush());
}

void CSystemPort::Frame(const CRectL& outer, const CRectL& sides, const CBrush& brush)
{
    CRectL inner = outer;
    inner.Inset(sides);
    CRegion ring;
    ring.SetFrame(outer, inner);
    FillRegion(ring, brush);
}

void CSystemPort::Frame(const CRectL& outer, const CRectL& sides, const CBrush* left, const CBrush* top,
    const CBrush* right, const CBrush* bottom, EFrameOrder order)
{
    CRectL inner = outer;
    inner.Inset(sides);
    // The bands run the full length of their sides and overlap in the corners, where the later one
    // wins.
    const struct {
        const CBrush* brush;
        CRectL band;
    } bands[] = {
        { top, { outer.left, outer.top, outer.right, inner.top } },
        { left, { outer.left, outer.top, inner.left, outer.bottom } },
        { bottom, { outer.left, inner.bottom, outer.right, outer.bottom } },
        { right, { inner.right, outer.top, outer.right, outer.bottom } },
    };
    // Starting at 0 draws top, left, bottom, right; starting at 2 draws bottom, right, top, left.
    // In the first case the right band gets both its corners, in the second the left band does. A
    // skipped band leaves its corners to its neighbours.
    const int start = order == EFrameOrder::TopLeftFirst ? 0 : 2;
    for (int i = 0; i < 4; ++i) {
        const auto& part = bands[(start + i) % 4];
        if (part.brush)
            FillRect(part.band, *part.brush);
    }
}

void CSystemPort::Frame(const CRectL& outer, const CRectL& sides, const CBrush* left, const CBrush* topLeft,
    const CBrush* top, const CBrush* topRight, const CBrush* right, const CBrush* bottomRight,
    const CBrush* bottom, const CBrush* bottomLeft)
{
    CRectL inner = outer;
    inner.Inset(sides);
    // These parts don't overlap while the sides fit into the outer rectangle, so their order
    // doesn't matter. With an outer rectangle of (0, 0, 100, 50) and sides of 10, topLeft is (0,
    // 0, 10, 10) and top is (10, 0, 90, 10).
    const struct {
        const CBrush* brush;
        CRectL part;
    } parts[] = {
        { left, { outer.left, inner.top, inner.left, inner.bottom } },
        { topLeft, { outer.left, outer.top, inner.left, inner.top } },
        { top, { inner.left, outer.top, inner.right, inner.top } },
        { topRight, { inner.right, outer.top, outer.right, inner.top } },
        { right, { inner.right, inner.top, outer.right, inner.bottom } },
        { bottomRight, { inner.right, inner.bottom, outer.right, outer.bottom } },
        { bottom, { inner.left, inner.bottom, inner.right, outer.bottom } },
        { bottomLeft, { outer.left, inner.bottom, inner.left, outer.bottom } },
    };
    for (const auto& part : parts)
        if (part.brush)
            FillRect(part.part, *part.brush);
}

} // namespace Teskar
