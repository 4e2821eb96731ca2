/*
 * Checks conversions between UTF-8 and single characters, UTF-16, wide and 32-bit text, including
 * six-byte sequences, lone surrogates and stray bytes. FromUTF8 and ToUTF8 wrap the functions that
 * work on raw pointers: they allocate the output, convert, and cut the result to the length
 * returned. The round trips feed the output of one conversion into the next.
 */
#include "foundation/text/UTF8.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

using namespace Teskar;
using namespace std::string_literals;
using testing::ElementsAre;

namespace {

using Bytes = std::vector<uint8_t>;

Bytes Encoded(char32_t character)
{
    Bytes bytes(EncodeUTF8Size(character));
    EXPECT_EQ(EncodeUTF8(character, bytes.data()), bytes.size());
    return bytes;
}

// Buffers have exactly the required size, so that the sanitizer notices a single byte too many.
template <typename Unit>
std::vector<Unit> FromUTF8(
    const Bytes& text, uint32_t chars, uint32_t (*convert)(const uint8_t*, Unit*, uint32_t))
{
    // A character takes at most two units, as a surrogate pair in UTF-16. The returned number of
    // units then cuts off the rest.
    std::vector<Unit> units(2 * chars);
    units.resize(convert(text.data(), units.data(), chars));
    return units;
}

// count comes back as a number of characters, although the conversion receives it as a number of
// units: the pair D83D DE00 goes in as 2 and returns as 1.
template <typename Unit>
Bytes ToUTF8(
    const std::vector<Unit>& units, uint32_t& count, uint32_t (*convert)(const Unit*, uint8_t*, uint32_t&))
{
    // A 16-bit unit needs at most three bytes, since a pair makes only four from two units; a
    // 32-bit unit can need six.
    Bytes text((sizeof(Unit) == 2 ? 3 : 6) * units.size());
    count = uint32_t(units.size());
    text.resize(convert(units.data(), text.data(), count));
    return text;
}

} // namespace

