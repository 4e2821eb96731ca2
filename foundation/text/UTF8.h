#pragma once

#include <cstdint>

/// The length that the first byte of a UTF-8 sequence announces, 1 to 6; 0 for a byte that can't be
/// the first.
extern "C" const uint8_t gUTF8Bytes[256];

namespace Teskar {

// The framework's UTF-8: sequences of up to six bytes, measured by their first byte alone. The bytes
// behind it aren't examined, and surrogates are characters like others. A character is one first byte
// with what its length covers; counts are counts of characters, as `CountUTF8Chars` gives them, and a
// text must hold its last character whole. Callers provide room for the output.

using ::gUTF8Bytes;

constexpr char32_t kReplacementCharacter = 0xFFFD;
constexpr uint32_t kLongestCharacter = 6;

inline uint32_t SizeUTF8Char(const uint8_t* text)
{
    // Most text is plain, and a guess is quicker than the table.
    return *text < 0x80 ? 1 : gUTF8Bytes[*text];
}

/// The bytes that so many characters take.
uint32_t SizeUTF8Range(const uint8_t* text, uint32_t chars);

/// Counts the characters of so many bytes; one that is cut off at the end counts. A stray continuation
/// byte is overwritten by the replacement when `repair` is set, else it ends the count. The stray byte
/// 0xA9, a copyright sign in old texts, always becomes "c".
uint32_t CountUTF8Chars(uint8_t* text, uint32_t bytes, bool repair, uint8_t replacement);

/// `size` receives the sequence's length: 0 at a continuation byte, which gives U+FFFD.
char32_t DecodeUTF8(const uint8_t* text, uint32_t& size);

/// Writes up to 6 bytes and answers their number. A value without a sequence is written as U+FFFD.
uint32_t EncodeUTF8(char32_t character, uint8_t* out);
uint32_t EncodeUTF8Size(char32_t character);

/// Writes one encoded character again and again.
void RepeatUTF8Char(const uint8_t* character, uint32_t size, uint32_t count, uint8_t* out);

// From UTF-8: these answer the units written, at most two for each character. Wide text holds
// surrogate pairs as UTF-16 does.
uint32_t UTF8_UTF16(const uint8_t* text, char16_t* out, uint32_t chars);
uint32_t UTF8_WChar(const uint8_t* text, wchar_t* out, uint32_t chars);
uint32_t UTF8_Unicode(const uint8_t* text, char32_t* out, uint32_t chars);

// To UTF-8: these answer the bytes written, at most three for a UTF-16 unit and six for a wider one.
// `count` is the number of units before the call and of characters after it.
uint32_t UTF16_UTF8(const char16_t* text, uint8_t* out, uint32_t& count);
uint32_t WChar_UTF8(const wchar_t* text, uint8_t* out, uint32_t& count);
uint32_t Unicode_UTF8(const char32_t* text, uint8_t* out, uint32_t count);
/// Bytes beyond 7 bits become "?".
uint32_t ASCII_UTF8(const uint8_t* text, uint8_t* out, uint32_t count);

} // namespace Teskar
