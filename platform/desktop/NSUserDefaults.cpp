/*
 * Looks up desktop settings by key in what Qt reports. The one key it knows gives the double-click
 * time in seconds, so 400 ms becomes 0.4.
 */
#include "platform/desktop/NSUserDefaults.h"

#include <QGuiApplication>
#include <QStyleHints>

namespace platform {

const NSUserDefaults& NSUserDefaults::standardUserDefaults()
{
    static const NSUserDefaults defaults;
    return defaults;
}

float NSUserDefaults::floatForKey(std::string_view key) const
{
    const bool hasDesktop = qobject_cast<QGuiApplication*>(QCoreApplication::instance());
    if (hasDesktop && key == "com.apple.mouse.doubleClickThreshold")
        return float(QGuiApplication::styleHints()->mouseDoubleClickInterval()) / 1000;
    return 0;
}

} // namespace platform
