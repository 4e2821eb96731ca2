/*
 * Brings native clicks, simulated presses and hot keys together in ButtonClicked(), which derived
 * classes implement. A native click runs the action set by InitializeButton(), and PerformAction()
 * then asks ConfirmAction() before it reports the click. A hot key goes through SimulatePress()
 * and HandleAction() instead, and has to get the focus first if the button can take it.
 */
#include "controls/buttons/CSystemButton.h"

#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "controls/NativeViews.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "platform/desktop/NSApplication.h"

namespace Teskar {

namespace {

const CPaneBuilder<CSystemButton> gSystemButtonBuilder("CSystemButton");

} // namespace

CSystemButton::CSystemButton(CView& parent, const CRectL& frame, const CRectL& insets,
    CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id, const CFont& font, EButtonKind kind)
    : CSystemControl(parent, frame, insets, options, binding, id, font)
    , CButtonControl(kind)
{
}

CSystemButton::CSystemButton(
    CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font, EButtonKind kind)
    : CSystemControl(parent, layout, insets, font)
    , CButtonControl(kind)
{
}

void CSystemButton::InitializeButton(
    CRetained<platform::NSButton> button, platform::NSButtonType type, const CString& title)
{
    button->setButtonType(type);
    button->setAction([this] { HandleEvent([this] { PerformAction(); }); });
    InitializeControl(CRetained<platform::NSControl>(button.Get()));
    SetTitle(title);
    // The native button starts out in the pane's current state, which may already be inactive or
    // disabled.
    button->setEnabled(IsActive() && IsAble());
}

void CSystemButton::PerformAction()
{
    ClosePopupsAndTip();
    // The window is checked last, because confirming can run other code that takes the button out
    // of its window.
    if (!ConfirmAction() || !GetWindow())
        return;
    const platform::NSEvent* event = platform::NSApplication::sharedApplication()->currentEvent();
    ButtonClicked(CKeyboardMod(event), CSystemTime(event));
}

bool CSystemButton::SimulatePress()
{
    if (!IsVisible() || !IsActive() || !IsAble())
        return false;
    // Taking the focus can fail when the current field refuses to give it up. The press is then
    // dropped, and the caller gets false.
    if (CanBullseye() && !IsBullseye() && !BecomeBullseye(DoesSupressSurrenders()))
        return false;
    TTrackData none;
    // The part has to be nonzero, as HandleAction() ignores part 0.
    HandleAction(ETrackAction::Click, none, 1);
    return true;
}

void CSystemButton::HandleAction(ETrackAction action, TTrackData&, int16_t part)
{
    // There is no event to read here, so the modifiers and time come from the last one that the
    // process saw.
    const CProcess* process = CProcess::Get();
    if (action == ETrackAction::Click && part && process)
        ButtonClicked(process->LastOSEventMods(), process->LastOSEventTime());
}

void CSystemButton::SetTitle(const CString& title)
{
    // The accelerator is removed in place, so this works on a copy of the caller's title.
    CString shown = title;
    CSystemControl::SetTitle(shown.ConvertZString().RemoveAccelerator());
}

bool CSystemButton::CanTabStop() const
{
    return (!IsRadioKind() || IsOn()) && CSystemControl::CanTabStop();
}

bool CSystemButton::HandleHotKey(const CKeyboardMessage&)
{
    return SimulatePress();
}

int32_t CSystemButton::TitleWidth() const
{
    const CSystemPort* port = GetDrawPort();
    return port ? port->StringWidth(Title(), GetControlFont()) : 0;
}

} // namespace Teskar
