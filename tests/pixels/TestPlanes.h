#pragma once

#include "pixels/CPixels.h"

#include <vector>

/// Planes of samples, given row by row, which can be passed wherever a view is expected. They don't move, so
/// the view stays valid.
template <typename Sample = uint8_t> class CTestPlanes {
public:
    CTestPlanes(int32_t width, std::vector<std::vector<Sample>> samples)
        : planes(std::move(samples))
    {
        fView.SetBounds({ 0, 0, width, int32_t(planes[0].size()) / width });
        fView.SetRowBytes(width * sizeof(Sample));
        fView.SetColumnBytes(sizeof(Sample));
        fView.SetPlanes(0, int32_t(planes.size()));
        for (size_t plane = 0; plane < planes.size(); ++plane)
            fView.SetPtr(int32_t(plane), reinterpret_cast<uint8_t*>(planes[plane].data()));
    }
    CTestPlanes(const CTestPlanes&) = delete;

    operator const Teskar::CPixels&() const { return fView; }

    /// The top left part with this width and height.
    Teskar::CPixels Part(int32_t width, int32_t height) const { return { fView, { 0, 0, width, height } }; }

    std::vector<std::vector<Sample>> planes;

private:
    Teskar::CPixels fView;
};

using CTestBytes = CTestPlanes<uint8_t>;
