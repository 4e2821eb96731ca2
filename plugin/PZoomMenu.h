#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// The zoom levels for the preview. The main dialog enables the items and sets the zoom.
class PZoomMenu : public Teskar::CMenu {
public:
    PZoomMenu();
};

} // namespace Project
