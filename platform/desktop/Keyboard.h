#pragma once

#include <array>
#include <cstdint>

/// Keys are identified by the codes of an ANSI keyboard. Letters, plus and minus depend on the user's layout,
/// all other keys on their position.
namespace platform {

/// A key that has no code.
constexpr uint16_t kUnmappedKey = 0xFFFF;

/// The keys that are currently pressed, one bit each: bit key mod 8 of byte key / 8. Left and right modifiers
/// share the left one's code: 55 command, 56 shift, 57 caps lock, 58 option, 59 control.
using KeyMap = std::array<uint8_t, 16>;
KeyMap GetKeys();

/// The character that each key types without modifiers; 0 if there is none.
using KeyboardLayout = std::array<char16_t, 128>;
void SetKeyboardLayout(const KeyboardLayout& layout);
const KeyboardLayout& GetKeyboardLayout();

/// The key's character in the keyboard layout; 0 if it has none.
char16_t UCKeyTranslate(uint32_t keyCode);
/// What events and menus use as the character of a key that types nothing, such as an arrow; 0 for others.
char16_t FunctionKeyCharacter(uint32_t keyCode);

} // namespace platform
