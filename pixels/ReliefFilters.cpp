/*
 * Computes 8-bit sharpening, softening, embossing and relief lighting from 3 by 3 neighbourhoods.
 * The first three hand a small filter to Filter3x3, which calls it for each destination sample
 * with a CNeighbors for the row. Embossing and texturizing share CRelief, which turns the
 * difference between two opposite sides into light. Texturize adds that light to rows taken from
 * an image or a solid colour.
 */
#include "pixels/ReliefFilters.h"

#include "foundation/CMemVector.h"
#include "pixels/PixelRows.h"

#include <algorithm>
#include <array>

namespace Teskar {

namespace {

/// Three rows of a plane. The filter reads three columns, starting at x.
class CNeighbors {
public:
    // Rows y to y + 2 are addressed, and columns x to x + 2 are read, so the source needs two more
    // rows and columns than the destination.
    CNeighbors(const CPixels& source, int32_t plane, int32_t y)
        : fRows{ PixelRow<uint8_t>(source, plane, y), PixelRow<uint8_t>(source, plane, y + 1),
            PixelRow<uint8_t>(source, plane, y + 2) }
    {
    }

    int32_t At(int32_t x, int32_t column, int32_t row) const { return fRows[row][x + column]; }
    int32_t Center(int32_t x) const { return At(x, 1, 1); }
    int32_t NearestSum(int32_t x) const { return At(x, 1, 0) + At(x, 0, 1) + At(x, 2, 1) + At(x, 1, 2); }

private:
    std::array<const uint8_t*, 3> fRows;
};

// Takes 64 bits so that a sample plus large gains is clamped at its true value instead of wrapping
// first.
uint8_t Pin(int64_t value)
{
    return uint8_t(std::clamp<int64_t>(value, 0, 255));
}

/// Replaces each sample with the result of `filter(neighbors, x)`.
template <typename Filter> void Filter3x3(const CPixels& destination, const CPixels& source, Filter filter)
{
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        const CNeighbors neighbors(source, plane, y);
        uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
        for (int32_t x = 0; x < destination.Width(); ++x)
            result[x] = filter(neighbors, x);
    });
}

/// The light on a relief lit from one direction.
class CRelief {
public:
    CRelief(const int32_t* gain, EDirection direction)
        : fGain(gain)
    {
        // The neighbours on each side, as column and row.
        static constexpr CSide kSides[] = {
            { { { 2, 0 }, { 2, 1 }, { 2, 2 } } },
            { { { 0, 2 }, { 1, 2 }, { 2, 2 } } },
            { { { 0, 0 }, { 0, 1 }, { 0, 2 } } },
            { { { 0, 0 }, { 1, 0 }, { 2, 0 } } },
            { { { 1, 2 }, { 2, 2 }, { 2, 1 } } },
            { { { 1, 2 }, { 0, 2 }, { 0, 1 } } },
            { { { 1, 0 }, { 0, 0 }, { 0, 1 } } },
            { { { 1, 0 }, { 2, 0 }, { 2, 1 } } },
        };
        // The table above follows the order of EDirection, whose last value is TopRight. A value
        // beyond it falls back to TopLeft, which keeps the index within the eight sides.
        const auto index = uint32_t(direction <= EDirection::TopRight ? direction : EDirection::TopLeft);
        fLit = kSides[index];
        // Opposite directions differ in this bit.
        fShaded = kSides[index ^ 2];
    }

    int64_t Light(const CNeighbors& neighbors, int32_t x) const
    {
        // Each sum is at most 3 * 255 = 765, so the gain table needs 766 entries here. On a flat
        // area both sums are equal and the light is 0. The first gain is widened so that the
        // subtraction can't overflow.
        return int64_t(fGain[Sum(neighbors, x, fLit)]) - fGain[Sum(neighbors, x, fShaded)];
    }

private:
    struct CPlace {
        int32_t column;
        int32_t row;
    };
    using CSide = std::array<CPlace, 3>;

    static int32_t Sum(const CNeighbors& neighbors, int32_t x, const CSide& side)
    {
        int32_t sum = 0;
        for (const CPlace& place : side)
            sum += neighbors.At(x, place.column, place.row);
        return sum;
    }

    // Borrowed from the caller, so the table must outlive this object.
    const int32_t* fGain;
    CSide fLit;
    CSide fShaded;
};

/// `base` returns the rows that the light falls on.
template <typename Base>
void Texturize(
    int32_t planes, const CPixels& destination, const CPixels& relief, const CRelief& lighting, Base base)
{
    // Holds the light for one row. It depends on the relief alone, so it is computed once per row
    // and reused for each plane.
    CMemVector<int64_t> light(size_t(std::max(destination.Width(), 0)));
    for (int32_t y = 0; y < destination.Height(); ++y) {
        const CNeighbors neighbors(relief, 0, y);
        for (int32_t x = 0; x < destination.Width(); ++x)
            light[x] = lighting.Light(neighbors, x);
        // `planes` is used as given, so the destination, and the image or colour behind `base`,
        // must have at least that many.
        for (int32_t plane = 0; plane < planes; ++plane) {
            const auto samples = base(plane, y);
            uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
            for (int32_t x = 0; x < destination.Width(); ++x)
                result[x] = Pin(samples[x] + light[x]);
        }
    }
}

} // namespace

void Sharp3x3Gain_8(const CPixels& destination, const CPixels& source, const int32_t* gain)
{
    Filter3x3(destination, source, [gain](const CNeighbors& neighbors, int32_t x) {
        const int32_t center = neighbors.Center(x);
        // Both indexes go up to 4 * 255 = 1020, so the table needs 1021 entries. With a centre of
        // 100 and neighbours adding up to 360, the result is 100 + gain[400] - gain[360].
        return Pin(int64_t(center) + gain[4 * center] - gain[neighbors.NearestSum(x)]);
    });
}

void Soften3x3Scale_8(const CPixels& destination, const CPixels& source, int32_t centerWeight)
{
    const int64_t weight = centerWeight;
    // This weight would make the divisor below zero, so the destination is left as it is.
    if (weight == -4)
        return;
    Filter3x3(destination, source, [weight](const CNeighbors& neighbors, int32_t x) {
        // With weight 4, a neighbour sum of 400 and a centre of 60, this gives (400 + 240) / 8 =
        // 80. The division drops the remainder.
        return uint8_t((neighbors.NearestSum(x) + weight * neighbors.Center(x)) / (weight + 4));
    });
}

void Emboss3x3Gain_8(
    const CPixels& destination, const CPixels& source, const int32_t* gain, EDirection direction)
{
    const CRelief relief(gain, direction);
    Filter3x3(destination, source, [&relief](const CNeighbors& neighbors, int32_t x) {
        return Pin(neighbors.Center(x) + relief.Light(neighbors, x));
    });
}

void Texturize_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& relief,
    const int32_t* gain, EDirection direction)
{
    Texturize(planes, destination, relief, CRelief(gain, direction), ImageRows(source));
}

void TexturizeSolid_8(int32_t planes, const CPixels& destination, const CPixels& relief, const uint8_t* color,
    const int32_t* gain, EDirection direction)
{
    Texturize(planes, destination, relief, CRelief(gain, direction), SolidRows(color));
}

} // namespace Teskar
