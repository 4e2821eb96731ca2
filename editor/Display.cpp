#include "editor/Display.h"

#include "editor/Terminal.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSFont.h"

#include <QDialog>

#include <stdexcept>

namespace editor {

namespace {

constexpr double kPeriod = 0.1;
constexpr uint16_t kEscapeKey = 53;

void CancelDialog()
{
    platform::NSApplication& application = *platform::NSApplication::sharedApplication();
    const platform::NSWindow* const window = application.modalWindow();
    if (!window)
        return;
    // Alerts and file panels are the desktop's own.
    if (auto* dialog = qobject_cast<QDialog*>(window->Widget())) {
        dialog->reject();
        return;
    }
    const auto escape = new platform::NSEvent({
        .type = platform::NSEventType::KeyDown,
        .windowNumber = window->windowNumber(),
        .keyCode = kEscapeKey,
        .characters = u"\x1B",
        .charactersIgnoringModifiers = u"\x1B",
    });
    application.postEvent(escape, false);
    escape->release();
}

} // namespace

void RequireDisplay()
{
    if (platform::CGGetActiveDisplayList().empty())
        throw std::runtime_error("no display can be reached; --silent merges without a dialog");
    if (!platform::NSFontManager::sharedFontManager()->hasFonts())
        throw std::runtime_error("no font is installed; --silent merges without a dialog");
}

InterruptedDialogs::InterruptedDialogs()
    : fTimer(platform::NSTimer::scheduledTimerWithTimeInterval(kPeriod, true, [](platform::NSTimer*) {
        if (Interrupted())
            CancelDialog();
    }))
{
}

InterruptedDialogs::~InterruptedDialogs()
{
    fTimer->invalidate();
}

} // namespace editor
