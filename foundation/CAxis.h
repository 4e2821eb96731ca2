#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

/// A range along an axis. The end is exclusive.
struct CSpan {
    int32_t start = 0;
    int32_t end = 0;

    constexpr int32_t Length() const { return end - start; }
    constexpr int32_t Center() const { return (start + end) / 2; }
    constexpr CSpan MovedBy(int32_t distance) const { return { start + distance, end + distance }; }
};

/// An axis, with the names of its members in points and rectangles. Code that works the same for both axes,
/// or for both orientations of a bar, is written once in terms of an axis.
struct CAxis {
    int32_t CPointL::*at;
    int32_t CRectL::*start;
    int32_t CRectL::*end;

    constexpr const CAxis& Across() const;

    constexpr CSpan Of(const CRectL& rect) const { return { rect.*start, rect.*end }; }
    constexpr void Set(CRectL& rect, const CSpan& span) const
    {
        rect.*start = span.start;
        rect.*end = span.end;
    }
    constexpr CPointL Point(int32_t along, int32_t across) const
    {
        CPointL point;
        point.*at = along;
        point.*Across().at = across;
        return point;
    }
    constexpr CRectL Rect(const CSpan& along, const CSpan& across) const
    {
        CRectL rect;
        Set(rect, along);
        Across().Set(rect, across);
        return rect;
    }
};

/// The horizontal one first
inline constexpr CAxis kAxes[] = {
    { &CPointL::x, &CRectL::left, &CRectL::right },
    { &CPointL::y, &CRectL::top, &CRectL::bottom },
};
inline constexpr const CAxis& kXAxis = kAxes[0];
inline constexpr const CAxis& kYAxis = kAxes[1];

constexpr const CAxis& CAxis::Across() const
{
    return at == kXAxis.at ? kYAxis : kXAxis;
}

} // namespace Teskar
