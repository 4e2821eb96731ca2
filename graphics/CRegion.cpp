/*
 * Represents areas as sorted lists of separate boxes and does arithmetic on them. The set
 * operations hand both lists to CombineAreas; insetting, outlining and containment of rectangles
 * are built on these. Operations that move or stretch boxes one by one may make them overlap or
 * vanish, so they pass the result through JoinBoxes to restore the order that Contains and
 * GetBounds depend on. New lists are finished before they replace fBoxes, so a failure on the way
 * leaves the region as it was.
 */
#include "graphics/CRegion.h"

#include "platform/desktop/NSGeometry.h"

#include <algorithm>

namespace Teskar {

namespace {

/// A row of equal cells along one axis. Cells that touch or overlap are joined.
struct CellRow {
    int64_t start = 0;
    int64_t length = 0;
    int64_t step = 0;
    int64_t count = 0;
};

// Describes the cells in ascending order, whatever the sign of the gap.
CellRow LayCells(int64_t origin, int64_t count, int64_t cell, int64_t gap)
{
    if (count <= 0 || cell <= 0)
        return {};
    int64_t step = cell + gap;
    // A gap more negative than the cell is long makes the cells run backwards, so start from the
    // last one. Origin 100, three cells of 10 and a gap of -30 give a step of -20; they become 60,
    // 80 and 100 with a step of 20.
    if (step < 0) {
        origin += (count - 1) * step;
        step = -step;
    }
    // Four cells of 10 with a gap of -3 have a step of 7 and merge into one of 3 * 7 + 10 = 31.
    if (step <= cell)
        return { origin, (count - 1) * step + cell, 0, 1 };
    return { origin, cell, step, count };
}

/// Growing every box grows the area.
RegionBoxes Grow(const RegionBoxes& boxes, int64_t dx, int64_t dy)
{
    RegionBoxes grown;
    grown.reserve(boxes.size());
    for (const CRectL& box : boxes)
        grown.push_back(MakeBox(box.left - dx, box.top - dy, box.right + dx, box.bottom + dy));
    return JoinBoxes(grown);
}

/// Grows everything outside the area, including its holes, into it.
RegionBoxes Shrink(const RegionBoxes& boxes, const CRectL& bounds, int64_t dx, int64_t dy)
{
    // The margin gives the outside something to grow from. For a box from 0 to 10 and dx = 2, the
    // outside is -2 to 0 and 10 to 12, grows to -4 to 2 and 8 to 14, and leaves 2 to 8.
    const RegionBoxes around{ MakeBox(
        bounds.left - dx, bounds.top - dy, bounds.right + dx, bounds.bottom + dy) };
    return CombineAreas(
        boxes, Grow(CombineAreas(around, boxes, EAreas::Difference), dx, dy), EAreas::Difference);
}

/// A mapped edge, rounded down and up.
struct MappedEdge {
    int64_t floor;
    int64_t ceiling;
};

// The edge must not be before from, and fromLength must not be 0. Mapping edge 5 of 0 to 10 onto a
// length of 15 at 100 gives 75 / 10, so 107 and 108.
MappedEdge MapEdge(int64_t edge, int64_t from, int64_t fromLength, int64_t to, int64_t toLength)
{
    // Both factors can take up to 32 bits, so the product needs all 64 and must be unsigned.
    const uint64_t product = uint64_t(edge - from) * uint64_t(toLength);
    const int64_t floor = to + int64_t(product / uint64_t(fromLength));
    return { floor, floor + (product % uint64_t(fromLength) != 0) };
}

} // namespace

CRegion::CRegion(const CRectL& rect)
{
    *this = rect;
}

CRegion::CRegion(int32_t left, int32_t top, int32_t right, int32_t bottom)
    : CRegion(CRectL(left, top, right, bottom))
{
}

CRegion::CRegion(const CRegion& a, const CRegion& b, Operation operation)
{
    operation(a, b, *this);
}

CRegion& CRegion::operator=(const CRectL& rect)
{
    // Empty boxes are never stored here, since IsEmpty only looks at whether there are boxes.
    if (rect.IsEmpty())
        fBoxes.clear();
    else
        fBoxes.assign(1, rect);
    return *this;
}

void CRegion::SetRectangle(int32_t left, int32_t top, int32_t right, int32_t bottom)
{
    *this = CRectL(left, top, right, bottom);
}

void CRegion::SetFrame(const CRectL& outer, const CRectL& inner)
{
    DifferenceF(CRegion(outer), CRegion(inner), *this);
}

void CRegion::SetGrid(const CPointL& origin, const CPointL& count, const CPointL& cell, const CPointL& gap)
{
    const CellRow columns = LayCells(origin.x, count.x, cell.x, gap.x);
    const CellRow rows = LayCells(origin.y, count.y, cell.y, gap.y);
    RegionBoxes boxes;
    boxes.reserve(columns.count * rows.count);
    // Going through rows first yields the boxes already sorted, and LayCells has joined those that
    // touch, so JoinBoxes isn't needed.
    for (int64_t row = 0; row < rows.count; ++row) {
        const int64_t top = rows.start + row * rows.step;
        for (int64_t column = 0; column < columns.count; ++column) {
            const int64_t left = columns.start + column * columns.step;
            const CRectL box = MakeBox(left, top, left + columns.length, top + rows.length);
            if (!box.IsEmpty())
                boxes.push_back(box);
        }
    }
    fBoxes = std::move(boxes);
}

void CRegion::Offset(int32_t dx, int32_t dy)
{
    const CRectL bounds = GetBounds();
    const CRectL moved = MakeBox(int64_t(bounds.left) + dx, int64_t(bounds.top) + dy,
        int64_t(bounds.right) + dx, int64_t(bounds.bottom) + dy);
    // If the bounds keep their size, nothing was cut off, so all boxes fit and can be moved in
    // place without allocating.
    if (int64_t(moved.right) - moved.left == int64_t(bounds.right) - bounds.left
        && int64_t(moved.bottom) - moved.top == int64_t(bounds.bottom) - bounds.top) {
        for (CRectL& box : fBoxes)
            box.Offset(dx, dy);
        return;
    }
    // Boxes may be cut off, or vanish, at the limits of the coordinate range.
    RegionBoxes boxes = fBoxes;
    for (CRectL& box : boxes)
        box = MakeBox(
            int64_t(box.left) + dx, int64_t(box.top) + dy, int64_t(box.right) + dx, int64_t(box.bottom) + dy);
    fBoxes = JoinBoxes(boxes);
}

void CRegion::Inset(int32_t dx, int32_t dy)
{
    // Works on one axis at a time, so that one can shrink while the other grows. One of x and y is
    // therefore always 0.
    const auto along = [](const RegionBoxes& boxes, int64_t x, int64_t y) {
        if (boxes.empty() || (x == 0 && y == 0))
            return boxes;
        if (x < 0 || y < 0)
            return Grow(boxes, -x, -y);
        CRegion area;
        area.fBoxes = boxes;
        return Shrink(boxes, area.GetBounds(), x, y);
    };
    fBoxes = along(along(fBoxes, dx, 0), 0, dy);
}

void CRegion::SetBounds(const CRectL& bounds)
{
    if (bounds.IsEmpty()) {
        SetEmpty();
        return;
    }
    const CRectL old = GetBounds();
    // An empty region has nothing to scale, and its zero width and height would be divisors in
    // MapEdge.
    if (IsEmpty() || old == bounds)
        return;
    // Edges are rounded outwards, so that nothing is lost.
    const int64_t oldWidth = int64_t(old.right) - old.left, width = int64_t(bounds.right) - bounds.left;
    const int64_t oldHeight = int64_t(old.bottom) - old.top, height = int64_t(bounds.bottom) - bounds.top;
    RegionBoxes boxes = fBoxes;
    for (CRectL& box : boxes)
        box = MakeBox(MapEdge(box.left, old.left, oldWidth, bounds.left, width).floor,
            MapEdge(box.top, old.top, oldHeight, bounds.top, height).floor,
            MapEdge(box.right, old.left, oldWidth, bounds.left, width).ceiling,
            MapEdge(box.bottom, old.top, oldHeight, bounds.top, height).ceiling);
    // Outward rounding can make neighbours overlap. When a width of 10 is halved, an edge shared
    // at 3 maps to 1.5: the left box then ends at 2 and the right one starts at 1.
    fBoxes = JoinBoxes(boxes);
}

void CRegion::Map(const CRectL& from, const CRectL& to, double (*round)(double))
{
    // The rounding function affects only the bounds. Edges within them are rounded outwards by
    // SetBounds.
    CRectL bounds = GetBounds();
    bounds.Map(from, to, round);
    SetBounds(bounds);
}

void CRegion::SetLoc(const CPointL& at, double fx, double fy, double (*round)(double))
{
    const CRectL bounds = GetBounds();
    // Bounds from 10 to 30 with fx = 0.5 have their anchor at 20; to bring it to 100, the region
    // moves by 80.
    Offset(at.x - int32_t(round(bounds.left + (double(bounds.right) - bounds.left) * fx)),
        at.y - int32_t(round(bounds.top + (double(bounds.bottom) - bounds.top) * fy)));
}

void CRegion::CreateOutline(bool inner)
{
    const CRegion area = *this;
    CRegion result = *this;
    // Intersecting with the four shifted copies keeps the pixels whose direct neighbours are all
    // inside; uniting adds the direct neighbours. Diagonal ones don't count: a 3 by 3 square has 8
    // inner outline pixels and 12 outer ones, without the corners.
    for (const CPointL& side : { CPointL(-1, 0), CPointL(0, -1), CPointL(1, 0), CPointL(0, 1) }) {
        CRegion moved = area;
        moved.Offset(side.x, side.y);
        (inner ? IntersectF : UnionF)(result, moved, result);
    }
    if (inner)
        DifferenceF(area, result, *this);
    else
        DifferenceF(result, area, *this);
}

bool CRegion::UnionF(const CRegion& a, const CRegion& b, CRegion& result)
{
    // CombineAreas is done before the assignment, which is why result may be a or b, here and in
    // the functions below.
    result.fBoxes = CombineAreas(a.fBoxes, b.fBoxes, EAreas::Union);
    return !result.IsEmpty();
}

bool CRegion::IntersectF(const CRegion& a, const CRegion& b, CRegion& result)
{
    result.fBoxes = CombineAreas(a.fBoxes, b.fBoxes, EAreas::Intersection);
    return !result.IsEmpty();
}

bool CRegion::DifferenceF(const CRegion& a, const CRegion& b, CRegion& result)
{
    result.fBoxes = CombineAreas(a.fBoxes, b.fBoxes, EAreas::Difference);
    return !result.IsEmpty();
}

bool CRegion::XOrF(const CRegion& a, const CRegion& b, CRegion& result)
{
    result.fBoxes = CombineAreas(a.fBoxes, b.fBoxes, EAreas::ExclusiveOr);
    return !result.IsEmpty();
}

CRegion& CRegion::operator+=(const CRegion& other)
{
    UnionF(*this, other, *this);
    return *this;
}

CRegion& CRegion::operator-=(const CRegion& other)
{
    DifferenceF(*this, other, *this);
    return *this;
}

CRegion& CRegion::operator&=(const CRegion& other)
{
    IntersectF(*this, other, *this);
    return *this;
}

bool CRegion::Contains(const CPointL& point) const
{
    // The binary search needs the bottoms in ascending order. It skips the boxes that end above
    // the point; the loop then follows one row until a box starts to the right of it. Right and
    // bottom edges are outside.
    auto box = std::partition_point(
        fBoxes.begin(), fBoxes.end(), [&](const CRectL& above) { return above.bottom <= point.y; });
    for (; box != fBoxes.end() && box->top <= point.y && box->left <= point.x; ++box)
        if (point.x < box->right)
            return true;
    return false;
}

bool CRegion::Contains(const CRectL& rect) const
{
    // Subtracting the region also handles a rectangle that is covered by several boxes together.
    return !rect.IsEmpty() && CombineAreas({ rect }, fBoxes, EAreas::Difference).empty();
}

CRectL CRegion::GetBounds() const
{
    if (fBoxes.empty())
        return {};
    // The order of the boxes gives top and bottom directly, but any box may reach furthest left or
    // right.
    CRectL bounds = fBoxes.front();
    bounds.bottom = fBoxes.back().bottom;
    for (const CRectL& box : fBoxes) {
        bounds.left = std::min(bounds.left, box.left);
        bounds.right = std::max(bounds.right, box.right);
    }
    return bounds;
}

platform::Rect CRegion::GetOSBounds() const
{
    const CRectL bounds = GetBounds();
    return { int16_t(bounds.top), int16_t(bounds.left), int16_t(bounds.bottom), int16_t(bounds.right) };
}

} // namespace Teskar
