/*
 * Turns Qt's mouse, wheel, gesture and key events into `NSEvent` objects for the application's
 * queue, and answers questions about the current state of mouse and keyboard. `InputFilter` stops
 * an event at its window, fills in a record, updates `gLive` and passes the result to `PostInput`.
 * The new event keeps clones of the Qt events it came from, so that `HandBack` can deliver them to
 * a Qt control later. During that delivery, `gHandedBack` marks the clone so that the filter lets
 * it through instead of queueing it again.
 */
#include "platform/desktop/NSEvent.h"

#include "platform/Clock.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"

#include <QApplication>
#include <QCursor>
#include <QMouseEvent>
#include <QPointer>
#include <QStyleHints>
#include <QWidget>
#include <QWindow>

#include <cmath>
#include <memory>
#include <utility>

namespace platform {

namespace {

/// The Qt events that correspond to one of ours. A double click consists of a press and the double click
/// itself.
struct DesktopEvents {
    // Becomes null if the window is destroyed while the event is still queued.
    QPointer<QWindow> window;
    // Clones, because Qt's own event objects don't outlive their delivery.
    std::vector<std::unique_ptr<QEvent>> events;
};

/// The event that is being passed on to one of Qt's own controls.
const QEvent* gHandedBack = nullptr;

/// Key events go to the key window, whichever window the desktop sent them to.
QWindow* TargetWindow(const DesktopEvents& origin)
{
    // The key window is looked up on delivery, not when the event was queued, so a change of key
    // window in between counts. Keys sent to a window that isn't one of ours, such as a popup of
    // Qt's, stay with that window.
    const NSWindow* key = NSApplication::sharedApplication()->keyWindow();
    const bool isKey = !origin.events.empty() && dynamic_cast<const QKeyEvent*>(origin.events[0].get());
    return isKey && key && WindowOfHandle(origin.window) ? key->Widget()->windowHandle()
                                                         : origin.window.data();
}

// Returns whether the last event was accepted, so for a double click the answer to the press is
// overwritten. Returns false as soon as the target is gone or blocked by a modal window.
bool HandBackToDesktop(const DesktopEvents& origin)
{
    bool isTaken = false;
    for (const auto& event : origin.events) {
        // Determined again for each event, since handling the press may close the window or open a
        // modal one before the double click is delivered.
        const QPointer<QWindow> window = TargetWindow(origin);
        if (!window || IsBlockedByModalWindow(window))
            return false;
        // The previous value is restored afterwards, because a control can run its own event loop
        // and cause another event to be handed back before this one returns.
        const QEvent* outer = std::exchange(gHandedBack, event.get());
        // Not `sendEvent`, which would mark the event as created by the program.
        Guarded([&] { qApp->notify(window, event.get()); });
        gHandedBack = outer;
        isTaken = event->isAccepted();
    }
    return isTaken;
}

/// The state of the keyboard and mouse after the latest input.
struct LiveInput {
    // In screen coordinates, with y growing upwards.
    NSPoint mouse;
    /// The same position in Qt's coordinates.
    QPointF desktopMouse;
    Qt::KeyboardModifiers modifiers;
    bool hasCapsLock = false;
    // Set by `HoldLeftButton`, and cleared by the next mouse, wheel or gesture event.
    bool isLeftButtonHeld = false;
    // One bit for each key code. The modifier keys are overwritten in `GetKeys`.
    KeyMap keys{};
};
LiveInput gLive;

/// Only X can report what is pressed while the application isn't receiving input.
bool DesktopAnswersLive()
{
    return qApp && QGuiApplication::platformName() == QLatin1String("xcb");
}

// Code 56, for example, is bit 0 of byte 7. Codes beyond the end of the map are ignored.
void SetKey(KeyMap& keys, uint16_t code, bool isDown)
{
    const size_t index = code / 8;
    if (index >= keys.size())
        return;
    const auto bit = uint8_t(1 << code % 8);
    keys[index] = isDown ? keys[index] | bit : keys[index] & ~bit;
}

// Qt's modifiers don't include caps lock, so it comes from `gLive`, which must be up to date
// before the call. Ctrl+Shift without the lock gives 0x100000 | 0x20000 = 0x120000.
uint32_t FlagsOf(Qt::KeyboardModifiers modifiers)
{
    constexpr struct {
        Qt::KeyboardModifier modifier;
        uint32_t flag;
    } kFlags[] = {
        { Qt::ShiftModifier, NSShiftKeyMask },
        { Qt::ControlModifier, NSCommandKeyMask },
        { Qt::AltModifier, NSAlternateKeyMask },
        { Qt::MetaModifier, NSControlKeyMask },
        { Qt::KeypadModifier, NSNumericPadKeyMask },
    };
    uint32_t flags = 0;
    if (gLive.hasCapsLock)
        flags = NSAlphaShiftKeyMask;
    for (const auto& each : kFlags) {
        if (modifiers & each.modifier)
            flags |= each.flag;
    }
    return flags;
}

/// Counts clicks that are close to each other in position and time.
class ClickCounter {
public:
    // Compares a press with the one before it, not with the first of the series. If the interval
    // is 400 ms, presses at 1000, 1300 and 1600 ms count 1, 2 and 3, although the last is 600 ms
    // after the first. Another button, a longer pause or a larger distance starts again at 1.
    int Count(const QMouseEvent& press)
    {
        const auto* hints = QGuiApplication::styleHints();
        const QPointF distance = press.globalPosition() - fWhere;
        const bool isNext = press.button() == fButton
            && press.timestamp() - fWhen < quint64(hints->mouseDoubleClickInterval())
            && distance.manhattanLength() <= hints->mouseDoubleClickDistance();
        fCount = isNext ? fCount + 1 : 1;
        fButton = press.button();
        fWhere = press.globalPosition();
        fWhen = press.timestamp();
        return fCount;
    }

