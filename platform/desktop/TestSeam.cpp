/*
 * Plays the part of the user and the desktop for tests. Mouse and key input is converted to Qt's
 * coordinates and key values, matched to a window and put into Qt's queues, so it takes effect
 * only when the loop runs, for example in Serve. Pressed buttons, held modifier keys and a
 * simulated clock persist in globals from one call to the next. Questions are answered from a
 * queue that has to be filled before they are asked. Other functions act on the Qt widgets
 * directly, or render them into pictures.
 */
#include "platform/desktop/TestSeam.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/WindowPeer.h"
#include "platform/drawing/NSImage.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QEvent>
#include <QEventLoop>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPixmap>
#include <QPointer>
#include <QPointingDevice>
#include <QTemporaryFile>
#include <QTranslator>
#include <QWheelEvent>
#include <QWidget>
#include <QWindow>

#include <algorithm>
#include <deque>
#include <stdexcept>

// Qt's own tests use these functions for input. They add it to the same queue as a window system does.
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
Question gLastQuestion;
// The innermost loop started by RunDesktopLoop, or null while there is none.
QEventLoop* gDesktopLoop = nullptr;

// In simulated time. The double-click interval is set to half of this, 5000, so a jump by the full
// value always separates two clicks.
constexpr int kMillisecondsBetweenClicks = 10'000;

/// The state of the mouse once all queued events have arrived.
struct Mouse {
    Qt::MouseButtons buttons;
    // Becomes null by itself if the window is destroyed while a button is down.
    QPointer<QWindow> pressedWindow;
    QPointer<QWindow> lastWindow;
    int time = kMillisecondsBetweenClicks;
};
Mouse gMouse;
/// The modifiers that are pressed. Qt only learns of them with the next event.
Qt::KeyboardModifiers gHeldModifiers;

// Indexed by the button numbers of PressMouse and ReleaseMouse, which must be 0 to 2.
constexpr Qt::MouseButton kButtons[] = { Qt::LeftButton, Qt::RightButton, Qt::MiddleButton };

/// An open menu receives all input first. For other windows, `WindowAt` knows the order, which Qt's offscreen
/// platform doesn't.
QWindow* HandleAt(const QPoint& point)
{
    if (const QWidget* menu = QApplication::activePopupWidget())
        return menu->windowHandle();
    if (const NSWindow* window = WindowAt(point))
        return window->Widget()->windowHandle();
    // WindowAt has already ruled out the application's own windows here, so Qt's result counts
    // only if WindowOfHandle doesn't know it.
    QWindow* window = QGuiApplication::topLevelAt(point);
    return WindowOfHandle(window) ? nullptr : window;
}

void SendMouse(const NSPoint& where, Qt::MouseButton button, QEvent::Type type)
{
    // Even on a busy computer, a press with an immediate release must count as a click.
    QApplication::setDoubleClickInterval(kMillisecondsBetweenClicks / 2);
    const QPointF point = OnDesktop(where);
    // As in any window system, the window that was clicked receives everything until the release.
    QWindow* window = gMouse.pressedWindow ? gMouse.pressedWindow.data() : HandleAt(point.toPoint());
    // Nothing else reports that the pointer has left the old window. This is also sent when there
    // is no window at the new position.
    if (gMouse.lastWindow && gMouse.lastWindow != window)
        QCoreApplication::postEvent(gMouse.lastWindow, new QEvent(QEvent::Leave));
    gMouse.lastWindow = window;
    if (!window)
        return;
    // Qt expects the buttons as they are after the event, so they are updated first. A move passes
    // NoButton, which changes no flag: held buttons stay set, and the move is a drag.
    gMouse.buttons.setFlag(button, type == QEvent::MouseButtonPress);
    // With two buttons down, releasing one keeps the window as the target; only the last release
    // lets go of it.
    gMouse.pressedWindow = gMouse.buttons ? window : nullptr;
    const QPointF local = point - window->position();
    // Each event is 1 ms later than the one before, so a press and its release never share a
    // timestamp.
    qt_handleMouseEvent(window, local, window->mapToGlobal(local), gMouse.buttons, button, type,
        gHeldModifiers, ++gMouse.time);
}

