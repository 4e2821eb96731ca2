#pragma once

#include <cstdint>

namespace Teskar {

/// The pixel format of one of the host's image modes.
struct CImageMode {
    int32_t samples;
    int32_t sampleDepth;
    /// The host's code for the colour space.
    int32_t colorSpace;
    /// The host can draw it directly.
    bool isDisplay;
    bool isRGB;
    bool isGray;

    /// An unknown mode is treated as one with 8-bit samples that can't be drawn.
    static const CImageMode& At(int32_t mode);
};

} // namespace Teskar
