#pragma once

#include "foundation/CRect.h"

#include <span>
#include <vector>

namespace Teskar {

/// An area as boxes in bands. The boxes of a band have the same top and bottom, and are sorted from left to
/// right without touching. Bands are sorted from top to bottom, and adjacent bands differ in their boxes. So
/// equal areas always have equal boxes.
using RegionBoxes = std::vector<CRectL>;

enum class EAreas { Union, Intersection, Difference, ExclusiveOr };
/// Whether parts that a polygon encloses twice are inside.
enum class EFillRule { Winding, EvenOdd };

/// Combines two areas in a single sweep.
RegionBoxes CombineAreas(const RegionBoxes& a, const RegionBoxes& b, EAreas operation);

/// The area covered by the boxes, which may overlap and be in any order.
RegionBoxes JoinBoxes(std::span<const CRectL> boxes);

/// The pixels whose top left corner is inside a polygon, which is closed automatically.
RegionBoxes FillPolygon(std::span<const CPointL> points, EFillRule rule);

/// Clamps 64-bit edges to the 32-bit range.
CRectL MakeBox(int64_t left, int64_t top, int64_t right, int64_t bottom);

} // namespace Teskar
