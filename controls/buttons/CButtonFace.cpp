/*
 * Works out the space that a button style takes up, and paints everything around the content. From
 * the pane's edge inward come the cushion, the graphic's bounds, the outset and the interior, and
 * the size calculations and `Draw` have to agree on this order. One graphic object serves every
 * drawing, so its bounds, state and value are set each time.
 */
#include "controls/buttons/CButtonFace.h"

#include "graphics/CButtonGraphic.h"
#include "graphics/CSystemPort.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CPane.h"
#include "views/CViewState.h"

namespace Teskar {

CButtonFace::CButtonFace(EButtonStyle style)
    : fGraphic(CButtonGraphic::MakeStyle(style))
{
}

CButtonFace::CButtonFace(CJorvane& layout)
    : fGraphic(CButtonGraphic::MakeStyle(layout))
{
}

// Defined here because the header only forward-declares `CButtonGraphic`, and the `unique_ptr`
// needs the complete type to delete it.
CButtonFace::~CButtonFace() = default;

CRectL CButtonFace::FrameAround(CRectL frame, EButtonStyle style)
{
    frame.Outset(CButtonGraphic::StyleCushion(style));
    return frame;
}

CRectL CButtonFace::FrameAround(CRectL frame, CJorvane& layout)
{
    frame.Outset(CButtonGraphic::StyleCushion(layout));
    return frame;
}

void CButtonFace::Measure(CJorvane& layout)
{
    // The cushion is left out, since `FrameAround` adds it when the pane is built. An interior
    // width of 20 with outsets of 3 on both sides gives 26.
    const CButtonFace face(layout);
    const CPointL interior = face.DefaultInterior();
    const CRectL outset = face.fGraphic->Outset();
    SetOpenMeasure(
        layout.fWidth, [&] { return KivInteriorWidth(layout, interior.x) + outset.left + outset.right; });
    SetOpenMeasure(
        layout.fHeight, [&] { return KivInteriorHeight(layout, interior.y) + outset.top + outset.bottom; });
}

CPointL CButtonFace::SizeAround(const CPointL& interior) const
{
    const CRectL cushion = fGraphic->Cushion();
    const CRectL outset = fGraphic->Outset();
    return { interior.x + cushion.left + cushion.right + outset.left + outset.right,
        interior.y + cushion.top + cushion.bottom + outset.top + outset.bottom };
}

CPointL CButtonFace::DefaultInterior() const
{
    return { fGraphic->DefaultInteriorWidth(), fGraphic->DefaultInteriorHeight() };
}

CRectL CButtonFace::Draw(CPane& pane, const CViewState& state, EButtonState look, EButtonValue value)
{
    CRectL bounds = pane.GetBounds();
    bounds.Inset(fGraphic->Cushion());
    CSystemPort* port = state.GetDrawPort();
    if (!port || bounds.IsEmpty()) {
        pane.PaintBehind(state);
        return {};
    }
    fGraphic->bounds = bounds;
    fGraphic->state = look;
    fGraphic->value = value;
    CRegion behind = state.GetDrawArea();
    // A transparent button needs the whole draw area painted behind it, so the subtraction is
    // skipped. Otherwise the button's bounds are cut out of `behind` first, as the graphic covers
    // them anyway.
    if (fGraphic->TransparentButton() || CRegion::DifferenceF(behind, CRegion(bounds), behind))
        pane.PaintBehind(CViewState(state, behind));
    port->DrawGraphic(*fGraphic);
    return fGraphic->Interior();
}

} // namespace Teskar
