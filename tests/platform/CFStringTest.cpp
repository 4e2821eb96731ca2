/*
 * Checks that text goes from UTF-8 to CFString and back unchanged, that malformed bytes are
 * refused with null, and that case changes don't depend on the locale. Strings are counted
 * references, so each one created is released.
 */
#include "platform/text/CFString.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>

using namespace platform;
using namespace std::string_literals;

namespace {

std::string Changed(const char* text, void (*change)(CFMutableString*))
{
    CFString* string = CFStringCreateWithBytes(text, std::strlen(text));
    CFMutableString* copy = CFStringCreateMutableCopy(string);
    change(copy);
    const std::string result = CFStringGetBytes(copy);
    copy->release();
    string->release();
    return result;
}

} // namespace

TEST(CFString, AcceptsOnlyWellFormedUTF8)
{
    const struct {
        std::string utf8;
        int units; // -1: refused
    } cases[] = {
        { "", 0 },
        { "a\0b"s, 3 },
        { "é", 1 },
        { "😀", 2 },
        { "\x80", -1 },
        { "a\xC3", -1 },
        { "\xC0\x80", -1 },
        { "\xED\xA0\x80", -1 },
        { "\xF8\x88\x80\x80\x80", -1 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.utf8);
        CFString* text = CFStringCreateWithBytes(c.utf8.data(), c.utf8.size());
        ASSERT_EQ(text != nullptr, c.units >= 0);
        if (text) {
            // Length counts UTF-16 units, so the emoji, which lies beyond U+FFFF, takes two.
            EXPECT_EQ(CFStringGetLength(text), size_t(c.units));
            EXPECT_EQ(CFStringGetBytes(text), c.utf8);
            text->release();
        }
    }
}

TEST(CFString, ChangesCaseTheSameInEveryLocale)
{
    // Turkish has a different capital i.
    setenv("LC_ALL", "tr_TR.UTF-8", 1);
    // A capital sigma at the end of a word becomes ς, not σ.
    EXPECT_EQ(Changed("TITLE ÉΣ", CFStringLowercase), "title éς");
    EXPECT_EQ(Changed("title straße", CFStringUppercase), "TITLE STRASSE");
    // U+0958 is excluded from composition, so it's taken apart while e and the accent are joined.
    EXPECT_EQ(Changed("e\u0301 \u0958", CFStringNormalize), "é \u0915\u093C");
}
