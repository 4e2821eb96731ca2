#pragma once

#include <clocale>
#include <cstdlib>

/// Switches the process to a German locale. Returns whether numbers now have a decimal comma.
inline bool SetGermanLocale()
{
    setenv("LOCPATH", LOCALES, true);
    return std::setlocale(LC_ALL, "de_DE.UTF-8") && *std::localeconv()->decimal_point == ',';
}
