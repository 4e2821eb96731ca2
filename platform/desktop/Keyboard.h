#pragma once

#include <array>
#include <cstdint>

/// Keys by the codes of an ANSI keyboard. Letters, plus and minus count by what the user's layout
/// makes of the key, all others by their place.
namespace platform {

/// A key without a code of its own.
constexpr uint16_t kUnmappedKey = 0xFFFF;

/// The keys held now, one bit each: key mod 8 of byte key / 8. Both sides of a modifier share the
/// left one's code: 55 command, 56 shift, 57 caps lock, 58 option, 59 control.
using KeyMap = std::array<uint8_t, 16>;
KeyMap GetKeys();

/// The character that each key gives without modifiers, 0 for none.
using KeyboardLayout = std::array<char16_t, 128>;
void SetKeyboardLayout(const KeyboardLayout& layout);
const KeyboardLayout& GetKeyboardLayout();

/// The key's character in the keyboard layout, 0 when it has none.
char16_t UCKeyTranslate(uint32_t keyCode);

} // namespace platform
