#pragma once

#include "app/CKeyboardMod.h"

#include <cstdint>

namespace Teskar {

/// A key: its virtual key code, and the character that it produces without modifiers.
class CKeyboardKey {
public:
    constexpr CKeyboardKey() = default;
    constexpr CKeyboardKey(uint32_t virtualKey, uint32_t character)
        : fVirtualKey(virtualKey)
        , fCharacter(character)
    {
    }
    explicit CKeyboardKey(const platform::NSEvent* event);

    constexpr uint32_t VirtualKey() const { return fVirtualKey; }
    constexpr uint32_t Char() const { return fCharacter; }
    constexpr bool Equals(const CKeyboardKey& other) const { return *this == other; }

    bool IsFunctionKey() const;
    bool IsLeftArrowKey() const { return fVirtualKey == 123; }
    bool IsRightArrowKey() const { return fVirtualKey == 124; }
    bool IsDownArrowKey() const { return fVirtualKey == 125; }
    bool IsUpArrowKey() const { return fVirtualKey == 126; }
    bool IsHorizontalArrowKey() const { return IsLeftArrowKey() || IsRightArrowKey(); }
    bool IsVerticalArrowKey() const { return IsUpArrowKey() || IsDownArrowKey(); }
    bool IsArrowKey() const { return IsHorizontalArrowKey() || IsVerticalArrowKey(); }

    /// Includes the codes used for keys without a character, such as Home and the arrows.
    bool IsControlChar() const
    {
        return fCharacter < 32 || fCharacter == 127
            || (fCharacter >= kFirstFunctionChar && fCharacter <= kLastFunctionChar);
    }
    bool IsPrintChar() const { return !IsControlChar(); }
    /// In any script.
    bool IsDigit() const;
    bool IsUpperAlpha() const { return fCharacter >= 'A' && fCharacter <= 'Z'; }
    bool IsLowerAlpha() const { return fCharacter >= 'a' && fCharacter <= 'z'; }
    bool IsAlpha() const { return IsUpperAlpha() || IsLowerAlpha(); }
    bool IsAlphaNumeric() const { return IsAlpha() || IsDigit(); }
    bool IsPlusChar() const { return fCharacter == '+'; }
    bool IsMinusChar() const { return fCharacter == '-'; }
    bool IsPosNeg() const { return IsPlusChar() || IsMinusChar(); }
    /// A point, or the user's decimal separator.
    bool IsDecimal() const;

    /// Return and Enter, but not Control-M and Control-C, which produce the same characters.
    bool IsOKChar(const CKeyboardMod& modifiers) const;
    /// Escape or Command-period.
    bool IsCancelChar(const CKeyboardMod& modifiers) const;

    friend constexpr bool operator==(const CKeyboardKey&, const CKeyboardKey&) = default;

private:
    static constexpr uint32_t kFirstFunctionChar = 0xF700;
    static constexpr uint32_t kLastFunctionChar = 0xF8FF;

    uint32_t fVirtualKey = 0;
    uint32_t fCharacter = 0;
};

} // namespace Teskar
