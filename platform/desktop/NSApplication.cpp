#include "platform/desktop/NSApplication.h"

#include "platform/controls/NSMenu.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QPointer>
#include <QWidget>

#include <algorithm>
#include <clocale>
#include <cstdlib>
#include <vector>

namespace platform {

namespace {

/// The platform that Qt shall use when the user names none.
const char* ChoosePlatform()
{
    const auto isSet = [](const char* name) { return !qEnvironmentVariableIsEmpty(name); };
    if (isSet("QT_QPA_PLATFORM"))
        return nullptr;
    // Windows know their position under X11, but not under Wayland.
    if (isSet("DISPLAY"))
        return "xcb";
    return isSet("WAYLAND_DISPLAY") ? nullptr : "offscreen";
}

/// Lives until the process ends: windows and cursors of others may still need it at exit.
void MakeDesktopApplication()
{
    // The loop over GLib doesn't tell each time before it waits.
    setenv("QT_NO_GLIB", "1", 1);

    static std::vector<char*> arguments{ program_invocation_name };
    if (const char* platform = ChoosePlatform()) {
        arguments.push_back(const_cast<char*>("-platform"));
        arguments.push_back(const_cast<char*>(platform));
    }
    static int count = int(arguments.size());
    arguments.push_back(nullptr);
    new QApplication(count, arguments.data());
}

} // namespace

NSApplication* NSApplication::sharedApplication()
{
    static NSApplication& application = *new NSApplication;
    static QPointer<QObject> connections;
    // What ends later than the host's object must not bring up another.
    static bool isFirstCall = true;
    if (connections || (!qApp && !isFirstCall))
        return &application;

    isFirstCall = false;
    if (!qApp)
        MakeDesktopApplication();
    // Qt has switched to the user's locale, in which "0.008" may read as 0.
    std::setlocale(LC_NUMERIC, "C");
    QApplication::setQuitOnLastWindowClosed(false);

    connections = new QObject(qApp);
    WatchInput();
    QObject::connect(
        QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, connections, [] {
            NotifyLoopObservers();
            application.ServeForeignLoop();
        });
    QObject::connect(
        qApp, &QGuiApplication::applicationStateChanged, connections, [](Qt::ApplicationState state) {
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

ModalSession* NSApplication::beginModalSessionForWindow(NSWindow* window)
{
    window->makeKeyAndOrderFront();
    return fSessions.emplace_back(new ModalSession{ window });
}

int NSApplication::runModalSession(ModalSession* session)
{
    NSAutoreleasePool pool;
    // A turn that doesn't sleep, but with the observers.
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
}

NSWindow* NSApplication::windowWithWindowNumber(int number) const
{
    const auto window = std::find_if(fWindows.begin(), fWindows.end(),
        [&](const NSWindow* each) { return each->windowNumber() == number; });
    return window == fWindows.end() ? nullptr : *window;
}

NSWindow* NSApplication::keyWindow() const
{
    const auto window = std::find_if(
        fWindows.begin(), fWindows.end(), [](const NSWindow* each) { return each->isKeyWindow(); });
    return window == fWindows.end() ? nullptr : *window;
}

void NSApplication::setMainMenu(NSMenu* menu)
{
    if (menu)
        menu->retain();
    if (fMainMenu)
        fMainMenu->release();
    fMainMenu = menu;
}

bool NSApplication::isActive() const
{
    return QGuiApplication::applicationState() == Qt::ApplicationActive;
}

void NSApplication::activateIgnoringOtherApps()
{
    for (const NSWindow* window : fWindows) {
        if (window->isVisible()) {
            window->Widget()->raise();
            window->Widget()->activateWindow();
        }
    }
}

void NSBeep()
{
    QApplication::beep();
}

} // namespace platform
