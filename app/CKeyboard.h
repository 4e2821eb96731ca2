#pragma once

#include "app/CKeyboardMod.h"

#include <cstdint>

namespace Teskar {

class CString;

/// The framework's key codes, which don't depend on the keyboard layout. Letters, digits and function keys
/// are consecutive, starting at the first of their kind.
enum EKey : uint32_t {
    kKey_None = 0,
    kKey_Space,
    kKey_Backspace,
    kKey_Tab,
    kKey_Return,
    kKey_A = 10,
    kKey_1 = 40,
    kKey_0 = 49,
    kKey_Exclamation,
    kKey_At,
    kKey_Number,
    kKey_Dollar,
    kKey_Percent,
    kKey_Circumflex,
    kKey_Ampersand,
    kKey_Asterisk,
    kKey_LeftParenthesis,
    kKey_RightParenthesis,
    kKey_Accent,
    kKey_Minus,
    kKey_Equal,
    kKey_LeftBracket,
    kKey_RightBracket,
    kKey_Backslash,
    kKey_Semicolon,
    kKey_Apostrophe,
    kKey_Comma,
    kKey_Period,
    kKey_Slash,
    kKey_Tilde = 80,
    kKey_Underscore,
    kKey_Plus,
    kKey_LeftBrace,
    kKey_RightBrace,
    kKey_VerticalBar,
    kKey_Colon,
    kKey_Quotation,
    kKey_LessThan,
    kKey_GreaterThan,
    kKey_Question,
    kKey_Escape = 99,
    kKey_F1,
    kKey_PrintScreen = 112,
    kKey_ScrollLock,
    kKey_Pause,
    kKey_Insert = 130,
    kKey_Delete,
    kKey_Home,
    kKey_End,
    kKey_PageUp,
    kKey_PageDown,
    kKey_Left = 140,
    kKey_Right,
    kKey_Up,
    kKey_Down,
    kKey_Pad1 = 150,
    kKey_PadDecimal = 160,
    kKey_PadPlus,
    kKey_PadMinus,
    kKey_PadMultiply,
    kKey_PadDivide,
    kKey_PadEqual,
    kKey_PadClear,
    kKey_PadEnter,
};

constexpr uint32_t LetterKey(char lowerCase)
{
    return uint32_t(kKey_A + lowerCase - 'a');
}

/// Key names, and the current state of the keyboard.
class CKeyboard {
public:
    static constexpr uint32_t kNoVirtualKey = 255;

    /// The platform's virtual key for a framework key code.
    static uint32_t KeyCode(uint32_t key);
    // Both always return the current state, regardless of `now`.
    static bool KeyState(uint32_t virtualKey, bool now = true);
    static CKeyboardMod Modifiers(bool now = true);

    // Parse names such as "pagedown" and "cmd+shift", ignoring case; unknown ones are treated as none.
    static uint32_t StringToKey(const CString& name);
    static uint32_t StringToMod(const CString& name);
    static CKeyboardMod StringToModifiers(const CString& names);
    static uint32_t StringToCode(const CString& name) { return KeyCode(StringToKey(name)); }
};

} // namespace Teskar
