#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Project {

/// What the response curve and the merge know of a source: its exposure, the levels between which it
/// is well exposed, and its luminance at the positions where every source is sampled.
struct PSampledSource {
    int32_t number = 0;
    /// Base 2, relative to the middle source.
    float logExposure = 0;
    int32_t lowBound = 0;
    int32_t highBound = 255;
    /// The number of pixels that are neither dark nor pale.
    int64_t clearPixels = 0;
    /// 0 where the source has no usable sample.
    std::vector<uint8_t> samples;
};

uint8_t GetLumSample(uint8_t red, uint8_t green, uint8_t blue);
/// Takes the host's 16-bit samples, which end at 32768.
uint8_t GetLumSample16(uint16_t red, uint16_t green, uint16_t blue);

/// The luminance of every pixel. An image without three colour planes is judged by its first.
template <typename Sample>
std::vector<uint8_t> GetLuminance(std::span<const Sample* const> planes, int64_t area);

/// Finds the bounds and counts the clear pixels.
void FindExtrema(std::span<const uint8_t> luminance, PSampledSource& source);

/// Fills the samples of a source, `stride` pixels apart. Where `brighter`, the source before it, has a
/// sample already, a patch needn't be uniform.
void CreateLuminanceSamples(std::span<const uint8_t> luminance, int32_t width, int32_t stride,
    const PSampledSource* brighter, PSampledSource& source);

/// The distance between samples that spreads some 600 of them most evenly over an image.
int32_t ChooseSampleStride(int32_t width, int32_t height);
/// The most even distance within a tolerance of `target`, or 0 when none will do.
int32_t FindBestSkip(int32_t width, int32_t height, double target, double tolerance);

} // namespace Project
