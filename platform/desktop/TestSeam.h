#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What a test needs in place of a person: answers to what would wait for one, input that takes the
/// road of real input, and a look at the screen.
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

/// An answer to the next alert, panel or pop-up menu, in the order of queueing.
struct Answer {
    /// The button or the item's number; below 0 is cancel.
    int choice = -1;
    /// The files chosen in a panel.
    std::vector<std::string> paths;
};
void QueueAnswer(Answer answer);

/// What an alert, a panel or a menu has asked last.
struct Question {
    std::string title;
    std::string text;
    std::string information;
    /// The buttons (default, alternate, other) or the items of the menu; separators are empty.
    std::vector<std::string> choices;
};
const Question& LastQuestion();
void SetLastQuestion(Question question);

/// For whatever would ask a person. Nothing when no test has queued an answer.
std::optional<Answer> TakeAnswer();

/// The next event, or none once the loop has nothing left to do but wait, however busy the machine is.
NSEvent* NextEvent();
/// Lets everything happen that waits.
void Serve();

// Points are on the screen. Input is queued as from the desktop: it arrives when the loop turns. A mouse
// that is pressed elsewhere than it was moves there first.
void MoveMouse(const NSPoint& where);
/// Buttons: 0 left, 1 right, 2 other.
void PressMouse(const NSPoint& where, int button = 0);
void ReleaseMouse(const NSPoint& where, int button = 0);
/// Only the clicks of one call follow each other so soon that they count as several.
void Click(const NSPoint& where, int count = 1);
void Scroll(const NSPoint& where, double lines);
/// Fingers on a touch pad stretch a picture by a part of its size, and turn it by degrees with the clock.
void Pinch(const NSPoint& where, double stretch, double turn);
/// They move by points, to the right and up.
void Swipe(const NSPoint& where, const NSPoint& by);

/// What a user does who drags files from elsewhere over a window and lets them fall. Answers the operation
/// that their owner hears of, 0 when they weren't taken.
uint32_t DropFiles(const NSPoint& where, const std::vector<std::string>& paths);

/// Keys by their codes, with the modifier flags of events. The character is what the layout gives.
void PressKey(uint16_t keyCode, uint32_t modifierFlags = 0);
void ReleaseKey(uint16_t keyCode, uint32_t modifierFlags = 0);
void Type(std::u16string_view text);
/// What an input method does at once: the sign stands in the text until the composed one takes its place.
void Compose(std::u16string_view sign, std::u16string_view composed);

// What a user does to a window by its frame, if it lets him.
void CloseWindow(const NSWindow& window);
/// By the title: the origin is the frame's.
void MoveWindow(const NSWindow& window, const NSPoint& origin);
/// By the lower right corner: the size is the frame's.
void ResizeWindow(const NSWindow& window, const NSSize& size);

/// Before the application object is made: monitors side by side, from left to right.
void SetScreens(const std::vector<NSSize>& sizes);

// What a user does to his desktop: dark colors, and a language that is written from the right.
void DarkenDesktop();
void MirrorDesktop();

/// Runs a loop of the desktop's own, as its menus do, until it is ended.
void RunDesktopLoop();
void EndDesktopLoop();

/// What the window shows once all that is marked is drawn. The caller owns the picture.
NSImage* CreatePicture(const NSWindow& window);
/// Writes that picture as PNG.
bool SaveScreenshot(const NSWindow& window, const std::string& path);

} // namespace platform::test
