#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// What can be done with presets of the toning.
class PPresetControl : public Teskar::CMenu {
public:
    PPresetControl();
};

} // namespace Project
