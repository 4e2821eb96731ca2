#include "platform/desktop/NSApplication.h"

#include "platform/Clock.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QLoggingCategory>
#include <QPalette>
#include <QPointer>
#include <QThread>
#include <QTimer>
#include <QWidget>
#include <QWindow>

#include <algorithm>
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <utility>
#include <vector>

namespace platform {

namespace {

unsigned gBusyIterations = 0;
/// More than any single change takes to reach the screen.
constexpr unsigned kMostBusyIterations = 5;

/// The nesting level of Qt's loops at which the innermost wait for an event takes place. While a deeper loop
/// is running, such as a menu's, or the host's outermost one, nobody takes events from the queue.
int gWaitingLevel = 0;

bool IsForeignLoop()
{
    return QThread::currentThread()->loopLevel() > gWaitingLevel;
}

/// Runs an iteration of the application's own loop.
void RunIteration(QEventLoop::ProcessEventsFlags flags)
{
    const int outerLevel = std::exchange(gWaitingLevel, QThread::currentThread()->loopLevel());
    QCoreApplication::processEvents(flags);
    gWaitingLevel = outerLevel;
}

QPalette MakePalette()
{
    const QColor face(0xEFEFEF);
    QPalette palette(Qt::black, face, Qt::white, QColor(0x9F9F9F), QColor(0xB8B8B8), Qt::black, Qt::white,
        Qt::white, face);
    const struct {
        QPalette::ColorGroup group;
        QPalette::ColorRole role;
        QRgb color;
    } colors[] = {
        { QPalette::All, QPalette::Midlight, 0xCACACA },
        { QPalette::All, QPalette::Shadow, 0x767676 },
        { QPalette::All, QPalette::Highlight, 0x308CC6 },
        { QPalette::All, QPalette::HighlightedText, 0xFFFFFF },
        { QPalette::Disabled, QPalette::WindowText, 0x777777 },
        { QPalette::Disabled, QPalette::Text, 0x777777 },
        { QPalette::Disabled, QPalette::ButtonText, 0x777777 },
        { QPalette::Disabled, QPalette::Base, 0xEFEFEF },
        { QPalette::Disabled, QPalette::Highlight, 0x919191 },
    };
    for (const auto& each : colors)
        palette.setColor(each.group, each.role, QColor(each.color));
    return palette;
}

/// Roles that aren't in the palette keep the desktop's colours.
void SetColors()
{
    static const QPalette palette = MakePalette();
    const QPalette current = QApplication::palette();
    if (palette.resolve(current) != current)
        QApplication::setPalette(palette);
}

/// Keeps its colours when those of the desktop change.
class DesktopApplication : public QApplication {
public:
    using QApplication::QApplication;

protected:
    bool event(QEvent* event) override
    {
        if (event->type() == QEvent::ApplicationPaletteChange)
            SetColors();
        return QApplication::event(event);
    }
};

/// Makes the program look the same on every computer: light, from left to right, and with its own fonts.
void SetLook()
{
    QApplication::setStyle("Fusion");
    QApplication::setLayoutDirection(Qt::LeftToRight);
    SetColors();

    QFont font("DejaVu Sans");
    font.setPixelSize(13);
    QApplication::setFont(font);
}

/// Qt's application object is never deleted, since other code's windows and cursors may still need it at
/// exit.
void MakeDesktopApplication()
{
    // The GLib-based loop doesn't always report that it is about to wait.
    setenv("QT_NO_GLIB", "1", 1);
    // Otherwise, check boxes and arrows grow with the desktop's fonts, but the text beside them doesn't.
    QCoreApplication::setAttribute(Qt::AA_Use96Dpi);

    static std::vector<char*> arguments{ program_invocation_name };
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) {
        // X11 comes first, since windows don't know their position under Wayland. Platforms that aren't
        // available are skipped silently, but Wayland's library would complain.
        const bool hasWayland = qEnvironmentVariableIsSet("WAYLAND_DISPLAY");
        for (const char* argument : { "-platform", hasWayland ? "xcb;wayland;offscreen" : "xcb;offscreen" })
            arguments.push_back(const_cast<char*>(argument));
        QLoggingCategory::setFilterRules("qt.qpa.*=false");
    }
    static int count = int(arguments.size());
    arguments.push_back(nullptr);
    new DesktopApplication(count, arguments.data());
    SetLook();

