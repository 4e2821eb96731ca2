#pragma once

#include "merge/MergeTables.h"

#include <functional>

namespace Project {

/// The parameters for merging sources into a radiance image. All planes have the same number of pixels,
/// without padding.
struct PMerge {
    const PMergeTables& tables;
    /// From most to least exposed, the same as for the tables
    std::span<const PSampledSource> sources;
    /// The source used to detect ghosts in the others, or -1
    int32_t reference = -1;
    bool sixteenBit = false;
    /// 1, 3 or 4 planes for every source, and the same number for the result
    std::vector<std::vector<const uint8_t*>> planes;
    std::vector<float*> result;
    int64_t area = 0;
};

/// Calls `progress`, if set, after every tenth of the pixels; it can throw to stop the merge.
void MergeRadiance(const PMerge& merge, const std::function<void()>& progress);

} // namespace Project