    // A release has the same count as the press before it.
    int Last() const { return fCount; }

private:
    Qt::MouseButton fButton = Qt::NoButton;
    QPointF fWhere;
    quint64 fWhen = 0;
    int fCount = 0;
};

bool gIsCoalescing = true;

// How far a wheel turns for a delta of 1. A notch is 120, which makes 0.3.
constexpr double kAnglePerTurn = 400;
// A movement of 48 pixels equals one notch: 48 / 160 = 0.3.
constexpr double kPixelsPerTurn = 160;

} // namespace

/// Intercepts mouse, wheel, gesture and key events at the window, before any widget receives them.
class InputFilter : public QObject {
public:
    InputFilter()
        : QObject(qApp)
    {
        // A filter on the application sees the events of other objects too, which is why
        // `eventFilter` first checks that the receiver is a `QWindow`.
        qApp->installEventFilter(this);
        // When inactive, the application doesn't receive key releases.
        connect(qApp, &QGuiApplication::applicationStateChanged, this, [](Qt::ApplicationState state) {
            if (state != Qt::ApplicationActive)
                gLive.keys = {};
        });
    }

    // Returning true ends Qt's delivery, so widgets see such an event only if it is handed back.
    bool eventFilter(QObject* receiver, QEvent* event) override
    {
        if (event == gHandedBack || !receiver->isWindowType())
            return false;
        auto& window = static_cast<QWindow&>(*receiver);
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
        case QEvent::MouseMove:
            TakeMouse(window, static_cast<QMouseEvent&>(*event));
            return true;
        // The list is shared with the queued press, so handing back that one event delivers both.
        // The click count comes from `ClickCounter`, not from this event.
        case QEvent::MouseButtonDblClick:
            // Comes directly after its press, so the two are treated as one event.
            if (fLastPress)
                fLastPress->events.emplace_back(event->clone());
            return true;
        // Qt still needs this event for its own widgets, so it isn't held back.
        case QEvent::Leave:
            Hover(nullptr);
            return false;
        case QEvent::Wheel:
            TakeWheel(window, static_cast<QWheelEvent&>(*event));
            return true;
        case QEvent::NativeGesture:
            TakeGesture(window, static_cast<QNativeGestureEvent&>(*event));
            return true;
        case QEvent::KeyPress:
        case QEvent::KeyRelease:
            TakeKey(window, static_cast<QKeyEvent&>(*event));
            return true;
        default:
            return false;
        }
    }

private:
    void TakeMouse(QWindow& window, const QMouseEvent& mouse)
    {
        // Must come before `Hover`, which uses the position and modifiers that `Describe` stores
        // in `gLive`.
        NSEventRecord record = Describe(window, mouse);
        // A clicked window keeps the mouse until the release.
        if (!mouse.buttons())
            Hover(WindowOfHandle(&window));
        if (mouse.type() == QEvent::MouseMove) {
            // If several buttons are held, left goes before right, and right before the others.
            record.type = mouse.buttons() & Qt::LeftButton ? NSEventType::LeftMouseDragged
                : mouse.buttons() & Qt::RightButton        ? NSEventType::RightMouseDragged
                : mouse.buttons()                          ? NSEventType::OtherMouseDragged
                                                           : NSEventType::MouseMoved;
        } else {
            const bool isPress = mouse.type() == QEvent::MouseButtonPress;
            record.type = mouse.button() == Qt::LeftButton
                ? (isPress ? NSEventType::LeftMouseDown : NSEventType::LeftMouseUp)
                : mouse.button() == Qt::RightButton
                ? (isPress ? NSEventType::RightMouseDown : NSEventType::RightMouseUp)
                : (isPress ? NSEventType::OtherMouseDown : NSEventType::OtherMouseUp);
            record.clickCount = isPress ? fClicks.Count(mouse) : fClicks.Last();
        }
        // The buttons are those after the event, so releasing the last one gives 0.
        record.pressure = mouse.buttons() ? 1 : 0;
        auto origin = Queue(window, mouse, std::move(record));
        if (mouse.type() == QEvent::MouseButtonPress)
            fLastPress = std::move(origin);
    }