    // Widgets that are still waiting to be deleted need Qt's platform plug-in, which is gone by the time
    // static objects are destroyed.
    struct LastDeletions {
        ~LastDeletions() { QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); }
    };
    thread_local const LastDeletions lastDeletions;
}

/// Floating panels stay in front of all windows while the program is active and has no modal window.
void UpdatePanels()
{
    for (NSWindow* window : NSApplication::sharedApplication()->windows()) {
        if (window->isFloatingPanel())
            window->SetWidgetFlags();
    }
}

/// Anything painted before the window is exposed wouldn't be visible until the loop runs again.
void WaitUntilExposed(const NSWindow& window)
{
    const double limit = GetCurrentEventTime() + 1;
    const QPointer<QWindow> handle = window.Widget()->windowHandle();
    while (handle && handle->isVisible() && !handle->isExposed() && GetCurrentEventTime() < limit) {
        RunIteration(QEventLoop::ExcludeUserInputEvents);
        QThread::msleep(1);
    }
}

} // namespace

NSApplication* NSApplication::sharedApplication()
{
    static NSApplication& application = *new NSApplication;
    static QPointer<QObject> connections;
    // Objects that are destroyed after the host's application object must not create a new one.
    static bool isFirstCall = true;
    if (connections || (!qApp && !isFirstCall))
        return &application;

    isFirstCall = false;
    if (!qApp)
        MakeDesktopApplication();
    // Qt has switched to the user's locale, in which "0.008" may be read as 0.
    std::setlocale(LC_NUMERIC, "C");
    QApplication::setQuitOnLastWindowClosed(false);

    connections = new QObject(qApp);
    WatchInput();
    WatchActivation();
    WatchScreens();
    QObject::connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::awake, connections, [] {
        // As in `Turn`, but for loops such as those of Qt's menus and dialogs
        if (++gBusyIterations > kMostBusyIterations && IsForeignLoop()) {
            NotifyLoopObservers();
            application.ServeForeignLoop();
        }
    });
    QObject::connect(
        QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, connections, [] {
            gBusyIterations = 0;
            NotifyLoopObservers();
            if (IsForeignLoop())
                application.ServeForeignLoop();
        });
    QObject::connect(
        qApp, &QGuiApplication::applicationStateChanged, connections, [](Qt::ApplicationState state) {
            UpdatePanels();
            if (NSApplicationDelegate* delegate = application.fDelegate) {
                Guarded([&] {
                    if (state == Qt::ApplicationActive)
                        delegate->applicationDidBecomeActive();
                    else
                        delegate->applicationDidResignActive();
                });
            }
        });
    return &application;
}

unsigned BusyIterations()
{
    return gBusyIterations;
}

bool HasDisplay()
{
    NSApplication::sharedApplication();
    return QGuiApplication::platformName() != "offscreen"
        || qgetenv("QT_QPA_PLATFORM").startsWith("offscreen");
}

/// Runs one iteration of the loop, which sleeps until something happens or the time is up.
void NSApplication::Turn(double until)
{
    const double wait = until - GetCurrentEventTime();
    QTimer limit;
    if (wait > 0 && std::isfinite(wait)) {
        limit.setSingleShot(true);
        limit.setTimerType(Qt::PreciseTimer);
        limit.start(int(std::min(std::ceil(wait * 1000), 1e9)));
    }
    RunIteration(wait > 0 ? QEventLoop::WaitForMoreEvents : QEventLoop::AllEvents);
    // Drawing that changes other views leaves events, too, so the loop might never wait.
    if (wait > 0 && gBusyIterations > kMostBusyIterations)
        NotifyLoopObservers();
}

