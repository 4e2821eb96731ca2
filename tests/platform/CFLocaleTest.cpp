/*
 * Sets the locale variables of the environment and checks what CFLocaleCopyCurrent makes of them.
 * LC_ALL goes before LC_NUMERIC, which goes before LANG, and an empty value counts as not set.
 */
#include "platform/text/CFLocale.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace platform;

TEST(CFLocale, ReadsTheUsersSettings)
{
    const struct {
        const char *all, *numeric, *language;
        const char* identifier;
        std::u16string decimal, grouping;
    } cases[] = {
        { "", "", "", "en_US", u".", u"," },
        { "", "", "C.UTF-8", "en_US", u".", u"," },
        { "", "", "de_DE.UTF-8", "de_DE", u",", u"." },
        { "", "de_DE@euro", "en_GB.UTF-8", "en_GB", u",", u"." },
        { "POSIX", "de_DE", "de_DE", "en_US", u".", u"," },
        { "", "", "xx_YY", "xx_YY", u".", u"," },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.language);
        setenv("LC_ALL", c.all, 1);
        setenv("LC_NUMERIC", c.numeric, 1);
        setenv("LC_MESSAGES", "", 1);
        setenv("LANG", c.language, 1);
        // The settings are read anew for each case: with de_DE for numbers and en_GB as LANG, the
        // separators are German but the identifier stays en_GB.
        const CFLocale locale = CFLocaleCopyCurrent();
        EXPECT_EQ(locale.identifier, c.identifier);
        EXPECT_EQ(locale.decimalSeparator, c.decimal);
        EXPECT_EQ(locale.groupingSeparator, c.grouping);
    }
}
