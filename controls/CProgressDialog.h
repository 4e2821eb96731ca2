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

/// Tells of long work on the main thread, which calls it between its steps: to report, and to let events
/// through, by which the user can cancel. The window opens after a delay; until then a busy cursor may stand
/// for it.
class CProgressDialog : public CWindow {
public:
    /// The delay is in seconds.
    CProgressDialog(CExecutable* owner, const CString& title, const CString& message, double openDelay,
        bool hasBusyCursor, bool canCancel);
    CProgressDialog(CExecutable* owner, int32_t kind, CFlags<uint32_t> features, const CWindowState& state,
        const CString& title, const CString& message, double openDelay, bool hasBusyCursor, bool canCancel);
    ~CProgressDialog() override;

    // In the order of use
    void Begin();
    void SetStarting();
    void SetProgress(double fraction);
    void SetComplete(double done, double total);
    /// Lets events through, with the flags of `CProcess::Execute`. Answers false when the user has cancelled.
    bool Execute(CFlags<uint32_t> flags);
    void SetFinished();
    void End();

    void SetText(const CString& message, ERepaint when);
    void SetCanCancel(bool canCancel);
    /// Null while the window isn't open.
    virtual CProgressBar* GetProgressBar() const;
    CButtonControl* GetCancelButton() const override;

    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleMenu(const CMenuMessage& message) override;
    void Cancel() override { fIsCancelled = fIsCancelled || fCanCancel; }
    void Open() override;
    void Close() override;

protected:
    /// Opens the window when its time has come. Answers whether it is open.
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
