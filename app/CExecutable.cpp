/*
 * Manages a tree of executables that are opened, run, asked to close and closed. Owners open
 * before their children and close after them. Run repeats Execute until StillOpen reports that the
 * executable has closed. Hooks and nested loops can destroy an executable while its methods are
 * active, so these watch fLife through a weak pointer before they touch members again. Failures
 * during closing are collected and passed on at the end, so that the remaining steps still take
 * place.
 */
#include "app/CExecutable.h"

#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "foundation/CReporter.h"
#include "platform/NSObject.h"

#include <algorithm>
#include <utility>

namespace Teskar {

namespace {

/// The current runs, outermost first. Null represents an executable that was destroyed during its run.
std::vector<CExecutable*>& Runs()
{
    static std::vector<CExecutable*> runs;
    return runs;
}

/// Changes a member of an executable while a function is running. The executable may be destroyed before that
/// returns.
template <typename T> class MemberScope {
public:
    MemberScope(const std::shared_ptr<void>& life, T& member, T value)
        : fLife(life)
        , fMember(member)
        , fFormer(std::exchange(member, value))
    {
    }
    MemberScope(const MemberScope&) = delete;
    ~MemberScope()
    {
        // The reference would dangle if the executable had been destroyed, so the former value is
        // restored only while it lives.
        if (IsAlive())
            fMember = fFormer;
    }

    bool IsAlive() const { return !fLife.expired(); }

private:
    std::weak_ptr<void> fLife;
    T& fMember;
    T fFormer;
};

} // namespace

CExecutable::CLoopScope::CLoopScope(CExecutable& executable)
{
    Runs().push_back(&executable);
}

CExecutable::CLoopScope::~CLoopScope()
{
    // Scopes are nested, so the last entry is the one pushed here, even if it has become null.
    Runs().pop_back();
}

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
    // The destructor may have been called from one of its own closing hooks, with children that haven't been
    // closed yet.
    fIsBeingClosed = false;
    // Overrides of derived classes are no longer reached here. A class that needs them while
    // closing calls CloseForGood in its own destructor, as CDocument does; this call then finds
    // the executable closed.
    CloseForGood();
    LeaveTree();
    // The entry is cleared, not removed, because the CLoopScope that added it will still pop one.
    // IsRunOver reports true for a null entry.
    std::replace(Runs().begin(), Runs().end(), this, static_cast<CExecutable*>(nullptr));
    if (fLastFailure) {
        // The alert runs a loop, which must not find a half-destroyed object.
        Withdraw();
        fLastFailure.Report();
    }
}

void CExecutable::CloseForGood() noexcept
{
    // The failure is stored, since this is called from destructors, and reported at the end of
    // ~CExecutable.
    fLastFailure.Try([this] { Close(); });
}

void CExecutable::PrepareDisposal()
{
    CFirstFailure failure;
    // Even if closing fails, the executable must leave the tree before the failure is passed on.
    failure.Try([this] { Close(); });
    LeaveTree();
    Withdraw();
    failure.PassOn();
}

void CExecutable::LeaveTree()
{
    // Children are detached, not deleted. A child that has been given another supervisor keeps it.
    for (CExecutable* child : std::exchange(fChildren, {})) {
        child->fOwner = nullptr;
        if (child->Supervisor() == this)
            child->SetSupervisor(nullptr);
    }
    if (fOwner)
        std::erase(fOwner->fChildren, this);
    fOwner = nullptr;
}

CExecutable* CExecutable::GetRunning()
{
    return Runs().empty() ? nullptr : Runs().back();
}

bool CExecutable::IsRunOver()
{
    if (Runs().empty())
        return false;
    CExecutable* const running = GetRunning();
    bool closing = false;
    // This is more than a query: StillOpen carries out a pending request and may close the running
    // executable.
    return !running || !running->StillOpen(closing);
}

bool CExecutable::HasChild(const CExecutable* child) const
{
    return std::find(fChildren.begin(), fChildren.end(), child) != fChildren.end();
}

