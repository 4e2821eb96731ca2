#include "platform/text/CFLocale.h"

#include <unicode/dcfmtsym.h>
#include <unicode/locid.h>

#include <cstdlib>
#include <string_view>

namespace platform {

namespace {

// The user's setting for a category, such as LC_NUMERIC. The C locale isn't a user's language, so it is
// treated as American English, which writes numbers the same way.
icu::Locale UserLocale(const char* category)
{
    for (const char* variable : { "LC_ALL", category, "LANG" }) {
        const char* set = std::getenv(variable);
        if (!set || !*set)
            continue;
        const std::string_view name(set);
        if (name == "C" || name == "POSIX" || name.starts_with("C."))
            break;
        return icu::Locale::createCanonical(set);
    }
    return icu::Locale::getUS();
}

} // namespace

CFLocale CFLocaleCopyCurrent()
{
    UErrorCode status = U_ZERO_ERROR;
    const icu::DecimalFormatSymbols symbols(UserLocale("LC_NUMERIC"), status);
    const auto separator = [&](icu::DecimalFormatSymbols::ENumberFormatSymbol symbol) {
        const icu::UnicodeString& text = symbols.getConstSymbol(symbol);
        return std::u16string(text.getBuffer(), size_t(text.length()));
    };
    return { UserLocale("LC_MESSAGES").getBaseName(),
        separator(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol),
        separator(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol) };
}

} // namespace platform
