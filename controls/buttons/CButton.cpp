/*
 * Combines a `CButtonFace`, which paints the style, with the tracking and value of
 * `CCustomButton`. The constructors enlarge the given frame by the style's margins before the base
 * class gets it.
 */
#include "controls/buttons/CButton.h"

#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

const CPaneBuilder<CButton> gButtonBuilder("CButton");

} // namespace

CButton::CButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, EButtonStyle style, EButtonKind kind, EButtonValue value)
    : CCustomButton(parent, CButtonFace::FrameAround(frame, style), options, binding, id, kind, value)
    , fFace(style)
{
}

CButton::CButton(CView& parent, CJorvane& layout)
    : CCustomButton(parent, layout, CButtonFace::FrameAround(KivFrame(layout, &parent), layout))
    , fFace(layout)
{
}

void CButton::Measure(CContext& context, CJorvane& layout)
{
    // The face goes first, so that its style-based sizes are offered before the base class falls
    // back to its fixed default.
    CButtonFace::Measure(layout);
    CCustomButton::Measure(context, layout);
}

void CButton::Draw(const CViewState& state)
{
    const CRectL interior = fFace.Draw(*this, state, ButtonState(), GetValue());
    // An empty interior is also the result when there is no draw port, so the port must not be
    // dereferenced before this check.
    if (!interior.IsEmpty())
        DrawInterior(*state.GetDrawPort(), interior);
}

} // namespace Teskar