TEST(UTF8, EncodesUpToSixBytesAndReadsThemBack)
{
    // Most rows lie at the points where the length grows, such as 7FF with two bytes and 800 with
    // three. The surrogate D800 is encoded like any other character of its size.
    const struct {
        char32_t character;
        Bytes bytes;
    } cases[] = {
        { 0, { 0 } },
        { 0x7F, { 0x7F } },
        { 0x80, { 0xC2, 0x80 } },
        { 0x7FF, { 0xDF, 0xBF } },
        { 0x800, { 0xE0, 0xA0, 0x80 } },
        { 0xD800, { 0xED, 0xA0, 0x80 } },
        { 0xFFFF, { 0xEF, 0xBF, 0xBF } },
        { 0x10000, { 0xF0, 0x90, 0x80, 0x80 } },
        { 0x1FFFFF, { 0xF7, 0xBF, 0xBF, 0xBF } },
        { 0x200000, { 0xF8, 0x88, 0x80, 0x80, 0x80 } },
        { 0x3FFFFFF, { 0xFB, 0xBF, 0xBF, 0xBF, 0xBF } },
        { 0x4000000, { 0xFC, 0x84, 0x80, 0x80, 0x80, 0x80 } },
        { 0x7FFFFFFE, { 0xFD, 0xBF, 0xBF, 0xBF, 0xBF, 0xBE } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(uint32_t(c.character));
        EXPECT_EQ(Encoded(c.character), c.bytes);
        uint32_t size;
        EXPECT_EQ(DecodeUTF8(c.bytes.data(), size), c.character);
        EXPECT_EQ(size, c.bytes.size());
    }
    // 7FFFFFFE above still gets bytes of its own, but these two values become U+FFFD, which is EF
    // BF BD.
    EXPECT_THAT(Encoded(0x7FFFFFFF), ElementsAre(0xEF, 0xBF, 0xBD));
    EXPECT_THAT(Encoded(0xFFFFFFFF), ElementsAre(0xEF, 0xBF, 0xBD));

    uint32_t size;
    const uint8_t stray = 0x80;
    EXPECT_EQ(DecodeUTF8(&stray, size), kReplacementCharacter);
    // A size of 0 means that a caller who steps by it would stay where it is, so stray bytes need
    // separate handling.
    EXPECT_EQ(size, 0u);
}

TEST(UTF8, CountsAndRepairs)
{
    // The two bytes of é fall on offsets 15 and 16, on either side of a 16-byte boundary. The
    // count is 15 + 1 + 40 = 56.
    const std::string longASCII(40, 'x'), acrossBlocks = std::string(15, 'x') + "é" + longASCII;
    const struct {
        const char* what;
        std::string text;
        uint32_t repaired;
        std::string after;
        uint32_t unrepaired;
    } cases[] = {
        // Octal, because a letter after a hexadecimal escape could become part of it.
        { "nothing", "", 0, "", 0 },
        { "an old copyright sign", "A\251B", 3, "AcB", 3 },
        { "a stray byte", "A\200B", 3, "A?B", 1 },
        { "stray bytes behind long text", longASCII + "\200\251", 42, longASCII + "?c", 40 },
        { "a sequence that is cut off", longASCII + "\374\200", 41, longASCII + "\374\200", 41 },
        { "a sequence without its bytes", "\343abc", 2, "\343abc", 2 },
        { "a sequence across two blocks", acrossBlocks, 56, acrossBlocks, 56 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Bytes text(c.text.begin(), c.text.end());
        EXPECT_EQ(CountUTF8Chars(text.data(), uint32_t(text.size()), false, '?'), c.unrepaired);
        // The function gets a writable buffer, so the second run starts again from the original
        // bytes.
        text.assign(c.text.begin(), c.text.end());
        EXPECT_EQ(CountUTF8Chars(text.data(), uint32_t(text.size()), true, '?'), c.repaired);
        EXPECT_EQ(std::string(text.begin(), text.end()), c.after);
    }
}

TEST(UTF8, ConvertsMixedTextBothWays)
{
    // Characters of every length are tried at every position in a block.
    const std::u32string characters = U"é中😀";
    for (uint32_t before = 0; before < 35; ++before) {
        for (uint32_t after = 0; after < 35; after += 17) {
            const std::u32string text
                = std::u32string(before, U'a') + characters + std::u32string(after, U'b');
            const std::vector<char32_t> unicode(text.begin(), text.end());
            const uint32_t chars = uint32_t(text.size());
            Bytes utf8(6 * chars);
            utf8.resize(Unicode_UTF8(unicode.data(), utf8.data(), chars));
            // é, 中 and 😀 take 2 + 3 + 4 = 9 bytes. The checks below all build on this text, so a
            // wrong size ends the test.
            ASSERT_EQ(utf8.size(), before + 9 + after);
            EXPECT_EQ(SizeUTF8Range(utf8.data(), chars), utf8.size());
            EXPECT_EQ(SizeUTF8Range(utf8.data(), before + 1), before + 2);

            uint32_t count;
            const auto utf16 = FromUTF8(utf8, chars, UTF8_UTF16);
            // 😀 becomes a surrogate pair, hence one unit more than there are characters.
            EXPECT_EQ(utf16.size(), chars + 1);
            EXPECT_EQ(ToUTF8(utf16, count, UTF16_UTF8), utf8);
            EXPECT_EQ(count, chars);
            const auto wide = FromUTF8(utf8, chars, UTF8_WChar);
            // Wide text has to hold the same units as UTF-16, with the pair kept as two units even
            // where wchar_t has 32 bits.
            EXPECT_TRUE(std::equal(wide.begin(), wide.end(), utf16.begin(), utf16.end()));
            EXPECT_EQ(ToUTF8(wide, count, WChar_UTF8), utf8);
            EXPECT_EQ(count, chars);
            EXPECT_EQ(FromUTF8(utf8, chars, UTF8_Unicode), unicode);
        }
    }
}

TEST(UTF8, PairsSurrogatesOnlyInOrder)
{
    uint32_t count;
    const auto utf8 = [&](std::vector<char16_t> units) { return ToUTF8(units, count, UTF16_UTF8); };
    EXPECT_THAT(utf8({ 0xD83D, 0xDE00 }), ElementsAre(0xF0, 0x9F, 0x98, 0x80));
    EXPECT_EQ(count, 1u);
    // A surrogate without its partner is kept as a character of three bytes, and so are two in the
    // wrong order.
    EXPECT_THAT(utf8({ 0xD83D }), ElementsAre(0xED, 0xA0, 0xBD));
    EXPECT_EQ(count, 1u);
    EXPECT_THAT(utf8({ 0xDE00, 0xD83D }), ElementsAre(0xED, 0xB8, 0x80, 0xED, 0xA0, 0xBD));
    EXPECT_EQ(count, 2u);

    EXPECT_THAT(FromUTF8({ 0xF0, 0x9F, 0x98, 0x80 }, 1, UTF8_UTF16), ElementsAre(0xD83D, 0xDE00));
    EXPECT_THAT(FromUTF8({ 0xF4, 0x90, 0x80, 0x80 }, 1, UTF8_UTF16), ElementsAre(0xFFFD)); // U+110000
}

TEST(UTF8, RepeatsCharacters)
{
    Bytes out(6);
    const Bytes accented = { 0xC3, 0xA9 };
    RepeatUTF8Char(accented.data(), 2, 3, out.data());
    EXPECT_THAT(out, ElementsAre(0xC3, 0xA9, 0xC3, 0xA9, 0xC3, 0xA9));
    // Seven bytes are more than a character can have, so nothing may be written: three copies
    // would need 21 bytes, and out has 6.
    RepeatUTF8Char(accented.data(), 7, 3, out.data());
    EXPECT_THAT(out, ElementsAre(0xC3, 0xA9, 0xC3, 0xA9, 0xC3, 0xA9));

    const Bytes latin = { 'c', 'a', 'f', 0xE9 };
    // E9 isn't ASCII and becomes a single question mark, so the length stays 4.
    EXPECT_EQ(ASCII_UTF8(latin.data(), out.data(), 4), 4u);
    EXPECT_EQ(std::string(out.begin(), out.begin() + 4), "caf?");
}
