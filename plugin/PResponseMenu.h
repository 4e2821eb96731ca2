#pragma once

#include "controls/menus/CMenu.h"

namespace Project {

/// Where the camera's response curve comes from, and a way to keep it.
class PResponseMenu : public Teskar::CMenu {
public:
    PResponseMenu();
};

} // namespace Project
