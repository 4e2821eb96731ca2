#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

namespace Teskar {

/// Truncates a value and limits it to the range of the result. Not-a-number becomes 0.
template <typename Integer> Integer Saturate(double value)
{
    using Limits = std::numeric_limits<Integer>;
    // The largest 64-bit integer can't be represented as a double, so the upper bound is the power of two
    // above it.
    const double above = std::ldexp(1.0, Limits::digits);
    if (std::isnan(value))
        return 0;
    if (value >= above)
        return Limits::max();
    if (value <= double(Limits::min()))
        return Limits::min();
    return Integer(value);
}

/// The same for integers.
template <typename Integer, std::integral Value> constexpr Integer Saturate(Value value)
{
    using Limits = std::numeric_limits<Integer>;
    if (std::cmp_less(value, Limits::min()))
        return Limits::min();
    return std::cmp_greater(value, Limits::max()) ? Limits::max() : Integer(value);
}

/// Rounds half away from zero.
inline double RoundF(double value)
{
    return value >= 0 ? std::floor(value + 0.5) : std::ceil(value - 0.5);
}

/// Leaves the value unchanged, for functions that take a rounding function.
inline double CastF(double value)
{
    return value;
}

double CeilF(double value);
double FloorF(double value);

/// Rounds toward zero.
double TruncF(double value);

/// 16.16 fixed-point numbers.
int32_t TIntToFix(int32_t value);
double TFixToFloat(int32_t fixed);
int32_t TFloatToFix(double value);

double PI();
double DegreesToRadians(double degrees);
double RadiansToDegrees(double radians);

} // namespace Teskar
