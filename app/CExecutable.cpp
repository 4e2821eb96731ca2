#include "app/CExecutable.h"

#include "app/CProcess.h"
#include "foundation/CReporter.h"
#include "platform/NSObject.h"

#include <algorithm>
#include <exception>

namespace Teskar {

namespace {

CExecutable* gRunningExecutable = nullptr;

/// Makes an executable the running one for as long as its loop runs.
class RunningExecutable {
public:
    explicit RunningExecutable(CExecutable* executable)
        : fFormer(gRunningExecutable)
    {
        gRunningExecutable = executable;
    }
    RunningExecutable(const RunningExecutable&) = delete;
    ~RunningExecutable() { gRunningExecutable = fFormer; }

private:
    CExecutable* fFormer;
};

} // namespace

CExecutable::CExecutable(
    CExecutable* owner, CObjID id, bool canTarget, bool canBullseye, bool autoOpen, bool autoDelete)
    : CExecutable(owner, autoOpen, autoDelete)
{
    CMessenger::ID(id);
    InitCapabilities(canTarget, canBullseye);
}

CExecutable::CExecutable(CExecutable* owner, bool autoOpen, bool autoDelete)
    : CExecutable(autoOpen, autoDelete)
{
    fOwner = owner;
    SetSupervisor(owner);
    if (owner)
        owner->fChildren.push_back(this);
}

CExecutable::CExecutable(bool autoOpen, bool autoDelete)
    : fAutoOpen(autoOpen)
    , fAutoDelete(autoDelete)
{
}

CExecutable::~CExecutable()
{
    std::exception_ptr failure;
    try {
        CExecutable::Close();
    } catch (...) {
        failure = std::current_exception();
        ForEachChild(EOrder::LastToFirst, [](CExecutable* child) {
            if (child->AutoDelete())
                delete child;
        });
    }
    for (CExecutable* child : fChildren) {
        child->fOwner = nullptr;
        if (child->Supervisor() == this)
            child->SetSupervisor(nullptr);
    }
    if (fOwner)
        std::erase(fOwner->fChildren, this);
    if (failure) {
        // The alert runs a loop, which must not meet a half-destroyed object.
        Withdraw();
        Guarded([&] { std::rethrow_exception(failure); });
    }
}

CExecutable* CExecutable::GetRunning()
{
    return gRunningExecutable;
}

bool CExecutable::HasChild(const CExecutable* child) const
{
    return std::find(fChildren.begin(), fChildren.end(), child) != fChildren.end();
}

/// Visits the children that there are now. Any of them may be gone when its turn comes, since a visit may
/// delete whatever it likes.
template <typename Visit> void CExecutable::ForEachChild(EOrder order, Visit visit)
{
    std::vector<CExecutable*> children(fChildren);
    if (order == EOrder::LastToFirst)
        std::reverse(children.begin(), children.end());
    for (CExecutable* child : children) {
        if (HasChild(child))
            visit(child);
    }
}

CMessenger* CExecutable::SubLocate(CObjID id)
{
    for (CExecutable* child : fChildren) {
        if (CMessenger* found = child->Locate(id))
            return found;
    }
    return nullptr;
}

void CExecutable::SetClosing(bool closing)
{
    fIsClosing = closing;
}

void CExecutable::SetAllClosing(bool closing)
{
    SetClosing(closing);
    if (fOwner)
        fOwner->SetAllClosing(closing);
}

void CExecutable::Open()
{
    const bool wasOpen = fIsOpen;
    fIsOpen = true;
    fIsClosing = false;
    if (wasOpen)
        return;
    try {
        DoOpen();
    } catch (...) {
        fIsOpen = fIsClosing = false;
        throw;
    }
    if (!IsOpen() || IsClosing())
        return;
    ForEachChild(EOrder::FirstToLast, [](CExecutable* child) {
        if (child->AutoOpen())
            child->Open();
    });
}

void CExecutable::Close()
{
    if (fIsOpen) {
        ForEachChild(EOrder::LastToFirst, [this](CExecutable* child) {
            const bool isToBeDeleted = child->AutoDelete();
            if (child->IsOpen()) {
                child->Close();
                FinishClosed(child, isToBeDeleted);
            } else if (isToBeDeleted) {
                delete child;
            }
        });
        DoClose();
    }
    fIsOpen = fIsClosing = false;
}

void CExecutable::FinishClosed(CExecutable* child, bool isToBeDeleted)
{
    if (HasChild(child))
        JustClosed(child);
    if (isToBeDeleted && HasChild(child))
        delete child;
}

void CExecutable::SetOpenState(bool open)
{
    if (open)
        Open();
    else
        Close();
}

bool CExecutable::StillOpen(bool& closing)
{
    if (IsClosed())
        return false;
    bool ok = (closing || fIsClosing) && ConfirmClose();
    CheckClose(ok);
    if (IsClosed())
        return false;
    if (ok) {
        Close();
        return false;
    }
    SetAllClosing(false);
    closing = false;
    return true;
}

void CExecutable::CheckClose(bool& closing)
{
    ForEachChild(EOrder::LastToFirst, [&](CExecutable* child) {
        const bool wasOpen = child->IsOpen();
        const bool isToBeDeleted = child->AutoDelete();
        if (!child->StillOpen(closing) && wasOpen)
            FinishClosed(child, isToBeDeleted);
    });
}

void CExecutable::Suspend()
{
    ForEachChild(EOrder::FirstToLast, [](CExecutable* child) { child->Suspend(); });
    DoSuspend();
}

void CExecutable::Resume(bool flag)
{
    DoResume(flag);
    ForEachChild(EOrder::FirstToLast, [flag](CExecutable* child) { child->Resume(flag); });
}

void CExecutable::Run()
{
    platform::NSAutoreleasePool pool;
    Open();
    try {
        if (RunStart()) {
            RunExecute();
            RunEnd();
        }
        Close();
    } catch (...) {
        Close();
        throw;
    }
}

void CExecutable::RunExecute()
{
    const RunningExecutable running(this);
    bool closing;
    do {
        CProcess::Get()->Execute(0);
        closing = IsClosing();
    } while (StillOpen(closing));
}

} // namespace Teskar
