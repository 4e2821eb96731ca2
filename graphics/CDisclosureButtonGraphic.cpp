#include "graphics/CDisclosureButtonGraphic.h"

#include "foundation/SystemQueries.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "platform/drawing/HITheme.h"

namespace Teskar {

namespace {

const CButtonStyleRegistrar gDisclosureButtonGraphic(
    "CDisclosureButtonGraphic", CDisclosureButtonGraphic::Make);

constexpr CRectL kThinSides(1, 1, 1, 1);

void DrawRing(CSystemPort& port, CRectL& rect, const CBrush& topLeft, const CBrush& bottomRight)
{
    port.Frame(
        rect, kThinSides, &topLeft, &topLeft, &bottomRight, &bottomRight, EFrameOrder::BottomRightFirst);
    rect.Inset(1);
}

/// Draws the panel of a button that the theme doesn't draw, and returns the space left for the arrow.
CRectL DrawPanel(CSystemPort& port, CRectL rect, platform::ThemeDrawState state)
{
    CDrawTools& tools = *CDrawTools::Get();
    const CBrush& outline
        = state == platform::kThemeStateInactive ? tools.Brush_3DShadow() : tools.Brush_3DDark();
    DrawRing(port, rect, outline, outline);
    if (state == platform::kThemeStateActive)
        DrawRing(port, rect, tools.Brush_3DLight(), tools.Brush_3DShadow());
    else if (state == platform::kThemeStatePressed)
        DrawRing(port, rect, tools.Brush_3DDarkShadow(), tools.Brush_3DShadow());
    port.FillRect(
        rect, state == platform::kThemeStatePressed ? tools.Brush_3DShadow() : tools.Brush_3DFace());
    return rect;
}

void DrawLook(CSystemPort& port, const CRectL& bounds, EButtonValue value, platform::ThemeDrawState state)
{
    const bool isOn = value == EButtonValue::On;
    if (GAquaAppearance()) {
        port.DrawThemeButton(bounds, platform::kThemeArrowButton, isOn ? 1 : 0, state,
            isOn ? platform::kThemeAdornmentArrowUpArrow : platform::kThemeAdornmentArrowDownArrow);
        return;
    }
    const CRectL rect = DrawPanel(port, bounds, state);
    const CPointL center(int32_t(rect.left + rect.Width() * 0.5), int32_t(rect.top + rect.Height() * 0.5));
    // A pale arrow means off.
    const CIcon arrow = CDrawTools::Get()->IconSet_PopupDnArrowLg().State(
        isOn, state != platform::kThemeStateInactive, state == platform::kThemeStatePressed, false);
    port.Plot(arrow, center, 0.5, 0.5);
}

} // namespace

std::unique_ptr<CButtonGraphic> CDisclosureButtonGraphic::Make()
{
    return std::make_unique<CDisclosureButtonGraphic>(EButtonState::Normal, EButtonValue::Off);
}

void CDisclosureButtonGraphic::GetInterior(CRectL& interior) const
{
    interior = bounds;
    interior.Inset(Outset());
}

void CDisclosureButtonGraphic::GetOutset(CRectL& outset) const
{
    outset = kThinSides;
}

void CDisclosureButtonGraphic::GetCushion(CRectL& cushion) const
{
    cushion = GAquaAppearance() ? CRectL(1, 0, 1, 1) : CRectL();
}

bool CDisclosureButtonGraphic::TransparentButton() const
{
    return GAquaAppearance();
}

void CDisclosureButtonGraphic::DrawNormalOff(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::Off, platform::kThemeStateActive);
}

void CDisclosureButtonGraphic::DrawNormalOn(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::On, platform::kThemeStateActive);
}

void CDisclosureButtonGraphic::DrawPressOff(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::Off, platform::kThemeStatePressed);
}

void CDisclosureButtonGraphic::DrawPressOn(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::On, platform::kThemeStatePressed);
}

void CDisclosureButtonGraphic::DrawInactiveOff(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::Off, platform::kThemeStateInactive);
}

void CDisclosureButtonGraphic::DrawInactiveOn(CSystemPort& port) const
{
    DrawLook(port, bounds, EButtonValue::On, platform::kThemeStateInactive);
}

} // namespace Teskar
