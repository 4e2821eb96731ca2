/*
 * Runs a number field and a popup slider as one control with a single value. The opener holds the
 * step sizes and the popup, and the field is a child view that Construct creates. A change in
 * either part arrives in HandleValue, which stores it, brings the other part up to date and passes
 * the message on. Values set from outside go to both parts through SetValueAndLimits. The popup
 * may not exist, so its pointer is tested before each use.
 */
#include "controls/sliders/CEditPopupSlider.h"

#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "controls/popups/CArrowField.h"
#include "controls/sliders/FieldOwners.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

const CObjID kID_EditPopupSliderEdit("teskar/editPopupSlider/edit");
const CObjID kID_EditPopupSliderPopup("teskar/editPopupSlider/popup");

namespace {

const CPaneBuilder<CEditPopupSlider> gEditPopupSliderBuilder("CEditPopupSlider");

/// The space kept free above the slider, for a menu bar
constexpr int32_t kTopSpace = 22;

/// The number of characters needed for either limit, including a minus sign
int32_t CharactersOf(double minimum, double maximum)
{
    // Limits of -50 and 200 give 200 as the largest, whose logarithm of 2.3 is cut to 2, which
    // makes 3 digits. The minus sign brings the result to 4. Numbers below 10 are handled apart,
    // since zero has no logarithm.
    const double largest = std::max(std::abs(RoundF(minimum)), std::abs(RoundF(maximum)));
    const int32_t digits = largest < 10 ? 1 : Saturate<int32_t>(std::floor(std::log10(largest))) + 1;
    // The limit is rounded first, so a minimum of -0.4 counts as zero and needs no minus sign.
    return digits + (RoundF(minimum) < 0 ? 1 : 0);
}

} // namespace

CEditPopupSlider::CEditPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, ETextAlign align, int32_t maximumCharacters,
    const CNumberFormat& format, int32_t positions, CNumber value, CNumber minimum, CNumber maximum,
    CNumber minorIncrement, CNumber majorIncrement)
    : CPane(parent, frame, options.Bits() | kView_Target | kView_InvalidOnActivate, binding, id)
    , CSliderControl(value, minimum, maximum)
    , fOpener(kID_EditPopupSliderPopup, EControlSize::Small, EControlOrient::Horizontal, {}, positions,
          minorIncrement, majorIncrement)
{
    // This needs the opener to be initialized already, because the field takes both step sizes
    // from it.
    Construct(font, align, maximumCharacters, format);
}

CEditPopupSlider::CEditPopupSlider(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent),
        KivViewOptions(layout, {}, kView_Target | kView_InvalidOnActivate), KivViewBinding(layout, {}),
        KivViewID(layout, {}))
    , CSliderControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0))
    , fOpener(kID_EditPopupSliderPopup, EControlSize::Small, EControlOrient::Horizontal, layout)
{
    Construct(KivControlFont(layout), KivTextAlignX(layout, ETextAlign::Default), KivMaxCharacters(layout, 0),
        { .options = KivNumberFormat(layout, {}), .digits = KivDecimalDigits(layout, 2) });
}

void CEditPopupSlider::Construct(
    const CFont& font, ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format)
{
    // The values are checked before the field is created with them, so both start out the same.
    CheckValues();
    fField = new CEditNumber(*this, CArrowField(GetBounds()).interior, CEditString::DefaultWhiteSpace(),
        kView_TabStop, kBind_Sizeable, kID_EditPopupSliderEdit, kEdit_NoFrame, font, align, maximumCharacters,
        format, fValue, fMinimum, fMaximum, Step(false), Step(true));
    // This leaves the arrow keys to HandleKeyboard, which chooses the step by the Shift key.
    fField->SetIgnoreYArrows(true);
}

void CEditPopupSlider::Measure(CContext& context, CJorvane& layout)
{
    const CFont font = KivControlFont(layout);
    const CFontMetrics& metrics = font.Metrics();
    // The height has to be settled before the width, which includes a drop-down button whose width
    // depends on it.
    SetOpenMeasure(layout.fHeight,
        [&] { return CEditString::DefaultHeight(metrics, 1, true) + KivPadHeight(layout, 0); });
    SetOpenMeasure(layout.fWidth, [&] {
        const int32_t characters
            = CharactersOf(KivSliderMin(layout, 0).Float(), KivSliderMax(layout, 0).Float());
        // The text gets the wider of two estimates: digits as wide as a zero, at least enough for
        // both limits, or a requested number of the font's widest characters.
        const int32_t text
            = std::max(context.StringWidth("0", font) * std::max(characters, KivTextDigits(layout, 0)),
                KivTextCharacters(layout, 0) * metrics.widestAdvance);
        return KivPadWidth(layout, 0) + text + CEditString::DefaultWidth(true)
            + DropDownButtonWidth(layout.fHeight) + 2;
    });
    CPane::Measure(context, layout);
}

