#pragma once

#include <cstdint>
#include <vector>

namespace editor {

struct Radiance;

/// The histogram of a picture's brightness, with one bin for each step of a `LightCurve`.
class LightHistogram {
public:
    explicit LightHistogram(const Radiance& picture);

    /// The brightness, in stops, below which the given share of the pixels lies. Black pixels don't count.
    float Below(double share) const;

    const std::vector<uint32_t>& Counts() const { return fCounts; }

private:
    std::vector<uint32_t> fCounts;
    uint64_t fLit = 0;
};

} // namespace editor
