/*
 * Converts text between the framework's UTF-8 and UTF-16, wide, UTF-32 or ASCII text, and counts
 * and measures it. A caller first gets a character count from CountUTF8Chars, which also deals
 * with stray bytes, and passes it to the decoders, which step from first byte to first byte until
 * the count is used up. FromUTF8 and ToUTF8 hold the loops that most of the public conversions
 * share. Nothing here allocates memory or keeps state between calls.
 */
#include "foundation/text/UTF8.h"

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <type_traits>

extern "C" const uint8_t gUTF8Bytes[256] = {
    // clang-format off
    1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,  1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,  1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,  1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,  1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1,
    0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,  0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,  0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,
    2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2,  2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,  4, 4, 4, 4, 4, 4, 4, 4, 5, 5, 5, 5, 6, 6, 6, 6,
    // clang-format on
};

namespace Teskar {

namespace {

// ASCII is copied in blocks of this many characters. A block that contains anything else is copied character
// by character, so that mixed text isn't checked repeatedly.
constexpr uint32_t kBlock = 16;

template <typename Unit> bool IsASCIIBlock(const Unit* text)
{
    // Word by word, since the compiler's own vector reduction is slower.
    using Bits = std::make_unsigned_t<Unit>;
    // Repeats the bits above 0x7F in every unit of a word: 0x8080808080808080 for bytes,
    // 0xFF80FF80FF80FF80 for 16-bit units.
    constexpr uint64_t kBeyondASCII = ~uint64_t(0) / Bits(~Bits(0)) * Bits(~Bits(0x7F));
    uint64_t words[kBlock * sizeof(Unit) / sizeof(uint64_t)];
    std::memcpy(words, text, sizeof(words));
    uint64_t bits = 0;
    for (uint64_t word : words)
        bits |= word;
    return (bits & kBeyondASCII) == 0;
}

template <typename From, typename To> To* CopyBlock(const From* text, To* out)
{
    // Bytes can alias anything, which would prevent a direct copy from being vectorised.
    From block[kBlock];
    std::copy_n(text, kBlock, block);
    return std::copy_n(block, kBlock, out);
}

template <typename Unit> Unit* PutUTF16(char32_t character, Unit* out)
{
    // The low half needs no subtraction, as the low ten bits of 0x10000 are zero. U+1F600 gives
    // 0xF600 >> 10 = 0x3D, so 0xD83D, and then 0x200, so 0xDE00.
    if (character < 0x10000) {
        *out++ = Unit(character);
    } else if (character < 0x110000) {
        *out++ = Unit(0xD800 + ((character - 0x10000) >> 10));
        *out++ = Unit(0xDC00 + (character & 0x3FF));
    } else {
        *out++ = Unit(kReplacementCharacter);
    }
    return out;
}

char32_t* PutUnicode(char32_t character, char32_t* out)
{
    *out++ = character;
    return out;
}

template <typename Unit, Unit* (*Put)(char32_t, Unit*)>
uint32_t FromUTF8(const uint8_t* text, Unit* out, uint32_t chars)
{
    const Unit* const begin = out;
    while (chars > 0) {
        const uint32_t block = std::min(chars, kBlock);
        chars -= block;
        // Sixteen characters take up at least sixteen bytes, so the check stays within the text.
        // With fewer characters left it could read past the end.
        if (block == kBlock && IsASCIIBlock(text)) {
            out = CopyBlock(text, out);
            text += kBlock;
            continue;
        }
        for (uint32_t i = 0; i < block; ++i) {
            uint32_t size;
            out = Put(DecodeUTF8(text, size), out);
            text += size;
        }
    }
    return uint32_t(out - begin);
}

template <typename Unit> uint32_t ToUTF8(const Unit* text, uint8_t* out, uint32_t& count)
{
    const Unit* const end = text + count;
    const uint8_t* const begin = out;
    while (text < end) {
        const Unit* const blockEnd = text + std::min<size_t>(kBlock, end - text);
        if (blockEnd - text == kBlock && IsASCIIBlock(text)) {
            out = CopyBlock(text, out);
            text = blockEnd;
            continue;
        }
        while (text < blockEnd) {
            char32_t character = *text++;
            // The second half is checked against the end of the text, not of the block, so a pair
            // that straddles two blocks is still joined. 0xD83D 0xDE00 becomes 0x10000 + 0xF400 +
            // 0x200 = 0x1F600. A half without its partner is encoded on its own.
            if ((character & ~0x3FFu) == 0xD800 && text < end && (*text & ~0x3FFu) == 0xDC00) {
                character = 0x10000 + ((character & 0x3FF) << 10) + (*text++ & 0x3FF);
                --count;
            }
            out += EncodeUTF8(character, out);
        }
    }
    return uint32_t(out - begin);
}

} // namespace

uint32_t SizeUTF8Range(const uint8_t* text, uint32_t chars)
{
    const uint8_t* const begin = text;
    while (chars > 0) {
        const uint32_t block = std::min(chars, kBlock);
        chars -= block;
        if (block == kBlock && IsASCIIBlock(text)) {
            text += kBlock;
            continue;
        }
        for (uint32_t i = 0; i < block; ++i)
            text += SizeUTF8Char(text);
    }
    return uint32_t(text - begin);
}

uint32_t CountUTF8Chars(uint8_t* text, uint32_t bytes, bool repair, uint8_t replacement)
{
    uint32_t count = 0;
    // On 64-bit systems the position is wider than the byte count, so stepping beyond the end
    // can't wrap. A sequence that is cut off there pushes it past the end, and the loop stops with
    // that character counted.
    for (size_t position = 0; position < bytes;) {
        const size_t blockEnd = std::min<size_t>(position + kBlock, bytes);
        if (blockEnd - position == kBlock && IsASCIIBlock(text + position)) {
            position = blockEnd;
            count += kBlock;
            continue;
        }
        while (position < blockEnd) {
            uint8_t& first = text[position];
            const uint32_t size = SizeUTF8Char(&first);
            if (size == 0) {
                // Only a byte where a character should start gets here. In C3 A9 the A9 is skipped
                // as part of its sequence, while a lone A9 is rewritten even without repair.
                if (first == 0xA9)
                    first = 'c';
                else if (repair)
                    first = replacement;
                else
                    return count;
            }
            position += std::max(size, 1u);
            ++count;
        }
    }
    return count;
}

char32_t DecodeUTF8(const uint8_t* text, uint32_t& size)
{
    // The sum of the marker bits in a sequence, by length.
    static constexpr uint32_t kMarkers[] = { 0, 0, 0x3080, 0xE2080, 0x3C82080, 0xFA082080, 0x82082080 };
    size = SizeUTF8Char(text);
    if (size == 0)
        return kReplacementCharacter;
    // Adds up the bytes with their marker bits and subtracts those in one go: C3 A9 gives 0xC3 *
    // 64 + 0xA9 = 0x3169, and less 0x3080 that is 0xE9. Six bytes overflow the sum, but the
    // subtraction wraps the same way.
    uint32_t sum = *text;
    for (uint32_t i = 1; i < size; ++i)
        sum = sum * 64 + text[i];
    return sum - kMarkers[size];
}

uint32_t EncodeUTF8Size(char32_t character)
{
    if (character < 0x80)
        return 1;
    if (character < 0x800)
        return 2;
    // The replacement character takes three bytes, so the upper limit has to match the one in
    // EncodeUTF8.
    if (character < 0x10000 || character >= 0x7FFFFFFF)
        return 3;
    if (character < 0x200000)
        return 4;
    return character < 0x4000000 ? 5 : 6;
}

uint32_t EncodeUTF8(char32_t character, uint8_t* out)
{
    static constexpr uint8_t kFirstByte[] = { 0, 0, 0xC0, 0xE0, 0xF0, 0xF8, 0xFC };
    const uint32_t size = EncodeUTF8Size(character);
    if (character >= 0x7FFFFFFF)
        character = kReplacementCharacter;
    // Takes six bits at a time, from the last byte backwards, and leaves the rest for the first.
    // 0xE9 puts A9 in the second byte and 0xC0 | 3 = C3 in the first.
    for (uint32_t i = size - 1; i > 0; --i) {
        out[i] = uint8_t(0x80 | (character & 0x3F));
        character >>= 6;
    }
    out[0] = uint8_t(kFirstByte[size] | character);
    return size;
}

void RepeatUTF8Char(const uint8_t* character, uint32_t size, uint32_t count, uint8_t* out)
{
    uint8_t sequence[6];
    if (size > sizeof(sequence))
        return;
    // Working from a copy lets the output overlap the character, which may lie in the buffer that
    // is being filled.
    std::copy_n(character, size, sequence);
    for (; count > 0; --count)
        out = std::copy_n(sequence, size, out);
}

uint32_t UTF8_UTF16(const uint8_t* text, char16_t* out, uint32_t chars)
{
    return FromUTF8<char16_t, PutUTF16>(text, out, chars);
}

uint32_t UTF8_WChar(const uint8_t* text, wchar_t* out, uint32_t chars)
{
    // Wide units get surrogate pairs even where they have 32 bits; ToUTF8 joins them again.
    return FromUTF8<wchar_t, PutUTF16>(text, out, chars);
}

uint32_t UTF8_Unicode(const uint8_t* text, char32_t* out, uint32_t chars)
{
    return FromUTF8<char32_t, PutUnicode>(text, out, chars);
}

uint32_t UTF16_UTF8(const char16_t* text, uint8_t* out, uint32_t& count)
{
    return ToUTF8(text, out, count);
}

uint32_t WChar_UTF8(const wchar_t* text, uint8_t* out, uint32_t& count)
{
    return ToUTF8(text, out, count);
}

uint32_t Unicode_UTF8(const char32_t* text, uint8_t* out, uint32_t count)
{
    const uint8_t* const begin = out;
    for (uint32_t i = 0; i < count; ++i)
        out += EncodeUTF8(text[i], out);
    return uint32_t(out - begin);
}

uint32_t ASCII_UTF8(const uint8_t* text, uint8_t* out, uint32_t count)
{
    // Each byte in gives one byte out, so a two-byte character turns into two question marks.
    std::transform(text, text + count, out, [](uint8_t byte) { return byte < 0x80 ? byte : uint8_t('?'); });
    return count;
}

} // namespace Teskar
