#pragma once

#include "controls/menus/CMenu.h"

namespace Teskar {

/// A placeholder for the standard entries at the end of the application menu, which only exist in the native
/// menu.
class CAppleItems : public CMenuItem {
public:
    CAppleItems();

    CMenuItem* FindItemByPos(uint32_t position, uint32_t& counter) override
    {
        return counter <= position ? this : nullptr;
    }
};

/// The application menu: the first in a menu bar, with the program's name. Added items appear above its
/// standard entries.
class CAppleMenu : public CMenu {
public:
    explicit CAppleMenu(CMenuID id);
};

} // namespace Teskar