void NSApplication::run()
{
    ModalSession session;
    fSessions.push_back(&session);
    while (session.code == NSRunContinuesResponse) {
        NSAutoreleasePool pool;
        sendEvent(nextEventMatchingMask(NSAnyEventMask, NSDistantFuture, NSRunLoopMode::Default, true));
    }
    std::erase(fSessions, &session);
}

void NSApplication::stop()
{
    if (!fSessions.empty())
        fSessions.back()->code = NSRunStoppedResponse;
}

int NSApplication::runModalForWindow(NSWindow* window)
{
    if (!HasDisplay())
        return NSRunAbortedResponse;
    ModalSession* session = beginModalSessionForWindow(window);
    while (session->code == NSRunContinuesResponse) {
        NSAutoreleasePool pool;
        if (NSEvent* event = Take(NSAnyEventMask, true))
            sendEvent(event);
        else
            Turn(NSDistantFuture);
    }
    const int code = session->code;
    endModalSession(session);
    return code;
}

void NSApplication::stopModalWithCode(int code)
{
    const auto session = std::find_if(fSessions.rbegin(), fSessions.rend(),
        [](const ModalSession* each) { return each->window != nullptr; });
    if (session != fSessions.rend()) {
        (*session)->code = code;
        CFRunLoopWakeUp();
    }
}

NSWindow* NSApplication::modalWindow() const
{
    const auto session = std::find_if(fSessions.rbegin(), fSessions.rend(),
        [](const ModalSession* each) { return each->window != nullptr; });
    return session == fSessions.rend() ? nullptr : (*session)->window;
}

bool NSApplication::IsModal(const NSWindow& window) const
{
    return std::any_of(fSessions.begin(), fSessions.end(),
        [&](const ModalSession* each) { return each->window == &window; });
}

NSWindow* NSApplication::ModalWindowBelow(const NSWindow& window) const
{
    NSWindow* below = nullptr;
    for (const ModalSession* session : fSessions) {
        if (session->window == &window)
            return below;
        if (session->window)
            below = session->window;
    }
    return nullptr;
}

ModalSession* NSApplication::beginModalSessionForWindow(NSWindow* window)
{
    // The session has to exist first, since windows check which one is modal to find out whether they can be
    // key.
    ModalSession* session = fSessions.emplace_back(new ModalSession{ window });
    window->SetWidgetFlags();
    for (NSWindow* each : fWindows) {
        if (!each->isFloatingPanel() || !each->isVisible())
            continue;
        each->SetWidgetFlags();
        each->orderFront();
    }
    window->makeKeyAndOrderFront();
    WaitUntilExposed(*window);
    window->FollowTitleHeight();
    return session;
}

int NSApplication::runModalSession(ModalSession* session)
{
    NSAutoreleasePool pool;
    // Runs an iteration that calls the observers, but doesn't sleep.
    CFRunLoopWakeUp();
    Turn(NSDistantFuture);
    while (session->code == NSRunContinuesResponse) {
        NSEvent* event = Take(NSAnyEventMask, true);
        if (!event)
            break;
        sendEvent(event);
    }
    return session->code;
}

void NSApplication::endModalSession(ModalSession* session)
{
    std::erase(fSessions, session);
    delete session;
    UpdatePanels();
    // The window may have been hidden while no other one could be key.
    if (!keyWindow())
        ChooseKeyWindow();
}

NSWindow* NSApplication::windowWithWindowNumber(int number) const
{
    const auto window = std::find_if(fWindows.begin(), fWindows.end(),
        [&](const NSWindow* each) { return each->windowNumber() == number; });
    return window == fWindows.end() ? nullptr : *window;
}

bool NSApplication::isActive() const
{
    return QGuiApplication::applicationState() == Qt::ApplicationActive;
}

void NSBeep()
{
    QApplication::beep();
}

} // namespace platform
