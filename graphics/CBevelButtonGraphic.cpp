/*
 * Draws the two pressed looks with the theme's pressed state and passes 0 or 1 as the value, so
 * that off and on stay distinct. The registrar makes the style available to
 * CButtonGraphic::MakeStyle under its class name.
 */
#include "graphics/CBevelButtonGraphic.h"

#include "graphics/CSystemPort.h"
#include "platform/drawing/HITheme.h"

namespace Teskar {

namespace {

const CButtonStyleRegistrar gBevelButtonGraphic("CBevelButtonGraphic", CBevelButtonGraphic::Make);

} // namespace

std::unique_ptr<CButtonGraphic> CBevelButtonGraphic::Make()
{
    return std::make_unique<CBevelButtonGraphic>(EButtonState::Normal, EButtonValue::Off);
}

void CBevelButtonGraphic::DrawPressOff(CSystemPort& port) const
{
    port.DrawThemeButton(bounds, platform::kThemeSmallBevelButton, 0, platform::kThemeStatePressed, 0);
}

void CBevelButtonGraphic::DrawPressOn(CSystemPort& port) const
{
    port.DrawThemeButton(bounds, platform::kThemeSmallBevelButton, 1, platform::kThemeStatePressed, 0);
}

} // namespace Teskar
