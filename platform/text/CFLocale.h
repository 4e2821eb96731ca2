#pragma once

#include <string>

namespace platform {

/// The user's language and number format. They come from the environment, not from the process's locale,
/// which keeps the number format of the C locale.
struct CFLocale {
    /// Language and region, such as "de_DE".
    std::string identifier;
    std::u16string decimalSeparator;
    std::u16string groupingSeparator;
};

CFLocale CFLocaleCopyCurrent();

} // namespace platform
