/*
 * Decides which windows are active, which of their buttons is the default, and where keystrokes
 * go. An ordinary or modal window has to be in front to be active, while floating and utility
 * windows can be active beside it through `ShareActivation`. Changes of the focus and of the OK
 * button lead to `UpdateDefaultButton`, as the default depends on both. A key is first offered to
 * the OK or Cancel button or to the hot keys, and goes to CContext if none of them takes it.
 */
#include "views/windows/CWindow.h"

#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "foundation/CReporter.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CButtonControl.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/CPane.h"
#include "views/windows/CFieldEditor.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

bool IsUsable(const CView& view)
{
    return view.IsVisible() && view.IsAble() && view.IsActive();
}

} // namespace

bool CWindow::IsSelected() const
{
    if (!IsVisible())
        return false;
    if (IsPopup())
        return true;
    // A modal window ignores the popups above it, and while the desktop is in the modal state,
    // other windows don't count as selected. Without that state, floating windows are left out of
    // the search unless this window floats itself.
    if (IsModal())
        return FindMacWindow(kFind_Front | kFind_NoPopups) == fOSWindow;
    if (CDesktop::Get()->InModalState())
        return false;
    return FindMacWindow(kFind_Front | kFind_Plain | (IsFloating() ? kFind_Floating : 0u)) == fOSWindow;
}

bool CWindow::ShouldBeActive() const
{
    const CProcess* const process = CProcess::Get();
    if (!IsVisible() || !process || !process->IsFrontProcess())
        return false;
    if (IsPopup())
        return true;
    // The modal state outranks the roles below: a floating window that is active in normal times
    // isn't while a dialog is open. Otherwise floating and utility windows are active wherever
    // they are in the order.
    if (CDesktop::Get()->InModalState())
        return IsModal() && FindMacWindow(kFind_Front | kFind_NoPopups) == fOSWindow;
    return IsFloating() || IsUtility() || FindMacWindow(kFind_Front | kFind_Plain) == fOSWindow;
}

bool CWindow::TargetOnActivate() const
{
    return !IsPopup() && !IsFloating() && !IsUtility();
}

bool CWindow::WantsSelectClicks() const
{
    return IsFloating() || IsUtility();
}

/// Whether the window takes the focus when it becomes active.
bool CWindow::WantsTarget() const
{
    return TargetOnActivate() && IsVisible() && IsAble();
}

void CWindow::Activate()
{
    CContext::Activate();
    if (WantsTarget()) {
        BecomeTarget(kForce);
        UpdateMenuBar(EMenuUpdate::Menus);
    }
}

void CWindow::ActivateAndFocus()
{
    Activate();
    if (WantsTarget())
        BecomeTarget(kForce);
}

void CWindow::ShareActivation(bool active)
{
    // Calls the base class directly, so the window doesn't take the target as it might in
    // `CWindow::Activate`.
    if (active)
        CContext::Activate();
    else
        CContext::Deactivate();
}

void CWindow::UpdatePalettes()
{
    // Hooks may fail, or close other palettes, whose native windows then last until the end of this event.
    const CEventScope event;
    for (const platform::NSWindow* native : platform::NSWindowList()) {
        // Each window is guarded by itself, so that a failure in one doesn't keep the others from
        // being updated.
        Guarded([native] {
            CWindow* const window = OSWinToWindow(native);
            if (window && window->WantsSelectClicks())
                window->ShareActivation(window->ShouldBeActive());
        });
    }
}

void CWindow::Select()
{
    if (!IsVisible())
        Show();
    if (!fOSWindow)
        return;
    // A window that is already in front may get no notification that it became key, so it is
    // activated here. Otherwise the native call below leads to `windowDidBecomeKey`, which
    // activates it.
    if (IsSelected()) {
        Activate();
        return;
    }
    fIsKeyForced = true;
    fOSWindow->makeKeyAndOrderFront();
    fIsKeyForced = false;
}

void CWindow::UpdateMenuBar(EMenuUpdate update)
{
    CDesktop::Get()->UpdateMenuBar(update);
}

void CWindow::DoEnable()
{
    CContext::DoEnable();
    UpdateMenuBar(EMenuUpdate::Menus);
}

void CWindow::DoDisable()
{
    CContext::DoDisable();
    UpdateMenuBar(EMenuUpdate::Menus);
}

void CWindow::DoActivate()
{
    CContext::DoActivate();
    UpdateMenuBar(EMenuUpdate::Menus);
}

void CWindow::DoDeactivate()
{
    CContext::DoDeactivate();
    UpdateMenuBar(EMenuUpdate::Menus);
}

void CWindow::Target_Deactivate()
{
    CContext::Target_Deactivate();
    UpdateDefaultButton();
}

void CWindow::Bullseye_Changed()
{
    CContext::Bullseye_Changed();
    UpdateDefaultButton();
}

void CWindow::AddPushButton(CWindowButton* button)
{
    fPushButtons.push_back(button);
    if (IsVisible())
        UpdateDefaultButton();
}

void CWindow::RemovePushButton(CWindowButton* button)
{
    std::erase(fPushButtons, button);
    if (IsVisible())
        UpdateDefaultButton();
}

