#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <functional>
#include <string>

namespace platform {

class NSWindow;

enum class NSEventType : uint32_t {
    LeftMouseDown = 1,
    LeftMouseUp = 2,
    RightMouseDown = 3,
    RightMouseUp = 4,
    MouseMoved = 5,
    LeftMouseDragged = 6,
    RightMouseDragged = 7,
    MouseEntered = 8,
    MouseExited = 9,
    KeyDown = 10,
    KeyUp = 11,
    FlagsChanged = 12,
    ApplicationDefined = 15,
    Rotate = 18,
    ScrollWheel = 22,
    OtherMouseDown = 25,
    OtherMouseUp = 26,
    OtherMouseDragged = 27,
    Magnify = 30,
    Swipe = 31,
};

/// An event in the format of older programs. Times are in sixtieths of a second.
struct EventRecord {
    uint16_t what;
    uint32_t message;
    uint32_t when;
    int16_t v, h;
    uint16_t modifiers;
};
enum : uint16_t { mouseDown = 1, mouseUp = 2 };

/// The bit for an event type in an event mask.
constexpr uint32_t NSEventMaskFromType(NSEventType type)
{
    return uint32_t(1) << uint32_t(type);
}
constexpr uint32_t NSAnyEventMask = ~uint32_t(0);

/// Ctrl acts as command, Alt as option and Super as control, so that command-Z is Ctrl+Z.
enum NSEventModifierFlags : uint32_t {
    NSAlphaShiftKeyMask = 0x10000,
    NSShiftKeyMask = 0x20000,
    NSControlKeyMask = 0x40000,
    NSAlternateKeyMask = 0x80000,
    NSCommandKeyMask = 0x100000,
    NSNumericPadKeyMask = 0x200000,
};

/// The contents of an event. Fields that don't apply to its type keep their defaults.
struct NSEventRecord {
    NSEventType type = NSEventType::ApplicationDefined;
    /// In the window's base space, or in screen coordinates if there is no window.
    NSPoint locationInWindow{};
    uint32_t modifierFlags = 0;
    /// On the clock of `GetCurrentEventTime`.
    double timestamp = 0;
    int windowNumber = 0;

    int clickCount = 0;
    float pressure = 0;

    /// How far the wheel has turned: 0.3 per notch, less for touch pads. Positive means up and left. For a
    /// swipe, one of these is 1 or -1, and positive means up and right.
    double deltaX = 0;
    double deltaY = 0;
    bool hasPreciseScrollingDeltas = false;

    /// For gestures: anticlockwise degrees, and the fraction by which a picture is enlarged.
    double rotation = 0;
    double magnification = 0;

    uint16_t keyCode = 0;
    bool isARepeat = false;
    std::u16string characters{};
    /// The characters as if command, option and control weren't pressed. Arrows and function keys start at
    /// 0xF700.
    std::u16string charactersIgnoringModifiers{};

    int16_t subtype = 0;
    intptr_t data1 = 0;
    intptr_t data2 = 0;
};

/// An input event, or one created by the application.
class NSEvent : public NSObject {
public:
    explicit NSEvent(NSEventRecord record, std::function<bool()> handBack = {});

    NSEventType type() const { return fRecord.type; }
    NSPoint locationInWindow() const { return fRecord.locationInWindow; }
    uint32_t modifierFlags() const { return fRecord.modifierFlags; }
    double timestamp() const { return fRecord.timestamp; }
    int windowNumber() const { return fRecord.windowNumber; }
    /// Null if there is no window, or it no longer exists.
    NSWindow* window() const;

    int clickCount() const { return fRecord.clickCount; }
    float pressure() const { return fRecord.pressure; }

    double deltaX() const { return fRecord.deltaX; }
    double deltaY() const { return fRecord.deltaY; }
    bool hasPreciseScrollingDeltas() const { return fRecord.hasPreciseScrollingDeltas; }
    double rotation() const { return fRecord.rotation; }
    double magnification() const { return fRecord.magnification; }

    uint16_t keyCode() const { return fRecord.keyCode; }
    bool isARepeat() const { return fRecord.isARepeat; }
    const std::u16string& characters() const { return fRecord.characters; }
    const std::u16string& charactersIgnoringModifiers() const { return fRecord.charactersIgnoringModifiers; }

    int16_t subtype() const { return fRecord.subtype; }
    intptr_t data1() const { return fRecord.data1; }
    intptr_t data2() const { return fRecord.data2; }

    /// The current position of the mouse on the screen.
    static NSPoint mouseLocation();

    /// Whether mouse movements are combined if they haven't been handled yet. On by default.
    static bool isMouseCoalescingEnabled();
    static void setMouseCoalescingEnabled(bool enabled);

    /// Passes the original event on to one of Qt's own controls. Returns whether the control has handled it.
    bool HandBack() const;
    bool CanBeHandedBack() const { return bool(fHandBack); }

private:
    NSEventRecord fRecord;
    std::function<bool()> fHandBack;
};

/// Whether a mouse button is currently pressed: 0 left, 1 right, 2 other.
bool CGEventSourceButtonState(int button);

} // namespace platform
