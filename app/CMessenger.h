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

/// For who takes or gives up the focus: nobody may refuse.
constexpr bool kForce = true;

/// Everything that takes part in the routing of messages: views, windows, executables, the process.
///
/// Each messenger knows its supervisor, to which the messages climb that it doesn't handle. From the
/// process downward each may direct its target to one messenger below it; that chain ends at the
/// bullseye, the one messenger with the keyboard focus. Losing the focus may be refused unless it is
/// forced.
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
    /// Leaves, with all that is below it, whatever could still lead others here. It may run hooks.
    virtual void PrepareDisposal() { Withdraw(); }
    virtual bool CanBeDeleted() const { return true; }
    /// Who must outlive this messenger, as a window its panes.
    virtual const CMessenger* DisposalHolder() const { return nullptr; }

    /// This messenger or one below it.
    virtual CMessenger* Locate(CObjID id);
    virtual CMessenger* SubLocate(CObjID) { return nullptr; }

    /// The messenger with the keyboard focus; the process when there is none.
    static CMessenger* Bullseye();
    /// Whether the focus may be taken away, so that what was typed can be checked first.
    static bool ConfirmBullseyeSurrender(bool force);

    virtual bool CanTarget() const { return fCanTarget; }
    virtual bool CanBullseye() const { return fCanTarget && fCanBullseye; }
    virtual bool IsTarget() const { return fIsTarget; }
    virtual bool IsBullseye() const { return fIsBullseye; }
    virtual void SetCanTarget(bool can);
    virtual void SetCanBullseye(bool can);

    virtual CMessenger* GetTargetBullseye();
    virtual CMessenger* GetDefaultBullseye() { return CanBullseye() ? this : nullptr; }
    /// Who takes the focus for what is below this messenger, when somebody gives it here.
    virtual CMessenger* GetReceiverBullseye();
    /// Who takes it when something below this messenger gives it back. Some views want it then, and never
    /// otherwise.
    virtual CMessenger* GetRetireBullseye();

    virtual bool BecomeTarget(bool force = false);
    virtual bool BecomeBullseye(bool force = false);
    virtual bool BecomeBullseyeWithSelect(bool force = false);
    virtual bool RetireTarget(bool force = false);
    virtual bool RetireBullseye(bool force = false);
    virtual bool ConfirmSurrender(bool) { return true; }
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

    // `Send` gives a message to the supervisor; `Receive` lets it climb until one handles it, and
    // answers whether one did; subclasses override `Handle`.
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
    /// Takes a messenger that is ending out of every chain and queue, so that nobody calls it any more.
    void Withdraw();
    /// For constructors, where no hook can run yet.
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
