#pragma once

#include <memory>

namespace Teskar {
class CMainMenuBar;
class CProgressBar;
class CWindow;
class CZoomPane;
} // namespace Teskar

namespace Project {

class PLumifuseUIPlugin;

/// The main dialog as the merge knows it. Its parts are null while they aren't there.
class PProjectDialog {
public:
    virtual ~PProjectDialog() = default;

    virtual Teskar::CWindow& Window() = 0;
    virtual Teskar::CZoomPane* GetPreviewPane() = 0;
    virtual Teskar::CProgressBar* GetProgressBar() = 0;
    /// Gives the window the monitor's whole room. The picture is then fitted, or with `onlyShrink` made no
    /// larger than it is.
    virtual void FitOnScreen(bool onlyShrink) = 0;

    /// The user wanted the result,
    virtual bool WasOKed() const = 0;
    /// but stopped the writing of it.
    virtual bool OutputWasCanceled() const = 0;
};

/// What the merge asks of the dialogs above it. They fill it in at start-up; a run that shows nothing works
/// without them.
struct CDialogHooks {
    /// Lets the user tell how the sources were exposed, and answers false when he gives up.
    bool (*askExposures)(PLumifuseUIPlugin& plugin) = nullptr;
    std::unique_ptr<PProjectDialog> (*makeProjectDialog)(PLumifuseUIPlugin& plugin) = nullptr;
    std::unique_ptr<Teskar::CMainMenuBar> (*makeMenuBar)() = nullptr;
};

CDialogHooks& DialogHooks();

} // namespace Project
