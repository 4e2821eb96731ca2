#pragma once

#include "views/windows/CWindow.h"

namespace platform {
struct ModalSession;
}

namespace Teskar {

class CProgressBar;
class CPushButton;
class CStaticText;
class CSystemProgress;

/// Shows the progress of long work on the main thread. Between its steps, the work calls this to report
/// progress and to process events, so that the user can cancel. The window opens after a delay; until then, a
/// busy cursor can be shown instead.
class CProgressDialog : public CWindow {
public:
    /// The delay is in seconds.
    CProgressDialog(CExecutable* owner, const CString& title, const CString& message, double openDelay,
        bool hasBusyCursor, bool canCancel);
    CProgressDialog(CExecutable* owner, int32_t kind, CFlags<uint32_t> features, const CWindowState& state,
        const CString& title, const CString& message, double openDelay, bool hasBusyCursor, bool canCancel);
    ~CProgressDialog() override;

    // In the order in which they are used
    void Begin();
    void SetStarting();
    void SetProgress(double fraction);
    void SetComplete(double done, double total);
    /// Processes events, with the flags of `CProcess::Execute`. Returns false if the user has cancelled.
    bool Execute(CFlags<uint32_t> flags);
    void SetFinished();
    void End();

    void SetText(const CString& message, ERepaint when);
    void SetCanCancel(bool canCancel);
    /// Null if the window isn't open.
    virtual CProgressBar* GetProgressBar() const;
    CButtonControl* GetCancelButton() const override;

    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleMenu(const CMenuMessage& message) override;
    void Cancel() override { fIsCancelled = fIsCancelled || fCanCancel; }
    void Open() override;
    void Close() override;

protected:
    /// Opens the window if the delay is over. Returns whether it is open.
    virtual bool CheckOpen();
    void DoBuild() override;
    void DoDispose() override;

private:
    void OpenPainted();
    void EndSession();
    void StepCursor();

    CStaticText* fText = nullptr;
    CSystemProgress* fBar = nullptr;
    CPushButton* fCancelButton = nullptr;
    CString fTitle;
    CString fMessage;
    CSystemTime fBeginTime = CSystemTime::Now();
    CSystemTime fServeTime = CSystemTime::Now();
    CSystemTime fCursorTime = CSystemTime::Now();
    CSystemTime fOpenDelay;
    platform::ModalSession* fSession = nullptr;
    bool fHasBusyCursor;
    bool fCanCancel;
    bool fIsCancelled = false;
};

} // namespace Teskar
