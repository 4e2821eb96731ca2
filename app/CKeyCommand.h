#pragma once

#include "app/CKeyboardMod.h"

#include <cstdint>

namespace Teskar {

class CKeyboardMessage;
class CString;

/// A keyboard shortcut: a key code and the modifiers that must be held. Key 0 means no shortcut.
class CKeyCommand {
public:
    constexpr CKeyCommand() = default;
    constexpr CKeyCommand(uint32_t key, const CKeyboardMod& modifiers)
        : fKey(key)
        , fModifiers(modifiers)
    {
    }
    /// Parses names joined by plus signs, such as "cmd+shift+z" for Ctrl+Shift+Z.
    explicit CKeyCommand(const CString& text);

    constexpr uint32_t Key() const { return fKey; }
    constexpr const CKeyboardMod& Modifiers() const { return fModifiers; }
    constexpr bool Equals(const CKeyCommand& other) const { return *this == other; }

    bool Matches(const CKeyboardMessage& message, bool allowRepeat) const;

    /// The shortcut in the form used by platform menus. Returns false for keys that menus don't support.
    bool GetMenuCommand(
        uint16_t& character, uint16_t& virtualKey, int16_t& glyph, uint8_t& menuModifiers) const;

    friend constexpr bool operator==(const CKeyCommand&, const CKeyCommand&) = default;

private:
    uint32_t fKey = 0;
    CKeyboardMod fModifiers;
};

} // namespace Teskar
