#include "pixels/ArithmeticOps.h"

#include "pixels/PlaneOps.h"

#include <algorithm>

namespace Teskar {

namespace {

template <typename Operation>
void Combine(const CPixels& destination, const CPixels& a, const CPixels& b, Operation operation)
{
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
        const uint8_t* left = PixelRow<uint8_t>(a, plane, y);
        const uint8_t* right = PixelRow<uint8_t>(b, plane, y);
        for (int32_t x = 0; x < destination.Width(); ++x)
            result[x] = uint8_t(operation(left[x], right[x]));
    });
}

template <int32_t planes> void SumAve(const CPixels& destination, const CPixels& source, int32_t bias)
{
    for (int32_t y = 0; y < destination.Height(); ++y) {
        uint8_t* result = PixelRow<uint8_t>(destination, 0, y);
        const uint8_t* rows[planes];
        for (int32_t plane = 0; plane < planes; ++plane)
            rows[plane] = PixelRow<uint8_t>(source, plane, y);
        for (int32_t x = 0; x < destination.Width(); ++x) {
            int32_t sum = bias;
            for (int32_t plane = 0; plane < planes; ++plane)
                sum += rows[plane][x];
            result[x] = uint8_t(sum / planes);
        }
    }
}

} // namespace

void AddMod_8(const CPixels& destination, const CPixels& a, const CPixels& b)
{
    Combine(destination, a, b, [](int x, int y) { return x + y; });
}

void AddPin_8(const CPixels& destination, const CPixels& a, const CPixels& b)
{
    Combine(destination, a, b, [](int x, int y) { return std::min(x + y, 255); });
}

void AddMap_8(const CPixels& destination, const CPixels& a, const CPixels& b, const int32_t* map)
{
    Combine(
        destination, a, b, [map](int x, int y) { return std::clamp<int64_t>(int64_t(x) + map[y], 0, 255); });
}

void SubMod_8(const CPixels& destination, const CPixels& a, const CPixels& b)
{
    Combine(destination, a, b, [](int x, int y) { return x - y; });
}

void SubPin_8(const CPixels& destination, const CPixels& a, const CPixels& b)
{
    Combine(destination, a, b, [](int x, int y) { return std::max(x - y, 0); });
}

void Average_8(const CPixels& destination, const CPixels& source)
{
    Combine(destination, destination, source, [](int x, int y) { return (x + y) / 2; });
}

void SumAve2_8(const CPixels& destination, const CPixels& source)
{
    SumAve<2>(destination, source, 1);
}
void SumAve3_8(const CPixels& destination, const CPixels& source)
{
    SumAve<3>(destination, source, 2);
}
void SumAve4_8(const CPixels& destination, const CPixels& source)
{
    SumAve<4>(destination, source, 2);
}

void Replicate_8(int32_t planes, const CPixels& destination, const CPixels& source)
{
    for (int32_t plane = 0; plane < planes; ++plane)
        CopyPlane_8(destination, plane, source);
}

} // namespace Teskar
