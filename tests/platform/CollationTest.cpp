/*
 * Compares pairs of texts in both directions and expects exactly -1, 0 or 1. The tests cover what
 * the options ignore, whether the results form an order that sorting can rely on, and how the
 * order of a language differs from the neutral one. The last test sets an environment variable
 * that stays set for the rest of the process.
 */
#include "platform/text/Collation.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

using namespace platform;

TEST(Collation, IgnoresCaseAndDiacriticsOnRequest)
{
    constexpr uint32_t kCase = kUCCollateCaseInsensitive, kDiacritics = kUCCollateDiacritInsensitive;
    const struct {
        const char* what;
        std::u16string_view first, second;
        uint32_t options;
        int order;
    } cases[] = {
        { "letters", u"apple", u"Banana", 0, -1 },
        { "case", u"a", u"A", 0, -1 },
        { "any case", u"a", u"A", kCase, 0 },
        { "any case, but diacritics", u"a", u"Á", kCase, -1 },
        { "diacritics", u"á", u"a", 0, 1 },
        { "any diacritics", u"á", u"a", kDiacritics, 0 },
        { "any diacritics, but case", u"á", u"A", kDiacritics, -1 },
        { "neither", u"á", u"A", kCase | kDiacritics, 0 },
        { "decomposed", u"e\u0301", u"é", 0, 0 },
        { "wide", u"Ｋｉｖ", u"Kiv", kUCCollateWidthInsensitive, 0 },
        { "narrow", u"ｶﾞ", u"ガ", kUCCollateWidthInsensitive, 0 },
        { "punctuation", u"co-op", u"coop", kCase | kDiacritics, -1 },
        { "a mark that isn't seen", u"co\u00ADop", u"coop", 0, 1 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(UCCompareTextNoLocale(c.options, c.first, c.second), c.order);
        EXPECT_EQ(UCCompareTextNoLocale(c.options, c.second, c.first), -c.order);
    }
}

TEST(Collation, IsAConsistentOrder)
{
    // These are texts that a comparison might skip or mix up: an empty one, control characters,
    // unpaired surrogates, and the same marks in a different order.
    const std::u16string texts[]
        = { u"", u"\u0001", u"\u0002", u"a", u"A", u"a\u0001", u"á", u"ａ", u"-a", u"a-b", u"ab", u"\xD800",
              u"\xDC00\xD800", u"\uFFFD", u"か", u"カ", u"ｶ", u"e\u0323\u0301", u"e\u0301\u0323" };
    for (uint32_t options : { 0x0, 0x8, 0x10, 0x18, 0x4 }) {
        for (const auto& a : texts) {
            for (const auto& b : texts) {
                const int ab = UCCompareTextNoLocale(options, a, b);
                EXPECT_EQ(ab, -UCCompareTextNoLocale(options, b, a));
                for (const auto& c : texts) {
                    // If a ≤ b and b ≤ c, then a ≤ c must hold. Equal texts count as ascending, so
                    // chains through equal texts are tested, too.
                    const bool ascending = ab <= 0 && UCCompareTextNoLocale(options, b, c) <= 0;
                    EXPECT_TRUE(!ascending || UCCompareTextNoLocale(options, a, c) <= 0);
                }
            }
        }
    }
}

TEST(Collation, FollowsTheUsersLanguageOnRequest)
{
    setenv("LC_ALL", "sv_SE.UTF-8", 1);
    // Swedish sorts ö as a letter after z, while the neutral order puts it next to o.
    EXPECT_EQ(UCCompareTextDefault(0, u"ö", u"z"), 1);
    EXPECT_EQ(UCCompareTextNoLocale(0, u"ö", u"z"), -1);
}
