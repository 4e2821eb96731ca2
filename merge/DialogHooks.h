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

/// The merge's view of the main dialog. Parts are null while they don't exist.
class PProjectDialog {
public:
    virtual ~PProjectDialog() = default;

    virtual Teskar::CWindow& Window() = 0;
    virtual Teskar::CZoomPane* GetPreviewPane() = 0;
    virtual Teskar::CProgressBar* GetProgressBar() = 0;
    /// Resizes the window to fill the monitor, and fits the picture to it; with `onlyShrink`, the picture
    /// isn't enlarged.
    virtual void FitOnScreen(bool onlyShrink) = 0;

    /// Whether the user clicked OK.
    virtual bool WasOKed() const = 0;
    /// Whether the user cancelled while the result was being written.
    virtual bool OutputWasCanceled() const = 0;
};

/// Functions that the merge needs from the dialogs, which set them at start-up. Silent runs work without
/// them.
struct CDialogHooks {
    /// Asks the user for the exposures of the sources. Returns false if cancelled.
    bool (*askExposures)(PLumifuseUIPlugin& plugin) = nullptr;
    std::unique_ptr<PProjectDialog> (*makeProjectDialog)(PLumifuseUIPlugin& plugin) = nullptr;
    std::unique_ptr<Teskar::CMainMenuBar> (*makeMenuBar)() = nullptr;
};

CDialogHooks& DialogHooks();

} // namespace Project
