/*
 * Takes this process to be in front when the shared application object is active, and always on
 * Qt's offscreen platform.
 */
#include "platform/desktop/Processes.h"

#include "platform/desktop/NSApplication.h"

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
