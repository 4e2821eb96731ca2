#pragma once

#include <string>

namespace platform {

/// How the user writes, from the environment and not from the process's locale, whose numbers stay
/// those of the C language.
struct CFLocale {
    /// Language and region, such as "de_DE".
    std::string identifier;
    std::u16string decimalSeparator;
    std::u16string groupingSeparator;
};

CFLocale CFLocaleCopyCurrent();

} // namespace platform
