#include "platform/Clock.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"

#include <QAbstractNativeEventFilter>
#include <QApplication>
#include <QTimer>
#include <QWidget>
#include <QWindow>

#include <algorithm>
#include <utility>

// Keeps track of the key window and the main window.
namespace platform {

namespace {

NSWindow* gKeyWindow = nullptr;
NSWindow* gMainWindow = nullptr;

/// While the application is inactive, no window is key. `gNextKeyWindow` becomes key when the application is
/// active again.
bool gIsAway = false;
NSWindow* gNextKeyWindow = nullptr;

/// Until this time, the desktop may still report windows that it activated before it learned of our choice.
double gUnsettledUntil = 0;
constexpr double kSettlingTime = 0.5;

/// Whether one of our windows has the keyboard. Only known under X11.
bool gHasKeyboard = false;

enum class Main { Stays, Resigns };

/// If the next key window can be the main window, it becomes that, too. Without a next one, `main` determines
/// what happens to the main window.
void ChangeKeyWindow(NSWindow* next, Main main)
{
    if (next == gKeyWindow)
        return;
    const bool changesMain = next ? next->canBecomeMainWindow() : main == Main::Resigns;
    NSWindow* const old = std::exchange(gKeyWindow, next);
    NSWindow* const oldMain = changesMain ? std::exchange(gMainWindow, next) : gMainWindow;

    // Each call may cause another change, and may destroy windows.
    const auto isCurrent = [next] { return gKeyWindow == next; };
    const auto& windows = NSApplication::sharedApplication()->windows();
    const auto lives = [&](NSWindow* window) {
        return std::find(windows.begin(), windows.end(), window) != windows.end();
    };
    if (old && lives(old))
        NotifyDelegate(*old, [](NSWindowDelegate& delegate) { delegate.windowDidResignKey(); });
    if (oldMain && oldMain != gMainWindow && lives(oldMain))
        NotifyDelegate(*oldMain, [](NSWindowDelegate& delegate) { delegate.windowDidResignMain(); });
    if (next && isCurrent())
        NotifyDelegate(*next, [](NSWindowDelegate& delegate) { delegate.windowDidBecomeKey(); });
    if (next && isCurrent() && next == gMainWindow && next != oldMain)
        NotifyDelegate(*next, [](NSWindowDelegate& delegate) { delegate.windowDidBecomeMain(); });
}

/// Whether the window can become key now.
bool CanBeKey(const NSWindow& window)
{
    return window.isVisible() && !IsBlockedByModalWindow(window.Widget()->windowHandle())
        && window.canBecomeKeyWindow();
}

/// The window activated by the desktop. Null if it can't be key.
NSWindow* ActivatedWindow()
{
    NSWindow* const window = WindowOfHandle(QGuiApplication::focusWindow());
    return window && CanBeKey(*window) ? window : nullptr;
}

/// If a window becomes active while a menu is open, Qt ignores that, and wouldn't show the caret afterwards.
void ActivateBelowMenu(const NSWindow& window)
{
    QT_WARNING_PUSH
    QT_WARNING_DISABLE_DEPRECATED
    if (QApplication::activePopupWidget())
        QApplication::setActiveWindow(window.Widget());
    QT_WARNING_POP
}

/// Called when the user has activated a window by its title bar, or by one of the window manager's shortcuts.
void FollowActivation(const QWindow* active)
{
    const NSWindow* const window = WindowOfHandle(active);
    if (!window || gIsAway)
        return;
    if (window == gKeyWindow)
        return ActivateBelowMenu(*window);
    const bool isUser = GetCurrentEventTime() >= gUnsettledUntil || !gKeyWindow;
    NSWindow* const next = isUser ? ActivatedWindow() : nullptr;
    if (!next)
        return ActivateKeyWindow();
    FollowRaise(*next);
    // A click in a palette decides itself whether the palette takes the keyboard.
    if (gKeyWindow && next->isFloatingPanel())
        return ActivateKeyWindow();
    next->makeKeyWindow();
}

void FollowApplication(Qt::ApplicationState state)
{
    if (state != Qt::ApplicationActive) {
        // Without a key window, nothing changes.
        if (!gKeyWindow)
            return;
        // If the user clicks a window that a dialog blocks, Qt gives it the keyboard, and KWin leaves it
        // there. After the dialog, Qt waits for the window to get what it already has, and then assumes that
        // another application has become active.
        if (gHasKeyboard)
            return gKeyWindow->Widget()->activateWindow();
        gIsAway = true;
        gNextKeyWindow = gKeyWindow;
        ChangeKeyWindow(nullptr, Main::Resigns);
    } else if (std::exchange(gIsAway, false)) {
        NSWindow* const next = std::exchange(gNextKeyWindow, nullptr);
        // The user may have returned by clicking another window.
        if (NSWindow* const window = ActivatedWindow()) {
            FollowRaise(*window);
            window->makeKeyWindow();
        } else if (next)
            next->makeKeyWindow();
        else
            ChooseKeyWindow();
    }
}

/// Under X11, follows where the keyboard is.
class FocusFilter : public QAbstractNativeEventFilter {
public:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr*) override
    {
        constexpr uint8_t kFocusIn = 9;
        constexpr uint8_t kFocusOut = 10;
        constexpr uint8_t kPointerDetail = 5;
        constexpr uint8_t kGrabMode = 1;
        constexpr int kDetailOffset = 1;
        constexpr int kModeOffset = 8;
        const auto* event = static_cast<const uint8_t*>(message);
        const int kind = type == "xcb_generic_event_t" ? event[0] & 0x7F : 0;
        // Window managers grab the keyboard while the user moves a window. Qt would assume that another
        // application has become active.
        if (kind == kFocusOut && event[kModeOffset] == kGrabMode)
            return true;
        // Events with this detail only tell where the mouse is.
        if ((kind == kFocusIn || kind == kFocusOut) && event[kDetailOffset] != kPointerDetail)
            gHasKeyboard = kind == kFocusIn;
        return false;
    }
};

} // namespace

