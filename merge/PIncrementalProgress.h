#pragma once

#include "foundation/text/CString.h"

#include <memory>

namespace Teskar {
class CProgressDialog;
}

namespace Project {

class PLumifuseUIPlugin;

/// Thrown when the user cancels a long task, with the number of finished steps. Whoever started the task has
/// to clean up.
struct PProgressCanceledException {
    double done;
};

/// Counts the steps of a long task, shows the progress, and lets the user cancel between steps. Silent runs
/// show it in the host.
class PIncrementalProgress {
public:
    enum class ECancel { No, Polled };
    /// A window that opens if the task takes long, or the bar in the main dialog
    enum class EPlace { OwnWindow, MainDialog };

    PIncrementalProgress(
        PLumifuseUIPlugin& plugin, const Teskar::CString& message, ECancel cancel, EPlace place);
    PIncrementalProgress(const PIncrementalProgress&) = delete;
    PIncrementalProgress& operator=(const PIncrementalProgress&) = delete;
    ~PIncrementalProgress();

    void SetMaximum(double maximum) { fMaximum = maximum; }
    void Increment();

private:
    void Show();
    bool WantsStop();

    PLumifuseUIPlugin& fPlugin;
    ECancel fCancel;
    std::unique_ptr<Teskar::CProgressDialog> fWindow;
    double fMaximum = 10;
    double fDone = 0;
};

} // namespace Project
