#pragma once

#include "foundation/CRect.h"

#include <span>
#include <vector>

namespace Teskar {

/// An area as boxes in bands. The boxes of a band have the same top and bottom and go from left to right
/// without touching; bands go from top to bottom, and two that touch differ in their boxes. So the same area
/// always has the same boxes.
using RegionBoxes = std::vector<CRectL>;

enum class EAreas { Union, Intersection, Difference, ExclusiveOr };
/// Whether what a polygon goes around twice is inside.
enum class EFillRule { Winding, EvenOdd };

/// One sweep over both areas.
RegionBoxes CombineAreas(const RegionBoxes& a, const RegionBoxes& b, EAreas operation);

/// The area of any boxes, which may overlap and come in any order.
RegionBoxes JoinBoxes(std::span<const CRectL> boxes);

/// The pixels whose top left corner lies in a polygon, which closes by itself.
RegionBoxes FillPolygon(std::span<const CPointL> points, EFillRule rule);

/// From edges in 64 bits, which stop at the ends of the 32-bit range.
CRectL MakeBox(int64_t left, int64_t top, int64_t right, int64_t bottom);

} // namespace Teskar
