#pragma once

#include "foundation/CObjID.h"

#include <cstdint>

namespace platform {
class NSWindow;
}

namespace Teskar {

class CAppleEventMessage;
class CCommandMessage;
class CExecutable;
class CKeyboardMessage;
class CMenu;
class CMenuMessage;
class CMessage;
class CValueMessage;

/// For functions that take or give up the focus: nothing can refuse
constexpr bool kForce = true;

/// The base of everything that takes part in message routing: views, windows, executables, the process. Each
/// messenger has a supervisor, which receives the messages that it doesn't handle. From the process down,
/// each can have one of the messengers below it as its target; this chain ends at the bullseye, the messenger
/// with the keyboard focus. A messenger can refuse to lose the focus, unless it is forced.
class CMessenger {
public:
    CMessenger() = default;
    CMessenger(const CMessenger&) = delete;
    CMessenger& operator=(const CMessenger&) = delete;
    virtual ~CMessenger();

    virtual CObjID ID() const { return fID; }
    virtual void ID(CObjID id) { fID = id; }
    CMessenger* Supervisor() const { return fSupervisor; }
    CMessenger* Target() const { return fTarget; }

    // For `DisposeLater`.
    /// Detaches the messenger, and everything below it, from whatever could still lead to it. Can call hooks.
    virtual void PrepareDisposal() { Withdraw(); }
    virtual bool CanBeDeleted() const { return true; }
    /// The messenger that must outlive this one, such as the window of a pane.
    virtual const CMessenger* DisposalHolder() const { return nullptr; }

    /// Finds this messenger or one below it.
    virtual CMessenger* Locate(CObjID id);
    virtual CMessenger* SubLocate(CObjID) { return nullptr; }

    /// The messenger with the keyboard focus, or the process if there is none.
    static CMessenger* Bullseye();
    /// Asks whether the focus can be taken away, so that the typed text can be checked first.
    static bool ConfirmBullseyeSurrender(bool force);

    virtual bool CanTarget() const { return fCanTarget; }
    virtual bool CanBullseye() const { return fCanTarget && fCanBullseye; }
    virtual bool IsTarget() const { return fIsTarget; }
    virtual bool IsBullseye() const { return fIsBullseye; }
    virtual void SetCanTarget(bool can);
    virtual void SetCanBullseye(bool can);

    virtual CMessenger* GetTargetBullseye();
    virtual CMessenger* GetDefaultBullseye() { return CanBullseye() ? this : nullptr; }
    /// The messenger that gets the focus when it is given to this one.
    virtual CMessenger* GetReceiverBullseye();
    /// The messenger that gets the focus when one below this one gives it up. Some views only want it in that
    /// case.
    virtual CMessenger* GetRetireBullseye();

    virtual bool BecomeTarget(bool force = false);
    virtual bool BecomeBullseye(bool force = false);
    virtual bool BecomeBullseyeWithSelect(bool force = false);
    virtual bool RetireTarget(bool force = false);
    virtual bool RetireBullseye(bool force = false);
    virtual bool ConfirmSurrender(bool) { return true; }
    /// Reports what is being typed, without taking the focus. Returns false if the text isn't accepted.
    virtual bool EnterText() { return true; }
    virtual void ActivateBullseye();
    virtual void DeactivateBullseye() { Bullseye_Deactivate(); }
    virtual void BullseyeSelect() { }
    void VoidTarget(const CMessenger* messenger);

    virtual platform::NSWindow* OSWindowTarget() const;
    virtual platform::NSWindow* OSWindowFocus() const { return OSWindowTarget(); }
    virtual platform::NSWindow* OSWindowOwner() const;
    virtual platform::NSWindow* EnclosingOSWindowTarget() const;
    virtual platform::NSWindow* EnclosingOSWindowOwner() const;
    virtual CExecutable* DefaultWindowOwner();

    virtual void PropagateMenuPrepare(CMenu* menu, bool update);

    // `Send` passes a message to the supervisor. `Receive` passes it up the chain until a messenger handles
    // it, and returns whether one did. Subclasses override `Handle`.
    virtual bool Send(const CMessage& message);
    virtual bool Receive(const CMessage& message);
    virtual bool SendCommand(const CCommandMessage& message);
    virtual bool ReceiveCommand(const CCommandMessage& message);
    virtual bool HandleCommand(const CCommandMessage&) { return false; }
    virtual bool SendValue(const CValueMessage& message);
    virtual bool ReceiveValue(const CValueMessage& message);
    virtual bool HandleValue(const CValueMessage&) { return false; }
    virtual bool SendKeyboard(const CKeyboardMessage& message);
    virtual bool ReceiveKeyboard(const CKeyboardMessage& message);
    virtual bool HandleKeyboard(const CKeyboardMessage&) { return false; }
    virtual bool SendMenu(const CMenuMessage& message);
    virtual bool ReceiveMenu(const CMenuMessage& message);
    virtual bool HandleMenu(const CMenuMessage&) { return false; }
    virtual bool SendOther(const CMessage& message);
    virtual bool ReceiveOther(const CMessage& message);
    virtual bool HandleOther(const CMessage&) { return false; }
    virtual bool ReceiveApple(const CAppleEventMessage& message);
    virtual bool HandleApple(const CAppleEventMessage&) { return false; }

protected:
    void SetSupervisor(CMessenger* supervisor) { fSupervisor = supervisor; }
    /// Removes a messenger that is being destroyed from all chains and queues, so that it is no longer
    /// called.
    void Withdraw();
    /// For constructors, which can't call hooks yet.
    void InitCapabilities(bool canTarget, bool canBullseye)
    {
        fCanTarget = canTarget;
        fCanBullseye = canBullseye;
    }

    virtual void SetTarget(bool on);
    virtual void SetBullseye(bool on);
    virtual bool Surrender(bool force);
    virtual bool DirectTarget(CMessenger* child, bool force);
    virtual void ReportChangedBullseye();

    virtual void Target_Enable() { }
    virtual void Target_Disable() { }
    virtual void Bullseye_Enable() { }
    virtual void Bullseye_Disable() { }
    virtual void Target_Activate() { }
    virtual void Target_Deactivate() { }
    virtual void Bullseye_Activate();
    virtual void Bullseye_Deactivate() { }
    virtual void Bullseye_Changed() { }
    virtual void Keyboard_Activate() { }
    virtual void PrepareMenu(CMenu*, bool) { }

private:
    static CMessenger* gBullseye;

    CMessenger* fSupervisor = nullptr;
    CMessenger* fTarget = nullptr;
    CObjID fID;
    bool fCanTarget = false;
    bool fCanBullseye = false;
    bool fIsTarget = false;
    bool fIsBullseye = false;
};

} // namespace Teskar
