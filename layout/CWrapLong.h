#pragma once

#include <compare>

namespace Teskar {

/// An integer in the layout language. Texts can contain any number, so sums and products wrap around.
class CWrapLong {
public:
    constexpr CWrapLong(long value = 0)
        : fValue(value)
    {
    }

    constexpr long Value() const { return fValue; }

    friend constexpr CWrapLong operator+(CWrapLong a, CWrapLong b) { return long(a.Bits() + b.Bits()); }
    friend constexpr CWrapLong operator-(CWrapLong a, CWrapLong b) { return long(a.Bits() - b.Bits()); }
    friend constexpr CWrapLong operator*(CWrapLong a, CWrapLong b) { return long(a.Bits() * b.Bits()); }
    constexpr CWrapLong operator-() const { return CWrapLong() - *this; }
    constexpr CWrapLong& operator+=(CWrapLong other) { return *this = *this + other; }
    constexpr CWrapLong Half() const { return fValue / 2; }

    friend constexpr auto operator<=>(CWrapLong, CWrapLong) = default;

private:
    constexpr unsigned long Bits() const { return static_cast<unsigned long>(fValue); }

    long fValue;
};

} // namespace Teskar
