#pragma once

#include "merge/MergeTables.h"

#include <functional>

namespace Project {

/// A merge of sources into one radiance image. All planes have the same number of pixels, which
/// follow one another without gaps.
struct PMerge {
    const PMergeTables& tables;
    /// Most exposed first, as the tables were made for.
    std::span<const PSampledSource> sources;
    /// The source that shows where the others have ghosts, or -1.
    int32_t reference = -1;
    bool sixteenBit = false;
    /// 1, 3 or 4 planes of every source, and as many of the result.
    std::vector<std::vector<const uint8_t*>> planes;
    std::vector<float*> result;
    int64_t area = 0;
};

/// Calls `progress`, where given, after every tenth of the pixels; what it throws ends the merge.
void MergeRadiance(const PMerge& merge, const std::function<void()>& progress);

} // namespace Project
