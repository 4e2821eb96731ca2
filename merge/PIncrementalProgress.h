#pragma once

#include "foundation/text/CString.h"

#include <memory>

namespace Teskar {
class CProgressDialog;
}

namespace Project {

class PLumifuseUIPlugin;

/// The user stopped long work after so many steps. Whoever began the work cleans up after it.
struct PProgressCanceledException {
    double done;
};

/// Counts the steps of long work, shows them, and lets the user stop the work between two. Silent runs show
/// them in the host.
class PIncrementalProgress {
public:
    enum class ECancel { No, Polled };
    /// A window that opens when the work takes long, or the bar of the main dialog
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
