#pragma once

#include "foundation/CPoint.h"

#include <algorithm>

namespace Teskar {

/// A rectangle, given by its edges. The right and bottom edges are just outside the covered area, but
/// `Contains` treats points on them as inside.
template <typename T> struct CRectT {
    T left = 0;
    T top = 0;
    T right = 0;
    T bottom = 0;

    static const CRectT kZero;

    constexpr CRectT() = default;
    constexpr CRectT(T l, T t, T r, T b)
        : left(l)
        , top(t)
        , right(r)
        , bottom(b)
    {
    }
    /// An empty rectangle at a point.
    explicit constexpr CRectT(const CPointT<T>& point)
        : CRectT(point.x, point.y, point.x, point.y)
    {
    }
    template <typename From>
    requires(!std::is_same_v<From, T>) CRectT(const CRectT<From>& other)
        : left(CastCoordinate<T>(other.left))
        , top(CastCoordinate<T>(other.top))
        , right(CastCoordinate<T>(other.right))
        , bottom(CastCoordinate<T>(other.bottom))
    {
    }

    constexpr T Left() const { return left; }
    constexpr T Top() const { return top; }
    constexpr T Right() const { return right; }
    constexpr T Bottom() const { return bottom; }
    constexpr T Width() const { return right - left; }
    constexpr T Height() const { return bottom - top; }
    constexpr T W() const { return Width(); }
    constexpr T H() const { return Height(); }
    constexpr CPointT<T> Size() const { return { Width(), Height() }; }
    constexpr CPointT<T> TopLeft() const { return { left, top }; }
    constexpr bool IsEmpty() const { return left >= right || top >= bottom; }

    void SetSize(const CPointT<T>& size)
    {
        right = left + size.x;
        bottom = top + size.y;
    }
    void Offset(T dx, T dy)
    {
        left += dx;
        right += dx;
        top += dy;
        bottom += dy;
    }
    void Inset(T amount)
    {
        left += amount;
        top += amount;
        right -= amount;
        bottom -= amount;
    }
    /// Moves each side inwards by its own width.
    void Inset(const CRectT& sides)
    {
        left += sides.left;
        top += sides.top;
        right -= sides.right;
        bottom -= sides.bottom;
    }
    void Outset(const CRectT& sides)
    {
        left -= sides.left;
        top -= sides.top;
        right += sides.right;
        bottom += sides.bottom;
    }

    constexpr bool Contains(const CPointT<T>& point) const
    {
        return left <= point.x && point.x <= right && top <= point.y && point.y <= bottom;
    }

    /// Whether the pixel to the right of and below a point is inside.
    constexpr bool ContainsPixel(const CPointT<T>& point) const
    {
        return left <= point.x && point.x < right && top <= point.y && point.y < bottom;
    }

    /// Calculates the intersection. If it is empty, the result is a zero rectangle and false.
    static bool _Intersect(const CRectT& a, const CRectT& b, CRectT& result)
    {
        result = { std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
            std::min(a.bottom, b.bottom) };
        if (!result.IsEmpty())
            return true;
        result = {};
        return false;
    }
    bool Intersect(const CRectT& other) { return _Intersect(*this, other, *this); }

    /// Calculates the smallest rectangle that contains both; empty ones are ignored.
    static bool _Union(const CRectT& a, const CRectT& b, CRectT& result)
    {
        if (a.IsEmpty() || b.IsEmpty())
            result = !a.IsEmpty() ? a : !b.IsEmpty() ? b : CRectT();
        else
            result = { std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
                std::max(a.bottom, b.bottom) };
        return !result.IsEmpty();
    }

    /// Maps the rectangle from one frame to another, scaling each axis separately.
    void Map(const CRectT& from, const CRectT& to, double (*round)(double))
    {
        const auto map = [round](T c, T fromStart, T fromEnd, T toStart, T toEnd) {
            const double span = double(fromEnd) - fromStart;
            const double scale = span == 0 ? 0 : (double(toEnd) - toStart) / span;
            return CastCoordinate<T>(round((double(c) - fromStart) * scale + toStart));
        };
        left = map(left, from.left, from.right, to.left, to.right);
        right = map(right, from.left, from.right, to.left, to.right);
        top = map(top, from.top, from.bottom, to.top, to.bottom);
        bottom = map(bottom, from.top, from.bottom, to.top, to.bottom);
    }

    friend constexpr bool operator==(const CRectT&, const CRectT&) = default;
};

template <typename T> inline constexpr CRectT<T> CRectT<T>::kZero{};

using CRectS = CRectT<int16_t>;
using CRectL = CRectT<int32_t>;
using CRectF = CRectT<float>;
using CRectD = CRectT<double>;

} // namespace Teskar
