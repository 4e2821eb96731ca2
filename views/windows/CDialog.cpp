/*
 * Lends the dialog's Edit commands to an open file panel. `HandleMenu` enables the Edit menu and
 * its text commands while the panel is open, and `HandleCommand` then applies the chosen one to
 * the text that has the focus in the key window. Both look commands up in the same table, so a
 * command added there is enabled and carried out alike. Everything else goes to `CWindow`, except
 * the Apple menu, which is always enabled.
 */
#include "views/windows/CDialog.h"

#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "foundation/files/FilePanels.h"
#include "platform/controls/NSTextView.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

struct TextCommand {
    const CItemID& id;
    void (platform::NSTextView::*action)();
};

const TextCommand kTextCommands[] = {
    { kCmnd_Cut, &platform::NSTextView::cut },
    { kCmnd_Copy, &platform::NSTextView::copy },
    { kCmnd_Paste, &platform::NSTextView::paste },
    { kCmnd_Clear, &platform::NSTextView::deleteSelection },
    { kCmnd_SelectAll, &platform::NSTextView::selectAll },
};

/// Null if the message isn't a text command.
const TextCommand* FindTextCommand(const CMessage& message)
{
    const auto command = std::find_if(std::begin(kTextCommands), std::end(kTextCommands),
        [&](const TextCommand& known) { return message.ID() == known.id; });
    return command == std::end(kTextCommands) ? nullptr : command;
}

/// The text being edited in the file panel.
platform::NSTextView* PanelText()
{
    platform::NSWindow* const panel = platform::NSApplication::sharedApplication()->keyWindow();
    return panel ? dynamic_cast<platform::NSTextView*>(panel->firstResponder()) : nullptr;
}

} // namespace

bool CDialog::HandleCommand(const CCommandMessage& command)
{
    const TextCommand* const text = CNavigator::IsOpen() ? FindTextCommand(command) : nullptr;
    if (!text)
        return CWindow::HandleCommand(command);
    // Without a focused text, the command does nothing but still counts as handled. Otherwise it
    // would reach the dialog's own fields behind the panel.
    if (platform::NSTextView* const editor = PanelText())
        (editor->*text->action)();
    return true;
}

bool CDialog::HandleMenu(const CMenuMessage& message)
{
    const bool isForPanel = CNavigator::IsOpen() && (message.ID() == kMenu_Edit || FindTextCommand(message));
    if (!isForPanel && message.ID() != kMenu_Apple)
        return CWindow::HandleMenu(message);
    message.Enable();
    return true;
}

} // namespace Teskar
