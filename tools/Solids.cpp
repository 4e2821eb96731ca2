/*
 * Finds where rays meet boxes, balls and cones, with a tree of bounding boxes to pass over solids
 * that are out of the way. The constructor takes the list, and Grow reorders it in place while it
 * lays out the tree, so that nodes can refer to runs of solids by index. After that, First and
 * Blocked only read: both go through Walk, which hands them solids from the boxes that the ray
 * meets, and ask Meet for the distance. Meet and Normal work in a solid's own space, where its
 * half size is 1.
 */
#include "Solids.h"

#include <algorithm>
#include <limits>

namespace {

// Infinity is never less than a distance, so a miss fails the same comparison as a hit that is too
// far away.
constexpr float kNever = std::numeric_limits<float>::infinity();

Vec Lowest(Vec a, Vec b)
{
    return { std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z) };
}
Vec Highest(Vec a, Vec b)
{
    return { std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z) };
}
float Least(Vec a)
{
    return std::min({ a.x, a.y, a.z });
}
float Most(Vec a)
{
    return std::max({ a.x, a.y, a.z });
}
Vec Absolute(Vec a)
{
    return { std::abs(a.x), std::abs(a.y), std::abs(a.z) };
}

/// Half the size of a solid's axis-aligned bounding box.
Vec Reach(const Solid& solid)
{
    // The taper widens one end of a cone beyond its half size: a taper of -0.2 gives a radius of
    // 1.2 at the base.
    const Vec half = solid.half * Vec{ 1 + std::abs(solid.taper), 1, 1 + std::abs(solid.taper) };
    return Absolute(solid.frame.x) * half.x + Absolute(solid.frame.y) * half.y
        + Absolute(solid.frame.z) * half.z;
}

// From (0, 0, -3) along z, the ray enters at 2 and leaves at 4. From the centre, it enters at -1,
// behind the start, so the result is the exit at 1.
float MeetBox(Vec from, Vec along, float nearest)
{
    const Vec a = (Vec{ -1, -1, -1 } - from) / along, b = (Vec{ 1, 1, 1 } - from) / along;
    const float enter = Most(Lowest(a, b)), leave = Least(Highest(a, b));
    return enter > leave ? kNever : enter > nearest ? enter : leave > nearest ? leave : kNever;
}

/// The first root of a·t² + 2·b·t + c beyond `nearest` that `suits` accepts.
template <class Suits> float Root(float a, float b, float c, float nearest, Suits suits)
{
    const float discriminant = b * b - a * c;
    if (discriminant < 0)
        return kNever;
    const float root = std::sqrt(discriminant);
    const float first = (-b - root) / a, second = (-b + root) / a;
    // A cone can make `a` negative, which swaps the roots, so they are put in order before the
    // nearer one is tried.
    for (const float t : { std::min(first, second), std::max(first, second) }) {
        if (t > nearest && suits(t))
            return t;
    }
    return kNever;
}

float MeetCone(Vec from, Vec along, float taper, bool open, float nearest)
{
    const float radius = 1 + taper * from.y, growth = taper * along.y;
    float t = Root(along.x * along.x + along.z * along.z - growth * growth,
        from.x * along.x + from.z * along.z - radius * growth,
        from.x * from.x + from.z * from.z - radius * radius, nearest,
        [&](float at) { return std::abs(from.y + along.y * at) <= 1; });
    if (open)
        return t;
    for (const float lid : { -1.f, 1.f }) {
        // A ray parallel to the lids gets an infinite or undefined distance here, which fails the
        // comparisons below.
        const float at = (lid - from.y) / along.y;
        const float x = from.x + along.x * at, z = from.z + along.z * at, edge = 1 + taper * lid;
        if (at > nearest && at < t && x * x + z * z <= edge * edge)
            t = at;
    }
    return t;
}

} // namespace

