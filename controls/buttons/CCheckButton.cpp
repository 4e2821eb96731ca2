/*
 * Keeps the last known value of a check box beside the state in the base class, so that a click
 * can be reported with both its new and its old value. When `ButtonClicked` runs, the value has
 * already changed, and the old one is left only in `fKnownValue`.
 */
#include "controls/buttons/CCheckButton.h"

#include "app/CValueMessage.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

namespace {

const CPaneBuilder<CCheckButton> gCheckButtonBuilder("CCheckButton");

} // namespace

CCheckButton::CCheckButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, const CString& title, EButtonValue value,
    bool isTriState)
    : CStateButton(parent, frame, options, binding, id, font, title, EButtonKind::Check, value, isTriState)
    , fKnownValue(value)
{
}

CCheckButton::CCheckButton(CView& parent, CJorvane& layout)
    : CStateButton(parent, layout, EButtonKind::Check)
    , fKnownValue(KivButtonValue(layout, EButtonValue::Off))
{
}

void CCheckButton::SetValue(EButtonValue value)
{
    // Without this, the next click would report an outdated old value after a change made by code.
    fKnownValue = value;
    CStateButton::SetValue(value);
}

void CCheckButton::ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time)
{
    // If a box that was off is clicked, `GetValue` gives On; the exchange stores On and returns
    // Off for the message.
    const EButtonValue old = std::exchange(fKnownValue, GetValue());
    UpdateContent();
    SendValue(CValMsg<EButtonValue>(this, modifiers, time, ID(), kValue_Changed, fKnownValue, old, old));
}

void CCheckButton::HandleAction(ETrackAction action, TTrackData& data, int16_t part)
{
    // This isn't a click on the native button, which would have changed its value.
    if (action == ETrackAction::Click && part)
        CStateButton::SetValue(IsOn() ? EButtonValue::Off : EButtonValue::On);
    CStateButton::HandleAction(action, data, part);
}

} // namespace Teskar
