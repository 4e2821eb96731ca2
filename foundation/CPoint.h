/*
 * Supplies a pair of coordinates in four numeric types, with arithmetic, distances and implicit
 * conversion between the types. Sums and differences of 16-bit points are calculated as int and
 * cast back, so a result outside the range keeps only its lower 16 bits.
 */
#pragma once

#include "foundation/Numbers.h"

#include <cmath>
#include <cstdint>
#include <type_traits>

namespace Teskar {

/// Converts a coordinate to another type. Floating-point values are truncated and limited to 32 bits; 16-bit
/// results keep the lower half of that.
template <typename To, typename From> To CastCoordinate(From value)
{
    // Without the limit, converting a floating-point value beyond the range of To would be
    // undefined. For int16_t, 70000.9 first becomes 70000 and then 4464 (70000 - 65536).
    if constexpr (std::is_integral_v<To> && std::is_floating_point_v<From>)
        return To(Saturate<int32_t>(value));
    else
        return To(value);
}

/// A horizontal and a vertical coordinate.
template <typename T> struct CPointT {
    T x = 0;
    T y = 0;

    constexpr CPointT() = default;
    constexpr CPointT(T horizontal, T vertical)
        : x(horizontal)
        , y(vertical)
    {
    }
    explicit constexpr CPointT(T both) requires std::is_same_v<T, double> : CPointT(both, both) { }
    template <typename From>
    requires(!std::is_same_v<From, T>) CPointT(const CPointT<From>& other)
        : x(CastCoordinate<T>(other.x))
        , y(CastCoordinate<T>(other.y))
    {
    }

    void Offset(T dx, T dy)
    {
        x += dx;
        y += dy;
    }

    double DistanceSqrTo(const CPointT& other) const
    {
        // Subtracting in double keeps 32-bit coordinates that are far apart from overflowing.
        const double dx = double(other.x) - x;
        const double dy = double(other.y) - y;
        return dx * dx + dy * dy;
    }
    // Truncated for integer types: from (0, 0) to (1, 1) it is 1, not 1.41.
    T DistanceTo(const CPointT& other) const { return T(std::sqrt(DistanceSqrTo(other))); }

    friend constexpr bool operator==(const CPointT&, const CPointT&) = default;
    friend constexpr CPointT operator+(const CPointT& a, const CPointT& b)
    {
        return { T(a.x + b.x), T(a.y + b.y) };
    }
    friend constexpr CPointT operator-(const CPointT& a, const CPointT& b)
    {
        return { T(a.x - b.x), T(a.y - b.y) };
    }
    constexpr CPointT operator-() const { return { T(-x), T(-y) }; }
};

using CPointS = CPointT<int16_t>;
using CPointL = CPointT<int32_t>;
using CPointF = CPointT<float>;
using CPointD = CPointT<double>;

} // namespace Teskar
