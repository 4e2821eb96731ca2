/*
 * Builds the menu of zoom levels in three groups: reductions, full size and larger, and the levels
 * named by words. Choosing an item does nothing here beyond sending its command ID.
 */
#include "plugin/PZoomMenu.h"

#include "controls/menus/CCommandItem.h"
#include "plugin/DialogIds.h"

namespace Project {

PZoomMenu::PZoomMenu()
    : CMenu(kZoomMenu_Menu, Teskar::kMenuItem_EnabledByDefault)
{
    // Items appear in the order of these calls, so a new level belongs inside its group, between
    // the separators. Its ID has to be one that the receiver of the commands handles.
    const auto add = [this](const char* text, Teskar::CItemID id) {
        Append(std::make_unique<Teskar::CCommandItem>(text, id, Teskar::kMenuItem_NoOptions));
    };
    const auto addSeparator = [this] { Append(std::make_unique<Teskar::CSeparatorItem>()); };

    add("$$$/Project/Zoom/Menu/6=6%", kZoomMenu_6);
    add("$$$/Project/Zoom/Menu/12=12%", kZoomMenu_12);
    add("$$$/Project/Zoom/Menu/25=25%", kZoomMenu_25);
    add("$$$/Project/Zoom/Menu/33=33%", kZoomMenu_33);
    add("$$$/Project/Zoom/Menu/50=50%", kZoomMenu_50);
    add("$$$/Project/Zoom/Menu/66=66%", kZoomMenu_66);
    addSeparator();
    add("$$$/Project/Zoom/Menu/100=100%", kZoomMenu_100);
    add("$$$/Project/Zoom/Menu/200=200%", kZoomMenu_200);
    addSeparator();
    add("$$$/Project/Zoom/Menu/Actual=Actual Pixels", kZoomMenu_Actual);
    add("$$$/Project/Zoom/Menu/FitView=Fit in View", kZoomMenu_FitView);
    add("$$$/Project/Zoom/Menu/FitScreen=Fit on Screen", kZoomMenu_FitScreen);
}

} // namespace Project
