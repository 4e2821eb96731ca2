/*
 * Routes messages up the supervisor chain and moves the keyboard focus along the target chain. A
 * message enters through `Receive`, is sorted by type, and climbs until a `Handle` function
 * returns true. To move the focus, `BecomeBullseye` first makes the old chain surrender, then has
 * the supervisors point their targets at the new messenger, and finally sets `gBullseye`. Hooks
 * run in between and can change the state, so conditions are checked again after them.
 */
#include "app/CMessenger.h"

#include "app/CAppleEvent.h"
#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CProcess.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSWindow.h"

namespace Teskar {

CMessenger* CMessenger::gBullseye = nullptr;

CMessenger::~CMessenger()
{
    ForgetDisposed(this);
    Withdraw();
}

void CMessenger::Withdraw()
{
    // Clears the pointers directly instead of calling `SetBullseye` or `Surrender`, so no focus
    // hooks run and nobody is asked.
    if (gBullseye == this)
        gBullseye = nullptr;
    if (fSupervisor)
        fSupervisor->VoidTarget(this);
    fSupervisor = nullptr;
    if (CProcess* process = CProcess::Get())
        process->VoidMessenger(this);
}

CMessenger* CMessenger::Locate(CObjID id)
{
    return ID() == id ? this : SubLocate(id);
}

CMessenger* CMessenger::Bullseye()
{
    // The result is null if there is neither a focus nor a process.
    return gBullseye ? gBullseye : CProcess::Get();
}

bool CMessenger::ConfirmBullseyeSurrender(bool force)
{
    return !gBullseye || gBullseye->ConfirmSurrender(force);
}

void CMessenger::SetCanTarget(bool can)
{
    if (can == fCanTarget)
        return;
    // Changed before the focus moves, so that by default `CanTarget` and `CanBullseye` already
    // return false and the search for an heir skips this messenger.
    fCanTarget = can;
    if (can) {
        Target_Enable();
        if (fCanBullseye)
            Bullseye_Enable();
    } else {
        // The focus has to leave before the disabling hooks run. They follow in the reverse order
        // of the enabling ones.
        RetireTarget(kForce);
        if (fCanBullseye)
            Bullseye_Disable();
        Target_Disable();
    }
}

void CMessenger::SetCanBullseye(bool can)
{
    if (can == fCanBullseye)
        return;
    fCanBullseye = can;
    if (can) {
        if (fCanTarget)
            Bullseye_Enable();
    } else {
        RetireBullseye(kForce);
        if (fCanTarget)
            Bullseye_Disable();
    }
}

CMessenger* CMessenger::GetTargetBullseye()
{
    CMessenger* deepest = nullptr;
    // Walks the whole chain and keeps the last messenger that accepts the focus. If a window
    // targets a pane and the pane targets a view that can't be the bullseye, the result is the
    // pane. Targets survive a surrender, so this also finds the messenger that had the focus
    // before.
    for (CMessenger* target = fTarget; target; target = target->fTarget) {
        if (target->CanBullseye())
            deepest = target;
    }
    return deepest ? deepest : GetDefaultBullseye();
}

CMessenger* CMessenger::GetReceiverBullseye()
{
    if (CanBullseye())
        return this;
    return fSupervisor ? fSupervisor->GetReceiverBullseye() : nullptr;
}

CMessenger* CMessenger::GetRetireBullseye()
{
    if (CanBullseye())
        return this;
    return fSupervisor ? fSupervisor->GetRetireBullseye() : nullptr;
}

bool CMessenger::BecomeTarget(bool force)
{
    if (!CanTarget())
        return false;
    if (IsTarget())
        return true;
    CMessenger* const bullseye = GetTargetBullseye();
    return bullseye && bullseye->BecomeBullseye(force);
}

bool CMessenger::BecomeBullseye(bool force)
{
    // A messenger that can only be a target passes the request on to a bullseye below it, if it
    // finds one.
    if (!CanBullseye())
        return BecomeTarget(force);
    if (IsBullseye())
        return true;
    // What is below gives up the focus first, then the supervisors redirect their chains. A
    // refusal at either step makes this fail before `gBullseye` is set.
    if (fTarget && !fTarget->Surrender(force))
        return false;
    if (fSupervisor && !fSupervisor->DirectTarget(this, force))
        return false;
    // A hook may have destroyed it.
    if (!CanBullseye())
        return false;
    SetBullseye(true);
    // Its hooks may have passed the focus on, as the process does to the window of the current document.
    return CanBullseye();
}

bool CMessenger::BecomeBullseyeWithSelect(bool force)
{
    if (!BecomeBullseye(force))
        return false;
    BullseyeSelect();
    return true;
}

bool CMessenger::RetireTarget(bool force)
{
    if (!IsTarget())
        return true;
    if (fSupervisor) {
        // Prefers a supervisor that wants the focus back. An override may name the retiring
        // messenger itself, which would keep the focus where it is, so the ordinary receiver is
        // tried then. Without any heir, the process takes the focus.
        CMessenger* heir = fSupervisor->GetRetireBullseye();
        if (!heir || heir == this)
            heir = fSupervisor->GetReceiverBullseye();
        if (heir)
            return heir->BecomeBullseye(force);
    }
    CProcess* const process = CProcess::Get();
    return process && process->BecomeBullseye(force);
}

bool CMessenger::RetireBullseye(bool force)
{
    return !IsBullseye() || RetireTarget(force);
}

void CMessenger::ActivateBullseye()
{
    platform::NSWindow* const window = OSWindowFocus();
    if (window && !window->isKeyWindow() && window->canBecomeKeyWindow())
        window->makeKeyWindow();
    Bullseye_Activate();
    ReportChangedBullseye();
}

void CMessenger::VoidTarget(const CMessenger* messenger)
{
    if (messenger && fTarget == messenger)
        fTarget = nullptr;
}

platform::NSWindow* CMessenger::OSWindowTarget() const
{
    return EnclosingOSWindowTarget();
}

platform::NSWindow* CMessenger::OSWindowOwner() const
{
    return EnclosingOSWindowOwner();
}

platform::NSWindow* CMessenger::EnclosingOSWindowTarget() const
{
    // Calls the virtual function of the supervisor, so the climb ends at the first one that
    // overrides it, or with null at the top.
    return fSupervisor ? fSupervisor->OSWindowTarget() : nullptr;
}

platform::NSWindow* CMessenger::EnclosingOSWindowOwner() const
{
    return fSupervisor ? fSupervisor->OSWindowOwner() : nullptr;
}

CExecutable* CMessenger::DefaultWindowOwner()
{
    return fSupervisor ? fSupervisor->DefaultWindowOwner() : nullptr;
}

void CMessenger::PropagateMenuPrepare(CMenu* menu, bool update)
{
    // Goes from the inside out: this messenger prepares the menu before its supervisors do.
    PrepareMenu(menu, update);
    if (fSupervisor)
        fSupervisor->PropagateMenuPrepare(menu, update);
}

bool CMessenger::Send(const CMessage& message)
{
    return fSupervisor && fSupervisor->Receive(message);
}

bool CMessenger::Receive(const CMessage& message)
{
    // The type is only examined here. From then on the message climbs through the `Receive`
    // function for its type, so overriding that function also affects messages that come from
    // below.
    if (const auto* menu = dynamic_cast<const CMenuMessage*>(&message))
        return ReceiveMenu(*menu);
    if (const auto* keyboard = dynamic_cast<const CKeyboardMessage*>(&message))
        return ReceiveKeyboard(*keyboard);
    if (const auto* command = dynamic_cast<const CCommandMessage*>(&message))
        return ReceiveCommand(*command);
    if (const auto* value = dynamic_cast<const CValueMessage*>(&message))
        return ReceiveValue(*value);
    if (const auto* apple = dynamic_cast<const CAppleEventMessage*>(&message))
        return ReceiveApple(*apple);
    return ReceiveOther(message);
}

bool CMessenger::SendCommand(const CCommandMessage& message)
{
    return fSupervisor && fSupervisor->ReceiveCommand(message);
}

bool CMessenger::ReceiveCommand(const CCommandMessage& message)
{
    // The supervisor is asked only if the handler returns false, so returning true ends the climb.
    return HandleCommand(message) || SendCommand(message);
}

bool CMessenger::SendValue(const CValueMessage& message)
{
    return fSupervisor && fSupervisor->ReceiveValue(message);
}

bool CMessenger::ReceiveValue(const CValueMessage& message)
{
    return HandleValue(message) || SendValue(message);
}

bool CMessenger::SendKeyboard(const CKeyboardMessage& message)
{
    return fSupervisor && fSupervisor->ReceiveKeyboard(message);
}

bool CMessenger::ReceiveKeyboard(const CKeyboardMessage& message)
{
    return HandleKeyboard(message) || SendKeyboard(message);
}

bool CMessenger::SendMenu(const CMenuMessage& message)
{
    return fSupervisor && fSupervisor->ReceiveMenu(message);
}

bool CMessenger::ReceiveMenu(const CMenuMessage& message)
{
    return HandleMenu(message) || SendMenu(message);
}

bool CMessenger::SendOther(const CMessage& message)
{
    return fSupervisor && fSupervisor->ReceiveOther(message);
}

bool CMessenger::ReceiveOther(const CMessage& message)
{
    return HandleOther(message) || SendOther(message);
}

bool CMessenger::ReceiveApple(const CAppleEventMessage& message)
{
    return HandleApple(message) || (fSupervisor && fSupervisor->ReceiveApple(message));
}

void CMessenger::SetTarget(bool on)
{
    // The focus goes first, so `Bullseye_Deactivate` runs before `Target_Deactivate`. This can't
    // recurse endlessly, since `SetBullseye(false)` doesn't call back.
    if (!on)
        SetBullseye(false);
    if (on == fIsTarget)
        return;
    fIsTarget = on;
    if (on)
        Target_Activate();
    else
        Target_Deactivate();
}

void CMessenger::SetBullseye(bool on)
{
    if (on) {
        // The bullseye is the end of the chain, so it has no target of its own.
        fTarget = nullptr;
        SetTarget(true);
        // `Target_Activate` may just have taken away the ability to have the focus.
        if (!CanBullseye())
            return;
        gBullseye = this;
    } else if (gBullseye == this) {
        gBullseye = nullptr;
    }
    if (on == fIsBullseye)
        return;
    // Set before the hooks, so that they see the new state and a nested call with the same value
    // does nothing more.
    fIsBullseye = on;
    if (on)
        ActivateBullseye();
    else
        DeactivateBullseye();
}

bool CMessenger::Surrender(bool force)
{
    if (!IsTarget())
        return true;
    // Always ask, even if forced, since that can have side effects.
    if (!ConfirmSurrender(force) && !force)
        return false;
    // Everyone is asked from the top down before anything is deactivated from the bottom up. With
    // window, pane and field, a refusal by the field leaves all three as targets. `fTarget` is
    // kept, so the focus can return to the same place later.
    if (fTarget && !fTarget->Surrender(force))
        return false;
    SetTarget(false);
    return true;
}

bool CMessenger::DirectTarget(CMessenger* child, bool force)
{
    if (!CanTarget())
        return false;
    // Recurses to the top first, so the highest fork is resolved before the lower ones. If the
    // process targets window A and a field in window B wants the focus, A surrenders at the
    // process, and only then does B drop its own old target.
    if (fSupervisor && !fSupervisor->DirectTarget(this, force))
        return false;
    if (fTarget && fTarget != child && !fTarget->Surrender(force))
        return false;
    // The surrender runs hooks, which may have disabled this messenger or given the child another
    // supervisor.
    if (!CanTarget() || child->fSupervisor != this)
        return false;
    fTarget = child;
    // If this messenger had the focus itself, it becomes a mere link in the chain and stays a
    // target.
    SetBullseye(false);
    SetTarget(true);
    return true;
}

void CMessenger::ReportChangedBullseye()
{
    // Climbs from the new bullseye to the top, so each supervisor also learns of the change below
    // it.
    Keyboard_Activate();
    Bullseye_Changed();
    if (fSupervisor)
        fSupervisor->ReportChangedBullseye();
}

void CMessenger::Bullseye_Activate()
{
    if (platform::NSWindow* window = OSWindowOwner())
        window->makeFirstResponder(window->contentView());
}

} // namespace Teskar
