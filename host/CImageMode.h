#pragma once

#include <cstdint>

namespace Teskar {

/// What a pixel of one of the host's image modes is made of.
struct CImageMode {
    int32_t samples;
    int32_t sampleDepth;
    /// The host's code for the kind of colour.
    int32_t colorSpace;
    /// The host can draw it as it is.
    bool isDisplay;
    bool isRGB;
    bool isGray;

    /// An unknown mode counts as one of 8-bit samples that nobody can draw.
    static const CImageMode& At(int32_t mode);
};

} // namespace Teskar
