#include "host/CTamrishMenuBar.h"

#include "app/CKeyboard.h"
#include "app/CommandIds.h"
#include "controls/menus/CAppleMenu.h"
#include "controls/menus/CCommandItem.h"
#include "host/CTamrishPlugin.h"

namespace Teskar {

const CMenuID kMenu_QvImage("Teskar/Tamrish/Menu/Image");
const CMenuID kMenu_QvLayer("Teskar/Tamrish/Menu/Layer");
const CMenuID kMenu_QvType("Teskar/Tamrish/Menu/Type");
const CMenuID kMenu_QvSelect("Teskar/Tamrish/Menu/Select");
const CMenuID kMenu_QvFilter("Teskar/Tamrish/Menu/Filter");
const CMenuID kMenu_Qv3D("Teskar/Tamrish/Menu/3D");
const CItemID kCmnd_QvZoomIn("Teskar/Tamrish/Command/ZoomIn");
const CItemID kCmnd_QvZoomOut("Teskar/Tamrish/Command/ZoomOut");
const CItemID kCmnd_QvFitOnScreen("Teskar/Tamrish/Command/FitOnScreen");
const CItemID kCmnd_QvActualPixels("Teskar/Tamrish/Command/ActualPixels");
const CItemID kCmnd_QvPrintSize("Teskar/Tamrish/Command/PrintSize");

namespace {

std::unique_ptr<CMenu> MakeNamedApplicationMenu()
{
    CString name;
    CTamrishPlugin::Get()->GetProcessName(name);
    name.ConvertZString();
    if (name.IsEmpty())
        return MakeApplicationMenu("$$$/Teskar/Tamrish/Menu/System/About=About...",
            "$$$/Teskar/Menu/System/Preferences=Preferences...");
    return MakeApplicationMenu(
        CString("$$$/Teskar/Tamrish/Menu/System/AboutName=About ^0...").ReplaceHatParam(0, name),
        CString("$$$/Teskar/Menu/System/NamePreferences=^0 Preferences...").ReplaceHatParam(0, name));
}

} // namespace

std::unique_ptr<CMenu> MakeMenu(const char* title, CMenuID id, std::initializer_list<CMenuEntry> entries)
{
    auto menu = std::make_unique<CMenu>(title, id, kMenuItem_NoOptions);
    for (const CMenuEntry& entry : entries) {
        if (entry.text)
            menu->Append(std::make_unique<CCommandItem>(entry.text, entry.key, entry.id, entry.options));
        else
            menu->Append(std::make_unique<CSeparatorItem>());
    }
    return menu;
}

std::unique_ptr<CMenu> MakeApplicationMenu(const CString& about, const CString& preferences)
{
    // Each is inserted above the existing ones.
    auto menu = std::make_unique<CAppleMenu>(kMenu_Apple);
    const CTamrishPlugin* const plugin = CTamrishPlugin::Get();
    if (plugin && plugin->IsPondrelHost())
        menu->Prepend(std::make_unique<CCommandItem>(preferences, kCmnd_Preferences, kMenuItem_NoOptions));
    menu->Prepend(std::make_unique<CSeparatorItem>());
    menu->Prepend(std::make_unique<CCommandItem>(about, kCmnd_About, kMenuItem_NoOptions));
    return menu;
}

CTamrishMenuBar::CTamrishMenuBar()
{
    constexpr uint32_t kCommand = CKeyboardMod::kCommand;
    constexpr uint32_t kShift = CKeyboardMod::kShift;

    Append(MakeNamedApplicationMenu());
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/File/Title=File", kMenu_File,
        {
            { "$$$/Teskar/Tamrish/Menu/File/New=New...", kCmnd_New, { LetterKey('n'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/File/Open=Open...", kCmnd_Open, { LetterKey('o'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/File/Close=Close", kCmnd_Close, { LetterKey('w'), kCommand } },
            {},
            { "$$$/Teskar/Tamrish/Menu/File/Save=Save", kCmnd_Save, { LetterKey('s'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/File/SaveAs=Save As...", kCmnd_SaveAs },
            { "$$$/Teskar/Tamrish/Menu/File/Revert=Revert...", kCmnd_Revert },
            {},
            { "$$$/Teskar/Tamrish/Menu/File/Print=Print...", kCmnd_Print, { LetterKey('p'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/File/PageSetup=Page Setup...", kCmnd_PageSetup },
        }));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Edit/Title=Edit", kMenu_Edit,
        {
            { "$$$/Teskar/Tamrish/Menu/Edit/Undo=Undo", kCmnd_Undo, { LetterKey('z'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/Edit/Redo=Redo", kCmnd_Redo, { LetterKey('z'), kCommand | kShift } },
            {},
            { "$$$/Teskar/Tamrish/Menu/Edit/Cut=Cut", kCmnd_Cut, { LetterKey('x'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/Edit/Copy=Copy", kCmnd_Copy, { LetterKey('c'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/Edit/Paste=Paste", kCmnd_Paste, { LetterKey('v'), kCommand } },
            { "$$$/Teskar/Tamrish/Menu/Edit/Clear=Clear", kCmnd_Clear, { kKey_Backspace, {} } },
            {},
            { "$$$/Teskar/Tamrish/Menu/Edit/SelectAll=Select All", kCmnd_SelectAll,
                { LetterKey('a'), kCommand } },
        }));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Image/Title=Image", kMenu_QvImage));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Layer/Title=Layer", kMenu_QvLayer));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Type/Title=Type", kMenu_QvType));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Select/Title=Select", kMenu_QvSelect));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Filter/Title=Filter", kMenu_QvFilter));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/3D/Title=3D", kMenu_Qv3D));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/View/Title=View", kMenu_View,
        {
            { "$$$/Teskar/Tamrish/Menu/View/ZoomIn=Zoom In", kCmnd_QvZoomIn, { kKey_Plus, kCommand },
                kMenuItem_EnabledByDefault },
            { "$$$/Teskar/Tamrish/Menu/View/ZoomOut=Zoom Out", kCmnd_QvZoomOut, { kKey_Minus, kCommand },
                kMenuItem_EnabledByDefault },
            { "$$$/Teskar/Tamrish/Menu/View/FitOnScreen=Fit on Screen", kCmnd_QvFitOnScreen,
                { kKey_0, kCommand }, kMenuItem_EnabledByDefault },
            { "$$$/Teskar/Tamrish/Menu/View/ActualPixels=Actual Pixels", kCmnd_QvActualPixels,
                { kKey_1, kCommand }, kMenuItem_EnabledByDefault },
        }));
    Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Window/Title=Window", kMenu_Window));
    if (!CTamrishPlugin::Get()->IsPondrelHost())
        Append(MakeMenu("$$$/Teskar/Tamrish/Menu/Help/Title=Help", kMenu_Help));
}

} // namespace Teskar
