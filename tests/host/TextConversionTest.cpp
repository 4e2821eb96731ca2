#include "host/TextConversion.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using namespace Project;
using namespace std::string_literals;

TEST(TextConversion, DecodesHexEscapesWithinTheField)
{
    const struct {
        const char* text;
        size_t capacity;
        std::string decoded;
    } cases[] = {
        { "fo%6Fbar\tnext", 20, "foobar" },
        { "a%C3%a9\nnext line", 20, "aé" },
        { "a%zzb", 20, "a" },
        { "a%4\tnext", 20, "a@" },
        { "a%\nnext", 20, "a" },
        { "a%", 20, "a" },
        { "%61%62%63%64", 4, "abc" },
        { "a", 1, "" },
        { nullptr, 1, "" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text ? c.text : "null");
        std::vector<char> out(c.capacity, '#');
        DecodeHexUTF8(c.text, out.data(), out.size(), '\t');
        EXPECT_STREQ(out.data(), c.decoded.c_str());
    }
}

TEST(TextConversion, ReadsMalformedTextWithinItsBytes)
{
    const struct {
        const char* what;
        std::string text;
        std::u16string units;
    } cases[] = {
        { "nothing", "", u"" },
        { "well-formed", "aé中😀", u"aé中😀" },
        { "a stray byte", "a\200b", u"a\uFFFDb" },
        { "five bytes", "\370\210\200\200\200b", u"\uFFFDb" },
        { "cut off", "ab\360\237\230", u"ab\uFFFD" },
        { "cut off at once", "\374", u"\uFFFD" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const std::vector<char> text(c.text.begin(), c.text.end());
        std::u16string units(text.size(), u'#');
        units.resize(UTF8_UTF16(text.data(), units.data(), uint32_t(text.size())));
        EXPECT_EQ(units, c.units);

        std::vector<char16_t> terminated(text.size() + 1, u'#');
        UTF8_UTF16Str(c.text.c_str(), terminated.data());
        EXPECT_EQ(terminated.data(), c.units);
    }

    uint32_t length;
    const char cutOff[] = { '\343', '\201', '\0' };
    EXPECT_EQ(DecodeUTF8(cutOff, length), char32_t(0xFFFD));
    EXPECT_EQ(length, 2u);
    EXPECT_EQ(DecodeUTF8("", length), U'\0');
    EXPECT_EQ(length, 1u);
}

TEST(TextConversion, WritesUTF8)
{
    const char16_t text[] = { 0xD800, u'A', 0xD83D, 0xDE00, 0 };
    char out[3 * 5 + 1];
    EXPECT_EQ(UTF16_UTF8Str(text, out), 9u);
    EXPECT_EQ(std::string(out, 10), "\355\240\200A😀\0\0"s);
    EXPECT_EQ(EncodeUTF8(0x7FFFFFFF, out), 3u);
    EXPECT_EQ(std::string(out, 3), "\uFFFD");
}

TEST(TextConversion, ConvertsAsMuchSystemTextAsFits)
{
    const struct {
        std::string text;
        int capacity;
        std::u16string units;
    } cases[] = {
        { "é\200😀", 100, u"é\uFFFD😀" },
        { "a😀", 5, u"a" },
        { "a😀", 6, u"a😀" },
        { "a", 1, u"" },
        { "a", -1, u"" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        std::u16string units(100, u'#');
        const int bytes
            = ConvertPlatformTextToUTF16(c.text.data(), int(c.text.size()), units.data(), c.capacity);
        EXPECT_EQ(units.substr(0, bytes / 2), c.units);
    }
    EXPECT_EQ(ConvertPlatformTextToUTF16("a", -5, nullptr, 100), 0);
}