    void TakeWheel(QWindow& window, const QWheelEvent& wheel)
    {
        NSEventRecord record = Describe(window, wheel);
        record.type = NSEventType::ScrollWheel;
        // X doesn't report pixels reliably.
        record.hasPreciseScrollingDeltas
            = !wheel.pixelDelta().isNull() && QGuiApplication::platformName() != QLatin1String("xcb");
        const QPointF delta = record.hasPreciseScrollingDeltas ? QPointF(wheel.pixelDelta()) / kPixelsPerTurn
                                                               : QPointF(wheel.angleDelta()) / kAnglePerTurn;
        record.deltaX = delta.x();
        record.deltaY = delta.y();
        Queue(window, wheel, std::move(record));
    }

    // Zooming and rotation are queued step by step, while panning is only added up. When the
    // fingers are lifted, the sum becomes a single swipe, unless the gesture also included zooming
    // or rotation.
    void TakeGesture(QWindow& window, const QNativeGestureEvent& gesture)
    {
        NSEventRecord record = Describe(window, gesture);
        switch (gesture.gestureType()) {
        case Qt::ZoomNativeGesture:
            fIsPinch = true;
            record.type = NSEventType::Magnify;
            record.magnification = gesture.value();
            break;
        case Qt::RotateNativeGesture:
            fIsPinch = true;
            record.type = NSEventType::Rotate;
            // The record counts anticlockwise, hence the opposite sign.
            record.rotation = -gesture.value();
            break;
        case Qt::PanNativeGesture:
            fSwipe += gesture.delta();
            return;
        case Qt::EndNativeGesture: {
            // Both fields are reset here for the next gesture. `fIsPinch` has to be on the left of
            // the `||`, or it would keep its value when there was no panning.
            const QPointF way = std::exchange(fSwipe, {});
            if (std::exchange(fIsPinch, false) || way.isNull())
                return;
            record.type = NSEventType::Swipe;
            // The longer direction wins. A sum of (30, -50) gives a `deltaY` of 1, since Qt's y
            // grows downwards and the swipe went up.
            if (std::abs(way.x()) > std::abs(way.y()))
                record.deltaX = way.x() > 0 ? 1 : -1;
            else
                record.deltaY = way.y() < 0 ? 1 : -1;
            break;
        }
        default:
            return;
        }
        Queue(window, gesture, std::move(record));
    }

