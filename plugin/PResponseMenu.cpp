/*
 * Fills a fly-out menu with commands to estimate, load and save a response curve, all appended as
 * enabled.
 */
#include "plugin/PResponseMenu.h"

#include "controls/menus/CCommandItem.h"
#include "plugin/DialogIds.h"

namespace Project {

PResponseMenu::PResponseMenu()
    : CMenu(kMenu_ResponseFlyout, Teskar::kMenuItem_EnabledByDefault)
{
    // The option is the same for each item, so the helper takes only the text and the id.
    const auto add = [this](const char* text, Teskar::CItemID id) {
        Append(std::make_unique<Teskar::CCommandItem>(text, id, Teskar::kMenuItem_Enabled));
    };
    add("$$$/Project/LX/RCMenuStr/Auto=Auto Response Curve", kCmnd_AutoResponseCurve);
    add("$$$/Project/LX/RCMenuStr/Load=Load Response Curve...", kCmnd_LoadResponseCurve);
    add("$$$/Project/LX/RCMenuStr/Save=Save Response Curve...", kCmnd_SaveResponseCurve);
}

} // namespace Project
