#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <cstdio>
#include <exception>
#include <functional>
#include <string>
#include <utility>
#include <vector>

class QDialog;
class QKeyEvent;
class QPoint;
class QPointF;
class QRect;
class QWidget;
class QWindow;

/// The connection to Qt and the desktop, for files in `platform/`. Don't include this anywhere else.
namespace platform {

class NSView;
class NSWindow;
class NSWindowDelegate;

/// Runs a callback and reports its exceptions, which must not pass through Qt's code.
template <typename Callback> void Guarded(Callback&& callback) noexcept
{
    try {
        callback();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "An event handler failed: %s\n", error.what());
    } catch (...) {
        std::fputs("An event handler failed\n", stderr);
    }
}

/// Retains an object, if there is one, until the end of the scope, since functions called there may release
/// it.
class Kept {
public:
    explicit Kept(NSObject* object)
        : fObject(object)
    {
        if (fObject)
            fObject->retain();
    }
    ~Kept()
    {
        if (fObject)
            fObject->release();
    }
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

private:
    NSObject* fObject;
};

/// Retains the objects in a list during a loop that may change the list or release them.
template <typename Object> class KeptObjects {
public:
    explicit KeptObjects(std::vector<Object*> objects)
        : fObjects(std::move(objects))
    {
        for (Object* each : fObjects)
            each->retain();
    }
    ~KeptObjects()
    {
        for (Object* each : fObjects)
            each->release();
    }
    KeptObjects(const KeptObjects&) = delete;
    KeptObjects& operator=(const KeptObjects&) = delete;

    auto begin() const { return fObjects.begin(); }
    auto end() const { return fObjects.end(); }

private:
    std::vector<Object*> fObjects;
};

// Convert between Qt's coordinates, where y grows downwards, and screen coordinates, where y grows upwards
// from the lower left corner of the first monitor, wherever that is in relation to the others.
NSPoint OnScreen(const QPointF& point);
NSRect OnScreen(const QRect& rect);
QPointF OnDesktop(const NSPoint& point);
/// Updates the positions of windows whenever the monitors change.
void WatchScreens();

/// From now on, adds all input to the application's queue.
void WatchInput();
/// Treats the left button as pressed, although Qt says otherwise, until the next mouse event.
void HoldLeftButton();

/// Calls the run loop's observers.
void NotifyLoopObservers();
/// How many iterations of the run loop have begun since it was last about to wait.
unsigned BusyIterations();

/// Whether the modal window blocks input to this one.
bool IsBlockedByModalWindow(const QWindow* window);

/// Whether windows are visible to a user or a test.
bool HasDisplay();

/// Runs one of Qt's own dialogs as the application's modal window. Returns the dialog's result, or 0, which
/// means cancelled, if there is no display.
int RunDialog(QDialog& dialog);

/// Null for Qt's own windows, such as menus.
NSWindow* WindowOfHandle(const QWindow* window);
/// Moves the window and its children in front of all others on their level, as the window manager has done.
void FollowRaise(NSWindow& window);
/// The frontmost visible window at a point in Qt's coordinates.
NSWindow* WindowAt(const QPoint& point);
void NotifyDelegate(NSWindow& window, const std::function<void(NSWindowDelegate&)>& message);

/// Opens the first menu of the main window, whose other menus can then be reached with the arrow keys.
void OpenMenuBar();

constexpr int kMenuBarHeight = 21;
/// The height of the main menu in a window with this style; 0 if it has none.
double MenuBarHeight(uint32_t styleMask);
/// Adds or removes the window's menu bar as needed, and adjusts it to the window's width.
void PlaceMenuBar(const NSWindow& window);

// `platform/` decides which window is key. The desktop's active window follows it.
/// Changes the key window when the user activates another one.
void WatchActivation();
/// Makes the frontmost window key that can be.
void ChooseKeyWindow();
/// Call this after a window has disappeared from the screen.
void ForgetKeyWindow(NSWindow& window);
/// Asks the desktop to activate the key window if it has activated another one.
void ActivateKeyWindow();

/// Null for Qt's own controls.
NSView* ViewOfWidget(const QWidget* widget);
/// The view that contains one of Qt's own controls, or the widget's own view.
NSView* ViewAround(const QWidget* widget);

uint16_t KeyCodeOf(const QKeyEvent& event);
std::u16string CharactersOf(const QKeyEvent& event);

/// A key as Qt would report it.
struct DesktopKey {
    int key = 0;
    char16_t character = 0;
};
DesktopKey DesktopKeyOf(uint16_t keyCode, bool isShifted);
/// Empty for characters that aren't special keys.
DesktopKey DesktopKeyOfCharacter(char16_t character);

} // namespace platform
