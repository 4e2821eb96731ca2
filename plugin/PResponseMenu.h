#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// The menu for estimating, loading and saving the camera's response curve.
class PResponseMenu : public Teskar::CMenu {
public:
    PResponseMenu();
};

} // namespace Project
