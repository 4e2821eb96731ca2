#pragma once

#include <cstddef>
#include <cstdint>

namespace Project {

// Conversions of the host's texts in plain buffers. They count bytes or units, unlike the framework's
// functions with the same names, which count characters.

/// The value of a hexadecimal digit, 0 for any other character.
int unhex(char digit);

/// Decodes "%C3%A9" and the like up to the stop character, or the end of the line or text. Writes at most
/// `capacity` bytes, including the terminating zero, and drops the rest. A null text is treated as empty.
void DecodeHexUTF8(const char* text, char* out, size_t capacity, char stop);

/// `length` is set to the length of the sequence in bytes, or 0 at a stray continuation byte. A sequence cut
/// off by a zero byte ends before it and yields U+FFFD.
char32_t DecodeUTF8(const char* text, uint32_t& length);

/// Writes 1 to 6 bytes and returns the number.
uint32_t EncodeUTF8(char32_t character, char* out);

/// Returns the number of units written, at most one per byte. A sequence that extends past the last byte
/// yields one U+FFFD and ends the text.
uint32_t UTF8_UTF16(const char* text, char16_t* out, uint32_t bytes);
void UTF8_UTF16Str(const char* text, char16_t* out);

/// Returns the number of bytes written, at most three per unit. `count` is the number of units before the
/// call, and the number of characters after it.
uint32_t UTF16_UTF8(const char16_t* text, char* out, uint32_t& count);
/// Needs space for an additional zero, which isn't included in the result, unlike the text's own.
uint32_t UTF16_UTF8Str(const char16_t* text, char* out);

/// Converts from the system's encoding. `capacity` and the result are in bytes.
int ConvertPlatformTextToUTF16(const char* text, int length, char16_t* out, int capacity);

} // namespace Project
