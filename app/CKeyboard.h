#pragma once

#include "app/CKeyboardMod.h"

#include <cstdint>

namespace Teskar {

class CString;

/// The framework's own key codes and names, and the keyboard's live state. Key codes don't depend on
/// the layout; 0 is no key.
class CKeyboard {
public:
    static constexpr uint32_t kNoVirtualKey = 255;

    /// The platform's virtual key for a framework key code.
    static uint32_t KeyCode(uint32_t key);
    static bool KeyState(uint32_t virtualKey, bool now);
    static CKeyboardMod Modifiers(bool now);

    // Names such as "pagedown" and "cmd+shift", in any case; an unknown one counts as none.
    static uint32_t StringToKey(const CString& name);
    static uint32_t StringToMod(const CString& name);
    static CKeyboardMod StringToModifiers(const CString& names);
    static uint32_t StringToCode(const CString& name) { return KeyCode(StringToKey(name)); }
};

} // namespace Teskar
