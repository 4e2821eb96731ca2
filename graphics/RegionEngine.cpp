/*
 * Computes set operations on areas stored as sorted bands of boxes, and turns loose boxes and
 * polygons into such areas. Sweep walks both inputs from top to bottom and cuts them into strips
 * in which neither changes. AppendBand then follows the edges of each strip from left to right,
 * and MergeLastBand joins a strip to the one above if they match. JoinBoxes builds an area by
 * repeated unions, and FillPolygon hands it boxes one row high. The walkers rely on the band order
 * of their input, so unsorted boxes have to go through JoinBoxes first.
 */
#include "graphics/RegionEngine.h"

#include <algorithm>
#include <limits>

namespace Teskar {

namespace {

// Stands for the next edge of a walker that is done, so that std::min picks the other walker's
// edge.
constexpr int32_t kFarthest = std::numeric_limits<int32_t>::max();

/// Iterates over the bands of an area.
class BandWalker {
public:
    explicit BandWalker(const RegionBoxes& boxes)
        : fBand(boxes.data())
        , fEnd(boxes.data() + boxes.size())
    {
        FindBandEnd();
    }

    bool IsDone() const { return fBand == fEnd; }
    int32_t Top() const { return IsDone() ? kFarthest : fBand->top; }
    /// The next y below this one where a band starts or ends.
    int32_t EdgeBelow(int32_t y) const
    {
        // For a band from 10 to 20, this gives 10 if y is 5, and 20 if y is 10.
        return IsDone() ? kFarthest : fBand->top > y ? fBand->top : fBand->bottom;
    }
    /// The boxes at y; none between two bands.
    std::span<const CRectL> BoxesAt(int32_t y) const
    {
        return IsDone() || fBand->top > y ? std::span<const CRectL>() : std::span(fBand, fBandEnd);
    }
    // Moves on by one band at most. That is enough because Sweep never goes past the nearest edge
    // of either area.
    void AdvanceTo(int32_t y)
    {
        if (IsDone() || fBand->bottom > y)
            return;
        fBand = fBandEnd;
        FindBandEnd();
    }

private:
    void FindBandEnd()
    {
        fBandEnd = fBand;
        while (fBandEnd != fEnd && fBandEnd->top == fBand->top)
            ++fBandEnd;
    }

    const CRectL* fBand;
    const CRectL* fEnd;
    const CRectL* fBandEnd;
};

/// Iterates over the left and right edges of a band's boxes.
class EdgeWalker {
public:
    explicit EdgeWalker(std::span<const CRectL> boxes)
        : fBox(boxes.data())
        , fEnd(boxes.data() + boxes.size())
    {
    }

    bool IsDone() const { return fBox == fEnd; }
    bool IsInside() const { return fIsInside; }
    int32_t Edge() const { return IsDone() ? kFarthest : fIsInside ? fBox->right : fBox->left; }
    // Crosses the edge at x if it is the next one here. AppendBand passes the same x to both
    // walkers, so edges that coincide are crossed together.
    void Pass(int32_t x)
    {
        if (IsDone() || Edge() != x)
            return;
        if (fIsInside)
            ++fBox;
        fIsInside = !fIsInside;
    }

private:
    const CRectL* fBox;
    const CRectL* fEnd;
    bool fIsInside = false;
};

// Opens or closes a box whenever the result of `keep` changes. For the difference of 0 to 10 and 5
// to 15, x = 0 opens a box, x = 5 closes it as 0 to 5, and 10 and 15 change nothing. `keep` must
// be false outside both areas, or the last box would never be closed.
template <typename Keep>
void AppendBand(RegionBoxes& result, int32_t top, int32_t bottom, EdgeWalker a, EdgeWalker b, Keep keep)
{
    int32_t left = 0;
    bool wasKept = false;
    while (!a.IsDone() || !b.IsDone()) {
        const int32_t x = std::min(a.Edge(), b.Edge());
        a.Pass(x);
        b.Pass(x);
        const bool isKept = keep(a.IsInside(), b.IsInside());
        // Skipping edges that don't change the result makes touching boxes one box.
        if (isKept == wasKept)
            continue;
        wasKept = isKept;
        if (isKept)
            left = x;
        else
            result.emplace_back(left, top, x, bottom);
    }
}

bool HaveSameSpans(std::span<const CRectL> a, std::span<const CRectL> b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
        [](const CRectL& x, const CRectL& y) { return x.left == y.left && x.right == y.right; });
}

/// Merges the last band into the one before if they have the same boxes. Returns the start of the last band.
size_t MergeLastBand(RegionBoxes& boxes, size_t previous, size_t last)
{
    // The strip added no boxes, so the band before it is still the last one.
    if (last == boxes.size())
        return previous;
    const std::span all(boxes);
    const std::span above = all.subspan(previous, last - previous);
    const std::span band = all.subspan(last);
    // Equal spans aren't enough: after an empty strip, the band above ends before this one starts,
    // and merging them would fill the gap.
    if (above.empty() || above.front().bottom != band.front().top || !HaveSameSpans(above, band))
        return last;
    for (CRectL& box : above)
        box.bottom = band.front().bottom;
    // The spans refer to boxes in this vector, so it is shortened only after the bottom has been
    // copied.
    boxes.resize(last);
    return previous;
}

template <typename Keep> RegionBoxes Sweep(const RegionBoxes& a, const RegionBoxes& b, Keep keep)
{
    RegionBoxes result;
    result.reserve(2 * (a.size() + b.size()));
    BandWalker bandsA(a);
    BandWalker bandsB(b);
    size_t previous = 0;
    int32_t top = std::min(bandsA.Top(), bandsB.Top());
    while (!bandsA.IsDone() || !bandsB.IsDone()) {
        // Bands from 0 to 10 and from 5 to 15 give the strips 0 to 5, 5 to 10 and 10 to 15.
        const int32_t bottom = std::min(bandsA.EdgeBelow(top), bandsB.EdgeBelow(top));
        const size_t last = result.size();
        AppendBand(
            result, top, bottom, EdgeWalker(bandsA.BoxesAt(top)), EdgeWalker(bandsB.BoxesAt(top)), keep);
        previous = MergeLastBand(result, previous, last);
        bandsA.AdvanceTo(bottom);
        bandsB.AdvanceTo(bottom);
        top = bottom;
    }
    return result;
}

/// One side of a polygon, from its upper end.
struct PolygonEdge {
    PolygonEdge(const CPointL& from, const CPointL& to)
        : direction(from.y < to.y ? 1 : -1)
        , top(from.y < to.y ? from : to)
        , bottom(from.y < to.y ? to : from)
    {
    }

