#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>
#include <cstdio>
#include <exception>
#include <string>

class QKeyEvent;
class QWidget;
class QWindow;

/// What the layer's own files share about the desktop beneath them. Nobody else includes this.
namespace platform {

class NSView;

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

/// Between the desktop's screen points, which grow downwards, and ours; the same both ways.
NSPoint FlipOnScreen(const NSPoint& point);

/// Puts all input into the application's queue from now on.
void WatchInput();

/// Calls the observers of the loop.
void NotifyLoopObservers();

/// Whether the modal window keeps input from this one.
bool IsBlockedByModalWindow(const QWindow* window);

/// Null for the desktop's own controls.
NSView* ViewOfWidget(const QWidget* widget);

uint16_t KeyCodeOf(const QKeyEvent& event);
std::u16string CharactersOf(const QKeyEvent& event);

/// A key as the desktop would report it.
struct DesktopKey {
    int key = 0;
    char16_t character = 0;
};
DesktopKey DesktopKeyOf(uint16_t keyCode, bool isShifted);

} // namespace platform
