#include "plugin/PMenuBar.h"

#include "app/CKeyboard.h"
#include "app/CommandIds.h"
#include "controls/menus/CAppleMenu.h"
#include "controls/menus/CCommandItem.h"
#include "host/CTamrishPlugin.h"
#include "merge/DialogHooks.h"
#include "merge/MergeCommands.h"
#include "plugin/DialogIds.h"

namespace Project {

using Teskar::CCommandItem;
using Teskar::CKeyboardMod;
using Teskar::CKeyCommand;
using Teskar::CMenu;
using Teskar::CSeparatorItem;
using Teskar::kMenuItem_NoOptions;

namespace {

[[maybe_unused]] const bool gIsHooked = [] {
    DialogHooks().makeMenuBar
        = []() -> std::unique_ptr<Teskar::CMainMenuBar> { return std::make_unique<PMenuBar>(); };
    return true;
}();

std::unique_ptr<CMenu> MakeMenu(const char* title, Teskar::CMenuID id)
{
    return std::make_unique<CMenu>(title, id, kMenuItem_NoOptions);
}

void Add(CMenu& menu, const char* text, const CKeyCommand& key, Teskar::CItemID id)
{
    menu.Append(std::make_unique<CCommandItem>(text, key, id, kMenuItem_NoOptions));
}

void AddSeparator(CMenu& menu)
{
    menu.Append(std::make_unique<CSeparatorItem>());
}

std::unique_ptr<CMenu> MakeApplicationMenu(bool hasPreferences)
{
    // Each comes above what is there.
    auto menu = std::make_unique<Teskar::CAppleMenu>(Teskar::kMenu_Apple);
    if (hasPreferences) {
        menu->Prepend(
            std::make_unique<CCommandItem>("$$$/Project/Lumifuse/Menu/System/Preferences=Preferences...",
                Teskar::kCmnd_Preferences, kMenuItem_NoOptions));
    }
    menu->Prepend(std::make_unique<CSeparatorItem>());
    menu->Prepend(std::make_unique<CCommandItem>("$$$/Project/Lumifuse/Menu/System/About=About Lumifuse...",
        Teskar::kCmnd_About, kMenuItem_NoOptions));
    return menu;
}

std::unique_ptr<CMenu> MakeEditMenu()
{
    constexpr uint32_t kCommand = CKeyboardMod::kCommand;
    auto menu = MakeMenu("$$$/Project/Lumifuse/Menu/Edit/Title=Edit", Teskar::kMenu_Edit);
    const auto letter = [](char key) { return uint32_t(Teskar::kKey_A + key - 'a'); };
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Undo=Undo", { letter('z'), kCommand }, Teskar::kCmnd_Undo);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Redo=Redo", { letter('z'), kCommand | CKeyboardMod::kShift },
        Teskar::kCmnd_Redo);
    AddSeparator(*menu);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Cut=Cut", { letter('x'), kCommand }, Teskar::kCmnd_Cut);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Copy=Copy", { letter('c'), kCommand }, Teskar::kCmnd_Copy);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Paste=Paste", { letter('v'), kCommand }, Teskar::kCmnd_Paste);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/Clear=Clear", { Teskar::kKey_Backspace, {} },
        Teskar::kCmnd_Clear);
    AddSeparator(*menu);
    Add(*menu, "$$$/Project/Lumifuse/Menu/Edit/SelectAll=Select All", { letter('a'), kCommand },
        Teskar::kCmnd_SelectAll);
    return menu;
}

std::unique_ptr<CMenu> MakeViewMenu()
{
    constexpr uint32_t kCommand = CKeyboardMod::kCommand;
    constexpr uint32_t kKey_0 = Teskar::kKey_1 + 9;
    auto menu = MakeMenu("$$$/Project/Lumifuse/Menu/View/Title=View", Teskar::kMenu_View);
    Add(*menu, "$$$/Project/Lumifuse/Menu/View/ZoomIn=Zoom In", { Teskar::kKey_Plus, kCommand },
        kCmnd_PiZoomIn);
    Add(*menu, "$$$/Project/Lumifuse/Menu/View/ZoomOut=Zoom Out", { Teskar::kKey_Minus, kCommand },
        kCmnd_PiZoomOut);
    AddSeparator(*menu);
    Add(*menu, "$$$/Project/Lumifuse/Menu/View/FitOnScreen=Fit on Screen", { kKey_0, kCommand },
        kCmnd_PiFitOnScreen);
    Add(*menu, "$$$/Project/Lumifuse/Menu/View/FitInView=Fit in View",
        { kKey_0, kCommand | CKeyboardMod::kShift }, kCmnd_PiFitInView);
    Add(*menu, "$$$/Project/Lumifuse/Menu/View/ActualPixels=Actual Pixels", { Teskar::kKey_1, kCommand },
        kCmnd_PiActualPixels);
    return menu;
}

} // namespace

PMenuBar::PMenuBar()
{
    const Teskar::CTamrishPlugin* const plugin = Teskar::CTamrishPlugin::Get();
    const bool isPondrel = plugin && plugin->IsPondrelHost();

    Append(MakeApplicationMenu(isPondrel));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/File/Title=File", Teskar::kMenu_File));
    Append(MakeEditMenu());
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Image/Title=Image", kMenu_PiImage));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Layer/Title=Layer", kMenu_PiLayer));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Type/Title=Type", kMenu_PiType));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Select/Title=Select", kMenu_PiSelect));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Filter/Title=Filter", kMenu_PiFilter));
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/3D/Title=3D", kMenu_Pi3D));
    Append(MakeViewMenu());
    Append(MakeMenu("$$$/Project/Lumifuse/Menu/Window/Title=Window", Teskar::kMenu_Window));
    if (plugin && !isPondrel)
        Append(MakeMenu("$$$/Project/Lumifuse/Menu/Help/Title=Help", Teskar::kMenu_Help));
}

} // namespace Project