// Posts one step of a touch pad gesture to the window under the point, or nothing if there is
// none. The window is the receiver itself, so its local position also serves as the scene
// position.
void SendGesture(
    const NSPoint& where, Qt::NativeGestureType type, double value = 0, const QPointF& delta = {})
{
    const QPointF point = OnDesktop(where);
    if (QWindow* window = HandleAt(point.toPoint())) {
        const QPointF local = window->mapFromGlobal(point);
        QCoreApplication::postEvent(window,
            new QNativeGestureEvent(
                type, QPointingDevice::primaryPointingDevice(), 3, local, local, point, value, delta));
    }
}

// Command becomes Qt's Control modifier and Control becomes Meta, so Command with C arrives as
// Ctrl+C.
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

/// The modifier that the key itself stands for.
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

// Held modifier keys are remembered for later mouse and wheel events, so pressing Shift before
// Click gives a shift-click. Key events don't use them: each one carries only the modifiers passed
// in, corrected for the key itself.
void SendKey(QEvent::Type type, const DesktopKey& key, Qt::KeyboardModifiers modifiers)
{
    if (type == QEvent::KeyPress)
        gHeldModifiers |= OwnModifier(key.key);
    else
        gHeldModifiers &= ~OwnModifier(key.key);
    // Window systems report the modifiers as they were before the event.
    if (type == QEvent::KeyPress)
        modifiers &= ~OwnModifier(key.key);
    else
        modifiers |= OwnModifier(key.key);
    // Ctrl turns letters into control characters.
    const bool isControl = modifiers & Qt::ControlModifier && key.key >= 'A' && key.key <= 'Z';
    // 'C' is 67 and '@' is 64, so Ctrl+C yields character 3. A character of 0 means that the key
    // has no text.
    const char16_t character = isControl ? key.key - '@' : key.character;
    const QString text = character ? QString(QChar(character)) : QString();
    const NSWindow* window = NSApplication::sharedApplication()->keyWindow();
    QWindow* goal = window ? window->Widget()->windowHandle() : QGuiApplication::focusWindow();
    qt_handleKeyEvent(goal, type, key.key, modifiers, text, false, 1);
}

/// Simulates the translator that a desktop installs for such a language.
class RightToLeftLanguage : public QTranslator {
public:
    using QTranslator::QTranslator;

    // No file is loaded, so the base class would report an empty translator, and Qt would then
    // announce no language change on installing it.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* text, const char*, int) const override
    {
        // The null string for all other texts tells Qt that there is no translation here, so they
        // stay as they are.
        return std::string_view(text) == "QT_LAYOUT_DIRECTION" ? "RTL" : QString();
    }
};

QImage Grab(const NSWindow& window)
{
    // Qt's own dialogs have no content view.
    if (NSView* content = window.contentView())
        content->displayIfNeededIgnoringOpacity();
    // This format has 32 bits per pixel and therefore no padding between rows, which CreatePicture
    // relies on.
    return window.Widget()->grab().toImage().convertToFormat(QImage::Format_ARGB32);
}

} // namespace

void QueueAnswer(Answer answer)
{
    gAnswers.push_back(std::move(answer));
}

const Question& LastQuestion()
{
    return gLastQuestion;
}

void SetLastQuestion(Question question)
{
    gLastQuestion = std::move(question);
}

std::optional<Answer> TakeAnswer()
{
    if (gAnswers.empty())
        return {};
    Answer answer = std::move(gAnswers.front());
    gAnswers.pop_front();
    return answer;
}

NSEvent* NextEvent()
{
    NSApplication& application = *NSApplication::sharedApplication();
    for (;;) {
        // A date in the past makes this return at once instead of waiting for an event.
        if (NSEvent* event
            = application.nextEventMatchingMask(NSAnyEventMask, NSDistantPast, NSRunLoopMode::Default, true))
            return event;
        // If observers leave anything to do, that wakes the loop.
        NotifyLoopObservers();
        // This doesn't wait either. Whatever it handles may have produced an event, so the search
        // starts again; false means that Qt had nothing left to process.
        if (!QAbstractEventDispatcher::instance()->processEvents(QEventLoop::AllEvents))
            return nullptr;
    }
}

