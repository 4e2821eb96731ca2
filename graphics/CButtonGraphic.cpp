/*
 * Draws the framework's own buttons and creates their styles, by name or by EButtonStyle.
 * Registrars add factories to one shared map, where MakeStyle looks up a name and otherwise falls
 * back on the plain look. The owner sets the bounds, state and value, and Draw then picks one of
 * eighteen virtual methods from a table. Their base versions either call DrawBevel or hand over to
 * a related look, so a style needs to override just those that differ.
 */
#include "graphics/CButtonGraphic.h"

#include "foundation/CService.h"
#include "foundation/SystemQueries.h"
#include "graphics/CBevelButtonGraphic.h"
#include "graphics/CDisclosureButtonGraphic.h"
#include "graphics/CEmptyButtonGraphic.h"
#include "graphics/CSystemPort.h"
#include "graphics/CToolButtonGraphic.h"
#include "platform/drawing/HITheme.h"

#include <functional>
#include <map>
#include <string>

namespace Teskar {

namespace {

using StyleMap = std::map<std::string, CButtonGraphic::Factory, std::less<>>;

/// Null after the framework has been disposed of.
StyleMap* GetStyleMap(bool create)
{
    // Made on first use, since registrars in other files may run before this file's statics. It is
    // complete before the first static registrar is, and is therefore destroyed after them.
    static CServiceT<StyleMap> styles;
    return styles.Get(create);
}

const CButtonStyleRegistrar gButtonGraphic("CButtonGraphic", CButtonGraphic::Make);

constexpr CRectL kOutset(2, 2, 2, 3);

void DrawBevel(CSystemPort& port, const CRectL& bounds, EButtonValue value, platform::ThemeDrawState state)
{
    port.DrawThemeButton(bounds, platform::kThemeSmallBevelButton, uint16_t(value), state, 0);
}

} // namespace

EButtonState MakeButtonState(bool enabled, bool active, bool pressed, bool rollover)
{
    // Being disabled outranks being inactive, which outranks pressed, which outranks rollover. An
    // enabled but inactive button that is pressed gives Inactive.
    if (!enabled)
        return active ? EButtonState::Disabled : EButtonState::Disactive;
    if (!active)
        return EButtonState::Inactive;
    return pressed ? EButtonState::Pressed : rollover ? EButtonState::Rollover : EButtonState::Normal;
}

CRectL ThemeButtonOutset(uint16_t kind, const platform::ThemeButtonDrawInfo&)
{
    switch (kind) {
    case platform::kThemePushButton:
        return { 6, 6, 6, 6 };
    case platform::kThemePopupButton:
        return { 2, 2, 3, 4 };
    default:
        return {};
    }
}

CRectL ThemeButtonInset(uint16_t kind, const platform::ThemeButtonDrawInfo&)
{
    switch (kind) {
    case platform::kThemePushButton:
        return { 14, 0, 14, 0 };
    case platform::kThemeCheckBox:
    case platform::kThemeRadioButton:
        return { 22, 0, 0, 0 };
    default:
        return {};
    }
}

CButtonStyleRegistrar::CButtonStyleRegistrar(const char* name, CButtonGraphic::Factory make)
    : fName(name)
{
    // The registrar keeps just the pointer for its destructor, so the name has to outlive it, as a
    // string literal does.
    CButtonGraphic::RegisterStyle(name, make);
}

CButtonStyleRegistrar::~CButtonStyleRegistrar()
{
    CButtonGraphic::UnregisterStyle(fName);
}

CButtonGraphic::CButtonGraphic(
    const CRectL& bounds, EButtonValue value, bool enabled, bool active, bool pressed, bool rollover)
    : CButtonGraphic(bounds, MakeButtonState(enabled, active, pressed, rollover), value)
{
}

CButtonGraphic::CButtonGraphic(const CRectL& bounds, EButtonState state, EButtonValue value)
    : bounds(bounds)
    , state(state)
    , value(value)
{
}

CButtonGraphic::CButtonGraphic(EButtonState state, EButtonValue value)
    : CButtonGraphic({}, state, value)
{
}

void CButtonGraphic::SetState(bool enabled, bool active, bool pressed, bool rollover)
{
    state = MakeButtonState(enabled, active, pressed, rollover);
}

void CButtonGraphic::GetInterior(CRectL& interior) const
{
    // Uses kOutset, not GetOutset, so a style with another border has to override both methods to
    // keep them in step.
    interior = bounds;
    interior.Inset(kOutset);
    // Pressing moves the content by one without changing its size: along both axes or, with the
    // Aqua appearance, along one.
    if (state == EButtonState::Pressed)
        interior.Offset(GAquaAppearance() ? 0 : 1, 1);
}

void CButtonGraphic::GetOutset(CRectL& outset) const
{
    outset = kOutset;
}

void CButtonGraphic::GetCushion(CRectL& cushion) const
{
    cushion = {};
}

int32_t CButtonGraphic::DefaultWidth() const
{
    const CRectL outset = Outset();
    // Goes through the virtual methods, so a style that changes its border or interior gets a
    // matching default. An interior of 22 with 2 on the left and on the right makes 26.
    return DefaultInteriorWidth() + outset.left + outset.right;
}

int32_t CButtonGraphic::DefaultHeight() const
{
    const CRectL outset = Outset();
    return DefaultInteriorHeight() + outset.top + outset.bottom;
}

int32_t CButtonGraphic::DefaultInteriorWidth() const
{
    return 22;
}

int32_t CButtonGraphic::DefaultInteriorHeight() const
{
    return 18;
}

bool CButtonGraphic::TransparentButton() const
{
    return GAquaAppearance()
        && (state == EButtonState::Inactive || state == EButtonState::Disabled
            || state == EButtonState::Disactive);
}

CRectL CButtonGraphic::Interior() const
{
    CRectL interior;
    GetInterior(interior);
    return interior;
}

CRectL CButtonGraphic::Outset() const
{
    CRectL outset;
    GetOutset(outset);
    return outset;
}

CRectL CButtonGraphic::Cushion() const
{
    CRectL cushion;
    GetCushion(cushion);
    return cushion;
}

void CButtonGraphic::RegisterStyle(const char* name, Factory make)
{
    GetStyleMap(true)->emplace(name, make);
}

void CButtonGraphic::UnregisterStyle(const char* name)
{
    // Doesn't ask for the map to be created: a registrar destroyed after the framework's disposal
    // finds null and has nothing to remove. Erasing goes by name alone, whichever registrar added
    // the entry.
    if (StyleMap* styles = GetStyleMap(false))
        styles->erase(name);
}

std::unique_ptr<CButtonGraphic> CButtonGraphic::Make()
{
    return std::make_unique<CButtonGraphic>(EButtonState::Normal, EButtonValue::Off);
}

std::unique_ptr<CButtonGraphic> CButtonGraphic::MakeStyle(const char* name)
{
    if (const StyleMap* styles = GetStyleMap(false)) {
        const auto style = styles->find(name);
        if (style != styles->end())
            return style->second();
    }
    return Make();
}

std::unique_ptr<CButtonGraphic> CButtonGraphic::MakeStyle(EButtonStyle style)
{
    // Calls the factories directly, so these styles are found without the map of names.
    switch (style) {
    case EButtonStyle::Bevel:
        return CBevelButtonGraphic::Make();
    case EButtonStyle::Disclosure:
        return CDisclosureButtonGraphic::Make();
    case EButtonStyle::Tool:
        return CToolButtonGraphic::Make();
    case EButtonStyle::None:
        return CEmptyButtonGraphic::Make();
    default:
        return Make();
    }
}

CRectL CButtonGraphic::StyleCushion(EButtonStyle style)
{
    return MakeStyle(style)->Cushion();
}

void CButtonGraphic::Draw(CSystemPort& port) const
{
    using Look = void (CButtonGraphic::*)(CSystemPort&) const;
    // Rows follow the order of EButtonState and columns that of EButtonValue, so a new or moved
    // enumerator needs the table changed too. The entries point to virtual methods, so the call
    // reaches a style's override.
    constexpr Look kLooks[6][3] = {
        { &CButtonGraphic::DrawNormalOff, &CButtonGraphic::DrawNormalOn, &CButtonGraphic::DrawNormalNeutral },
        { &CButtonGraphic::DrawPressOff, &CButtonGraphic::DrawPressOn, &CButtonGraphic::DrawPressNeutral },
        { &CButtonGraphic::DrawRolloverOff, &CButtonGraphic::DrawRolloverOn,
            &CButtonGraphic::DrawRolloverNeutral },
        { &CButtonGraphic::DrawInactiveOff, &CButtonGraphic::DrawInactiveOn,
            &CButtonGraphic::DrawInactiveNeutral },
        { &CButtonGraphic::DrawDisabledOff, &CButtonGraphic::DrawDisabledOn,
            &CButtonGraphic::DrawDisabledNeutral },
        { &CButtonGraphic::DrawDisactiveOff, &CButtonGraphic::DrawDisactiveOn,
            &CButtonGraphic::DrawDisactiveNeutral },
    };
    // The fields are public and may hold other numbers. Negative ones turn into large unsigned
    // values, so a single comparison sends everything out of range to the first row or column.
    const uint32_t row = uint32_t(state) < 6 ? uint32_t(state) : 0;
    const uint32_t column = uint32_t(value) < 3 ? uint32_t(value) : 0;
    (this->*kLooks[row][column])(port);
}

void CButtonGraphic::DrawNormalOff(CSystemPort& port) const
{
    DrawBevel(port, bounds, EButtonValue::Off, platform::kThemeStateActive);
}

void CButtonGraphic::DrawNormalOn(CSystemPort& port) const
{
    DrawBevel(port, bounds, EButtonValue::On, platform::kThemeStateActive);
}

void CButtonGraphic::DrawNormalNeutral(CSystemPort& port) const
{
    DrawNormalOn(port);
}

void CButtonGraphic::DrawPressOff(CSystemPort& port) const
{
    // A pressed button looks as if it were on. The pressed looks for on and neutral end up here as
    // well, so overriding this method changes all three unless the style draws those itself.
    DrawNormalOn(port);
}

void CButtonGraphic::DrawPressOn(CSystemPort& port) const
{
    DrawPressOff(port);
}

void CButtonGraphic::DrawPressNeutral(CSystemPort& port) const
{
    DrawPressOn(port);
}

void CButtonGraphic::DrawRolloverOff(CSystemPort& port) const
{
    DrawNormalOff(port);
}

void CButtonGraphic::DrawRolloverOn(CSystemPort& port) const
{
    DrawNormalOn(port);
}

void CButtonGraphic::DrawRolloverNeutral(CSystemPort& port) const
{
    // Goes to the rollover look for on, not to DrawNormalNeutral, so a style with its own neutral
    // look has to override this too.
    DrawRolloverOn(port);
}

void CButtonGraphic::DrawInactiveOff(CSystemPort& port) const
{
    DrawBevel(port, bounds, EButtonValue::Off, platform::kThemeStateInactive);
}

void CButtonGraphic::DrawInactiveOn(CSystemPort& port) const
{
    // Five other looks end here by default: inactive neutral, and both on and neutral when
    // disabled or disactive.
    DrawBevel(port, bounds, EButtonValue::On, platform::kThemeStateInactive);
}

void CButtonGraphic::DrawInactiveNeutral(CSystemPort& port) const
{
    DrawInactiveOn(port);
}

void CButtonGraphic::DrawDisabledOff(CSystemPort& port) const
{
    // An override of an inactive look mustn't call its disabled counterpart, which would call it
    // back without end.
    DrawInactiveOff(port);
}

void CButtonGraphic::DrawDisabledOn(CSystemPort& port) const
{
    DrawInactiveOn(port);
}

void CButtonGraphic::DrawDisabledNeutral(CSystemPort& port) const
{
    DrawInactiveNeutral(port);
}

void CButtonGraphic::DrawDisactiveOff(CSystemPort& port) const
{
    DrawDisabledOff(port);
}

void CButtonGraphic::DrawDisactiveOn(CSystemPort& port) const
{
    DrawDisabledOn(port);
}

void CButtonGraphic::DrawDisactiveNeutral(CSystemPort& port) const
{
    DrawDisabledNeutral(port);
}

} // namespace Teskar
