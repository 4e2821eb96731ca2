/*
 * Stores a button's value and press state, and turns real and simulated presses into messages.
 * Changes to either pass through `SetState`, which redraws only if something differs. A mouse
 * click is handed to a `CButtonTracker`, which sets the press bits while the mouse is held and
 * calls `ButtonClicked` if it is released inside. Check kinds then toggle and send a value
 * message, while other kinds send a command.
 */
#include "controls/buttons/CCustomButton.h"

#include "app/CCommandMessage.h"
#include "app/CProcess.h"
#include "app/CValueMessage.h"
#include "controls/buttons/CButtonTracker.h"
#include "graphics/CButtonGraphic.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

namespace {

const CPaneBuilder<CCustomButton> gCustomButtonBuilder("CCustomButton");

constexpr int32_t kDefaultButtonSize = 16;
constexpr CSystemTime kSimulatedPress(0.2);

} // namespace

CCustomButton::CCustomButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EButtonKind kind, EButtonValue value)
    : CHoverPane(parent, frame, options, binding, id)
    , CButtonControl(kind)
    , fValue(value)
{
}

CCustomButton::CCustomButton(CView& parent, CJorvane& layout)
    : CCustomButton(parent, layout, KivFrame(layout, &parent))
{
}

CCustomButton::CCustomButton(CView& parent, CJorvane& layout, const CRectL& frame)
    : CHoverPane(
        parent, layout, frame, KivViewOptions(layout, {}), KivViewBinding(layout, {}), KivViewID(layout, {}))
    , CButtonControl(KivButtonKind(layout, EButtonKind::Push))
    , fValue(KivButtonValue(layout, EButtonValue::Off))
{
}

void CCustomButton::Measure(CContext& context, CJorvane& layout)
{
    // Set before the pane's own measuring, so an open size falls back to 16 by 16.
    SetOpenMeasure(layout.fWidth, [] { return kDefaultButtonSize; });
    SetOpenMeasure(layout.fHeight, [] { return kDefaultButtonSize; });
    CPane::Measure(context, layout);
}

void CCustomButton::SetValue(EButtonValue value)
{
    SetState(value, fPressState, ERepaint::Later);
}

void CCustomButton::SetState(EButtonValue value, CFlags<uint32_t> state, ERepaint when)
{
    // Repeated hover or tracking events with the same outcome end here and cause no redraw.
    if (value == fValue && state == fPressState)
        return;
    fValue = value;
    fPressState = state;
    RedrawContent(GetButtonRegion(), when);
}

EButtonState CCustomButton::ButtonState() const
{
    return MakeButtonState(
        IsAble(), IsActive(), fPressState.Has(kPress_Pressed), fPressState.Has(kPress_Rollover));
}

bool CCustomButton::IsPressLocation(const CPointL& point) const
{
    return GetViewRegion().Contains(point);
}

CRegion CCustomButton::GetButtonRegion() const
{
    return CRegion(GetBounds());
}

void CCustomButton::SetPressState(uint32_t bits, bool on, ERepaint when)
{
    CFlags<uint32_t> state = fPressState;
    // Only the given bits change: clearing Pressed (2) in a state of 6 leaves Rollover (4), so the
    // button still shows that the mouse is over it.
    state.Set(bits, on);
    SetState(fValue, state, when);
}

void CCustomButton::ShowOpen(bool isOpen)
{
    SetPressState(isOpen ? uint32_t(kPress_Pressed) : kPress_Pressed | kPress_Rollover, isOpen);
}

void CCustomButton::Click(const CMouseClick& click)
{
    // Checked before tracking starts, so a disabled or inactive button never even looks pressed.
    if (IsActive() && IsAble())
        CButtonTracker(*this).Track(click);
}

void CCustomButton::ClickContextual(const CMouseClick& click)
{
    Click(click);
}

bool CCustomButton::SimulatePress()
{
    if (!CanBePressed())
        return false;
    SetPressState(kPress_Pressed, true);
    // The pressed look has to be painted before this pause to be seen, which is why
    // `SetPressState` repaints at once by default.
    Wait(kSimulatedPress);
    SetPressState(kPress_Pressed, false);
    // Modifiers and time are taken from the last system event, as there is no click to supply
    // them. Without a process nothing is sent, but the result is still true.
    if (const CProcess* process = CProcess::Get())
        ButtonClicked(process->LastOSEventMods(), process->LastOSEventTime());
    return true;
}

void CCustomButton::ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time)
{
    if (!IsCheckKind()) {
        UpdateContent();
        SendCommand(CCommandMessage(this, modifiers, time, ID()));
        return;
    }
    // Has to be read before `Toggle`, which overwrites it. The message goes out last, because its
    // receiver may close the window and remove this button.
    const EButtonValue old = GetValue();
    Toggle();
    UpdateContent();
    SendValue(CValMsg<EButtonValue>(this, modifiers, time, ID(), kValue_Changed, GetValue(), old, old));
}

} // namespace Teskar
