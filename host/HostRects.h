#pragma once

#include "foundation/CRect.h"
#include "host/HostProtocol.h"

namespace Teskar {

// Conversions between the framework's rectangles and points and the host's, with 16 or 32 bits.

template <typename HostRect> CRectL FromHost(const HostRect& rect)
{
    return { rect.left, rect.top, rect.right, rect.bottom };
}

inline CPointL FromHost(const host::Point16& point)
{
    return { point.h, point.v };
}

inline CPointL FromHost(const host::VPoint& point)
{
    return { point.h, point.v };
}

template <typename HostRect = host::VRect> HostRect ToHost(const CRectL& rect)
{
    using Coordinate = decltype(HostRect::top);
    return { Coordinate(rect.top), Coordinate(rect.left), Coordinate(rect.bottom), Coordinate(rect.right) };
}

} // namespace Teskar
