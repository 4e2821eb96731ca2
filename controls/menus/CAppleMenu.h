#pragma once

#include "controls/menus/CMenu.h"

namespace Teskar {

/// Stands for the entries that every application menu ends with. They belong to the platform's menu alone.
class CAppleItems : public CMenuItem {
public:
    CAppleItems();

    CMenuItem* FindItemByPos(uint32_t position, uint32_t& counter) override
    {
        return counter <= position ? this : nullptr;
    }
};

/// The menu with the program's name, the first of a menu bar. What is added to it stands above the entries
/// that it has from the beginning.
class CAppleMenu : public CMenu {
public:
    explicit CAppleMenu(CMenuID id);
};

} // namespace Teskar
