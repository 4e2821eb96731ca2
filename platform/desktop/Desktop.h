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

/// What the layer's own files share about the desktop beneath them. Nobody else includes this.
namespace platform {

class NSView;
class NSWindow;
class NSWindowDelegate;

/// Runs what belongs to others in the midst of the desktop's code, which no exception may cross.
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

/// Keeps an object, if there is one, to the end of the scope. What is called there may give it up.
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

/// Keeps a list's objects while one after the other is called, whatever that does to the list and to them.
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

// Between the desktop's coordinates, which grow downwards, and the screen's, which grow upwards from the
// lower left corner of the first monitor, wherever that lies among the others.
NSPoint OnScreen(const QPointF& point);
NSRect OnScreen(const QRect& rect);
QPointF OnDesktop(const NSPoint& point);
/// Lets windows know where they are when the monitors change.
void WatchScreens();

/// Puts all input into the application's queue from now on.
void WatchInput();
/// The left button is down, although Qt says otherwise, until the mouse is heard of again.
void HoldLeftButton();

/// Calls the observers of the loop.
void NotifyLoopObservers();

/// Whether the modal window keeps input from this one.
bool IsBlockedByModalWindow(const QWindow* window);

/// Whether somebody looks at the windows, be it a test.
bool HasDisplay();

/// Runs one of the desktop's own dialogs like a modal window, which it is for everybody meanwhile. Answers
/// the dialog's result; 0, as for cancelling, when there is nobody to answer.
int RunDialog(QDialog& dialog);

/// Null for windows of the desktop's own, such as menus.
NSWindow* WindowOfHandle(const QWindow* window);
/// Puts the window and its children before all others of their level, as the window manager has done.
void FollowRaise(NSWindow& window);
/// The frontmost visible window at a point in the desktop's coordinates.
NSWindow* WindowAt(const QPoint& point);
void TellDelegate(NSWindow& window, const std::function<void(NSWindowDelegate&)>& message);

constexpr int kMenuBarHeight = 21;
/// What the main menu takes in a window of this style; 0 when it has none.
double MenuBarHeight(uint32_t styleMask);
/// Gives the window the bar that it should have, and its whole width.
void PlaceMenuBar(const NSWindow& window);

// The key window is the layer's own state. The desktop's active window follows it.
/// Lets the key window follow when the user activates another one.
void WatchActivation();
/// The frontmost window that can be key becomes it.
void ChooseKeyWindow();
/// Before a window leaves the screen.
void ForgetKeyWindow(NSWindow& window);
/// Asks the desktop to activate the key window if it has activated another one.
void ActivateKeyWindow();

/// Null for the desktop's own controls.
NSView* ViewOfWidget(const QWidget* widget);
/// The view that one of the desktop's own controls belongs to, or the view itself.
NSView* ViewAround(const QWidget* widget);

uint16_t KeyCodeOf(const QKeyEvent& event);
std::u16string CharactersOf(const QKeyEvent& event);

/// A key as the desktop would report it.
struct DesktopKey {
    int key = 0;
    char16_t character = 0;
};
DesktopKey DesktopKeyOf(uint16_t keyCode, bool isShifted);
/// Nothing for what a key types by itself.
DesktopKey DesktopKeyOfCharacter(char16_t character);

} // namespace platform
