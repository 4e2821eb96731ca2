/*
 * Implements the radio button on top of CStateButton, adding a command for each click and a flag
 * that is set while a native click is being performed.
 */
#include "controls/buttons/CRadioButton.h"

#include "app/CCommandMessage.h"
#include "foundation/CTemporaryValue.h"
#include "layout/CViewBuilder.h"

namespace Teskar {

namespace {

const CPaneBuilder<CRadioButton> gRadioButtonBuilder("CRadioButton");

} // namespace

CRadioButton::CRadioButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, const CString& title, EButtonValue value,
    bool isTriState)
    : CStateButton(parent, frame, options, binding, id, font, title, EButtonKind::Radio, value, isTriState)
{
}

CRadioButton::CRadioButton(CView& parent, CJorvane& layout)
    : CStateButton(parent, layout, EButtonKind::Radio)
{
}

void CRadioButton::PerformAction()
{
    // The flag has to cover the whole base call, because ButtonClicked() sends the command from
    // inside it. It's restored on every way out.
    const CTemporaryValue performing(fIsPerformingAction, true);
    CStateButton::PerformAction();
}

void CRadioButton::ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time)
{
    SendCommand(CCommandMessage(this, modifiers, time, ID()));
}

} // namespace Teskar
