#pragma once

#include "app/CKeyboardMod.h"
#include "foundation/CSystemTime.h"

namespace platform {
class NSEvent;
}

namespace Teskar {

class CMenu;
class CMenuItem;
struct HICommand;

/// The choice of a menu item, by mouse or by key.
struct CMenuSelection {
    CMenuSelection() = default;
    CMenuSelection(
        CMenuItem* chosen, const CKeyboardMod& held, CSystemTime when, bool isKeyCommand, bool isRepeatedKey);
    CMenuSelection(CMenuItem* chosen, const platform::NSEvent* event, const HICommand& command);

    /// Ignores the menu and the time.
    bool Equals(const CMenuSelection& other) const;

    CMenuItem* item = nullptr;
    /// The item's menu at the time it was chosen.
    CMenu* menu = nullptr;
    CKeyboardMod modifiers;
    CSystemTime time;
    bool isCommand = false;
    bool isRepeat = false;
};

} // namespace Teskar