void WatchActivation()
{
    static FocusFilter filter;
    qApp->installNativeEventFilter(&filter);
    QObject::connect(qApp, &QGuiApplication::applicationStateChanged, qApp,
        [](Qt::ApplicationState state) { Guarded([&] { FollowApplication(state); }); });
    QObject::connect(qApp, &QGuiApplication::focusWindowChanged, qApp,
        [](const QWindow* active) { Guarded([&] { FollowActivation(active); }); });
}

void ActivateKeyWindow()
{
    gUnsettledUntil = GetCurrentEventTime() + kSettlingTime;
    QTimer::singleShot(0, qApp, [] {
        const QWindow* active = QGuiApplication::focusWindow();
        if (gKeyWindow && active && active != gKeyWindow->Widget()->windowHandle())
            gKeyWindow->Widget()->activateWindow();
    });
}

void ChooseKeyWindow()
{
    std::vector<NSWindow*> windows = NSWindowList();
    std::stable_partition(
        windows.begin(), windows.end(), [](const NSWindow* window) { return !window->isFloatingPanel(); });
    for (NSWindow* window : windows) {
        if (CanBeKey(*window))
            return window->makeKeyWindow();
    }
    // The main window stays, since the modal run that blocks the other windows may end at any moment.
    ChangeKeyWindow(nullptr, Main::Stays);
}

void ForgetKeyWindow(NSWindow& window)
{
    if (gNextKeyWindow == &window)
        gNextKeyWindow = nullptr;
    // Without a main window, no document would be the current one.
    if (gKeyWindow == &window || gMainWindow == &window)
        ChooseKeyWindow();
    if (gMainWindow == &window) {
        gMainWindow = nullptr;
        NotifyDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowDidResignMain(); });
    }
}

/// Brings all windows to the front in their current order, and activates the one that was key.
void NSApplication::activateIgnoringOtherApps()
{
    const std::vector<NSWindow*> windows = NSWindowList();
    std::for_each(windows.rbegin(), windows.rend(), [](NSWindow* window) { window->Widget()->raise(); });
    NSWindow* const next = gIsAway ? gNextKeyWindow : gKeyWindow;
    if (next)
        next->Widget()->activateWindow();
    else if (!windows.empty())
        windows.front()->Widget()->activateWindow();
}

NSWindow* NSApplication::keyWindow() const
{
    return gKeyWindow;
}

NSWindow* NSApplication::mainWindow() const
{
    return gMainWindow;
}

bool NSWindow::isKeyWindow() const
{
    return gKeyWindow == this;
}

bool NSWindow::canBecomeKeyWindow() const
{
    return fStyleMask & NSTitledWindowMask;
}

bool NSWindow::canBecomeMainWindow() const
{
    return fStyleMask & NSTitledWindowMask;
}

void NSWindow::makeKeyWindow()
{
    if (!CanBeKey(*this))
        return;
    // Activating it now would move it in front of the program that the user has switched to.
    if (gIsAway) {
        gNextKeyWindow = this;
        return;
    }
    gUnsettledUntil = GetCurrentEventTime() + kSettlingTime;
    fWidget->activateWindow();
    ChangeKeyWindow(this, Main::Stays);
}

} // namespace platform
