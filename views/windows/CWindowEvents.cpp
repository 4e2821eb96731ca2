#include "views/windows/CWindow.h"

#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "app/CProcess.h"
#include "app/MessageIds.h"
#include "foundation/CReporter.h"
#include "graphics/CSaveGraphicsPort.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CButtonControl.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/CPane.h"
#include "views/tracking/CTracker.h"
#include "views/ViewIds.h"
#include "views/windows/CFieldEditor.h"
#include "views/windows/CWindowDelegate.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

using platform::NSEventType;
using platform::NSWindow;

namespace {

/// How far the content goes for one turn of the wheel.
constexpr double kStepsPerTurn = 10;

bool IsUsable(const CView& view)
{
    return view.IsVisible() && view.IsAble() && view.IsActive();
}

} // namespace

CWindow* CWindow::OSWinToWindow(const NSWindow* window)
{
    const auto* delegate = window ? dynamic_cast<const CWindowDelegate*>(window->delegate()) : nullptr;
    return delegate ? delegate->Window() : nullptr;
}

bool CWindow::IsFound(const NSWindow* native, CFlags<uint32_t> kinds)
{
    const CWindow* const window = OSWinToWindow(native);
    if (!window)
        return kinds.Has(kFind_Foreign);
    const bool isPlain = !window->IsPopup() && !window->IsModal() && !window->IsFloating();
    return (window->IsPopup() && kinds.Has(kFind_Popup)) || (window->IsModal() && kinds.Has(kFind_Modal))
        || (window->IsFloating() && kinds.Has(kFind_Floating)) || (isPlain && kinds.Has(kFind_Plain));
}

/// The front-most window of these kinds.
NSWindow* CWindow::FindOnScreen(CFlags<uint32_t> kinds)
{
    const std::vector<NSWindow*> windows = platform::NSWindowList();
    const auto found = std::find_if(
        windows.begin(), windows.end(), [=](const NSWindow* window) { return IsFound(window, kinds); });
    return found == windows.end() ? nullptr : *found;
}

CWindow* CWindow::GetTopNonFloater(bool includeModal)
{
    return OSWinToWindow(FindOnScreen(includeModal ? kFind_Plain | kFind_Modal : uint32_t(kFind_Plain)));
}

CWindow* CWindow::GetFrontWindow()
{
    return OSWinToWindow(FindOnScreen(kFind_Foreign | kFind_Modal | kFind_Plain));
}

CWindow* CWindow::GetOwnerWindow() const
{
    return OSWinToWindow(fOSOwner.Get());
}

bool CWindow::IsSelected() const
{
    if (!IsVisible())
        return false;
    if (IsPopup())
        return true;
    if (IsModal())
        return FindOnScreen(kFind_NoPopups) == fOSWindow;
    if (CDesktop::Get(true)->InModalState())
        return false;
    return FindOnScreen(IsFloating() ? kFind_Floating | kFind_Plain : uint32_t(kFind_Plain)) == fOSWindow;
}

bool CWindow::ShouldBeActive() const
{
    const CProcess* const process = CProcess::Get();
    if (!IsVisible() || !process || !process->IsFrontProcess())
        return false;
    if (IsPopup())
        return true;
    if (CDesktop::Get(true)->InModalState())
        return IsModal() && FindOnScreen(kFind_NoPopups) == fOSWindow;
    return IsFloating() || IsUtility() || FindOnScreen(kFind_Plain) == fOSWindow;
}

bool CWindow::TargetOnActivate() const
{
    return !IsPopup() && !IsFloating() && !IsUtility();
}

bool CWindow::WantsSelectClicks() const
{
    return IsFloating() || IsUtility();
}

/// Whether it takes the keys when it becomes active.
bool CWindow::WantsTarget() const
{
    return TargetOnActivate() && IsVisible() && IsAble();
}

void CWindow::Activate()
{
    CContext::Activate();
    if (WantsTarget()) {
        BecomeTarget(true);
        UpdateMenuBar(false, true);
    }
}

void CWindow::ActivateAndFocus()
{
    Activate();
    if (WantsTarget())
        BecomeTarget(true);
}

void CWindow::ShareActivation(bool active)
{
    if (active)
        CContext::Activate();
    else
        CContext::Deactivate();
}

void CWindow::Select()
{
    if (!IsVisible())
        Show();
    if (!fOSWindow)
        return;
    if (IsSelected()) {
        Activate();
        return;
    }
    fIsKeyForced = true;
    fOSWindow->makeKeyAndOrderFront();
    fIsKeyForced = false;
}

void CWindow::UpdateMenuBar(bool keysOnly, bool menusOnly)
{
    CDesktop::Get(true)->UpdateMenuBar(keysOnly, menusOnly);
}

void CWindow::DoEnable()
{
    CContext::DoEnable();
    UpdateMenuBar(false, true);
}

void CWindow::DoDisable()
{
    CContext::DoDisable();
    UpdateMenuBar(false, true);
}

void CWindow::DoActivate()
{
    CContext::DoActivate();
    UpdateMenuBar(false, true);
}

