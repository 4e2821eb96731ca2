#pragma once

#include "controls/menus/CMenuBar.h"

namespace Project {

/// The menus that stand in for the host's while the plug-in runs. They repeat its titles; only the first,
/// Edit and View have something to offer.
class PMenuBar : public Teskar::CMenuBar {
public:
    PMenuBar();
};

} // namespace Project