    void TakeKey(QWindow& window, const QKeyEvent& key)
    {
        const bool isPress = key.type() == QEvent::KeyPress;
        // A held key thus gives repeated `KeyDown` events but a single `KeyUp`, and stays pressed
        // in `gLive.keys`.
        if (!isPress && key.isAutoRepeat())
            return;

        // X reports the state of the lock before the event.
        constexpr quint32 kLockMask = 2;
        const bool hadCapsLock = key.nativeModifiers() & kLockMask;
        // Pressing caps lock itself toggles the state that was reported, and its release changes
        // nothing. Any other key just confirms the current state.
        if (key.key() != Qt::Key_CapsLock)
            gLive.hasCapsLock = hadCapsLock;
        else if (isPress)
            gLive.hasCapsLock = !hadCapsLock;

        NSEventRecord record;
        record.keyCode = KeyCodeOf(key);
        SetKey(gLive.keys, record.keyCode, isPress);
        gLive.modifiers = key.modifiers();

        const NSWindow* ours = WindowOfHandle(&window);
        const NSWindow* keyWindow = NSApplication::sharedApplication()->keyWindow();
        // Our windows get their keys through the key window, if there is one. Number 0 means that
        // the keys went to a window that isn't ours.
        record.windowNumber = !ours ? 0 : (keyWindow ? keyWindow : ours)->windowNumber();
        record.timestamp = GetCurrentEventTime();
        record.modifierFlags = FlagsOf(key.modifiers());
        // The codes that `GetKeys` fills in from the modifiers. Both press and release give
        // `FlagsChanged`, without characters.
        const bool isModifier = record.keyCode >= 55 && record.keyCode <= 59;
        if (isModifier)
            record.type = NSEventType::FlagsChanged;
        else {
            record.type = isPress ? NSEventType::KeyDown : NSEventType::KeyUp;
            record.isARepeat = key.isAutoRepeat();
            record.charactersIgnoringModifiers = CharactersOf(key);
            // Keys that produce no text, such as arrows, use the same characters in both fields.
            record.characters
                = key.text().isEmpty() ? record.charactersIgnoringModifiers : key.text().toStdU16String();
        }
        Queue(window, key, std::move(record));
    }

    /// Notifies windows when the mouse enters or leaves them.
    void Hover(const NSWindow* window)
    {
        // Windows are remembered by number rather than by pointer, so that one closed in the
        // meantime is simply not found. 0 stands for no window.
        const int number = window ? window->windowNumber() : 0;
        if (number == fHoverNumber)
            return;
        const auto post = [](NSEventType type, const NSWindow* each) {
            if (!each)
                return;
            NSEventRecord record;
            record.type = type;
            record.windowNumber = each->windowNumber();
            record.locationInWindow = each->convertScreenToBase(gLive.mouse);
            record.timestamp = GetCurrentEventTime();
            record.modifierFlags = FlagsOf(gLive.modifiers);
            auto* event = new NSEvent(record);
            NSApplication::sharedApplication()->postEvent(event, false);
            event->release();
        };
        post(NSEventType::MouseExited,
            NSApplication::sharedApplication()->windowWithWindowNumber(fHoverNumber));
        fHoverNumber = number;
        post(NSEventType::MouseEntered, window);
    }

    // Fills in what mouse, wheel and gesture events have in common, and stores position and
    // modifiers in `gLive`.
    static NSEventRecord Describe(const QWindow& window, const QSinglePointEvent& event)
    {
        NSEventRecord record;
        if (const NSWindow* ours = WindowOfHandle(&window)) {
            // Qt's global position counts in points of the monitor under the mouse, whose scale can differ
            // from that of the window.
            const QPointF position = event.position();
            // Qt measures y from the top. In a widget 300 high, a y of 20 becomes 280.
            record.locationInWindow = { position.x(), ours->Widget()->height() - position.y() };
            record.windowNumber = ours->windowNumber();
            gLive.mouse = ours->convertBaseToScreen(record.locationInWindow);
        } else {
            gLive.mouse = OnScreen(event.globalPosition());
            record.locationInWindow = gLive.mouse;
        }
        gLive.desktopMouse = event.globalPosition();
        // A real event ends the state set by `HoldLeftButton`.
        gLive.isLeftButtonHeld = false;
        gLive.modifiers = event.modifiers();
        record.timestamp = GetCurrentEventTime();
        record.modifierFlags = FlagsOf(event.modifiers());
        return record;
    }