void CEditPopupSlider::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    // The limits must be in place before this check, and both parts are given the checked value.
    CheckValues();
    fField->SetValueAndLimits(fValue, fMinimum, fMaximum);
    if (CSliderPopup* popup = fOpener.Popup())
        popup->SetValueAndLimits(fValue, fMinimum, fMaximum);
}

CPointL CEditPopupSlider::SizeAround(const CPointL& field) const
{
    const CRectL frame = CEditString::DefaultFrameSize();
    // The button's width depends on the full height, frame included. A field 16 high with a frame
    // of 3 above and below asks for the button of a control 22 high.
    const int32_t height = field.y + frame.top + frame.bottom;
    return { field.x + frame.left + frame.right + DropDownButtonWidth(height), height };
}

CPointL CEditPopupSlider::GetMinSize() const
{
    return SizeAround(fField->GetMinSize());
}

CPointL CEditPopupSlider::GetDefaultSize() const
{
    return SizeAround(fField->GetDefaultSize());
}

void CEditPopupSlider::Draw(const CViewState& state)
{
    CArrowField(GetBounds()).Draw(*this, state, fOpener.IsOpen());
}

void CEditPopupSlider::Click(const CMouseClick& click)
{
    fOpener.Click(*this, CArrowField(GetBounds()).arrow, click, [this](const CPointL& size) {
        CPointL corner(GetBounds().right, GetBounds().bottom);
        LocalToGlobal(corner);
        // The popup's right edge lines up with that of the control. Near the top of the screen y
        // is held at half the popup's height plus the top space, so a popup 100 high gets at least
        // 72.
        return CPointL(corner.x - size.x, std::max(corner.y, size.y / 2 + kTopSpace));
    });
}

void CEditPopupSlider::Scrub(const CMouseState& state, int32_t dx, int32_t action)
{
    ScrubField(*this, *fField, state, dx, action);
}

bool CEditPopupSlider::HandleKeyboard(const CKeyboardMessage& message)
{
    const int direction = ArrowKeyDirection(*this, message);
    // Zero means that the key is not one that steps the value, so the base class gets it.
    if (!direction)
        return CPane::HandleKeyboard(message);
    if (direction > 0)
        Increment(message.Mods().Shift());
    else
        Decrement(message.Mods().Shift());
    return true;
}

bool CEditPopupSlider::HandleCommand(const CCommandMessage& command)
{
    // The opener is asked first, and the base class sees only the commands that it declines.
    return fOpener.HandleCommand(*this, command) || CPane::HandleCommand(command);
}

bool CEditPopupSlider::HandleValue(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    const bool isFromField = message.ID() == kID_EditPopupSliderEdit;
    // Other kinds of message, and numbers from other senders, are left to the base class.
    if (!number || (!isFromField && message.ID() != kID_EditPopupSliderPopup))
        return CPane::HandleValue(message);
    fValue = number->Current();
    // Only the part that did not send the message is updated. A value from the popup also ends the
    // field's mixed state, and the field's text is selected so that typing replaces it.
    if (!isFromField) {
        fField->SetMixed(false);
        fField->SetValue(fValue);
        fField->SelectAll();
        fField->UpdateAll(ERepaint::Now);
    } else if (CSliderPopup* popup = fOpener.Popup()) {
        popup->SetValue(fValue);
        popup->UpdateAll(ERepaint::Now);
    }
    PassOn(*number);
    return true;
}

CMessenger* CEditPopupSlider::FieldForFocus() const
{
    // Null makes both callers fall back on the base class. The pointer is tested because it is
    // null until Construct has run.
    return !NoFocusOnClick() && fField && fField->CanBullseye() ? fField : nullptr;
}

CMessenger* CEditPopupSlider::GetDefaultBullseye()
{
    CMessenger* field = FieldForFocus();
    return field ? field : CPane::GetDefaultBullseye();
}

CMessenger* CEditPopupSlider::GetRetireBullseye()
{
    CMessenger* field = FieldForFocus();
    return field ? field : CPane::GetRetireBullseye();
}

} // namespace Teskar