float Solid::Meet(const Ray& ray, float nearest) const
{
    // The direction isn't made a unit vector again after scaling, so distances found in local
    // space also hold for the original ray.
    const Vec from = Local(ray.from), along = frame.In(ray.along) / half;
    switch (shape) {
    case Shape::Box:
        return MeetBox(from, along, nearest);
    case Shape::Ball:
        return Root(
            Dot(along, along), Dot(from, along), Dot(from, from) - 1, nearest, [](float) { return true; });
    case Shape::Cone:
        return MeetCone(from, along, taper, open, nearest);
    }
    return kNever;
}

Vec Solid::Normal(Vec place) const
{
    const Vec local = Local(place);
    Vec normal = local;
    if (shape == Shape::Box) {
        const Vec size = Absolute(local);
        const float most = Most(size);
        normal = size.x == most ? Vec{ local.x, 0, 0 }
            : size.y == most    ? Vec{ 0, local.y, 0 }
                                : Vec{ 0, 0, local.z };
    } else if (shape == Shape::Cone) {
        normal = !open && std::abs(local.y) > 0.9999f
            ? Vec{ 0, local.y, 0 }
            : Vec{ local.x, -taper * (1 + taper * local.y), local.z };
    }
    // Normals scale inversely to the solid, hence a division by its half size although Local has
    // already divided once.
    return Unit(frame.Out(normal / half));
}

Solids::Solids(std::vector<Solid> solids)
    : fSolids(std::move(solids))
{
    Grow(0, fSolids.size());
}

void Solids::Grow(uint32_t first, uint32_t count)
{
    const auto begin = fSolids.begin() + first, end = begin + count;
    Node node{ { kNever, kNever, kNever }, { -kNever, -kNever, -kNever }, count, first };
    for (auto solid = begin; solid != end; ++solid) {
        node.low = Lowest(node.low, solid->center - Reach(*solid));
        node.high = Highest(node.high, solid->center + Reach(*solid));
    }
    // An index, since adding the children may move the nodes in memory.
    const size_t place = fNodes.size();
    fNodes.push_back(node);
    if (count <= 2)
        return;

    const Vec size = node.high - node.low;
    const auto axis = size.x == Most(size) ? &Vec::x : size.y == Most(size) ? &Vec::y : &Vec::z;
    const uint32_t half = count / 2;
    std::nth_element(begin, begin + half, end,
        [axis](const Solid& a, const Solid& b) { return a.center.*axis < b.center.*axis; });
    // A count of 0 turns the leaf into a branch. With 5 solids, the children get 2 and 3.
    fNodes[place].count = 0;
    Grow(first, half);
    fNodes[place].next = fNodes.size();
    Grow(first + half, count - half);
}

// `distance` is a reference, so when First shortens it, boxes further away are skipped from then
// on.
template <class Look> void Solids::Walk(const Ray& ray, const float& distance, Look look) const
{
    const Vec slowness = Vec{ 1, 1, 1 } / ray.along;
    uint32_t waiting[32] = { 0 };
    for (int count = 1; count > 0;) {
        const uint32_t place = waiting[--count];
        const Node& node = fNodes[place];
        const Vec a = (node.low - ray.from) * slowness, b = (node.high - ray.from) * slowness;
        if (std::max(Most(Lowest(a, b)), 0.f) > std::min(Least(Highest(a, b)), distance))
            continue;
        for (uint32_t i = 0; i < node.count; ++i) {
            if (!look(fSolids[node.next + i]))
                return;
        }
        if (node.count == 0) {
            waiting[count++] = node.next;
            waiting[count++] = place + 1;
        }
    }
}

constexpr float kNearest = 2e-4f; // keeps a ray from hitting the surface that it starts from

const Solid* Solids::First(const Ray& ray, float& distance) const
{
    const Solid* first = nullptr;
    Walk(ray, distance, [&](const Solid& solid) {
        if (const float met = solid.Meet(ray, kNearest); met < distance) {
            distance = met;
            first = &solid;
        }
        return true;
    });
    return first;
}

bool Solids::Blocked(const Ray& ray, float distance) const
{
    bool blocked = false;
    // Any solid in the way will do, so the walk stops at the first one found, near or far.
    Walk(ray, distance, [&](const Solid& solid) {
        blocked = solid.Meet(ray, kNearest) < distance;
        return !blocked;
    });
    return blocked;
}
