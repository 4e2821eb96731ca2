#pragma once

#include <clocale>
#include <cstdlib>

/// Makes the process German, and answers whether its numbers have a comma now.
inline bool SetGermanLocale()
{
    setenv("LOCPATH", LOCALES, true);
    return std::setlocale(LC_ALL, "de_DE.UTF-8") && *std::localeconv()->decimal_point == ',';
}
