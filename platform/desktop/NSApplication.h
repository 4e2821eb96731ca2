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

/// Learns when the application comes to the front and when it leaves it.
class NSApplicationDelegate {
public:
    virtual void applicationDidBecomeActive() { }
    virtual void applicationDidResignActive() { }

protected:
    ~NSApplicationDelegate() = default;
};

/// What the loop is run for. Timers and observers are served in each.
enum class NSRunLoopMode { Default, ModalPanel, EventTracking };

/// Moments on the clock of `GetCurrentEventTime` that are always over, and never.
constexpr double NSDistantPast = 0;
constexpr double NSDistantFuture = std::numeric_limits<double>::infinity();

/// How a run ended: by `stop`, or not yet.
constexpr int NSRunStoppedResponse = -1000;
/// Nobody is there to answer.
constexpr int NSRunAbortedResponse = -1001;
constexpr int NSRunContinuesResponse = -1002;

/// One run of the loop; a modal one has a window.
struct ModalSession {
    NSWindow* window = nullptr;
    int code = NSRunContinuesResponse;
};

/// The one application object. All input passes through its queue; whoever runs a loop takes events
/// from there and sends them on.
class NSApplication {
public:
    /// Made on first use, over the desktop's own object when a host has made that before. A process
    /// without a display gets one that draws nowhere.
    static NSApplication* sharedApplication();

    /// Serves events until `stop`. Runs may be nested.
    void run();
    /// Ends the innermost run after the next event.
    void stop();

    /// Shows the window and serves events until it is stopped; input to other windows is dropped.
    /// Answers the code given to `stopModalWithCode`.
    int runModalForWindow(NSWindow* window);
    void stopModalWithCode(int code);
    /// The window of the innermost modal run, null when there is none.
    NSWindow* modalWindow() const;
    /// Whether the innermost run is a modal one.
    bool RunsModally() const { return !fSessions.empty() && fSessions.back()->window; }
    /// In any of the runs.
    bool IsModal(const NSWindow& window) const;
    /// The one that was modal before this one, null when there is none.
    NSWindow* ModalWindowBelow(const NSWindow& window) const;

    /// A modal run in the caller's own loop. The window is on the screen when it begins; then each call of
    /// `runModalSession` serves what is pending, and answers `NSRunContinuesResponse` while the session
    /// lasts.
    ModalSession* beginModalSessionForWindow(NSWindow* window);
    int runModalSession(ModalSession* session);
    void endModalSession(ModalSession* session);

    /// The first event that the mask wants, null when none comes in time. A wait runs the loop. The
    /// event belongs to the innermost autorelease pool, or to the queue when it isn't taken off.
    NSEvent* nextEventMatchingMask(uint32_t mask, double until, NSRunLoopMode mode, bool dequeue);
    void postEvent(NSEvent* event, bool atStart);
    /// Hands the event to the window's content view or to the control it is meant for.
    void sendEvent(NSEvent* event);
    /// The last event taken off the queue; may be null.
    NSEvent* currentEvent() const { return fCurrentEvent; }

    const std::vector<NSWindow*>& windows() const { return fWindows; }
    NSWindow* windowWithWindowNumber(int number) const;
    /// Gets the keys; null while another application is in front.
    NSWindow* keyWindow() const;
    /// The one that the user works on, while a panel may be key.
    NSWindow* mainWindow() const;

    /// Shown by windows that are titled and resizable, and asked for keys. Retained; null for none.
    NSMenu* mainMenu() const { return fMainMenu; }
    void setMainMenu(NSMenu* menu);
    /// The main menu's submenu that has the application's name.
    void setAppleMenu(NSMenu*) { }
    void setServicesMenu(NSMenu*) { }

    /// The delegate isn't owned, and must be taken back before it ends.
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

/// The alert sound; never waits for it.
void NSBeep();

} // namespace platform
