#pragma once

#include <cstddef>
#include <cstdint>

namespace Project {

// Conversions of the host's texts, over plain buffers. Their counts are bytes or units, unlike those
// of the framework's functions with the same names, which count characters.

/// The value of a hexadecimal digit, 0 for any other character.
int unhex(char digit);

/// Decodes "%C3%A9" and the like up to the stop character, the end of the line or of the text. Writes
/// at most `capacity` bytes, the terminating zero among them, and drops the rest. A null text is empty.
void DecodeHexUTF8(const char* text, char* out, size_t capacity, char stop);

/// `length` receives the bytes that the sequence takes, 0 at a stray continuation byte. A sequence that
/// a zero byte cuts off ends before it and gives U+FFFD.
char32_t DecodeUTF8(const char* text, uint32_t& length);

/// Writes 1 to 6 bytes and answers their number.
uint32_t EncodeUTF8(char32_t character, char* out);

/// Answers the units written, at most one for each byte. A sequence that runs past the bytes gives one
/// U+FFFD and ends the text.
uint32_t UTF8_UTF16(const char* text, char16_t* out, uint32_t bytes);
void UTF8_UTF16Str(const char* text, char16_t* out);

/// Answers the bytes written, at most three for each unit. `count` is the number of units before the
/// call and of characters after it.
uint32_t UTF16_UTF8(const char16_t* text, char* out, uint32_t& count);
/// Needs room for one more zero, which isn't counted in the answer as the text's own is.
uint32_t UTF16_UTF8Str(const char16_t* text, char* out);

/// From the system's encoding. `capacity` and the answer are in bytes.
int ConvertPlatformTextToUTF16(const char* text, int length, char16_t* out, int capacity);

} // namespace Project
