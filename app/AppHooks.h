#pragma once

namespace platform {
class NSWindow;
}

namespace Teskar {

class CGesture;
class CMainMenuBar;
class CMouseState;
class CString;
class CView;
class CWindow;

/// What the process asks of the views, windows and menus above it. Each does nothing until its room fills
/// it in at start-up.
struct CAppHooks {
    /// Whether a view under the mouse wants to hear of it: no menu is open, and the mouse was over a view.
    bool (*canHover)() = [] { return true; };
    /// Tells the view under the mouse where the mouse is. Answers false when it is over none.
    bool (*hover)(const CMouseState& state) = [](const CMouseState&) { return false; };
    void (*forgetMouseView)() = [] {};

    /// Whether a mouse tracker runs.
    bool (*isTracking)() = [] { return false; };
    /// Gives the running tracker its idle time, if it wants that.
    void (*trackerIdle)() = [] {};

    void (*closeAllPopups)() = [] {};
    /// Whether a modal dialog keeps the menus of the process from working.
    bool (*isInModalState)() = [] { return false; };
    /// Raises the frontmost window, also when it is collapsed.
    void (*raiseFrontWindow)() = [] {};
    /// Gives the focus back when the OK key is pressed in a window that floats over its owner.
    bool (*leaveFloater)() = [] { return false; };
    /// Hands a gesture to the window under it.
    bool (*deliverGesture)(const CGesture& gesture) = [](const CGesture&) { return false; };
    void (*changeHelpText)(const CString& text, CView* view) = [](const CString&, CView*) {};
    void (*setTipsEnabled)(bool enabled) = [](bool) {};

    platform::NSWindow* (*osWindow)(const CWindow& window)
        = [](const CWindow&) -> platform::NSWindow* { return nullptr; };
    void (*selectWindow)(CWindow& window) = [](CWindow&) {};
    /// Brings a collapsed window back.
    void (*expandWindow)(CWindow& window) = [](CWindow&) {};

    void (*installMenuBar)(CMainMenuBar& menuBar) = [](CMainMenuBar&) {};
    void (*removeMenuBar)(CMainMenuBar& menuBar) = [](CMainMenuBar&) {};
};

CAppHooks& AppHooks();

} // namespace Teskar
