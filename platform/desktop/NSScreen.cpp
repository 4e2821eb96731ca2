/*
 * Converts between Qt's coordinates, where y grows downwards, and screen coordinates, which start
 * at the lower left corner of the first monitor. The corner is read anew for each conversion, so
 * when monitors change, windows are told to follow.
 */
#include "platform/desktop/NSScreen.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/WindowPeer.h"

#include <QGuiApplication>
#include <QScreen>

namespace platform {

namespace {

/// Of the first monitor, in Qt's coordinates.
QPointF LowerLeftCorner()
{
    const QScreen* primary = QGuiApplication::primaryScreen();
    const QRect area = primary ? primary->geometry() : QRect();
    // Not `area.bottom()`, which for a `QRect` is one less than top plus height.
    return { double(area.left()), double(area.top() + area.height()) };
}

void FollowScreens()
{
    for (const NSWindow* window : NSWindowList())
        WindowPeer::Of(*window).FollowScreens();
}

void WatchScreen(const QScreen* screen)
{
    QObject::connect(screen, &QScreen::geometryChanged, qApp, &FollowScreens);
}

} // namespace

void WatchScreens()
{
    for (const QScreen* screen : QGuiApplication::screens())
        WatchScreen(screen);
    // Covers monitors connected later; the loop above only reaches those already present.
    QObject::connect(qApp, &QGuiApplication::screenAdded, qApp, &WatchScreen);
    QObject::connect(qApp, &QGuiApplication::primaryScreenChanged, qApp, &FollowScreens);
}

std::vector<NSScreen> NSScreen::screens()
{
    NSApplication::sharedApplication();
    std::vector<NSScreen> screens;
    for (const QScreen* screen : QGuiApplication::screens())
        screens.push_back({ OnScreen(screen->geometry()), OnScreen(screen->availableGeometry()) });
    return screens;
}

// On a first monitor of 1920 x 1080 at (0, 0), Qt's (100, 80) becomes (100, 1000). `OnDesktop` is
// the inverse.
NSPoint OnScreen(const QPointF& point)
{
    const QPointF corner = LowerLeftCorner();
    return { point.x() - corner.x(), corner.y() - point.y() };
}

NSRect OnScreen(const QRect& rect)
{
    return { OnScreen(QPointF(rect.left(), rect.top() + rect.height())),
        { double(rect.width()), double(rect.height()) } };
}

QPointF OnDesktop(const NSPoint& point)
{
    const QPointF corner = LowerLeftCorner();
    return { point.x + corner.x(), corner.y() - point.y };
}

} // namespace platform
