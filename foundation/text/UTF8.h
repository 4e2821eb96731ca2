#pragma once

#include <cstdint>

/// The length of a UTF-8 sequence by its first byte: 1 to 6, or 0 for a byte that can't be the first.
extern "C" const uint8_t gUTF8Bytes[256];

namespace Teskar {

// The framework's UTF-8: sequences of up to six bytes, whose length depends only on the first byte. The other
// bytes aren't checked, and surrogates are ordinary characters. Counts are in characters, as returned by
// `CountUTF8Chars`, and the last character of a text must be complete. Callers must provide enough space for
// the output.

using ::gUTF8Bytes;

constexpr char32_t kReplacementCharacter = 0xFFFD;
constexpr uint32_t kMaximumCharacterBytes = 6;

inline uint32_t SizeUTF8Char(const uint8_t* text)
{
    // Most text is ASCII, and this is faster than the table.
    return *text < 0x80 ? 1 : gUTF8Bytes[*text];
}

/// The number of bytes in this many characters.
uint32_t SizeUTF8Range(const uint8_t* text, uint32_t chars);

/// Counts the characters in this many bytes, including one that is cut off at the end. With `repair`, stray
/// continuation bytes are overwritten with the replacement; otherwise they end the count. The stray byte
/// 0xA9, a copyright sign in old texts, always becomes "c".
uint32_t CountUTF8Chars(uint8_t* text, uint32_t bytes, bool repair, uint8_t replacement);

/// `size` is set to the length of the sequence: 0 for a continuation byte, which yields U+FFFD.
char32_t DecodeUTF8(const uint8_t* text, uint32_t& size);

/// Writes up to 6 bytes and returns the number. Values that can't be encoded are written as U+FFFD.
uint32_t EncodeUTF8(char32_t character, uint8_t* out);
uint32_t EncodeUTF8Size(char32_t character);

/// Writes an encoded character repeatedly.
void RepeatUTF8Char(const uint8_t* character, uint32_t size, uint32_t count, uint8_t* out);

// From UTF-8: these return the number of units written, at most two per character. Wide text contains
// surrogate pairs, like UTF-16.
uint32_t UTF8_UTF16(const uint8_t* text, char16_t* out, uint32_t chars);
uint32_t UTF8_WChar(const uint8_t* text, wchar_t* out, uint32_t chars);
uint32_t UTF8_Unicode(const uint8_t* text, char32_t* out, uint32_t chars);

// To UTF-8: these return the number of bytes written, at most three per UTF-16 unit and six per wider one.
// `count` is the number of units before the call, and the number of characters after it.
uint32_t UTF16_UTF8(const char16_t* text, uint8_t* out, uint32_t& count);
uint32_t WChar_UTF8(const wchar_t* text, uint8_t* out, uint32_t& count);
uint32_t Unicode_UTF8(const char32_t* text, uint8_t* out, uint32_t count);
/// Bytes that aren't ASCII become "?".
uint32_t ASCII_UTF8(const uint8_t* text, uint8_t* out, uint32_t count);

} // namespace Teskar
