#pragma once

#include "foundation/CRect.h"
#include "graphics/RegionEngine.h"

#include <cstdint>
#include <span>

namespace platform {
struct Rect;
}

namespace Teskar {

/// A set of pixels made of rectangles. Its boxes don't overlap, and are sorted from top to bottom and from
/// left to right. Empty rectangles are ignored. An operation that runs out of memory leaves the region
/// unchanged.
class CRegion {
public:
    using Operation = bool (*)(const CRegion& a, const CRegion& b, CRegion& result);

    CRegion() = default;
    explicit CRegion(const CRectL& rect);
    CRegion(int32_t left, int32_t top, int32_t right, int32_t bottom);
    CRegion(const CRegion& a, const CRegion& b, Operation operation);
    CRegion& operator=(const CRectL& rect);

    void SetEmpty() { fBoxes.clear(); }
    void SetRectangle(const CRectL& rect) { *this = rect; }
    void SetRectangle(int32_t left, int32_t top, int32_t right, int32_t bottom);
    /// The area between the two rectangles.
    void SetFrame(const CRectL& outer, const CRectL& inner);
    void SetPolygon(std::span<const CPointL> points, EFillRule rule) { fBoxes = FillPolygon(points, rule); }
    /// A grid of equal cells with gaps between them.
    void SetGrid(const CPointL& origin, const CPointL& count, const CPointL& cell, const CPointL& gap);
    void Offset(int32_t dx, int32_t dy);
    /// Shrinks the area by this many pixels at every edge, including the edges of holes. Negative amounts
    /// grow it.
    void Inset(int32_t dx, int32_t dy);
    /// Scales the region to new bounds.
    void SetBounds(const CRectL& bounds);
    /// Moves and scales the region the way that maps one frame onto the other.
    void Map(const CRectL& from, const CRectL& to, double (*round)(double));
    /// Moves the region so that the given fraction of its bounds (0.5, 0.5 is the centre) is at a point.
    void SetLoc(const CPointL& at, double fx, double fy, double (*round)(double));
    /// Reduces the region to its outermost pixels, or to those just outside it.
    void CreateOutline(bool inner);

    // The result may be one of the operands. Return whether it is non-empty.
    static bool UnionF(const CRegion& a, const CRegion& b, CRegion& result);
    static bool IntersectF(const CRegion& a, const CRegion& b, CRegion& result);
    static bool DifferenceF(const CRegion& a, const CRegion& b, CRegion& result);
    static bool XOrF(const CRegion& a, const CRegion& b, CRegion& result);
    CRegion& operator+=(const CRegion& other);
    CRegion& operator-=(const CRegion& other);
    /// Intersection
    CRegion& operator&=(const CRegion& other);
    friend CRegion operator&(const CRegion& a, const CRegion& b) { return CRegion(a, b, IntersectF); }

    bool IsEmpty() const { return fBoxes.empty(); }
    /// Also true for an empty region.
    bool IsRectangle() const { return fBoxes.size() <= 1; }
    bool IsComplex() const { return !IsRectangle(); }
    bool Equals(const CRegion& other) const { return fBoxes == other.fBoxes; }
    bool Contains(const CPointL& point) const;
    /// Whether the whole rectangle is inside.
    bool Contains(const CRectL& rect) const;
    CRectL GetBounds() const;
    void GetBounds(CRectL& bounds) const { bounds = GetBounds(); }
    platform::Rect GetOSBounds() const;

    const RegionBoxes& Boxes() const { return fBoxes; }

private:
    RegionBoxes fBoxes;
};

} // namespace Teskar
