/*
 * Creates strings from UTF-8 and converts, measures and changes them with ICU. Functions that
 * change a string let ICU read its characters in place, build the result separately and only then
 * store it, so the source stays intact while it is being read.
 */
#include "platform/text/CFString.h"

#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/ustring.h>

#include <cstdint>
#include <cstring>

namespace platform {

namespace {

// Wraps the characters without copying them, so the result is valid only while `text` exists and
// is unchanged. The first argument says that no terminator is promised.
icu::UnicodeString Borrow(const CFString* text)
{
    const std::u16string& characters = text->characters();
    return icu::UnicodeString(false, characters.data(), int32_t(characters.size()));
}

void Replace(CFMutableString* text, const icu::UnicodeString& changed)
{
    text->setCharacters({ changed.getBuffer(), size_t(changed.length()) });
}

// Creates a string of the requested class. Returns null if the bytes aren't UTF-8.
template <typename String> String* FromUTF8(const void* utf8, size_t count)
{
    if (count > INT32_MAX)
        return nullptr;
    // UTF-16 never needs more units than UTF-8 has bytes: two bytes for "é" become one unit, and
    // four for an emoji become two.
    std::u16string characters(count, u'\0');
    int32_t length = 0;
    UErrorCode status = U_ZERO_ERROR;
    u_strFromUTF8(
        characters.data(), int32_t(count), &length, static_cast<const char*>(utf8), int32_t(count), &status);
    return U_SUCCESS(status) ? new String({ characters.data(), size_t(length) }) : nullptr;
}

} // namespace

NSString* NSString::initWithUTF8String(const char* text)
{
    return FromUTF8<NSString>(text, std::strlen(text));
}

CFString* CFStringCreateWithBytes(const void* utf8, size_t count)
{
    return FromUTF8<CFString>(utf8, count);
}

CFMutableString* CFStringCreateMutable()
{
    return new CFMutableString;
}

CFMutableString* CFStringCreateMutableCopy(const CFString* text)
{
    return new CFMutableString(text->characters());
}

size_t CFStringGetLength(const CFString* text)
{
    return text->characters().size();
}

std::string CFStringGetBytes(const CFString* text)
{
    std::string utf8;
    return Borrow(text).toUTF8String(utf8);
}

void CFStringLowercase(CFMutableString* text)
{
    // The root locale makes the result independent of the user's language; Turkish rules would
    // turn "I" into a dotless i.
    Replace(text, Borrow(text).toLower(icu::Locale::getRoot()));
}

void CFStringUppercase(CFMutableString* text)
{
    Replace(text, Borrow(text).toUpper(icu::Locale::getRoot()));
}

void CFStringNormalize(CFMutableString* text)
{
    UErrorCode status = U_ZERO_ERROR;
    // Composes characters: "e" followed by U+0301 becomes U+00E9. If ICU fails, the text is left
    // unchanged.
    const icu::UnicodeString composed
        = icu::Normalizer2::getNFCInstance(status)->normalize(Borrow(text), status);
    if (U_SUCCESS(status))
        Replace(text, composed);
}

// Accepts decimal digits of any script, so U+0663 gives 3; other characters give -1.
int CFCharacterDigitValue(char32_t character)
{
    return u_charDigitValue(UChar32(character));
}

} // namespace platform