template <typename Fits> CWindowButton* CWindow::FindButton(Fits fits) const
{
    const auto found = std::find_if(fPushButtons.begin(), fPushButtons.end(), fits);
    return found == fPushButtons.end() ? nullptr : *found;
}

CButtonControl* CWindow::GetOKButton() const
{
    CWindowButton* const button = FindButton([](CWindowButton* candidate) {
        return candidate->IsOKButton() && IsUsable(candidate->ButtonPane());
    });
    return button ? &button->ButtonControl() : nullptr;
}

CButtonControl* CWindow::GetCancelButton() const
{
    CWindowButton* const button = FindButton([](CWindowButton* candidate) {
        return candidate->IsCancelButton() && IsUsable(candidate->ButtonPane());
    });
    return button ? &button->ButtonControl() : nullptr;
}

/// The button with the focus, unless that is Cancel; otherwise the OK button.
CWindowButton* CWindow::FindDefaultButton(bool usableOnly) const
{
    // With `usableOnly` false, disabled buttons count too, so a disabled OK button can still look
    // like the default one.
    const auto counts = [=](CWindowButton* button) { return !usableOnly || IsUsable(button->ButtonPane()); };
    if (CWindowButton* const focused = FindButton([=](CWindowButton* button) {
            return counts(button) && button->ButtonPane().IsBullseye() && !button->IsCancelButton();
        }))
        return focused;
    // A usable OK button comes before an unusable one. If the first of two OK buttons is disabled,
    // the second is returned; if both are, the result is the first with `usableOnly` false and
    // null with true.
    if (CWindowButton* const usable = FindButton(
            [](CWindowButton* button) { return button->IsOKButton() && IsUsable(button->ButtonPane()); }))
        return usable;
    return FindButton([=](CWindowButton* button) { return counts(button) && button->IsOKButton(); });
}

CButtonControl* CWindow::GetDefaultButton() const
{
    CWindowButton* const button = FindDefaultButton(true);
    return button ? &button->ButtonControl() : nullptr;
}

void CWindow::HighlightDefaultButton(const CWindowButton* button)
{
    if (!button)
        button = FindDefaultButton(false);
    // The copy keeps the loop valid if a button changes `fPushButtons` in response.
    const std::vector<CWindowButton*> buttons(fPushButtons);
    for (CWindowButton* candidate : buttons)
        candidate->SetDefaultState(candidate == button);
}

void CWindow::SetDefaultOKButton(const CWindowButton* button)
{
    for (CWindowButton* candidate : fPushButtons)
        candidate->SetOKButton(candidate == button);
    UpdateDefaultButton();
}

void CWindow::SetDefaultCancelButton(const CWindowButton* button)
{
    for (CWindowButton* candidate : fPushButtons)
        candidate->SetCancelButton(candidate == button);
}

void CWindow::SwapOKCancelButtons()
{
    CWindowButton* ok = nullptr;
    CWindowButton* cancel = nullptr;
    for (CWindowButton* button : fPushButtons) {
        if (ok && cancel)
            break;
        if (button->IsOKButton())
            ok = button;
        if (button->IsCancelButton())
            cancel = button;
    }
    // Only the places are exchanged; the roles stay. If a button is missing, or one button has
    // both roles, nothing moves.
    if (ok && cancel && ok != cancel)
        SwapPaneLocations(ok->ButtonPane(), cancel->ButtonPane());
}

void CWindow::AddHotKey(CPane* pane)
{
    fHotKeys.push_back(pane);
}

void CWindow::RemoveHotKey(CPane* pane)
{
    const auto found = std::find(fHotKeys.begin(), fHotKeys.end(), pane);
    if (found != fHotKeys.end())
        fHotKeys.erase(found);
}

bool CWindow::HandleHotKeys(const CKeyboardMessage& message)
{
    if (!AreHotKeysShown())
        return false;
    const std::vector<CPane*> panes(fHotKeys);
    // Panes are asked in the order they were added. A pane that matches but returns false passes
    // the key on to the next one with the same hot key.
    return std::any_of(panes.begin(), panes.end(), [&](CPane* pane) {
        return IsUsable(*pane) && pane->HasHotKey() && message.MatchesHotKey(pane->GetHotKey())
            && pane->HandleHotKey(message);
    });
}

bool CWindow::HandleKeyboard(const CKeyboardMessage& message)
{
    if (IsUsable(*this)) {
        CButtonControl* const button = message.IsOK() ? GetDefaultButton()
            : message.IsCancel()                      ? GetCancelButton()
                                                      : nullptr;
        if (button && button->SimulatePress())
            return true;
        // Keys for OK and Cancel don't reach the hot keys, even if no button took them; they go on
        // to CContext.
        if (!message.IsOK() && !message.IsCancel() && !IsFloating() && HandleHotKeys(message))
            return true;
    }
    return CContext::HandleKeyboard(message);
}

CFieldEditor* CWindow::GetFieldEditor(CEditedField* edit, bool attach)
{
    // Created at the first request and then reused, so one editor serves the fields of this window
    // in turn. With `attach` false, it stays with the field it has.
    if (!fFieldEditor)
        fFieldEditor = new CFieldEditor;
    if (attach)
        fFieldEditor->SetEdit(edit);
    return fFieldEditor;
}

} // namespace Teskar
