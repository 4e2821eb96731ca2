/*
 * Converts between percent escapes, UTF-8, UTF-16 and the system's encoding in buffers that the
 * caller provides. The framework and platform convert the characters, while the code here adds
 * bounds, terminators and the treatment of sequences that are cut off. UTF8_UTF16 and
 * ConvertPlatformTextToUTF16 write no terminator, so their callers need the returned length.
 */
#include "host/TextConversion.h"

#include "foundation/text/UTF8.h"
#include "platform/text/TextEncoding.h"

#include <algorithm>
#include <cstring>
#include <string>

namespace Project {

namespace {

const uint8_t* Bytes(const char* text)
{
    return reinterpret_cast<const uint8_t*>(text);
}

uint8_t* Bytes(char* text)
{
    return reinterpret_cast<uint8_t*>(text);
}

} // namespace

int unhex(char digit)
{
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    if (digit >= 'A' && digit <= 'F')
        return digit - 'A' + 10;
    if (digit >= 'a' && digit <= 'f')
        return digit - 'a' + 10;
    return 0;
}

void DecodeHexUTF8(const char* text, char* out, size_t capacity, char stop)
{
    const auto atEnd = [&] { return !text || *text == stop || *text == '\n' || *text == '\0'; };
    // At the end this yields 0 without advancing, so an incomplete escape can't run past the
    // terminator: %C becomes the byte C0.
    const auto takeDigit = [&] { return atEnd() ? 0 : unhex(*text++); };
    for (; capacity > 1 && !atEnd(); --capacity) {
        char byte = *text++;
        if (byte == '%') {
            // Read in a statement of its own because the operands of + have no fixed order. %41
            // gives 4 * 16 + 1 = 65, the letter A.
            const int high = takeDigit();
            byte = char(high * 16 + takeDigit());
        }
        *out++ = byte;
    }
    if (capacity > 0)
        *out = '\0';
}

char32_t DecodeUTF8(const char* text, uint32_t& length)
{
    const uint32_t whole = Teskar::SizeUTF8Char(Bytes(text));
    if (whole > 1) {
        // Stops at a zero byte: C3 followed by zero gives 1 instead of 2.
        length = uint32_t(strnlen(text, whole));
        if (length < whole)
            return Teskar::kReplacementCharacter;
    }
    return Teskar::DecodeUTF8(Bytes(text), length);
}

uint32_t EncodeUTF8(char32_t character, char* out)
{
    return Teskar::EncodeUTF8(character, Bytes(out));
}

uint32_t UTF8_UTF16(const char* text, char16_t* out, uint32_t bytes)
{
    const char* const end = text + bytes;
    const char16_t* const begin = out;
    while (text < end) {
        // At least 1, or a stray continuation byte would stall the loop.
        const uint32_t length = std::max(Teskar::SizeUTF8Char(Bytes(text)), 1u);
        if (length > end - text) {
            *out++ = Teskar::kReplacementCharacter;
            break;
        }
        out += Teskar::UTF8_UTF16(Bytes(text), out, 1);
        text += length;
    }
    return uint32_t(out - begin);
}

void UTF8_UTF16Str(const char* text, char16_t* out)
{
    // The zero needs a place of its own, so strlen + 1 units are enough for out.
    out[UTF8_UTF16(text, out, uint32_t(std::strlen(text)))] = 0;
}

uint32_t UTF16_UTF8(const char16_t* text, char* out, uint32_t& count)
{
    return Teskar::UTF16_UTF8(text, Bytes(out), count);
}

uint32_t UTF16_UTF8Str(const char16_t* text, char* out)
{
    // Includes the text's own zero: U+00E9 gives C3 A9 00 and the result 3, and the additional
    // zero goes into the fourth byte.
    uint32_t count = uint32_t(std::char_traits<char16_t>::length(text)) + 1;
    const uint32_t bytes = UTF16_UTF8(text, out, count);
    out[bytes] = '\0';
    return bytes;
}

int ConvertPlatformTextToUTF16(const char* text, int length, char16_t* out, int capacity)
{
    if (length <= 0 || capacity <= 0)
        return 0;
    const platform::TextEncoding encoding
        = platform::UpgradeScriptInfoToTextEncoding(platform::kSystemScript);
    const std::u16string units = platform::ConvertFromTextToUnicode({ text, size_t(length) }, encoding);
    size_t count = std::min(units.size(), size_t(capacity) / sizeof(char16_t));
    // If the first unit left out is a low surrogate, its high half is dropped too. With 0041 D83D
    // DE00 and a capacity of 4 bytes, count falls from 2 to 1.
    const bool splitsPair = count > 0 && count < units.size() && (units[count] & 0xFC00) == 0xDC00;
    count -= splitsPair;
    std::copy_n(units.data(), count, out);
    return int(count * sizeof(char16_t));
}

} // namespace Project
