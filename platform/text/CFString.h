#pragma once

#include "platform/NSObject.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

/// An immutable UTF-16 text. Its length is in UTF-16 units.
class CFString : public NSObject {
public:
    explicit CFString(std::u16string_view characters = {})
        : fCharacters(characters)
    {
    }

    const std::u16string& characters() const { return fCharacters; }

protected:
    std::u16string fCharacters;
};

/// A text that can be changed in place.
class CFMutableString : public CFString {
public:
    using CFString::CFString;

    void setCharacters(std::u16string_view characters) { fCharacters = characters; }
};

class NSString : public CFString {
public:
    using CFString::CFString;

    /// Creates a string. Returns null if the text isn't UTF-8.
    static NSString* initWithUTF8String(const char* text);
};

/// Creates a string. Returns null if the bytes aren't UTF-8.
CFString* CFStringCreateWithBytes(const void* utf8, size_t count);
CFMutableString* CFStringCreateMutable();
CFMutableString* CFStringCreateMutableCopy(const CFString* text);

size_t CFStringGetLength(const CFString* text);
/// The text in UTF-8. Unpaired surrogates are replaced with U+FFFD.
std::string CFStringGetBytes(const CFString* text);

// Independent of the locale
void CFStringLowercase(CFMutableString* text);
void CFStringUppercase(CFMutableString* text);
/// Converts the text to normalisation form C.
void CFStringNormalize(CFMutableString* text);

/// The value of a decimal digit in any script, or -1 for other characters.
int CFCharacterDigitValue(char32_t character);

} // namespace platform
