#include "pixels/NoiseOps.h"

#include "pixels/PixelRows.h"

#include <algorithm>

namespace Teskar {

uint32_t gRandomSeed = 1;

namespace {

uint32_t NextRandom(uint32_t& seed)
{
    return seed = seed * 1103515245 + 12345;
}

constexpr int32_t kMaximumRandom = 0x7FFF;

int32_t Random15(uint32_t& seed)
{
    return int32_t(NextRandom(seed) >> 16 & kMaximumRandom);
}

/// Calls `work(x, y)` from the last pixel to the first: the order decides which pixel gets which noise.
template <typename Work> void ForEachPixelBackward(const CPixels& area, Work work)
{
    for (int32_t y = area.Height() - 1; y >= 0; --y) {
        for (int32_t x = area.Width() - 1; x >= 0; --x)
            work(x, y);
    }
}

/// The sum of twelve uniform random numbers is nearly normally distributed, with a standard deviation of
/// kMaximumRandom.
int32_t GaussianNoise(int32_t amount, uint32_t& seed)
{
    uint32_t sum = 0;
    for (int i = 0; i < 12; ++i)
        sum += Random15(seed);
    // Unsigned, since a large amount wraps around.
    return int32_t((sum - 6 * kMaximumRandom) * uint32_t(amount)) / kMaximumRandom;
}

/// `background` returns the rows that show where there is no noise.
template <typename Background>
void SolidNoise(int32_t planes, const CPixels& destination, const uint8_t* color, int32_t density,
    uint32_t& seed, Background background)
{
    ForEachPixelBackward(destination, [&](int32_t x, int32_t y) {
        const bool isNoise = Random15(seed) < density;
        for (int32_t plane = 0; plane < planes; ++plane)
            PixelRow<uint8_t>(destination, plane, y)[x] = isNoise ? color[plane] : background(plane, y)[x];
    });
}

} // namespace

void NoiseFill_8(const CPixels& view, uint32_t& seed)
{
    for (int32_t plane = view.PlaneCount() - 1; plane >= 0; --plane) {
        ForEachPixelBackward(view, [&](int32_t x, int32_t y) {
            PixelRow<uint8_t>(view, plane, y)[x] = uint8_t(NextRandom(seed) >> 23);
        });
    }
}

void AddGaussianNoise_8(const CPixels& destination, const CPixels& source, int32_t amount, uint32_t& seed)
{
    for (int32_t plane = destination.PlaneCount() - 1; plane >= 0; --plane) {
        ForEachPixelBackward(destination, [&](int32_t x, int32_t y) {
            const int32_t sample = PixelRow<uint8_t>(source, plane, y)[x] + GaussianNoise(amount, seed);
            PixelRow<uint8_t>(destination, plane, y)[x] = uint8_t(std::clamp(sample, 0, 255));
        });
    }
}

void AddSolidNoise_8(int32_t planes, const CPixels& destination, const CPixels& source, const uint8_t* color,
    int32_t density, uint32_t& seed)
{
    SolidNoise(planes, destination, color, density, seed, ImageRows(source));
}

void AddSolidNoise_8(int32_t planes, const CPixels& destination, const uint8_t* background,
    const uint8_t* color, int32_t density, uint32_t& seed)
{
    SolidNoise(planes, destination, color, density, seed, SolidRows(background));
}

} // namespace Teskar
