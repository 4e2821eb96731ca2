#pragma once

#include "app/CMessenger.h"
#include "foundation/CFirstFailure.h"

#include <memory>
#include <vector>

namespace Teskar {

/// Anything that is opened, run and closed: the process, windows, documents. An executable opens its children
/// after itself and closes them before itself. Each of them can refuse to be closed, which also cancels the
/// request for all its owners. Any hook can destroy the executable that it belongs to.
class CExecutable : public virtual CMessenger {
public:
    CExecutable(
        CExecutable* owner, CObjID id, bool canTarget, bool canBullseye, bool autoOpen, bool autoDelete);
    CExecutable(CExecutable* owner, bool autoOpen, bool autoDelete);
    CExecutable(bool autoOpen, bool autoDelete);
    ~CExecutable() override;

    /// The executable whose run is in progress; the innermost one if there are several.
    static CExecutable* GetRunning();
    /// Whether the running executable is no longer open; false if there is no run.
    static bool IsRunOver();

    /// Closes, and detaches from its owner and children.
    void PrepareDisposal() override;
    /// Only after its own run has ended.
    bool CanBeDeleted() const override { return fRunDepth == 0; }

    CExecutable* Owner() const { return fOwner; }

    CMessenger* SubLocate(CObjID id) override;
    CExecutable* DefaultWindowOwner() override { return this; }
    virtual CExecutable* DefaultFloaterOwner() { return DefaultWindowOwner(); }
    virtual CExecutable* DefaultDocumentOwner() { return DefaultWindowOwner(); }

    virtual bool IsOpen() const { return fIsOpen; }
    virtual bool IsClosed() const { return !IsOpen(); }
    virtual bool IsClosing() const { return fIsOpen && fIsClosing; }
    virtual bool AutoOpen() const { return fAutoOpen; }
    virtual bool AutoDelete() const { return fAutoDelete; }
    /// Requests that the executable be closed, or cancels the request. The loop then asks everyone concerned.
    /// Requests made by `JustClosed` don't count.
    virtual void SetClosing(bool closing);
    /// The same for this executable and all its owners.
    virtual void SetAllClosing(bool closing);
    virtual void SetAutoOpen(bool autoOpen) { fAutoOpen = autoOpen; }
    virtual void SetAutoDelete(bool autoDelete) { fAutoDelete = autoDelete; }

    virtual void Open();
    /// Doesn't ask anyone, and doesn't call the owner's `JustClosed`.
    virtual void Close();
    virtual void SetOpenState(bool open);
    virtual void ToggleOpenState() { SetOpenState(!IsOpen()); }

    /// Called before `ConfirmClose`, which may have to save what is being typed here or in a child. Returns
    /// false to stay open. Not called if the request comes from an owner, which has already done this.
    virtual bool EndTyping();
    virtual bool ConfirmClose() { return true; }
    /// Closes the executable if requested. `closing` is true if the request comes from an owner, and set to
    /// false if it is refused.
    virtual bool StillOpen(bool& closing);
    virtual void CheckClose(bool& closing);
    virtual void JustClosed(CExecutable*) { }

    virtual void Suspend();
    virtual void Resume(bool flag);

    /// Opens the executable, runs it until it is no longer open, and closes it.
    virtual void Run();
    virtual bool RunStart() { return true; }
    virtual void RunExecute();
    virtual void RunEnd() { }

protected:
    /// Makes an executable the running one while its loop runs.
    class CLoopScope {
    public:
        explicit CLoopScope(CExecutable& executable);
        CLoopScope(const CLoopScope&) = delete;
        CLoopScope& operator=(const CLoopScope&) = delete;
        ~CLoopScope();
    };

    /// For the destructors of subclasses whose hooks must run. Errors are reported after everything has been
    /// closed.
    void CloseForGood() noexcept;

    virtual void DoOpen() { }
    virtual void DoClose() { }
    virtual void DoSuspend() { }
    virtual void DoResume(bool) { }

private:
    enum class EOrder { FirstToLast, LastToFirst };

    bool HasChild(const CExecutable* child) const;
    template <typename Visit> void ForEachChild(EOrder order, Visit visit);
    void FinishClosed(CExecutable* child, bool isToBeDeleted);
    void LeaveTree();

    CExecutable* fOwner = nullptr;
    std::vector<CExecutable*> fChildren;
    /// Lets functions that have called a hook detect that the executable has been destroyed
    std::shared_ptr<void> fLife = std::make_shared<char>();
    CFirstFailure fLastFailure;
    int fRunDepth = 0;
    bool fIsOpen = false;
    bool fIsClosing = false;
    bool fIsBeingClosed = false;
    bool fIsBeingAsked = false;
    bool fAutoOpen;
    bool fAutoDelete;
};

} // namespace Teskar
