#pragma once

#include <cstdint>
#include <vector>

namespace editor {

struct Radiance;

/// How often each brightness occurs in a picture, by the steps of a `LightCurve`.
class LightHistogram {
public:
    explicit LightHistogram(const Radiance& picture);

    /// The light below which such a part of the lit pixels lies, in stops.
    float Below(double share) const;

    const std::vector<uint32_t>& Counts() const { return fCounts; }

private:
    std::vector<uint32_t> fCounts;
    uint64_t fLit = 0;
};

} // namespace editor
