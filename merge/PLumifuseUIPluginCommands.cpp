/*
 * Handles keys, commands and menu items for the main dialog and its preview, and passes on to
 * PPlugin what it doesn't know. A true result means that the message is used up, which holds for a
 * shortcut or zoom command even if there is no preview to act on. The dialog is looked up anew in
 * each call, because it exists only while DoProjectDialog runs. A new command needs both a branch
 * in HandleCommand and an entry in HandleMenu, or its menu item is left to PPlugin.
 */
#include "app/CCommandMessage.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "controls/scrolling/CZoomPane.h"
#include "merge/DialogHooks.h"
#include "merge/MergeCommands.h"
#include "merge/PLumifuseUIPlugin.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <initializer_list>

namespace Project {

using Teskar::CZoomPane;

namespace {

/// Whether a key is pressed with only the command key: one of these keys, or one that produces a character.
bool IsShortcut(const Teskar::CKeyboardMessage& message, std::initializer_list<uint32_t> keys,
    std::initializer_list<uint32_t> characters)
{
    // Matching characters as well covers keyboard layouts where a sign sits on another key than
    // those listed.
    const Teskar::CKeyboardMod command(Teskar::CKeyboardMod::kCommand);
    return std::ranges::any_of(
               keys, [&](uint32_t key) { return message.MatchesKeyCommand(key, command, false); })
        || std::ranges::any_of(characters,
            [&](uint32_t character) { return message.MatchesCharCommand(character, command, false); });
}

} // namespace

bool PLumifuseUIPlugin::HandleKeyboard(const Teskar::CKeyboardMessage& message)
{
    const Teskar::CWindow* const window = fDialog ? &fDialog->Window() : nullptr;
    // While another window is active, its keys must not zoom the preview.
    if (!window || !window->IsVisible() || !window->IsActive() || !window->IsAble())
        return PPlugin::HandleKeyboard(message);
    CZoomPane* const preview = GetPreviewPane();
    if (message.IsOK() || message.IsCancel()) {
        // The OK and cancel keys do nothing here but make the preview the bullseye again;
        // returning true keeps them from PPlugin.
        if (preview && preview->CanBullseye() && !preview->IsBullseye())
            preview->BecomeBullseye();
        return true;
    }
    // The first matching row wins. The lambdas capture nothing, so they convert to plain function
    // pointers and get the pane as an argument.
    const struct {
        std::initializer_list<uint32_t> keys;
        std::initializer_list<uint32_t> characters;
        void (*zoom)(CZoomPane& preview);
    } shortcuts[] = {
        { { Teskar::kKey_Plus, Teskar::kKey_PadPlus }, { '+', '=', ';' },
            [](CZoomPane& pane) { pane.IncZoom(); } },
        { { Teskar::kKey_Minus, Teskar::kKey_PadMinus }, { '-' }, [](CZoomPane& pane) { pane.DecZoom(); } },
        { { Teskar::kKey_1 }, { '1' }, [](CZoomPane& pane) { pane.SetActualPixels(); } },
    };
    for (const auto& shortcut : shortcuts) {
        if (!IsShortcut(message, shortcut.keys, shortcut.characters))
            continue;
        if (preview)
            shortcut.zoom(*preview);
        return true;
    }
    return PPlugin::HandleKeyboard(message);
}

bool PLumifuseUIPlugin::HandleCommand(const Teskar::CCommandMessage& message)
{
    const Teskar::CObjID id = message.ID();
    CZoomPane* const preview = GetPreviewPane();
    if (id == Teskar::kCmnd_About) {
        DoAboutBox();
    } else if (id == kCmnd_PiFitOnScreen) {
        // Needs the dialog itself, not just its preview.
        if (fDialog)
            fDialog->FitOnScreen(false);
    } else if (id == kCmnd_PiZoomIn) {
        if (preview)
            preview->IncZoom();
    } else if (id == kCmnd_PiZoomOut) {
        if (preview)
            preview->DecZoom();
    } else if (id == kCmnd_PiFitInView) {
        if (preview)
            preview->ScaleToFitInView(true);
    } else if (id == kCmnd_PiActualPixels) {
        if (preview)
            preview->SetActualPixels();
    } else {
        return PPlugin::HandleCommand(message);
    }
    return true;
}

bool PLumifuseUIPlugin::HandleMenu(const Teskar::CMenuMessage& message)
{
    if (!fDialog || !fDialog->Window().IsActive() || !IsFrontProcess())
        return PPlugin::HandleMenu(message);
    const CZoomPane* const preview = GetPreviewPane();
    // The states are worked out before the search, whatever the message, so each one that calls
    // the preview has to test it for null first.
    const struct {
        Teskar::CObjID id;
        bool isEnabled;
    } items[] = {
        { Teskar::kMenu_Apple, true },
        { Teskar::kMenu_Edit, true },
        { Teskar::kMenu_View, true },
        { Teskar::kCmnd_About, true },
        { kCmnd_PiZoomIn, preview && preview->CanZoomIn() },
        { kCmnd_PiZoomOut, preview && preview->CanZoomOut() },
        { kCmnd_PiFitOnScreen, true },
        { kCmnd_PiFitInView, preview != nullptr },
        { kCmnd_PiActualPixels, preview != nullptr },
    };
    const auto item
        = std::ranges::find_if(items, [&](const auto& known) { return known.id == message.ID(); });
    if (item == std::end(items))
        return PPlugin::HandleMenu(message);
    // An entry that isn't available now, such as zooming in when CanZoomIn is false, isn't enabled
    // but still counts as handled, so PPlugin doesn't get to decide.
    if (item->isEnabled)
        message.Enable();
    return true;
}

std::unique_ptr<Teskar::CMainMenuBar> PLumifuseUIPlugin::MakeMainMenuBar()
{
    return DialogHooks().makeMenuBar ? DialogHooks().makeMenuBar() : PPlugin::MakeMainMenuBar();
}

Teskar::CExecutable* PLumifuseUIPlugin::DefaultWindowOwner()
{
    return fDialog ? &fDialog->Window() : PPlugin::DefaultWindowOwner();
}

platform::NSWindow* PLumifuseUIPlugin::OSWindowOwner() const
{
    platform::NSWindow* const window = fDialog ? fDialog->Window().GetOSWindow() : nullptr;
    // The dialog may have no system window, so the fallback depends on the window and not on
    // fDialog.
    return window ? window : PPlugin::OSWindowOwner();
}

} // namespace Project
