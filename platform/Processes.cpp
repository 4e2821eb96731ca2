/*
 * Tells whether the program is in front, which on Qt's offscreen platform is always so, and
 * activates it.
 */
#include "platform/Processes.h"

#include "platform/NSApplication.h"

#include <QGuiApplication>

namespace platform {

bool IsFrontProcess()
{
    return NSApplication::sharedApplication()->isActive()
        || QGuiApplication::platformName() == QLatin1String("offscreen");
}

void SetFrontProcess()
{
    NSApplication::sharedApplication()->activateIgnoringOtherApps();
}

} // namespace platform
