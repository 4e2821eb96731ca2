#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// The zooms that the preview offers. The main dialog answers for the items, and sets the zoom.
class PZoomMenu : public Teskar::CMenu {
public:
    PZoomMenu();
};

} // namespace Project
