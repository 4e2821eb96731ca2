/*
 * Fills a fly-out menu with the preset commands; Load is appended as enabled, while Save and
 * Delete are appended with no options.
 */
#include "plugin/PPresetControl.h"

#include "controls/menus/CCommandItem.h"
#include "plugin/DialogIds.h"

namespace Project {

PPresetControl::PPresetControl()
    : CMenu(kMenu_PresetControlFlyout, Teskar::kMenuItem_NoDefaults | Teskar::kMenuItem_Enabled)
{
    // The item is passed on as a unique pointer, so this class keeps no pointer to it.
    const auto add = [this](const char* text, Teskar::CItemID id, uint32_t options) {
        Append(std::make_unique<Teskar::CCommandItem>(text, id, options));
    };
    add("$$$/Project/LX/PCMenuStr/Load=Load Preset...", kCmnd_LoadPreset, Teskar::kMenuItem_Enabled);
    add("$$$/Project/LX/PCMenuStr/Save=Save Preset...", kCmnd_SavePreset, Teskar::kMenuItem_NoOptions);
    add("$$$/Project/LX/PCMenuStr/Delete=Delete Current Preset...", kCmnd_DeleteCurrentPreset,
        Teskar::kMenuItem_NoOptions);
}

} // namespace Project
