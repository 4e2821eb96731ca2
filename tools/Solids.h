#pragma once

#include <cmath>
#include <cstdint>
#include <vector>

/// Three numbers: a place, a direction or a colour.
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

    /// With `z` along a direction, the others anyhow.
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

/// A box, ball or cone, stretched to its half size and turned.
struct Solid {
    Shape shape;
    Material material;
    Vec colour;
    Vec centre, half;
    Frame frame = {};
    float taper = 0; // a cone is this much wider at its top and narrower at its foot
    bool open = false; // a cone without lids

    Vec Local(Vec place) const { return frame.In(place - centre) / half; }

    /// The distance to where a ray enters or leaves, beyond `nearest`, or infinity.
    float Meet(const Ray&, float nearest) const;
    Vec Normal(Vec place) const;
};

/// Finds what a ray meets first, in a tree of boxes around the solids.
class Solids {
public:
    explicit Solids(std::vector<Solid>);

    /// The nearest solid before `distance`, which becomes the distance to it; or null.
    const Solid* First(const Ray&, float& distance) const;
    bool Blocked(const Ray&, float distance) const;

private:
    struct Node {
        Vec low, high;
        uint32_t count; // of the solids in a leaf; else 0
        uint32_t next; // a leaf's first solid, else the second child; the first child follows its parent
    };

    void Grow(uint32_t first, uint32_t count);
    template <class Look> void Walk(const Ray&, const float& distance, Look) const;

    std::vector<Solid> fSolids;
    std::vector<Node> fNodes;
};
