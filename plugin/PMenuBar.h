#pragma once

#include "controls/menus/CMenuBar.h"

namespace Project {

/// The menus that replace the host's while the plug-in is running. They have the same titles, but only the
/// first, Edit and View contain anything.
class PMenuBar : public Teskar::CMenuBar {
public:
    PMenuBar();
};

} // namespace Project
