#pragma once

#include "merge/ResponseFit.h"

#include <array>

namespace Project {

constexpr int32_t kLevels8 = 256;
/// The host's 16-bit samples end at 32768.
constexpr int32_t kLevels16 = 32769;

/// What the merge looks up for a sample.
struct PMergeTables {
    /// The response at every input level, 256 or 32769.
    std::vector<float> radiance;
    /// For each source, how far it is to be trusted at each 8-bit level.
    std::vector<std::array<float, kLevels8>> weights;
};

/// What turns a source's response into radiance.
float ExposureFactor(const PSampledSource& source);

/// The sources are given most exposed first; `reference` is the one that ghosts are judged by, or -1.
PMergeTables MakeMergeTables(
    const PCurve& curve, std::span<const PSampledSource> sources, int32_t reference, bool sixteenBit);

} // namespace Project
