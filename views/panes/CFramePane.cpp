#include "views/panes/CFramePane.h"

#include "graphics/CBrush.h"
#include "graphics/CFrameGraphic.h"
#include "graphics/CSystemPort.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

/// The extra width of a band around its line. Half of it is inside the line, half outside; an odd pixel goes
/// outside.
struct Spare {
    Spare(int32_t inset, int32_t line)
        : inside(std::max(inset - line, 0) / 2)
        , outside(std::max(inset - line, 0) - inside)
    {
    }

    int32_t inside;
    int32_t outside;
};

} // namespace

CFramePane::CFramePane(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EFrameStyle style)
    : CPane(parent, frame, options.Bits() | kView_Target, binding, id)
    , fStyle(style)
    , fInsets(insets)
{
}

void CFramePane::SetInset(const CRectL& insets)
{
    fInsets = insets;
    if (IsVisible())
        InvalidateContent();
}

CRectL CFramePane::GetInteriorDelta() const
{
    const CRectL line = CFrameGraphic::FrameSize(fStyle);
    return { std::max(fInsets.left, line.left), std::max(fInsets.top, line.top),
        std::max(fInsets.right, line.right), std::max(fInsets.bottom, line.bottom) };
}

void CFramePane::CalcFrameRects(
    EFrameStyle style, const CRectL& insets, const CRectL& rect, CRectL& outer, CRectL& line, CRectL& inner)
{
    const CRectL width = CFrameGraphic::FrameSize(style);
    const Spare left(insets.left, width.left);
    const Spare top(insets.top, width.top);
    const Spare right(insets.right, width.right);
    const Spare bottom(insets.bottom, width.bottom);
    outer = rect;
    outer.Inset(CRectL(left.outside, top.outside, right.outside, bottom.outside));
    line = outer;
    line.Inset(width);
    inner = line;
    inner.Inset(CRectL(left.inside, top.inside, right.inside, bottom.inside));
}

void CFramePane::GetInterior(CRectL& interior, uint32_t part) const
{
    const CRectL& bounds = GetBounds();
    CRectL inside = bounds;
    inside.Inset(GetInteriorDelta());
    switch (part) {
    case kInterior_FrameInsertTop:
        interior = { bounds.left, bounds.top, bounds.right, inside.top };
        break;
    case kInterior_FrameInsertLeft:
        interior = { bounds.left, bounds.top, inside.left, bounds.bottom };
        break;
    case kInterior_FrameInsertBottom:
        interior = { bounds.left, inside.bottom, bounds.right, bounds.bottom };
        break;
    case kInterior_FrameInsertRight:
        interior = { inside.right, bounds.top, bounds.right, bounds.bottom };
        break;
    default:
        interior = inside;
    }
}

CBrush CFramePane::GetEraser(CPointL* origin) const
{
    CBrush eraser = CPane::GetEraser(origin);
    if (CFrameGraphic::FrameFillBrush(fStyle, eraser) && origin)
        *origin = {};
    return eraser;
}

void CFramePane::Draw(const CViewState& state)
{
    // The background is visible around the line, and through it.
    DrawInterior(state);
    if (fStyle == EFrameStyle::Empty)
        return;
    CRectL outer;
    CRectL line;
    CRectL inner;
    CalcFrameRects(fStyle, fInsets, GetBounds(), outer, line, inner);
    state.GetDrawPort()->DrawGraphic(CFrameGraphic(outer, fStyle));
}

} // namespace Teskar
