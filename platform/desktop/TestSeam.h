#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Replaces the user in tests: answers to questions that would wait for one, input that is processed like
/// real input, and pictures of the screen.
namespace platform {
class NSEvent;
class NSImage;
class NSWindow;

enum EKeyCode : uint16_t {
    kCode_A = 0,
    kCode_S = 1,
    kCode_Z = 6,
    kCode_X = 7,
    kCode_C = 8,
    kCode_V = 9,
    kCode_Return = 36,
    kCode_Period = 47,
    kCode_Tab = 48,
    kCode_Space = 49,
    kCode_Escape = 53,
    kCode_Command = 55,
    kCode_Shift = 56,
    kCode_Option = 58,
    kCode_Enter = 76,
    kCode_Home = 115,
    kCode_PageUp = 116,
    kCode_Delete = 117,
    kCode_End = 119,
    kCode_PageDown = 121,
    kCode_Left = 123,
    kCode_Right = 124,
    kCode_Down = 125,
    kCode_Up = 126,
};
} // namespace platform

namespace platform::test {

/// An answer to the next alert, panel or pop-up menu. Answers are used in the order in which they were
/// queued.
struct Answer {
    /// The number of the button or item; negative means cancel.
    int choice = -1;
    /// The files chosen in a panel.
    std::vector<std::string> paths;
};
void QueueAnswer(Answer answer);

/// The last question that an alert or menu has asked.
struct Question {
    std::string title;
    std::string text;
    std::string information;
    /// The buttons (default, alternate, other) or the items of the menu; separators are empty.
    std::vector<std::string> choices;
};
const Question& LastQuestion();
void SetLastQuestion(Question question);

/// Called by everything that would ask the user. Empty if no test has queued an answer.
std::optional<Answer> TakeAnswer();

/// The next event, or null once the loop has nothing left to do but wait, however busy the computer is.
NSEvent* NextEvent();
/// Handles everything that is pending.
void Serve();

// Points are in screen coordinates. Input is queued like that from the desktop, and arrives when the loop
// runs. If the mouse is pressed in a new position, it moves there first.
void MoveMouse(const NSPoint& where);
/// Buttons: 0 left, 1 right, 2 other.
void PressMouse(const NSPoint& where, int button = 0);
void ReleaseMouse(const NSPoint& where, int button = 0);
/// Only clicks from the same call are close enough in time to count as double clicks.
void Click(const NSPoint& where, int count = 1);
void Scroll(const NSPoint& where, double lines);
/// Fingers on a touch pad enlarge a picture by a fraction of its size, and rotate it clockwise in degrees.
void Pinch(const NSPoint& where, double stretch, double turn);
/// Fingers on a touch pad move to the right and up, in points.
void Swipe(const NSPoint& where, const NSPoint& by);

/// Drags files from another program over a window and drops them. Returns the operation that is reported to
/// that program; 0 if the files weren't accepted.
uint32_t DropFiles(const NSPoint& where, const std::vector<std::string>& paths);

/// Keys are given by their codes, with modifier flags as in events. They type the characters of an ANSI
/// keyboard.
void PressKey(uint16_t keyCode, uint32_t modifierFlags = 0);
void ReleaseKey(uint16_t keyCode, uint32_t modifierFlags = 0);
void Type(std::u16string_view text);
/// Simulates an input method: `sign` is in the text until `composed` replaces it.
void Compose(std::u16string_view sign, std::u16string_view composed);

// What a user does with a window's frame, if the window allows it.
void CloseWindow(const NSWindow& window);
/// Drags the title bar. The origin is that of the frame.
void MoveWindow(const NSWindow& window, const NSPoint& origin);
/// Drags the lower right corner. The size is that of the frame.
void ResizeWindow(const NSWindow& window, const NSSize& size);

/// Simulates monitors side by side, from left to right. Call this before the application object is created.
void SetScreens(const std::vector<NSSize>& sizes);

// What a user does with the desktop: switches to dark colours, or to a language that is written from right to
// left.
void DarkenDesktop();
void MirrorDesktop();

/// Runs one of Qt's own loops, as its menus do, until `EndDesktopLoop`.
void RunDesktopLoop();
void EndDesktopLoop();

/// Whether the desktop still shows the window.
bool IsShown(const NSWindow& window);
/// Draws all marked areas and returns a picture of the window, which the caller owns.
NSImage* CreatePicture(const NSWindow& window);
/// Saves the same picture as a PNG file.
bool SaveScreenshot(const NSWindow& window, const std::string& path);

} // namespace platform::test