    // The closure shares ownership of the clones, so they last at least as long as the event. The
    // returned pointer lets a double click be added after queueing.
    static std::shared_ptr<DesktopEvents> Queue(QWindow& window, const QEvent& event, NSEventRecord record)
    {
        auto origin = std::make_shared<DesktopEvents>();
        origin->window = &window;
        origin->events.emplace_back(event.clone());
        auto* input = new NSEvent(std::move(record), [origin] { return HandBackToDesktop(*origin); });
        NSApplication::sharedApplication()->PostInput(input);
        input->release();
        return origin;
    }

    ClickCounter fClicks;
    /// How far the fingers have moved since the gesture began. Only used once they are lifted.
    QPointF fSwipe;
    // Whether the current gesture has included zooming or rotation.
    bool fIsPinch = false;
    int fHoverNumber = 0;
    std::shared_ptr<DesktopEvents> fLastPress;
};

// Returns null for windows that aren't ours. The check of `window` matters because a widget
// without a native window has a null handle, which would otherwise match a null argument.
NSWindow* WindowOfHandle(const QWindow* window)
{
    const auto& windows = NSApplication::sharedApplication()->windows();
    const auto found = std::find_if(windows.begin(), windows.end(),
        [&](const NSWindow* each) { return window && each->Widget()->windowHandle() == window; });
    return found == windows.end() ? nullptr : *found;
}

// Needs the application object, which owns the filter and deletes it.
void WatchInput()
{
    new InputFilter;
}

// Makes `CGEventSourceButtonState(0)` return true until the next mouse, wheel or gesture event.
void HoldLeftButton()
{
    gLive.isLeftButtonHeld = true;
}

NSEvent::NSEvent(NSEventRecord record, std::function<bool()> handBack)
    : fRecord(std::move(record))
    , fHandBack(std::move(handBack))
{
}

// False for events that have no Qt event behind them, such as those created by the application.
bool NSEvent::HandBack() const
{
    return fHandBack && fHandBack();
}

NSWindow* NSEvent::window() const
{
    return NSApplication::sharedApplication()->windowWithWindowNumber(fRecord.windowNumber);
}

NSPoint NSEvent::mouseLocation()
{
    if (!DesktopAnswersLive())
        return gLive.mouse;
    const QPoint current = QCursor::pos();
    // If the cursor hasn't moved since the last event, the stored position is better: it was
    // calculated in the window's own scale and isn't rounded to whole points.
    return current == gLive.desktopMouse.toPoint() ? gLive.mouse : OnScreen(current);
}

bool NSEvent::isMouseCoalescingEnabled()
{
    return gIsCoalescing;
}

void NSEvent::setMouseCoalescingEnabled(bool enabled)
{
    gIsCoalescing = enabled;
}

bool CGEventSourceButtonState(int button)
{
    const Qt::MouseButtons held = QGuiApplication::mouseButtons();
    switch (button) {
    case 0:
        return gLive.isLeftButtonHeld || held & Qt::LeftButton;
    case 1:
        return held & Qt::RightButton;
    default:
        return held & ~(Qt::LeftButton | Qt::RightButton);
    }
}

// Works on a copy of the stored keys and replaces the bits of the modifiers, whose state may have
// changed without a key event reaching us. Ctrl is 55 (command) and Super is 59 (control), as in
// `FlagsOf`.
KeyMap GetKeys()
{
    const Qt::KeyboardModifiers modifiers
        = DesktopAnswersLive() ? QGuiApplication::queryKeyboardModifiers() : gLive.modifiers;
    KeyMap keys = gLive.keys;
    SetKey(keys, 55, modifiers & Qt::ControlModifier);
    SetKey(keys, 56, modifiers & Qt::ShiftModifier);
    // Tells whether the lock is on, not whether its key is held down.
    SetKey(keys, 57, gLive.hasCapsLock);
    SetKey(keys, 58, modifiers & Qt::AltModifier);
    SetKey(keys, 59, modifiers & Qt::MetaModifier);
    return keys;
}

} // namespace platform
