#include "platform/desktop/NSScreen.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"

#include <QGuiApplication>
#include <QScreen>

namespace platform {

namespace {

NSRect FlipOnScreen(const QRect& rect)
{
    return { platform::FlipOnScreen({ double(rect.left()), double(rect.bottom() + 1) }),
        { double(rect.width()), double(rect.height()) } };
}

} // namespace

std::vector<NSScreen> NSScreen::screens()
{
    NSApplication::sharedApplication();
    std::vector<NSScreen> screens;
    for (const QScreen* screen : QGuiApplication::screens())
        screens.push_back({ FlipOnScreen(screen->geometry()), FlipOnScreen(screen->availableGeometry()) });
    return screens;
}

NSPoint FlipOnScreen(const NSPoint& point)
{
    const QScreen* primary = QGuiApplication::primaryScreen();
    return { point.x, primary ? primary->geometry().height() - point.y : -point.y };
}

} // namespace platform
