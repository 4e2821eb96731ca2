/*
 * Counts finished steps and passes the count to the first display there is: its own window, the
 * bar of the main dialog or the host's progress callback. Cancelling is noticed only inside
 * Increment, so a task stops between steps, and the exception unwinds through the code that does
 * the work.
 */
#include "merge/PIncrementalProgress.h"

#include "controls/CProgressBar.h"
#include "controls/CProgressDialog.h"
#include "foundation/CReporter.h"
#include "merge/PLumifuseUIPlugin.h"

namespace Project {

namespace {

constexpr double kOpenDelay = 1;
/// Input and painting, but no idle work
constexpr uint32_t kServedEvents = 3;

} // namespace

PIncrementalProgress::PIncrementalProgress(
    PLumifuseUIPlugin& plugin, const Teskar::CString& message, ECancel cancel, EPlace place)
    : fPlugin(plugin)
    , fCancel(cancel)
{
    // Without a window, Show and the destructor turn to the bar of the main dialog.
    if (plugin.IsSilent() || place == EPlace::MainDialog)
        return;
    fWindow = std::make_unique<Teskar::CProgressDialog>(&plugin,
        "$$$/Project/Lumifuse/progresstitle=Lumifuse", message, kOpenDelay, true, cancel == ECancel::Polled);
    fWindow->Begin();
}

PIncrementalProgress::~PIncrementalProgress()
{
    Teskar::Guarded([this] {
        if (fWindow) {
            fWindow->SetFinished();
            fWindow->End();
        } else if (Teskar::CProgressBar* const bar = fPlugin.GetProgressBar()) {
            bar->SetFinished(Teskar::ERepaint::Now);
        }
    });
}

void PIncrementalProgress::Increment()
{
    // The step counts before the user is asked, so the number in the exception includes it.
    ++fDone;
    Show();
    if (fCancel == ECancel::Polled && WantsStop())
        throw PProgressCanceledException{ fDone };
}

void PIncrementalProgress::Show()
{
    if (fWindow)
        fWindow->SetComplete(fDone, fMaximum);
    else if (Teskar::CProgressBar* const bar = fPlugin.GetProgressBar())
        bar->SetComplete(fDone, fMaximum, Teskar::ERepaint::Now);
    else if (const auto update = fPlugin.GetProgressProc())
        update(int32_t(fDone), int32_t(fMaximum));
}

bool PIncrementalProgress::WantsStop()
{
    const auto testAbort = fPlugin.GetTestAbortProc();
    // Executing the window serves its events, so it comes first at each poll; the host is asked
    // only if the window goes on.
    return (fWindow && !fWindow->Execute(kServedEvents)) || (testAbort && testAbort());
}

} // namespace Project
