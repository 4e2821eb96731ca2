#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"

#include <QDialog>

namespace platform {

namespace {

class DialogWindow : public NSWindow {
public:
    explicit DialogWindow(QDialog& dialog)
        : NSWindow(&dialog)
    {
    }
};

} // namespace

int RunDialog(QDialog& dialog)
{
    NSApplication* application = NSApplication::sharedApplication();
    auto* window = new DialogWindow(dialog);
    QObject::connect(&dialog, &QDialog::finished, &dialog,
        [application](int) { application->stopModalWithCode(NSRunStoppedResponse); });
    application->runModalForWindow(window);
    window->orderOut();
    window->release();
    return dialog.result();
}

} // namespace platform
