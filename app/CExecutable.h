#pragma once

#include "app/CMessenger.h"

#include <vector>

namespace Teskar {

/// Anything that is opened, run and closed: the process, windows, documents. An executable opens its
/// children after itself and closes them before. To be closed is a question that each may refuse, and
/// a refusal withdraws the request all the way up.
class CExecutable : public virtual CMessenger {
public:
    CExecutable(
        CExecutable* owner, CObjID id, bool canTarget, bool canBullseye, bool autoOpen, bool autoDelete);
    CExecutable(CExecutable* owner, bool autoOpen, bool autoDelete);
    CExecutable(bool autoOpen, bool autoDelete);
    ~CExecutable() override;

    /// The executable whose nested run is going on.
    static CExecutable* GetRunning();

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
    /// Asks for the executable to be closed, or withdraws that.
    virtual void SetClosing(bool closing);
    /// The same for this one and all its owners.
    virtual void SetAllClosing(bool closing);
    virtual void SetAutoOpen(bool autoOpen) { fAutoOpen = autoOpen; }
    virtual void SetAutoDelete(bool autoDelete) { fAutoDelete = autoDelete; }

    virtual void Open();
    virtual void Close();
    virtual void SetOpenState(bool open);
    virtual void ToggleOpenState() { SetOpenState(!IsOpen()); }

    virtual bool ConfirmClose() { return true; }
    /// Closes what was asked to close. `closing` tells of a request from above, and comes back false
    /// when it was refused.
    virtual bool StillOpen(bool& closing);
    virtual void CheckClose(bool& closing);
    virtual void JustClosed(CExecutable*) { }

    virtual void Suspend();
    virtual void Resume(bool flag);

    /// Opens, runs until it is no longer open, closes.
    virtual void Run();
    virtual bool RunStart() { return true; }
    virtual void RunExecute();
    virtual void RunEnd() { }

protected:
    virtual void DoOpen() { }
    virtual void DoClose() { }
    virtual void DoSuspend() { }
    virtual void DoResume(bool) { }

private:
    enum class EOrder { FirstToLast, LastToFirst };

    bool HasChild(const CExecutable* child) const;
    template <typename Visit> void ForEachChild(EOrder order, Visit visit);
    void FinishClosed(CExecutable* child, bool isToBeDeleted);

    CExecutable* fOwner = nullptr;
    std::vector<CExecutable*> fChildren;
    bool fIsOpen = false;
    bool fIsClosing = false;
    bool fAutoOpen;
    bool fAutoDelete;
};

} // namespace Teskar
