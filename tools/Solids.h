#pragma once

#include <cmath>
#include <cstdint>
#include <vector>

/// Three numbers: a position, a direction or a colour.
struct Vec {
    float x = 0, y = 0, z = 0;

    friend Vec operator+(Vec a, Vec b) { return { a.x + b.x, a.y + b.y, a.z + b.z }; }
    friend Vec operator-(Vec a, Vec b) { return { a.x - b.x, a.y - b.y, a.z - b.z }; }
    friend Vec operator*(Vec a, Vec b) { return { a.x * b.x, a.y * b.y, a.z * b.z }; }
    friend Vec operator/(Vec a, Vec b) { return { a.x / b.x, a.y / b.y, a.z / b.z }; }
    friend Vec operator*(Vec a, float f) { return { a.x * f, a.y * f, a.z * f }; }
};

inline float Dot(Vec a, Vec b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Vec Cross(Vec a, Vec b)
{
    return { a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x };
}
inline Vec Unit(Vec a)
{
    return a * (1 / std::sqrt(Dot(a, a)));
}
inline Vec Mix(Vec a, Vec b, float part)
{
    return a + (b - a) * part;
}

/// Three directions at right angles to each other.
struct Frame {
    Vec x{ 1, 0, 0 }, y{ 0, 1, 0 }, z{ 0, 0, 1 };

    /// A frame with this `z`; the other two directions are arbitrary.
    static Frame Along(Vec z)
    {
        const Vec x = Unit(Cross(std::abs(z.y) < 0.9f ? Vec{ 0, 1, 0 } : Vec{ 1, 0, 0 }, z));
        return { x, Cross(z, x), z };
    }
    static Frame TurnedBy(float angle)
    {
        return { { std::cos(angle), 0, std::sin(angle) }, { 0, 1, 0 },
            { -std::sin(angle), 0, std::cos(angle) } };
    }
    Vec In(Vec v) const { return { Dot(v, x), Dot(v, y), Dot(v, z) }; }
    Vec Out(Vec v) const { return x * v.x + y * v.y + z * v.z; }
};

struct Ray {
    Vec from, along;
};

enum class Shape { Box, Ball, Cone };
enum class Material { Paint, Plaster, Planks, Wood, Rug, Cloth, Book, Leaf, Glaze, Print, Shade, Bulb };

/// A box, ball or cone, scaled to its half size and rotated.
struct Solid {
    Shape shape;
    Material material;
    Vec color;
    Vec center, half;
    Frame frame = {};
    float taper = 0; // how much wider a cone is at its top, and narrower at its base
    bool open = false; // a cone without lids

    Vec Local(Vec place) const { return frame.In(place - center) / half; }

    /// The distance at which a ray enters or leaves the solid, beyond `nearest`. Infinity if it doesn't.
    float Meet(const Ray&, float nearest) const;
    Vec Normal(Vec place) const;
};

/// Finds the first solid that a ray hits, using a tree of bounding boxes.
class Solids {
public:
    explicit Solids(std::vector<Solid>);

    /// The nearest solid within `distance`, which is then set to the distance to that solid. Null if there is
    /// none.
    const Solid* First(const Ray&, float& distance) const;
    bool Blocked(const Ray&, float distance) const;

private:
    struct Node {
        Vec low, high;
        uint32_t count; // the number of solids in a leaf, otherwise 0
        uint32_t next; // a leaf's first solid, otherwise the second child; the first child follows its parent
    };

    void Grow(uint32_t first, uint32_t count);
    template <class Look> void Walk(const Ray&, const float& distance, Look) const;

    std::vector<Solid> fSolids;
    std::vector<Node> fNodes;
};
