#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// The menu for toning presets.
class PPresetControl : public Teskar::CMenu {
public:
    PPresetControl();
};

} // namespace Project
