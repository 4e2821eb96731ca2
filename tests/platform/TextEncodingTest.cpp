/*
 * Converts short texts between bytes and UTF-16 in several encodings, in both directions, and
 * checks what replaces input that can't be converted.
 */
#include "platform/text/TextEncoding.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(TextEncoding, ConvertsBothWays)
{
    const struct {
        const char* what;
        TextEncoding encoding;
        std::string bytes;
        std::u16string text;
    } cases[] = {
        { "Roman", 0, "caf\x8E", u"café" },
        { "Japanese", 1, "\x83\x4A", u"カ" },
        { "the host's", 2, "café 😀", u"café 😀" },
        { "the system's", CFStringGetSystemEncoding(), "café 😀", u"café 😀" },
        { "Hebrew", 5, "\xE0", u"א" },
        { "Cyrillic", 7, "\x80", u"А" },
        { "Simplified Chinese", 25, "\xD6\xD0", u"中" },
        { "nothing", 0, "", u"" },
    };
    for (const auto& c : cases) {
        // Names the encoding in a failure, since all cases share the same two checks.
        SCOPED_TRACE(c.what);
        EXPECT_EQ(ConvertFromTextToUnicode(c.bytes, c.encoding), c.text);
        EXPECT_EQ(ConvertFromUnicodeToText(c.text, c.encoding), c.bytes);
    }
}

TEST(TextEncoding, ReplacesUnsupportedCharacters)
{
    EXPECT_EQ(ConvertFromUnicodeToText(u"a中b", 0), "a?b");
    // Half of a surrogate pair is no character, so it is replaced too.
    EXPECT_EQ(ConvertFromUnicodeToText(u"a\xD800", 2), "a?");
    // The stray byte 80 and the unfinished sequence E3 81 each become a single replacement
    // character.
    EXPECT_EQ(ConvertFromTextToUnicode("a\x80z\xE3\x81", 2), u"a\uFFFDz\uFFFD");
    // An unknown encoding gives an empty result, not replacements.
    EXPECT_EQ(ConvertFromUnicodeToText(u"a", 1000), "");
    EXPECT_EQ(ConvertFromTextToUnicode("a", 1000), u"");
}
