#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Project {

/// What the response curve and the merge need to know about a source: its exposure, the range of levels in
/// which it is well exposed, and its luminance at the positions sampled in all sources.
struct PSampledSource {
    int32_t number = 0;
    /// Base 2 logarithm, relative to the middle source
    float logExposure = 0;
    int32_t lowBound = 0;
    int32_t highBound = 255;
    /// The number of pixels that are neither dark nor pale.
    int64_t clearPixels = 0;
    /// 0 where the source has no usable sample
    std::vector<uint8_t> samples;
};

uint8_t GetLumSample(uint8_t red, uint8_t green, uint8_t blue);
/// For the host's 16-bit samples, which go up to 32768.
uint8_t GetLumSample16(uint16_t red, uint16_t green, uint16_t blue);

/// The luminance of every pixel. Without three colour planes, the first one is used.
template <typename Sample>
std::vector<uint8_t> GetLuminance(std::span<const Sample* const> planes, int64_t area);

/// Finds the bounds and counts the clear pixels.
void FindExtrema(std::span<const uint8_t> luminance, PSampledSource& source);

/// Samples a source at positions `stride` pixels apart. Where `brighter`, the previous source, already has a
/// sample, the patch doesn't have to be uniform.
void CreateLuminanceSamples(std::span<const uint8_t> luminance, int32_t width, int32_t stride,
    const PSampledSource* brighter, PSampledSource& source);

/// The distance between samples that distributes about 600 of them most evenly over an image.
int32_t ChooseSampleStride(int32_t width, int32_t height);
/// The distance within a tolerance of `target` that gives the most even distribution, or 0 if none is
/// suitable.
int32_t FindBestSkip(int32_t width, int32_t height, double target, double tolerance);

} // namespace Project