void Serve()
{
    for (;;) {
        // A new pool for each event releases its temporary objects before the next one is fetched.
        const NSAutoreleasePool pool;
        NSEvent* const event = NextEvent();
        if (!event)
            return;
        NSApplication::sharedApplication()->sendEvent(event);
    }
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
    // Moves the clock beyond the double-click interval, so that the first click can't pair with
    // one from an earlier call.
    gMouse.time += kMillisecondsBetweenClicks;
    while (count-- > 0) {
        PressMouse(where);
        ReleaseMouse(where);
    }
}

// Qt counts 120 units per notch of a wheel, so 1.5 lines become 180. The event goes to whatever is
// under the point, even while another window holds a pressed mouse button.
void Scroll(const NSPoint& where, double lines)
{
    const QPointF point = OnDesktop(where);
    if (QWindow* window = HandleAt(point.toPoint())) {
        // Qt has no such function for wheels.
        auto* wheel = new QWheelEvent(window->mapFromGlobal(point), point, {}, { 0, int(lines * 120) },
            gMouse.buttons, gHeldModifiers, Qt::NoScrollPhase, false);
        QCoreApplication::postEvent(window, wheel);
    }
}

void Pinch(const NSPoint& where, double stretch, double turn)
{
    // The point between the fingers always moves a little.
    SendGesture(where, Qt::PanNativeGesture, 0, { 1, 2 });
    SendGesture(where, Qt::ZoomNativeGesture, stretch);
    SendGesture(where, Qt::RotateNativeGesture, turn);
    // Marks the end of the gesture, after its single zoom and rotation steps.
    SendGesture(where, Qt::EndNativeGesture);
}

void Swipe(const NSPoint& where, const NSPoint& by)
{
    // Qt's vertical axis points down, so the sign of y changes: a swipe by (10, 20) becomes two
    // steps of (5, -10).
    for (int part = 0; part < 2; ++part)
        SendGesture(where, Qt::PanNativeGesture, 0, { by.x / 2, -by.y / 2 });
    SendGesture(where, Qt::EndNativeGesture);
}

void PressKey(uint16_t keyCode, uint32_t modifierFlags)
{
    // Shift counts twice: in the lookup of the key and as a modifier of the event.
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
        // Qt names letter keys by their capitals, so 'a' is sent as key 65 with the text "a". Only
        // capital letters add Shift; a symbol such as '!' comes without it.
        const DesktopKey key{ QChar(character).toUpper().unicode(), character };
        const auto modifiers = QChar(character).isUpper() ? Qt::ShiftModifier : Qt::NoModifier;
        SendKey(QEvent::KeyPress, key, modifiers);
        SendKey(QEvent::KeyRelease, key, modifiers);
    }
}

void Compose(std::u16string_view sign, std::u16string_view composed)
{
    // There must be a key window, and one of its widgets must have the focus.
    QWidget* const text = NSApplication::sharedApplication()->keyWindow()->Widget()->focusWidget();
    const auto toQt = [](std::u16string_view each) { return QString::fromUtf16(each.data(), each.size()); };
    if (!sign.empty()) {
        QInputMethodEvent event(toQt(sign), {});
        QCoreApplication::sendEvent(text, &event);
    }
    // Its preedit text is empty, which removes the sign before the committed text is inserted.
    // Both events are delivered immediately, so they can live on the stack.
    QInputMethodEvent event;
    event.setCommitString(toQt(composed));
    QCoreApplication::sendEvent(text, &event);
}

void CloseWindow(const NSWindow& window)
{
    // Without this flag the call has no effect.
    if (window.Widget()->windowFlags() & Qt::WindowCloseButtonHint)
        window.Widget()->close();
}

bool IsShown(const NSWindow& window)
{
    // Asks Qt's widget rather than the window object's own isVisible.
    return window.Widget()->isVisible();
}

