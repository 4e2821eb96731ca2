#pragma once

#include "merge/ResponseFit.h"

#include <array>

namespace Project {

constexpr int32_t kLevels8 = 256;
/// The host's 16-bit samples go up to 32768.
constexpr int32_t kLevels16 = 32769;

/// Lookup tables for merging samples.
struct PMergeTables {
    /// The response at every input level; 256 or 32769 entries
    std::vector<float> radiance;
    /// For each source, its weight at each 8-bit level
    std::vector<std::array<float, kLevels8>> weights;
};

/// The factor that converts a source's response to radiance.
float ExposureFactor(const PSampledSource& source);

/// The sources are ordered from most to least exposed; `reference` is the one used to remove ghosts, or -1.
PMergeTables MakeMergeTables(
    const PCurve& curve, std::span<const PSampledSource> sources, int32_t reference, bool sixteenBit);

} // namespace Project
