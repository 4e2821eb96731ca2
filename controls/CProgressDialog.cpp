/*
 * Shows a message, a bar and a Cancel button while long work keeps the main thread busy. The work
 * calls Begin, then reports its progress and calls Execute between its steps, and closes the
 * window with End. The reports before SetFinished go through CheckOpen, which opens the window
 * once the delay is over; until then, the busy cursor can stand in for it. Cancelling interrupts
 * nothing: it sets fIsCancelled, and the work finds out when Execute returns false.
 */
#include "controls/CProgressDialog.h"

#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "app/DisposeLater.h"
#include "controls/CStaticText.h"
#include "controls/CSystemProgress.h"
#include "controls/buttons/CPushButton.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CDesktop.h"

#include <utility>

namespace Teskar {

namespace {

constexpr CPointL kProgressSize(450, 100);
/// The width that the Cancel button takes away from the bar
constexpr int32_t kButtonSpace = 113;
constexpr CSystemTime kCursorPeriod(0.1);
constexpr CSystemTime kServePeriod(0.25);

void ServeQueuedEvents()
{
    auto& application = *platform::NSApplication::sharedApplication();
    // Releases the objects that the events leave behind when this returns, instead of letting them
    // pile up during the work.
    const platform::NSAutoreleasePool pool;
    // The date in the past means that this takes what is already queued and never waits for more.
    while (platform::NSEvent* event = application.nextEventMatchingMask(
               platform::NSAnyEventMask, platform::NSDistantPast, platform::NSRunLoopMode::Default, true))
        application.sendEvent(event);
}

} // namespace

CProgressDialog::CProgressDialog(CExecutable* owner, const CString& title, const CString& message,
    double openDelay, bool hasBusyCursor, bool canCancel)
    : CProgressDialog(owner, kWin_Dialog, kWin_CanMove | kWin_CanBullseye,
        CWindowState(int32_t(EMonitor::Main), kProgressSize, kUpperMiddle), title, message, openDelay,
        hasBusyCursor, canCancel)
{
}

CProgressDialog::CProgressDialog(CExecutable* owner, int32_t kind, CFlags<uint32_t> features,
    const CWindowState& state, const CString& title, const CString& message, double openDelay,
    bool hasBusyCursor, bool canCancel)
    : CWindow(owner, kind, features, state, kID_NULL, false)
    , fTitle(title)
    , fMessage(message)
    , fOpenDelay(openDelay)
    , fHasBusyCursor(hasBusyCursor)
    , fCanCancel(canCancel)
{
    fTitle.ConvertZString();
    fMessage.ConvertZString();
}

CProgressDialog::~CProgressDialog()
{
    // The dialog may be destroyed without having been closed. If Close has already ended the
    // session, this does nothing.
    EndSession();
    DestructWindow();
}

void CProgressDialog::DoBuild()
{
    const CRectL& bounds = GetBounds();
    fText = new CStaticText(*this,
        { bounds.left + 13, bounds.top + 13, bounds.right - 13, bounds.bottom - 46 }, {}, kBind_Sizeable,
        kID_NULL, fMessage, LabelFont(), ETextAlign::Default, ETextAlign::Default, true);
    // With the button, the bar ends 13 + 113 = 126 from the right edge. The button starts at 113,
    // which leaves a gap of 13.
    fBar = new CSystemProgress(*this,
        { bounds.left + 13, bounds.bottom - 30, bounds.right - 13 - (fCanCancel ? kButtonSpace : 0),
            bounds.bottom - 16 },
        {}, kBind_XSizeable | kBind_Bottom, kID_NULL, false);
    // Built even if the work can't be cancelled, so that SetCanCancel only has to show it and
    // resize the bar.
    fCancelButton = new CPushButton(*this,
        { bounds.right - 113, bounds.bottom - 34, bounds.right - 13, bounds.bottom - 10 }, {},
        kBind_FixedBottomRight, kID_DefaultCancel, PushButtonFont(),
        "$$$/Teskar/ProgressDialog/Cancel=Cancel", false, false);
    fCancelButton->SetVisible(fCanCancel);
    if (fTitle.NotEmpty())
        SetTitle(fTitle);
}

void CProgressDialog::DoDispose()
{
    // The pointers are cleared at once, so that later calls see null rather than a control that is
    // about to go.
    DisposeLater(std::exchange(fCancelButton, nullptr));
    DisposeLater(std::exchange(fBar, nullptr));
    DisposeLater(std::exchange(fText, nullptr));
}

void CProgressDialog::Open()
{
    // Starting the modal session runs the event loop once, and timers must not fire in the middle of the
    // work.
    const CTemporaryExecuteFlags flags(kExecute_EventsOnly);
    CWindow::Open();
    // Opening again must not begin a second session, because EndSession ends just one and leaves
    // the modal state once.
    if (!IsModal() || !GetOSWindow() || fSession)
        return;
    CDesktop::Get()->EnterModalState();
    fSession = platform::NSApplication::sharedApplication()->beginModalSessionForWindow(GetOSWindow());
}

void CProgressDialog::EndSession()
{
    if (!fSession)
        return;
    // Cleared before the session ends, so that a nested call finds nothing left to end.
    platform::NSApplication::sharedApplication()->endModalSession(std::exchange(fSession, nullptr));
    CDesktop::Get()->LeaveModalState();
}

void CProgressDialog::Close()
{
    if (platform::NSWindow* window = GetOSWindow(); window && window->parentWindow())
        window->parentWindow()->removeChildWindow(window);
    EndSession();
    CWindow::Close();
}

void CProgressDialog::Begin()
{
    // The delay counts from here and not from the constructor, so the same dialog can be used for
    // several pieces of work.
    fBeginTime = CSystemTime::Now();
    fIsCancelled = false;
    if (fOpenDelay <= CSystemTime())
        OpenPainted();
    if (fHasBusyCursor)
        AnimatedWaitCursor()->Reset();
}

void CProgressDialog::OpenPainted()
{
    if (IsOpen())
        return;
    Open();
    // The windows behind this one are inactive now, and may not get another chance to redraw during the work.
    UpdateAllWindows();
    // The work keeps the event loop from running, so each window is told to display what is still
    // pending.
    for (const platform::NSWindow* window : platform::NSApplication::sharedApplication()->windows()) {
        if (platform::NSView* content = window->contentView())
            content->displayIfNeededIgnoringOpacity();
    }
}

// A true result also promises that fBar exists, so the callers use it without a check of their
// own.
bool CProgressDialog::CheckOpen()
{
    if (CSystemTime::Now() - fBeginTime >= fOpenDelay)
        OpenPainted();
    if (!IsOpen() || !fBar)
        return false;
    // From now on, the window shows that work is in progress.
    if (std::exchange(fHasBusyCursor, false))
        ArrowCursor()->Set();
    return true;
}

void CProgressDialog::SetStarting()
{
    if (CheckOpen())
        fBar->SetStarting(ERepaint::Now);
    if (fHasBusyCursor)
        AnimatedWaitCursor()->Reset();
}

void CProgressDialog::SetProgress(double fraction)
{
    if (CheckOpen())
        fBar->SetProgress(fraction, ERepaint::Now);
    StepCursor();
}

void CProgressDialog::SetComplete(double done, double total)
{
    if (CheckOpen())
        fBar->SetComplete(done, total, ERepaint::Now);
    StepCursor();
}

void CProgressDialog::SetFinished()
{
    // Doesn't go through CheckOpen: a window that isn't open yet would only flash up for work that
    // is already done.
    if (IsOpen() && fBar)
        fBar->SetFinished(ERepaint::Now);
    if (fHasBusyCursor)
        AnimatedWaitCursor()->Set();
}

void CProgressDialog::StepCursor()
{
    const CSystemTime now = CSystemTime::Now();
    // Sets the cursor at most once per 0.1 seconds, however often the work reports. Once CheckOpen
    // has cleared fHasBusyCursor, this leaves the cursor alone.
    if (!fHasBusyCursor || now <= fCursorTime + kCursorPeriod)
        return;
    fCursorTime = now;
    AnimatedWaitCursor()->Set();
}

bool CProgressDialog::Execute(CFlags<uint32_t> flags)
{
    // During the delay there is no window to cancel from, so the work goes on and no events are
    // processed.
    if (!CProcess::Get() || !IsOpen())
        return true;
    const CTemporaryExecuteFlags temporary(flags);
    if (fSession) {
        const int response = platform::NSApplication::sharedApplication()->runModalSession(fSession);
        // Any response other than "continues" stops the work in the same way as the Cancel button.
        return response == platform::NSRunContinuesResponse && !fIsCancelled;
    }
    const CSystemTime now = CSystemTime::Now();
    // Without a session, the queue is served at most about four times a second, so frequent calls
    // stay cheap. The flag is still checked on each call.
    if (now > fServeTime + kServePeriod) {
        fServeTime = now;
        ServeQueuedEvents();
    }
    return !fIsCancelled;
}

void CProgressDialog::End()
{
    // The cancellation is forgotten here, so the work must remember what Execute returned.
    fIsCancelled = false;
    Close();
    // Still set if the window never opened; otherwise CheckOpen has already brought back the
    // arrow.
    if (fHasBusyCursor)
        ArrowCursor()->Set();
}

void CProgressDialog::SetText(const CString& message, ERepaint when)
{
    CString shown = message;
    // fMessage is kept converted, so the new text has to be converted before the two can be
    // compared.
    if (shown.ConvertZString() == fMessage)
        return;
    fMessage = shown;
    if (fText)
        fText->SetText(fMessage, when);
}

void CProgressDialog::SetCanCancel(bool canCancel)
{
    // The bar is resized by a difference, so a repeated call must stop here, or it would move the
    // edge by another 113 pixels.
    if (canCancel == std::exchange(fCanCancel, canCancel))
        return;
    if (fBar)
        fBar->ChangeEnclosureView({ 0, 0, canCancel ? -kButtonSpace : kButtonSpace, 0 });
    if (fCancelButton)
        fCancelButton->SetVisible(canCancel);
}

CProgressBar* CProgressDialog::GetProgressBar() const
{
    return fBar;
}

CButtonControl* CProgressDialog::GetCancelButton() const
{
    return fCancelButton;
}

bool CProgressDialog::HandleCommand(const CCommandMessage& command)
{
    if (command.ID() != kID_DefaultCancel)
        return CWindow::HandleCommand(command);
    fIsCancelled = true;
    return true;
}

bool CProgressDialog::HandleMenu(const CMenuMessage& message)
{
    // Keeps this menu enabled while the dialog is up and leaves the others to the base class.
    if (message.ID() != kMenu_Apple)
        return CWindow::HandleMenu(message);
    message.Enable();
    return true;
}

} // namespace Teskar
