#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace Project {

/// The radiance of a pixel. Three planes are weighted as colours; otherwise the first one is used.
template <typename Planes> float LightAt(const Planes& planes, int64_t pixel)
{
    return planes.size() == 3 ? 0.3f * planes[0][pixel] + 0.59f * planes[1][pixel] + 0.11f * planes[2][pixel]
                              : planes[0][pixel];
}

/// The histogram of a merged picture, on a logarithmic scale from the darkest to the brightest pixel.
class PHistogramData {
public:
    static constexpr int32_t kBins = 256;

    void BuildHistogram(std::span<const float* const> planes, int64_t area);

    uint32_t GetHistogramCount(int32_t bin) const { return fBins[bin]; }
    uint32_t GetMaxCount() const { return fLargestBin; }
    /// The whole stops within the range, and the values needed to position them: the logarithm at the first
    /// bin, and the number of bins per unit of the logarithm.
    void GetEVScaleParameters(
        int32_t& minimumEV, int32_t& maximumEV, float& logMinimum, float& binScale) const;

    /// The radiance at a bin.
    float GetPreviewScaleFactor(int32_t bin) const;
    /// The bin below which 90 % of the pixels are.
    int32_t GetPreviewMajorityScaleFactor() const;

private:
    int64_t fPixelCount = 0;
    std::array<uint32_t, kBins> fBins{};
    uint32_t fLargestBin = 0;
    // Natural logarithms of the radiance
    float fLogMinimum = 0;
    float fLogMaximum = 0;
    float fBinScale = 0;
    int32_t fMinimumEV = 0;
    int32_t fMaximumEV = 0;
};

} // namespace Project
