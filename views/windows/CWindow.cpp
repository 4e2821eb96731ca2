#include "views/windows/CWindow.h"

#include "app/CApplication.h"
#include "app/CCommandMessage.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "foundation/CException.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "views/CDesktop.h"
#include "views/CPane.h"
#include "views/tracking/CTracker.h"
#include "views/ViewIds.h"
#include "views/windows/CFieldEditor.h"
#include "views/windows/CWindowDelegate.h"

#include <algorithm>
#include <vector>

namespace Teskar {

namespace {

/// The windows whose modal runs should end as soon as the run above them has returned.
std::vector<const platform::NSWindow*>& RunsToEnd()
{
    static std::vector<const platform::NSWindow*> windows;
    return windows;
}

constexpr int kModalResult = 1;

} // namespace

CWindow::CWindow(CExecutable* owner, int32_t kind, CFlags<uint32_t> features, const CWindowState& state,
    CObjID id, bool autoOpen)
    : CContext(owner, {}, kView_Invisible | kView_Disabled | kView_InvalidOnActivate, id)
    , CExecutable(owner, autoOpen, features.Has(kWin_AutoDelete))
    , fKind(kind)
    , fFeatures(WithImplied(features))
    , fPlacement(state)
{
    CDesktop::Get();
}

CWindow::~CWindow()
{
    DestructWindow();
    DeleteDisposedOf(*this);
    if (fFieldEditor) {
        fFieldEditor->SetEdit(nullptr);
        fFieldEditor->release();
    }
}

void CWindow::DestructWindow() noexcept
{
    CloseForGood();
    Guarded([this] { DisposeWindow(); });
}

/// Adds the features that others imply.
CFlags<uint32_t> CWindow::WithImplied(CFlags<uint32_t> features)
{
    if (features.Has(kWin_CanTabStop))
        features.Set(kWin_CanBullseye);
    if (features.Has(kWin_CanBullseye))
        features.Set(kWin_CanTarget);
    return features;
}

void CWindow::PrepareDisposal()
{
    CFirstFailure failure;
    failure.Try([this] { CExecutable::PrepareDisposal(); });
    failure.Try([this] { DisposeWindow(); });
    failure.PassOn();
}

CMessenger* CWindow::SubLocate(CObjID id)
{
    CMessenger* const view = CContext::SubLocate(id);
    return view ? view : CExecutable::SubLocate(id);
}

platform::NSWindow* CWindow::OSWindowTarget() const
{
    return fOSWindow ? fOSWindow : CMessenger::OSWindowTarget();
}

platform::NSWindow* CWindow::OSWindowOwner() const
{
    return fOSWindow ? fOSWindow : CMessenger::OSWindowOwner();
}

void CWindow::Open()
{
    const CEventScope event;
    CExecutable::Open();
}

void CWindow::Close()
{
    const CEventScope event;
    CExecutable::Close();
}

void CWindow::DoOpen()
{
    CExecutable::DoOpen();
    try {
        BuildWindow();
        if (!IsInitialized())
            InitializeHierarchy();
        if (IsFloating()) {
            if (const CWindow* owner = GetOwnerWindow())
                SetHotKeysShown(owner->AreHotKeysShown());
        }
        if (IsOpen() && !fFeatures.Has(kWin_OpenHidden)) {
            OpenDisplay();
            if (CProcess* const process = CProcess::Get(); process && fKind == kWin_Alert)
                process->MakeFrontProcess(false);
        }
        // One hook may have closed the window while others continued building it.
        if (!IsOpen())
            DisposeWindow();
    } catch (...) {
        CFirstFailure further;
        further.Try([this] { DisposeWindow(); });
        further.Try([this] { CExecutable::DoClose(); });
        throw;
    }
}

void CWindow::OpenDisplay()
{
    // In a host, which has its own windows, this is the host's concern.
    if (CApplication::Get() && platform::CGGetActiveDisplayList().empty())
        throw CError("$$$/Teskar/Window/NoDisplay=No display is available.", false, true);
    Activate();
    Show();
    Select();
    if (!TargetOnActivate() || !IsAble())
        return;
    if (CView* const first = InitTabStop())
        first->PassFocusIn(ETabDirection::Forward);
    else if (CanBullseye())
        BecomeBullseyeWithSelect();
}

void CWindow::DoClose()
{
    CFirstFailure failure;
    failure.Try([this] { DisposeWindow(); });
    failure.Try([this] { CExecutable::DoClose(); });
    failure.PassOn();
}

void CWindow::DisposeWindow()
{
    CFirstFailure failure;
    if (fOSWindow) {
        failure.Try([this] { Hide(); });
        failure.Try([this] { SetTargeting(false, false, false); });
        failure.Try([this] { DoDispose(); });
        EndModalRun();
    }
    failure.Try([this] { CTracker::CancelIn(*this); });
    ForEachChildFromLast([&](CPane* child) { failure.Try([=] { DisposeLater(child); }); });
    // If a child closes the window while being disposed of, it is still in the list here.
    failure.Try([this] { RemoveAllChildren(); });
    if (CDesktop* const desktop = CDesktop::Get(false))
        desktop->VoidWindow(this);
    SetVacant();
    DisposeOSWindow();
    failure.PassOn();
}

bool CWindow::ConfirmClose()
{
    return RetireTarget();
}

bool CWindow::HandleCommand(const CCommandMessage& message)
{
    if (message.ID() != kID_CloseBox)
        return CMessenger::HandleCommand(message);
    SetClosing(true);
    return true;
}

void CWindow::SetClosing(bool closing)
{
    CExecutable::SetClosing(closing);
    fIsCancelled = false;
    if (closing)
        EndModalRun();
    else
        std::erase(RunsToEnd(), fOSWindow);
}

void CWindow::Cancel()
{
    ConfirmBullseyeSurrender(true);
    SetClosing(true);
    fIsCancelled = true;
}

void CWindow::RunExecute()
{
    if (fOSWindow)
        fOSWindow->setHidesOnDeactivate(false);
    if (!IsModal()) {
        CExecutable::RunExecute();
        return;
    }
    auto* const application = platform::NSApplication::sharedApplication();
    platform::NSWindow* const window = fOSWindow;
    if (!window || IsClosing() || application->modalWindow() == window)
        return;
    // The native window must exist until its run has returned.
    window->retain();
    {
        const CLoopScope loop(*this);
        fRunsModally = true;
        application->runModalForWindow(window);
        fRunsModally = false;
    }
    std::erase(RunsToEnd(), window);
    window->release();
    EndFinishedRun();
    CDesktop::Get()->GoOnTyping();
}

/// Ends the modal run of this window only. If there is another run above it, that has to return first.
void CWindow::EndModalRun()
{
    if (!fRunsModally || !fOSWindow)
        return;
    auto& runs = RunsToEnd();
    if (std::find(runs.begin(), runs.end(), fOSWindow) == runs.end())
        runs.push_back(fOSWindow);
    EndFinishedRun();
}

void CWindow::EndFinishedRun()
{
    auto* const application = platform::NSApplication::sharedApplication();
    auto& runs = RunsToEnd();
    if (std::find(runs.begin(), runs.end(), application->modalWindow()) != runs.end())
        application->stopModalWithCode(kModalResult);
}

void CWindow::Show()
{
    fStateBits.Clear(kWasHiddenBySuspend);
    if (fOSWindow && IsModal() && !fStateBits.Has(kCountsAsModal)) {
        CDesktop::Get()->EnterModalState();
        fStateBits.Set(kCountsAsModal);
    }
    if (fStateBits.Has(kDisablesOwner))
        DisableOwner();
    if (fPlacement.fState == kWinState_FullScreen)
        FullScreen(false);
    CContext::Show();
    if (!fOSWindow)
        return;
    if (IsModal() && GetOwnerWindow())
        fOSOwner->addChildWindow(fOSWindow, platform::NSWindowOrderingMode::Above);
    else
        fOSWindow->orderFront();
}

void CWindow::Hide()
{
    // The program doesn't want it to come back.
    if (!IsVisible())
        fStateBits.Clear(kWasHiddenBySuspend);
    CDesktop::Get()->PauseTyping();
    CFirstFailure failure;
    failure.Try([this] { EnableOwner(); });
    failure.Try([this] { SetCanTarget(false); });
    failure.Try([this] { SetCanBullseye(false); });
    failure.Try([this] { SaveDisplay(); });
    if (fOSWindow) {
        if (platform::NSWindow* const parent = fOSWindow->parentWindow())
            parent->removeChildWindow(fOSWindow);
        fOSWindow->orderOut();
    }
    failure.Try([this] { CContext::Hide(); });
    failure.Try([this] { Deactivate(); });
    failure.Try([this] { NormalScreen(); });
    if (fStateBits.Has(kCountsAsModal)) {
        fStateBits.Clear(kCountsAsModal);
        failure.Try([] { CDesktop::Get()->LeaveModalState(); });
    }
    CDesktop::Get()->GoOnTyping();
    failure.PassOn();
}

void CWindow::DoShow()
{
    CContext::DoShow();
    UpdateDefaultButton();
}

void CWindow::DoSuspend()
{
    if (!IsUtility()) {
        fStateBits.Set(kWasActiveAtSuspend, IsActive());
        if (IsActive())
            Deactivate();
        // A dialog would be hidden with the palette that has opened it.
        const bool hasDialog = fOSWindow && !fOSWindow->childWindows().empty();
        if (IsFloating() && IsVisible() && !hasDialog) {
            fStateBits.Set(kWasHiddenBySuspend);
            Hide();
        }
    }
    CExecutable::DoSuspend();
}

void CWindow::DoResume(bool flag)
{
    CExecutable::DoResume(flag);
    if (fStateBits.Has(kWasHiddenBySuspend)) {
        Show();
        // A dialog may have opened or closed in the meantime.
        ShareActivation(ShouldBeActive());
    } else if (fStateBits.Has(kWasActiveAtSuspend)) {
        fStateBits.Clear(kWasActiveAtSuspend);
        Activate();
    }
    CDesktop::Get()->GoOnTyping();
}

void CWindow::SetTitle(const CString& title)
{
    fTitle = title;
    if (fOSWindow)
        fOSWindow->setTitle(CString(title).ConvertZString().AsUTF8());
}

CString CWindow::GetTitle() const
{
    CString title;
    if (fOSWindow)
        title.AssignUTF8(fOSWindow->title().c_str());
    return title;
}

} // namespace Teskar
