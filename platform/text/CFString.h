#pragma once

#include "platform/NSObject.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {

/// A counted text, held and measured in UTF-16 units. It never changes.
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

/// A counted text that can be changed in place.
class CFMutableString : public CFString {
public:
    using CFString::CFString;

    void setCharacters(std::u16string_view characters) { fCharacters = characters; }
};

class NSString : public CFString {
public:
    using CFString::CFString;

    /// A new string, or null when the text isn't UTF-8.
    static NSString* initWithUTF8String(const char* text);
};

/// A new string, or null when the bytes aren't UTF-8.
CFString* CFStringCreateWithBytes(const void* utf8, size_t count);
CFMutableString* CFStringCreateMutable();
CFMutableString* CFStringCreateMutableCopy(const CFString* text);

size_t CFStringGetLength(const CFString* text);
/// The text in UTF-8. Half a surrogate pair becomes U+FFFD.
std::string CFStringGetBytes(const CFString* text);

// The same in every locale
void CFStringLowercase(CFMutableString* text);
void CFStringUppercase(CFMutableString* text);
/// Puts the text into normalisation form C.
void CFStringNormalize(CFMutableString* text);

/// What a decimal digit of any script counts; -1 for every other character.
int CFCharacterDigitValue(char32_t character);

} // namespace platform