void MoveWindow(const NSWindow& window, const NSPoint& origin)
{
    const NSPoint old = window.frame().origin;
    QWidget& widget = *window.Widget();
    WindowPeer::Of(window).ExpectUser();
    // Read before the move, which can lead to a monitor with another scale. From scale 2 to 1, a
    // widget 400 wide is resized to 800 below and so keeps its number of pixels.
    const double oldScale = widget.devicePixelRatio();
    const QPoint oldPosition = widget.pos();
    // Only the difference counts, so the title bar's height doesn't matter. Screen coordinates
    // grow upwards and Qt's downwards: raising the origin by 30 lowers the widget's y by 30.
    widget.move(oldPosition + QPoint(int(origin.x - old.x), -int(origin.y - old.y)));
    // Unlike X, Qt's offscreen platform doesn't report this for hidden windows.
    if (!widget.isVisible()) {
        QMoveEvent event(widget.pos(), oldPosition);
        QCoreApplication::sendEvent(&widget, &event);
    }
    // Like X, keeps the window's pixels on a monitor with another scale.
    widget.windowHandle()->resize(widget.size() * (oldScale / widget.devicePixelRatio()));
}

void ResizeWindow(const NSWindow& window, const NSSize& size)
{
    const NSSize old = window.frame().size;
    WindowPeer::Of(window).ExpectUser();
    // Qt keeps the upper left corner in place, so the window grows to the right and downwards. As
    // only the difference is added, the frame needn't be converted to the widget's size.
    window.Widget()->resize(
        window.Widget()->size() + QSize(int(size.width - old.width), int(size.height - old.height)));
}

void SetScreens(const std::vector<NSSize>& sizes)
{
    QJsonArray screens;
    int left = 0;
    for (const NSSize& size : sizes) {
        // For widths of 800 and 1024, the second screen is named "2" and starts at x = 800.
        screens.append(QJsonObject{ { "name", QString("%1").arg(screens.size() + 1) }, { "x", left },
            { "y", 0 }, { "width", int(size.width) }, { "height", int(size.height) }, { "logicalDpi", 96 },
            { "logicalBaseDpi", 96 }, { "dpr", 1 } });
        left += int(size.width);
    }
    // The file is deleted with this object. It is static because Qt reads it only later, when the
    // application object is created.
    static QTemporaryFile file;
    if (!file.open())
        throw std::runtime_error("no place for a temporary file");
    file.write(QJsonDocument(QJsonObject{ { "screens", screens } }).toJson());
    // Qt opens the file by its name, so the data must have left this object's buffer.
    file.flush();
    qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + QFile::encodeName(file.fileName()));
}

void DarkenDesktop()
{
    // From a black button colour, Qt derives a whole palette with light text on dark backgrounds.
    QApplication::setPalette(QPalette(Qt::black));
}

void MirrorDesktop()
{
    // Qt reacts to the language change by looking up its layout direction again, and finds RTL.
    // The application owns the translator.
    QCoreApplication::installTranslator(new RightToLeftLanguage(qApp));
}

void RunDesktopLoop()
{
    QEventLoop loop;
    // Restoring the outer loop afterwards allows calls to be nested; EndDesktopLoop then ends the
    // innermost one.
    QEventLoop* outer = std::exchange(gDesktopLoop, &loop);
    loop.exec();
    gDesktopLoop = outer;
}

void EndDesktopLoop()
{
    // Valid only while RunDesktopLoop is running.
    gDesktopLoop->quit();
}

NSImage* CreatePicture(const NSWindow& window)
{
    const QImage pixels = Grab(window);
    auto* picture = new NSImage(pixels.width(), pixels.height());
    // The size is in device pixels: at a scale of 2, a widget 300 wide gives a picture 600 wide.
    std::copy_n(reinterpret_cast<const uint32_t*>(pixels.constBits()), picture->pixels.size(),
        picture->pixels.begin());
    return picture;
}

bool SaveScreenshot(const NSWindow& window, const std::string& path)
{
    // Returns false if the file can't be written.
    return Grab(window).save(QString::fromStdString(path), "PNG");
}

} // namespace platform::test
