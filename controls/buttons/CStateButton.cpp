/*
 * Implements what check boxes and radio buttons share, with the kind choosing the theme part, the
 * native type and the sizes. The value isn't kept here: SetValue() writes it to the native button
 * and GetValue() reads it back, so a click that changes the native state needs no update in this
 * class. MeasureKind() works from a layout before a button exists, while GetMinSize() measures a
 * live one.
 */
#include "controls/buttons/CStateButton.h"

#include "graphics/CButtonGraphic.h"
#include "graphics/ThemeMetrics.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "platform/drawing/HITheme.h"
#include "views/CContext.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint32_t kCheckBoxHeight = 2;
constexpr uint32_t kRadioButtonHeight = 3;

uint16_t ThemeKind(EButtonKind kind)
{
    return kind == EButtonKind::Radio ? platform::kThemeRadioButton : platform::kThemeCheckBox;
}

CRectL StateButtonInsets(EButtonKind kind)
{
    return ThemeButtonOutset(ThemeKind(kind), { .value = platform::NSOnState });
}

} // namespace

CStateButton::CStateButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, const CString& title, EButtonKind kind,
    EButtonValue value, bool isTriState)
    : CSystemButton(parent, frame, StateButtonInsets(kind), options, binding, id, font, kind)
    , fIsTriState(isTriState)
{
    Construct(title, value);
}

CStateButton::CStateButton(CView& parent, CJorvane& layout, EButtonKind kind)
    : CSystemButton(parent, layout, StateButtonInsets(kind), KivControlFont(layout), kind)
    , fIsTriState(KivTriState(layout, false))
{
    Construct(KivButtonLabel(layout, {}), KivButtonValue(layout, EButtonValue::Off));
}

void CStateButton::Construct(const CString& title, EButtonValue value)
{
    if (GetWindow()) {
        InitializeButton(CRetained<platform::NSButton>::Adopt(new platform::NSButton),
            IsRadioKind() ? platform::NSButtonType::Radio : platform::NSButtonType::Switch, title);
        // This must follow InitializeButton(), since SetValue() ignores the value as long as there
        // is no native button.
        CStateButton::SetValue(value);
    }
    SetTargeting(IsTargetView(), IsBullseyeView(), false);
    SetNoFocusOnClick(true);
}

EButtonValue CStateButton::GetValue() const
{
    // A button without a native side reads as Off, and so does a native state that is neither on
    // nor mixed.
    const int state = NativeButton() ? NativeButton()->objectValue() : platform::NSOffState;
    return state == platform::NSOnState   ? EButtonValue::On
        : state == platform::NSMixedState ? EButtonValue::Neutral
                                          : EButtonValue::Off;
}

void CStateButton::SetValue(EButtonValue value)
{
    if (NativeButton() && value != GetValue())
        NativeButton()->setObjectValue(int(value));
}

int32_t CStateButton::HeightOf(EButtonKind kind)
{
    // The theme's size counts only from 15 up: 18 stays 18, but 12 becomes 15.
    return std::max(15, ThemeItemSize(kind == EButtonKind::Radio ? kRadioButtonHeight : kCheckBoxHeight));
}

int32_t CStateButton::WidthOf(EButtonKind kind)
{
    const CRectL inset = ThemeButtonInset(ThemeKind(kind), {});
    return inset.left + inset.right;
}

CPointL CStateButton::GetMinSize() const
{
    if (!GetDrawPort())
        return {};
    return { TitleWidth() + WidthOf(Kind()), HeightOf(Kind()) };
}

void CStateButton::MeasureKind(CContext& context, CJorvane& layout, EButtonKind kind)
{
    SetOpenMeasure(layout.fWidth, [&] {
        // The label is measured without its accelerator mark, in the font that the constructor
        // uses. A text of 60 with 20 for the box makes 80, plus the layout's padding if it has
        // one.
        CString label = KivButtonLabel(layout, {});
        return context.StringWidth(label.ConvertZString().RemoveAccelerator(), KivControlFont(layout))
            + WidthOf(kind) + KivPadWidth(layout, 0);
    });
    SetOpenMeasure(layout.fHeight, [&] { return HeightOf(kind) + KivPadHeight(layout, 0); });
    CSystemButton::Measure(context, layout);
}

} // namespace Teskar