void CWindow::DoDeactivate()
{
    CContext::DoDeactivate();
    UpdateMenuBar(false, true);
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
    const auto counts = [=](CWindowButton* button) { return !usableOnly || IsUsable(button->ButtonPane()); };
    if (CWindowButton* const focused = FindButton([=](CWindowButton* button) {
            return counts(button) && button->ButtonPane().IsBullseye() && !button->IsCancelButton();
        }))
        return focused;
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
        if (!message.IsOK() && !message.IsCancel() && !IsFloating() && HandleHotKeys(message))
            return true;
    }
    return CContext::HandleKeyboard(message);
}

CFieldEditor* CWindow::GetFieldEditor(CEditedField* edit, bool attach)
{
    if (!fFieldEditor)
        fFieldEditor = new CFieldEditor;
    if (attach)
        fFieldEditor->SetEdit(edit);
    return fFieldEditor;
}

THandlerStatus CWindow::HandleWindowEvent(const THandlerInfo& info)
{
    // What failed counts as handled, or a key would act again elsewhere.
    THandlerStatus status = kEventHandled;
    Guarded([&] { status = DispatchEvent(info); });
    return status;
}

THandlerStatus CWindow::DispatchEvent(const THandlerInfo& info)
{
    switch (info.event->type()) {
    case NSEventType::LeftMouseDown:
    case NSEventType::RightMouseDown:
    case NSEventType::OtherMouseDown:
        HandleMouseDown(info);
        return kEventHandled;
    case NSEventType::LeftMouseUp:
    case NSEventType::RightMouseUp:
    case NSEventType::OtherMouseUp:
        HandleMouseUp(info);
        return kEventNotHandled;
    case NSEventType::KeyDown:
        return HandleKeyDown(info);
    case NSEventType::KeyUp:
        return HandleKeyUp(info);
    case NSEventType::ScrollWheel:
        return HandleScrollWheel(info);
    default:
        return kEventNotHandled;
    }
}

/// Offers the key first as such, then as a character.
THandlerStatus CWindow::HandleKeyDown(const THandlerInfo& info)
{
    if (info.event->charactersIgnoringModifiers().empty())
        return kEventNotHandled;
    CKeyboardMessage message(info.event);
    if (Bullseye()->ReceiveKeyboard(message))
        return kEventHandled;
    message.ID(kMsg_KeyChar);
    return Bullseye()->ReceiveKeyboard(message) ? kEventHandled : kEventNotHandled;
}

THandlerStatus CWindow::HandleKeyUp(const THandlerInfo& info)
{
    const bool isHandled = !info.event->charactersIgnoringModifiers().empty()
        && Bullseye()->ReceiveKeyboard(CKeyboardMessage(info.event));
    return isHandled ? kEventHandled : kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowClose(const THandlerInfo&)
{
    ReceiveCommand(CCommandMessage(this, kID_CloseBox));
    return kEventHandled;
}

/// Takes a place on the screen for one in the window.
template <typename State> State CWindow::LocalState(const State& state) const
{
    CPointL where = state.Where();
    GlobalToLocal(where);
    return state.At(where);
}

/// Readies the port for what lies below the click, and lets that have it.
template <typename Act> void CWindow::PassClick(const CMouseClick& click, Act act)
{
    const CRegion visible = GetVisibleView();
    if (!IsVisible() || !SupportsMouseEvents() || !visible.Contains(click.Where()))
        return;
    const CSaveGraphicsPort saved(*this);
    Orient();
    SetClipRegion(visible);
    act(click);
    SetDefaults();
}

void CWindow::HandleMouseDown(const THandlerInfo& info)
{
    PassClick(LocalState(CMouseClick(info.event, kMsg_MouseDown)),
        [this](const CMouseClick& click) { ClickView(click); });
}

void CWindow::HandleMouseUp(const THandlerInfo& info)
{
    if (!CTracker::Get())
        PassClick(LocalState(CMouseClick(info.event, kMsg_MouseUp)),
            [this](const CMouseClick& click) { MouseUpView(click); });
}

THandlerStatus CWindow::HandleScrollWheel(const THandlerInfo& info)
{
    const CMouseState state = LocalState(CMouseState(info.event));
    CView* const target = FindViewByLocation(state.Where());
    CPointL where = state.Where();
    LocalToPort(where);
    target->PortToLocal(where);
    CKeyboardMod modifiers = state.Mods();
    modifiers.SetPageScroll(modifiers.Command());

    // Touch pads send less than a whole step at a time.
    const CPointD turned(fScrollRest.x + info.event->deltaX() * kStepsPerTurn,
        fScrollRest.y + info.event->deltaY() * kStepsPerTurn);
    const CPointL steps = turned;
    fScrollRest = turned - CPointD(steps);
    const bool isHandled = target->ReceiveMouseScroll({ where, modifiers, state.When() }, steps);
    return isHandled ? kEventHandled : kEventNotHandled;
}

bool CWindow::TakesKeysAt(const CPointL& global)
{
    CPointL where = global;
    GlobalToLocal(where);
    return FindViewByLocation(where)->CanBullseye();
}

void CWindow::HoverEntered(const CMouseState& state)
{
    if (CProcess::Get() && CProcess::Get()->IsFrontProcess() && TakesMouse())
        MouseInView(LocalState(state));
}

void CWindow::HoverMoved(const CMouseState& state)
{
    if (!CProcess::Get() || !CProcess::Get()->IsFrontProcess() || !TakesMouse())
        return;
    const CMouseState local = LocalState(state);
    MouseInView(local);
    MouseMove(local);
}

} // namespace Teskar
