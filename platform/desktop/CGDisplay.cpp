/*
 * Describes the displays using Qt's list of screens. A display number is a position in that list
 * plus one, looked up again on each call, so it can mean another screen after the list changes.
 * Bounds and physical sizes come from Qt, while the pixel encoding and window levels are
 * constants.
 */
#include "platform/desktop/CGDisplay.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/drawing/CGImage.h"

#include <QGuiApplication>
#include <QScreen>

namespace platform {

namespace {

/// Display numbers start at 1, so 0 means none.
const QScreen* ScreenOf(CGDirectDisplayID display)
{
    NSApplication::sharedApplication();
    const auto screens = QGuiApplication::screens();
    return display >= 1 && display <= CGDirectDisplayID(screens.size()) ? screens[display - 1] : nullptr;
}

} // namespace

CGDirectDisplayID CGMainDisplayID()
{
    return 1;
}

std::vector<CGDirectDisplayID> CGGetActiveDisplayList()
{
    std::vector<CGDirectDisplayID> displays;
    if (!HasDisplay())
        return displays;
    // Counts up until a number has no screen: with two screens, it adds 1 and 2, and 3 ends the
    // loop.
    while (ScreenOf(CGDirectDisplayID(displays.size() + 1)))
        displays.push_back(CGDirectDisplayID(displays.size() + 1));
    return displays;
}

NSRect CGDisplayBounds(CGDirectDisplayID display)
{
    const QScreen* screen = ScreenOf(display);
    if (!screen)
        return {};
    // Makes the main display's corner the origin: if that is at (1920, 0) in Qt's coordinates, a
    // screen at (0, 0) gets x = -1920. A valid display implies that display 1 exists, too.
    const QRect bounds = screen->geometry().translated(-ScreenOf(CGMainDisplayID())->geometry().topLeft());
    return { { double(bounds.left()), double(bounds.top()) },
        { double(bounds.width()), double(bounds.height()) } };
}

NSSize CGDisplayScreenSize(CGDirectDisplayID display)
{
    const QScreen* screen = ScreenOf(display);
    if (!screen)
        return {};
    const QSizeF size = screen->physicalSize();
    return { size.width(), size.height() };
}

std::string CGDisplayModeCopyPixelEncoding(CGDirectDisplayID)
{
    return "--------RRRRRRRRGGGGGGGGBBBBBBBB";
}

CGColorSpace* CGDisplayCopyColorSpace(CGDirectDisplayID)
{
    return CGColorSpaceCreateDeviceRGB();
}

int CGWindowLevelForKey(int key)
{
    constexpr int kFloatingLevel = 3;
    constexpr int kStatusLevel = 25;
    return key == kCGFloatingWindowLevelKey ? kFloatingLevel
        : key == kCGStatusWindowLevelKey    ? kStatusLevel
                                            : 0;
}

void SetSystemUIMode(int, uint32_t) { }

} // namespace platform