/// Visits the current children. A visit can delete any of them, or even this executable.
template <typename Visit> void CExecutable::ForEachChild(EOrder order, Visit visit)
{
    const std::weak_ptr<void> life(fLife);
    // Visits can change fChildren, so a copy is traversed. HasChild compares only addresses, so a
    // child deleted by an earlier visit is skipped without being accessed. Children added
    // meanwhile aren't visited.
    std::vector<CExecutable*> children(fChildren);
    if (order == EOrder::LastToFirst)
        std::reverse(children.begin(), children.end());
    for (CExecutable* child : children) {
        if (life.expired())
            return;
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
    // Opening an executable that is already open just withdraws a request to close it.
    fIsClosing = false;
    if (wasOpen)
        return;
    const std::weak_ptr<void> life(fLife);
    try {
        DoOpen();
    } catch (...) {
        if (!life.expired())
            fIsOpen = fIsClosing = false;
        throw;
    }
    // DoOpen may have destroyed or closed the executable, or asked it to close; its children then
    // stay as they are.
    if (life.expired() || !IsOpen() || IsClosing())
        return;
    ForEachChild(EOrder::FirstToLast, [](CExecutable* child) {
        if (child->AutoOpen())
            child->Open();
    });
}

void CExecutable::Close()
{
    // Its own hooks may request this while it is in progress.
    if (fIsBeingClosed)
        return;
    const MemberScope scope(fLife, fIsBeingClosed, true);
    CFirstFailure failure;
    if (fIsOpen) {
        ForEachChild(EOrder::LastToFirst, [&](CExecutable* child) {
            failure.Try([&] {
                // Read in advance, because the child may no longer exist after Close.
                const bool isToBeDeleted = child->AutoDelete();
                if (child->IsOpen()) {
                    CFirstFailure childFailure;
                    childFailure.Try([=] { child->Close(); });
                    // The child is announced and disposed of even if its closing failed; the
                    // failure is passed on afterwards.
                    if (scope.IsAlive())
                        FinishClosed(child, isToBeDeleted);
                    childFailure.PassOn();
                } else if (isToBeDeleted) {
                    // A child that wasn't open is disposed of without a call to JustClosed.
                    DisposeLater(child);
                }
            });
        });
        if (scope.IsAlive())
            failure.Try([this] { DoClose(); });
    }
    if (scope.IsAlive())
        fIsOpen = fIsClosing = false;
    failure.PassOn();
}

void CExecutable::FinishClosed(CExecutable* child, bool isToBeDeleted)
{
    const std::weak_ptr<void> life(fLife);
    CFirstFailure failure;
    if (HasChild(child))
        failure.Try([=, this] { JustClosed(child); });
    // JustClosed may have deleted the child or this executable, so both are checked again.
    if (isToBeDeleted && !life.expired() && HasChild(child))
        DisposeLater(child);
    failure.PassOn();
}

void CExecutable::SetOpenState(bool open)
{
    if (open)
        Open();
    else
        Close();
}

/// The field keeps the focus, since typing goes on if the executable stays open.
bool CExecutable::EndTyping()
{
    return !IsTarget() || Bullseye()->EnterText();
}

// Asks this executable first, then its children, and closes only if nobody refuses. On entry,
// closing tells whether the owner is about to close; a refusal sets it to false. For example, if
// the second of three children asked refuses, the first is already closed, the third is asked only
// about its own request, and the owner stays open.
bool CExecutable::StillOpen(bool& closing)
{
    if (IsClosed())
        return false;
    if (fIsBeingAsked) {
        // Answering may require a dialog, whose loop asks again.
        closing = false;
        return true;
    }
    const MemberScope scope(fLife, fIsBeingAsked, true);
    bool ok = false;
    // If saving fails, nothing is closed.
    Guarded([&] {
        // The order matters: typing is ended first, which may destroy or close the executable, and
        // ConfirmClose is asked last. If the owner is closing, this executable's own EndTyping is
        // skipped.
        ok = (closing || (IsClosing() && EndTyping())) && scope.IsAlive() && IsOpen() && ConfirmClose();
    });
    if (scope.IsAlive())
        CheckClose(ok);
    if (!scope.IsAlive() || IsClosed())
        return false;
    if (ok) {
        // Close resets the open state even if a step fails, so the answer is false in either case.
        Guarded([this] { Close(); });
        return false;
    }
    // Clears the requests of the owners, too, so a refusal here keeps the whole branch above open.
    SetAllClosing(false);
    closing = false;
    return true;
}

void CExecutable::CheckClose(bool& closing)
{
    const std::weak_ptr<void> life(fLife);
    ForEachChild(EOrder::LastToFirst, [&](CExecutable* child) {
        const bool wasOpen = child->IsOpen();
        const bool isToBeDeleted = child->AutoDelete();
        // Only a child that was open until now is finished, so JustClosed isn't repeated for one
        // closed earlier.
        if (!child->StillOpen(closing) && wasOpen && !life.expired())
            Guarded([&] { FinishClosed(child, isToBeDeleted); });
    });
}

void CExecutable::Suspend()
{
    const std::weak_ptr<void> life(fLife);
    // Children are suspended before their owner; Resume uses the opposite order.
    ForEachChild(EOrder::FirstToLast, [](CExecutable* child) { child->Suspend(); });
    if (!life.expired())
        DoSuspend();
}

void CExecutable::Resume(bool flag)
{
    const std::weak_ptr<void> life(fLife);
    DoResume(flag);
    if (!life.expired())
        ForEachChild(EOrder::FirstToLast, [flag](CExecutable* child) { child->Resume(flag); });
}

void CExecutable::Run()
{
    const platform::NSAutoreleasePool pool;
    const std::weak_ptr<void> life(fLife);
    CFirstFailure failure;
    ++fRunDepth;
    failure.Try([&] {
        Open();
        // Both Open and RunStart can destroy the executable, hence the two checks.
        if (life.expired() || !RunStart() || life.expired())
            return;
        RunExecute();
        if (!life.expired())
            RunEnd();
    });
    // Kept apart from the steps above, so that a failed run is closed as well.
    if (!life.expired())
        failure.Try([this] { Close(); });
    if (!life.expired()) {
        // If it has been disposed of in the meantime, deleting it was left to its run.
        const CEventScope end;
        // Lowered before the scope of `end` finishes, so whatever its destructor does already sees
        // the lower depth.
        --fRunDepth;
    }
    failure.PassOn();
}

void CExecutable::RunExecute()
{
    // Makes this the executable that GetRunning returns until the loop ends or a nested one
    // starts.
    const CLoopScope loop(*this);
    const std::weak_ptr<void> life(fLife);
    bool closing = false;
    do {
        CProcess::Get()->Execute(0);
        // StillOpen uses members, so it must not be reached once Execute has destroyed the
        // executable.
        if (life.expired())
            return;
    } while (StillOpen(closing));
}

} // namespace Teskar
