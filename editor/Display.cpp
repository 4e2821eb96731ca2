#include "editor/Display.h"

#include "editor/Terminal.h"
#include "editor/Unfinished.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSFont.h"

#include <unistd.h>

#include <cstdlib>

namespace editor {

namespace {

constexpr double kPeriod = 0.1;

/// If the display is lost, the desktop library exits the program on its own.
void CleanUpAfterLostDisplay()
{
    if (!RemoveUnfinished())
        return;
    PrintError("the display was lost");
    // Other threads may still be using what a normal exit would destroy.
    _exit(1);
}

} // namespace

const char* OpenDisplay()
{
    if (platform::CGGetActiveDisplayList().empty())
        return "no display is available";
    if (!platform::NSFontManager::sharedFontManager()->hasFonts())
        return "no fonts are installed";
    std::atexit(CleanUpAfterLostDisplay);
    return nullptr;
}

InterruptedDialogs::InterruptedDialogs()
    : fTimer(platform::NSTimer::scheduledTimerWithTimeInterval(kPeriod, true, [](platform::NSTimer*) {
        platform::NSWindow* const dialog = platform::NSApplication::sharedApplication()->modalWindow();
        if (dialog && Interrupted())
            dialog->performClose();
    }))
{
}

InterruptedDialogs::~InterruptedDialogs()
{
    fTimer->invalidate();
}

} // namespace editor
