#include "platform/desktop/TestSeam.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

#include <QEvent>
#include <QEventLoop>
#include <QGuiApplication>
#include <QLineEdit>
#include <QPixmap>
#include <QPointer>
#include <QWheelEvent>
#include <QWidget>
#include <QWindow>

#include <deque>

// What Qt's own tests feed input through: the same queue that a window system fills.
QT_BEGIN_NAMESPACE
Q_GUI_EXPORT void qt_handleMouseEvent(QWindow* window, const QPointF& local, const QPointF& global,
    Qt::MouseButtons state, Qt::MouseButton button, QEvent::Type type, Qt::KeyboardModifiers modifiers,
    int timestamp);
Q_GUI_EXPORT void qt_handleKeyEvent(QWindow* window, QEvent::Type type, int key,
    Qt::KeyboardModifiers modifiers, const QString& text, bool isAutoRepeat, ushort count);
QT_END_NAMESPACE

namespace platform::test {

namespace {

std::deque<Answer> gAnswers;
QEventLoop* gDesktopLoop = nullptr;

constexpr int kMillisecondsBetweenClicks = 10'000;

/// The mouse as it will be when all that is queued has arrived.
struct Mouse {
    Qt::MouseButtons buttons;
    QPointer<QWindow> pressedWindow;
    int time = kMillisecondsBetweenClicks;
};
Mouse gMouse;

constexpr Qt::MouseButton kButtons[] = { Qt::LeftButton, Qt::RightButton, Qt::MiddleButton };

void SendMouse(const NSPoint& where, Qt::MouseButton button, QEvent::Type type)
{
    const NSPoint flipped = FlipOnScreen(where);
    const QPointF point(flipped.x, flipped.y);
    // As under every window system, the window that was pressed gets all until the release.
    QWindow* window
        = gMouse.pressedWindow ? gMouse.pressedWindow.data() : QGuiApplication::topLevelAt(point.toPoint());
    if (!window)
        return;
    gMouse.buttons.setFlag(button, type == QEvent::MouseButtonPress);
    gMouse.pressedWindow = gMouse.buttons ? window : nullptr;
    qt_handleMouseEvent(window, window->mapFromGlobal(point), point, gMouse.buttons, button, type,
        QGuiApplication::keyboardModifiers(), ++gMouse.time);
}

Qt::KeyboardModifiers ModifiersOf(uint32_t flags)
{
    Qt::KeyboardModifiers modifiers;
    modifiers.setFlag(Qt::ShiftModifier, flags & NSShiftKeyMask);
    modifiers.setFlag(Qt::ControlModifier, flags & NSCommandKeyMask);
    modifiers.setFlag(Qt::AltModifier, flags & NSAlternateKeyMask);
    modifiers.setFlag(Qt::MetaModifier, flags & NSControlKeyMask);
    modifiers.setFlag(Qt::KeypadModifier, flags & NSNumericPadKeyMask);
    return modifiers;
}

/// The modifier that the key itself is.
Qt::KeyboardModifiers OwnModifier(int key)
{
    switch (key) {
    case Qt::Key_Control:
        return Qt::ControlModifier;
    case Qt::Key_Shift:
        return Qt::ShiftModifier;
    case Qt::Key_Alt:
        return Qt::AltModifier;
    case Qt::Key_Meta:
        return Qt::MetaModifier;
    default:
        return {};
    }
}

void SendKey(QEvent::Type type, const DesktopKey& key, Qt::KeyboardModifiers modifiers)
{
    // A window system tells the modifiers as they were before the event.
    if (type == QEvent::KeyPress)
        modifiers &= ~OwnModifier(key.key);
    else
        modifiers |= OwnModifier(key.key);
    // Ctrl makes a letter a control character.
    const bool isControl = modifiers & Qt::ControlModifier && key.key >= 'A' && key.key <= 'Z';
    const char16_t character = isControl ? key.key - '@' : key.character;
    const QString text = character ? QString(QChar(character)) : QString();
    qt_handleKeyEvent(QGuiApplication::focusWindow(), type, key.key, modifiers, text, false, 1);
}

} // namespace

void QueueAnswer(Answer answer)
{
    gAnswers.push_back(std::move(answer));
}

std::optional<Answer> TakeAnswer()
{
    if (gAnswers.empty())
        return {};
    Answer answer = std::move(gAnswers.front());
    gAnswers.pop_front();
    return answer;
}

void MoveMouse(const NSPoint& where)
{
    SendMouse(where, Qt::NoButton, QEvent::MouseMove);
}

void PressMouse(const NSPoint& where, int button)
{
    SendMouse(where, kButtons[button], QEvent::MouseButtonPress);
}

void ReleaseMouse(const NSPoint& where, int button)
{
    SendMouse(where, kButtons[button], QEvent::MouseButtonRelease);
}

void Click(const NSPoint& where, int count)
{
    gMouse.time += kMillisecondsBetweenClicks;
    while (count-- > 0) {
        PressMouse(where);
        ReleaseMouse(where);
    }
}

void Scroll(const NSPoint& where, double lines)
{
    const NSPoint flipped = FlipOnScreen(where);
    const QPointF point(flipped.x, flipped.y);
    if (QWindow* window = QGuiApplication::topLevelAt(point.toPoint())) {
        // Qt has no such entrance for wheels.
        auto* wheel = new QWheelEvent(window->mapFromGlobal(point), point, {}, { 0, int(lines * 120) },
            gMouse.buttons, QGuiApplication::keyboardModifiers(), Qt::NoScrollPhase, false);
        QCoreApplication::postEvent(window, wheel);
    }
}

void PressKey(uint16_t keyCode, uint32_t modifierFlags)
{
    SendKey(
        QEvent::KeyPress, DesktopKeyOf(keyCode, modifierFlags & NSShiftKeyMask), ModifiersOf(modifierFlags));
}

void ReleaseKey(uint16_t keyCode, uint32_t modifierFlags)
{
    SendKey(QEvent::KeyRelease, DesktopKeyOf(keyCode, modifierFlags & NSShiftKeyMask),
        ModifiersOf(modifierFlags));
}

void Type(std::u16string_view text)
{
    for (const char16_t character : text) {
        const DesktopKey key{ QChar(character).toUpper().unicode(), character };
        const auto modifiers = QChar(character).isUpper() ? Qt::ShiftModifier : Qt::NoModifier;
        SendKey(QEvent::KeyPress, key, modifiers);
        SendKey(QEvent::KeyRelease, key, modifiers);
    }
}

void RunDesktopLoop()
{
    QEventLoop loop;
    QEventLoop* outer = std::exchange(gDesktopLoop, &loop);
    loop.exec();
    gDesktopLoop = outer;
}

void EndDesktopLoop()
{
    gDesktopLoop->quit();
}

struct NativeTextField::Peer {
    QLineEdit field;
};

NativeTextField::NativeTextField(const NSWindow& window, const NSRect& frame, std::function<void()> entered)
    : fPeer(new Peer{ QLineEdit(window.Widget()) })
{
    QLineEdit& field = fPeer->field;
    const double top = window.Widget()->height() - frame.origin.y - frame.size.height;
    field.setGeometry(int(frame.origin.x), int(top), int(frame.size.width), int(frame.size.height));
    field.show();
    QObject::connect(&field, &QLineEdit::returnPressed, std::move(entered));
}

NativeTextField::~NativeTextField() = default;

std::string NativeTextField::Text() const
{
    return fPeer->field.text().toStdString();
}

std::string NativeTextField::SelectedText() const
{
    return fPeer->field.selectedText().toStdString();
}

bool SaveScreenshot(const NSWindow& window, const std::string& path)
{
    return window.Widget()->grab().save(QString::fromStdString(path), "PNG");
}

} // namespace platform::test
