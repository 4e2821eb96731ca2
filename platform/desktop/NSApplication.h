#pragma once

#include "platform/NSObject.h"

#include <cstdint>
#include <deque>
#include <limits>
#include <vector>

namespace platform {

class NSEvent;
class NSMenu;
class NSWindow;

/// Notified when the application becomes active or inactive.
class NSApplicationDelegate {
public:
    virtual void applicationDidBecomeActive() { }
    virtual void applicationDidResignActive() { }

protected:
    ~NSApplicationDelegate() = default;
};

/// What the loop is run for. Timers and observers work in all modes.
enum class NSRunLoopMode { Default, ModalPanel, EventTracking };

/// Times on the clock of `GetCurrentEventTime` that have always passed, or never will.
constexpr double NSDistantPast = 0;
constexpr double NSDistantFuture = std::numeric_limits<double>::infinity();

/// The run has been stopped.
constexpr int NSRunStoppedResponse = -1000;
/// There is no display, so nobody can answer.
constexpr int NSRunAbortedResponse = -1001;
constexpr int NSRunContinuesResponse = -1002;

/// A run of the loop. Modal runs have a window.
struct ModalSession {
    NSWindow* window = nullptr;
    int code = NSRunContinuesResponse;
};

/// The application object. All input passes through its queue; code that runs a loop takes events from there
/// and passes them to `sendEvent`.
class NSApplication {
public:
    /// Created on first use. Uses the host's Qt application object if there is one. Without a display, draws
    /// offscreen.
    static NSApplication* sharedApplication();

    /// Handles events until `stop` is called. Runs can be nested.
    void run();
    /// Ends the innermost run after the current event, or the next one if none is being handled.
    void stop();

    /// Shows the window and handles events until stopped, ignoring input to other windows. Returns the code
    /// passed to `stopModalWithCode`.
    int runModalForWindow(NSWindow* window);
    void stopModalWithCode(int code);
    /// The window of the innermost modal run; null if there is none.
    NSWindow* modalWindow() const;
    /// Whether the innermost run is a modal one.
    bool RunsModally() const { return !fSessions.empty() && fSessions.back()->window; }
    /// Whether the window is modal in any of the runs.
    bool IsModal(const NSWindow& window) const;
    /// The window that was modal before this one; null if there is none.
    NSWindow* ModalWindowBelow(const NSWindow& window) const;

    /// A modal run in the caller's own loop. The window is on the screen once the session has begun. After
    /// that, each call of `runModalSession` handles pending events, and returns `NSRunContinuesResponse`
    /// until the session is stopped.
    ModalSession* beginModalSessionForWindow(NSWindow* window);
    int runModalSession(ModalSession* session);
    void endModalSession(ModalSession* session);

    /// The first event that matches the mask; null if none arrives in time. Runs the loop while waiting. The
    /// event belongs to the innermost autorelease pool, or to the queue if it isn't dequeued.
    NSEvent* nextEventMatchingMask(uint32_t mask, double until, NSRunLoopMode mode, bool dequeue);
    void postEvent(NSEvent* event, bool atStart);
    /// Passes the event to the window's content view or to the control that it is for.
    void sendEvent(NSEvent* event);
    /// The last event taken from the queue; can be null.
    NSEvent* currentEvent() const { return fCurrentEvent; }

    const std::vector<NSWindow*>& windows() const { return fWindows; }
    NSWindow* windowWithWindowNumber(int number) const;
    /// The window that receives key events; null while another application is active.
    NSWindow* keyWindow() const;
    /// The window that the user is working on, even if a panel is key.
    NSWindow* mainWindow() const;

    /// Shown in titled, resizable windows, and checked for key equivalents. Retained; null if there is none.
    NSMenu* mainMenu() const { return fMainMenu; }
    void setMainMenu(NSMenu* menu);
    /// The main menu's submenu with the application's name.
    void setAppleMenu(NSMenu*) { }
    void setServicesMenu(NSMenu*) { }

    /// Doesn't own the delegate. Set it to null before destroying the delegate.
    void setDelegate(NSApplicationDelegate* delegate) { fDelegate = delegate; }
    NSApplicationDelegate* delegate() const { return fDelegate; }

    bool isActive() const;
    void activateIgnoringOtherApps();

private:
    friend class InputFilter;
    friend class NSWindow;

    NSApplication() = default;
    void PostInput(NSEvent* event);
    void SendKey(NSWindow& window, NSEvent* event);
    void SendMouse(NSWindow& window, NSEvent* event);
    NSEvent* Take(uint32_t mask, bool dequeue);
    void Turn(double until);
    void ServeForeignLoop();

    std::deque<NSEvent*> fEvents;
    NSEvent* fCurrentEvent = nullptr;
    std::vector<ModalSession*> fSessions;
    std::vector<NSWindow*> fWindows;
    NSApplicationDelegate* fDelegate = nullptr;
    NSMenu* fMainMenu = nullptr;
};

/// Plays the alert sound, without waiting for it.
void NSBeep();

} // namespace platform