    // The lower end is excluded, so an outline that passes through a corner crosses that row once.
    // Horizontal edges cross no row, which also keeps the height in PixelAt above 0.
    bool Crosses(int64_t y) const { return top.y <= y && y < bottom.y; }

    /// The first whole pixel on a row at or after the point where the edge crosses it.
    int64_t PixelAt(int64_t y) const
    {
        const int64_t height = int64_t(bottom.y) - top.y, width = int64_t(bottom.x) - top.x;
        const int64_t rows = y - top.y;
        // Split up so that the products don't overflow.
        const int64_t whole = width >= 0 ? width / height : -((-width + height - 1) / height);
        // `whole` is rounded down even for edges that lean left, so the remainder per row is never
        // negative. With a width of -7 and a height of 3, `whole` is -3 and the remainder 2. Two
        // rows down, that makes -6 plus 4/3 rounded up, or -4, for an exact offset of -4.67.
        const uint64_t rest = uint64_t(width - whole * height) * uint64_t(rows);
        return top.x + whole * rows + int64_t(rest / height) + (rest % height != 0);
    }

    int direction;
    CPointL top;
    CPointL bottom;
};

struct Crossing {
    int64_t x;
    int direction;
};

// Decides for each gap between neighbouring crossings whether it is inside. With crossings at 2,
// 4, 6 and 8 and the directions 1, 1, -1 and -1, Winding fills all three gaps, while EvenOdd
// leaves out 4 to 6.
void AppendSpans(RegionBoxes& boxes, int64_t y, std::vector<Crossing>& crossings, EFillRule rule)
{
    std::sort(
        crossings.begin(), crossings.end(), [](const Crossing& a, const Crossing& b) { return a.x < b.x; });
    int turns = 0;
    for (size_t i = 0; i + 1 < crossings.size(); ++i) {
        turns += crossings[i].direction;
        const bool isInside = rule == EFillRule::EvenOdd ? i % 2 == 0 : turns != 0;
        if (isInside && crossings[i].x < crossings[i + 1].x)
            boxes.push_back(MakeBox(crossings[i].x, y, crossings[i + 1].x, y + 1));
    }
}

} // namespace

RegionBoxes CombineAreas(const RegionBoxes& a, const RegionBoxes& b, EAreas operation)
{
    switch (operation) {
    case EAreas::Intersection:
        return Sweep(a, b, [](bool inA, bool inB) { return inA && inB; });
    case EAreas::Difference:
        return Sweep(a, b, [](bool inA, bool inB) { return inA && !inB; });
    case EAreas::ExclusiveOr:
        return Sweep(a, b, [](bool inA, bool inB) { return inA != inB; });
    default:
        return Sweep(a, b, [](bool inA, bool inB) { return inA || inB; });
    }
}

// Splitting the boxes in halves keeps the recursion shallow, and unites areas of similar size
// instead of adding single boxes to a growing one.
RegionBoxes JoinBoxes(std::span<const CRectL> boxes)
{
    if (boxes.size() > 1) {
        const size_t half = boxes.size() / 2;
        return CombineAreas(JoinBoxes(boxes.first(half)), JoinBoxes(boxes.subspan(half)), EAreas::Union);
    }
    if (boxes.empty() || boxes.front().IsEmpty())
        return {};
    return { boxes.front() };
}

RegionBoxes FillPolygon(std::span<const CPointL> points, EFillRule rule)
{
    std::vector<PolygonEdge> edges;
    for (size_t i = 0; i < points.size(); ++i)
        edges.emplace_back(points[i], points[(i + 1) % points.size()]);
    // Without points, the iterators below couldn't be dereferenced.
    if (edges.empty())
        return {};
    const auto isHigher = [](const CPointL& a, const CPointL& b) { return a.y < b.y; };
    const auto [highest, lowest] = std::minmax_element(points.begin(), points.end(), isHigher);

    RegionBoxes boxes;
    std::vector<Crossing> crossings;
    for (int64_t y = highest->y; y < lowest->y; ++y) {
        crossings.clear();
        for (const PolygonEdge& edge : edges)
            if (edge.Crosses(y))
                crossings.push_back({ edge.PixelAt(y), edge.direction });
        AppendSpans(boxes, y, crossings, rule);
    }
    // The boxes are one row high, and Winding can leave touching ones. Joining merges both kinds
    // into proper bands.
    return JoinBoxes(boxes);
}

// A box entirely beyond the range becomes empty, since two opposite edges end up at the same
// limit.
CRectL MakeBox(int64_t left, int64_t top, int64_t right, int64_t bottom)
{
    const auto edge = [](int64_t value) {
        using Limits = std::numeric_limits<int32_t>;
        return int32_t(std::clamp<int64_t>(value, Limits::min(), Limits::max()));
    };
    return { edge(left), edge(top), edge(right), edge(bottom) };
}

} // namespace Teskar
