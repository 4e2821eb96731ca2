/*
 * Builds the plug-in's menu bar and registers a function that makes it, so that other code can get
 * one through the dialog hooks without knowing this class. The constructor appends the menus in
 * their order on the bar. Edit and View are given their commands and shortcuts here, while others
 * get just a title and an id. The last menu, Help, depends on the host.
 */
#include "plugin/PMenuBar.h"

#include "app/CKeyboard.h"
#include "app/CommandIds.h"
#include "host/CTamrishMenuBar.h"
#include "host/CTamrishPlugin.h"
#include "merge/DialogHooks.h"
#include "merge/MergeCommands.h"
#include "plugin/DialogIds.h"

namespace Project {

using Teskar::CKeyboardMod;
using Teskar::LetterKey;
using Teskar::MakeMenu;

namespace {

// The variable exists only so that its initializer runs and sets the hook during static
// initialization. Nothing reads it, so the attribute prevents a warning.
[[maybe_unused]] const bool gIsMenuBarHooked = [] {
    // Each call makes a new bar, which the caller then owns.
    DialogHooks().makeMenuBar
        = []() -> std::unique_ptr<Teskar::CMainMenuBar> { return std::make_unique<PMenuBar>(); };
    return true;
}();

} // namespace

PMenuBar::PMenuBar()
{
    // Modifiers are bits that can be combined: Undo is Z with kCommand alone, and Redo is the same
    // key with kCommand | kShift.
    constexpr uint32_t kCommand = CKeyboardMod::kCommand;
    constexpr uint32_t kShift = CKeyboardMod::kShift;

    Append(Teskar::MakeApplicationMenu("$$$/Project/Lumifuse/Menu/System/About=About Lumifuse...",
        "$$$/Project/Lumifuse/Menu/System/Preferences=Preferences..."));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/File/Title=File", Teskar::kMenu_File));
    // The empty entries divide the commands into groups. Clear is the one command here whose
    // shortcut has no modifier.
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Edit/Title=Edit", Teskar::kMenu_Edit,
        {
            { "$$$/Project/Lumifuse/Menu/Edit/Undo=Undo", Teskar::kCmnd_Undo, { LetterKey('z'), kCommand } },
            { "$$$/Project/Lumifuse/Menu/Edit/Redo=Redo", Teskar::kCmnd_Redo,
                { LetterKey('z'), kCommand | kShift } },
            {},
            { "$$$/Project/Lumifuse/Menu/Edit/Cut=Cut", Teskar::kCmnd_Cut, { LetterKey('x'), kCommand } },
            { "$$$/Project/Lumifuse/Menu/Edit/Copy=Copy", Teskar::kCmnd_Copy, { LetterKey('c'), kCommand } },
            { "$$$/Project/Lumifuse/Menu/Edit/Paste=Paste", Teskar::kCmnd_Paste,
                { LetterKey('v'), kCommand } },
            { "$$$/Project/Lumifuse/Menu/Edit/Clear=Clear", Teskar::kCmnd_Clear,
                { Teskar::kKey_Backspace, {} } },
            {},
            { "$$$/Project/Lumifuse/Menu/Edit/SelectAll=Select All", Teskar::kCmnd_SelectAll,
                { LetterKey('a'), kCommand } },
        }));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Image/Title=Image", kMenu_PiImage));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Layer/Title=Layer", kMenu_PiLayer));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Type/Title=Type", kMenu_PiType));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Select/Title=Select", kMenu_PiSelect));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Filter/Title=Filter", kMenu_PiFilter));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/3D/Title=3D", kMenu_Pi3D));
    // Both fit commands use the 0 key, so only Shift tells Fit in View from Fit on Screen.
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/View/Title=View", Teskar::kMenu_View,
        {
            { "$$$/Project/Lumifuse/Menu/View/ZoomIn=Zoom In", kCmnd_PiZoomIn,
                { Teskar::kKey_Plus, kCommand } },
            { "$$$/Project/Lumifuse/Menu/View/ZoomOut=Zoom Out", kCmnd_PiZoomOut,
                { Teskar::kKey_Minus, kCommand } },
            {},
            { "$$$/Project/Lumifuse/Menu/View/FitOnScreen=Fit on Screen", kCmnd_PiFitOnScreen,
                { Teskar::kKey_0, kCommand } },
            { "$$$/Project/Lumifuse/Menu/View/FitInView=Fit in View", kCmnd_PiFitInView,
                { Teskar::kKey_0, kCommand | kShift } },
            { "$$$/Project/Lumifuse/Menu/View/ActualPixels=Actual Pixels", kCmnd_PiActualPixels,
                { Teskar::kKey_1, kCommand } },
        }));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Window/Title=Window", Teskar::kMenu_Window));
    // The pointer is tested first because the question about the host needs an object. Without a
    // plug-in, or in a Pondrel host, the bar ends with Window.
    const Teskar::CTamrishPlugin* const plugin = Teskar::CTamrishPlugin::Get();
    if (plugin && !plugin->IsPondrelHost())
        Append(MakeMenu("$$$/Project/Lumifuse/Menu/Help/Title=Help", Teskar::kMenu_Help));
}

} // namespace Project
