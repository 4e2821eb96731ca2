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

/// Functions that the process needs from views, windows and menus. Each does nothing until it is set at
/// start-up.
struct CAppHooks {
    /// Whether to notify views of mouse movement: no menu is open, and the mouse was over a view.
    bool (*canHover)() = [] { return true; };
    /// Notifies the view under the mouse of its position. Returns false if there is none.
    bool (*hover)(const CMouseState& state) = [](const CMouseState&) { return false; };
    void (*forgetMouseView)() = [] {};

    /// Whether a mouse tracker is running.
    bool (*isTracking)() = [] { return false; };
    /// Gives idle time to the running tracker, if it wants any.
    void (*trackerIdle)() = [] {};

    void (*closeAllPopups)() = [] {};
    /// Whether a modal dialog disables the menus of the process.
    bool (*isInModalState)() = [] { return false; };
    /// Raises the frontmost window, even if it is collapsed.
    void (*raiseFrontWindow)() = [] {};
    /// Returns the focus to the owner when the OK key is pressed in a floating window.
    bool (*leaveFloater)() = [] { return false; };
    /// Passes a gesture to the window under it.
    bool (*deliverGesture)(const CGesture& gesture) = [](const CGesture&) { return false; };
    void (*changeHelpText)(const CString& text, CView* view) = [](const CString&, CView*) {};
    void (*setTipsEnabled)(bool enabled) = [](bool) {};

    platform::NSWindow* (*osWindow)(const CWindow& window)
        = [](const CWindow&) -> platform::NSWindow* { return nullptr; };
    void (*selectWindow)(CWindow& window) = [](CWindow&) {};
    /// Expands a collapsed window.
    void (*expandWindow)(CWindow& window) = [](CWindow&) {};

    void (*installMenuBar)(CMainMenuBar& menuBar) = [](CMainMenuBar&) {};
    void (*removeMenuBar)(CMainMenuBar& menuBar) = [](CMainMenuBar&) {};
};

CAppHooks& AppHooks();

} // namespace Teskar
