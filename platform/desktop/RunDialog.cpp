/*
 * Runs a Qt dialog through the application's own modal loop: a temporary window object wraps the
 * dialog, and the dialog's finished signal stops the loop.
 */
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

    /// Like all panels.
    bool canBecomeMainWindow() const override { return false; }
};

/// Centres the dialog over the window that it belongs to, as the desktop does for native ones.
void Center(QDialog& dialog, const NSWindow& window)
{
    dialog.adjustSize();
    const QRect below = window.Widget()->geometry();
    // A dialog of 200 by 100 has its centre at (99, 49), so over a centre of (500, 400) it moves
    // to (401, 351).
    dialog.move(below.center() - QRect({}, dialog.size()).center());
}

} // namespace

int RunDialog(QDialog& dialog)
{
    // 0 equals QDialog::Rejected, so the caller sees a cancelled dialog.
    if (!HasDisplay())
        return 0;
    NSApplication& application = *NSApplication::sharedApplication();
    if (const NSWindow* below = application.keyWindow())
        Center(dialog, *below);
    auto* const window = new DialogWindow(dialog);
    const auto connection = QObject::connect(&dialog, &QDialog::finished,
        [&application](int) { application.stopModalWithCode(NSRunStoppedResponse); });
    application.runModalForWindow(window);
    QObject::disconnect(connection);
    // The dialog must outlive its wrapper.
    window->release();
    return dialog.result();
}

} // namespace platform
