#pragma once

#include <cstdint>
#include <vector>

namespace platform {
struct Pattern;
}

namespace Teskar {

/// An 8 by 8 bit pattern, with row 0 in the highest byte of the upper half, and a line dash. Only the dash is
/// ever drawn, if it has at least two lengths.
struct CTexture {
    uint32_t upperRows = 0xFFFFFFFF;
    uint32_t lowerRows = 0xFFFFFFFF;
    double dashPhase = 0;
    /// In pixels, alternating between on and off
    std::vector<double> dashLengths;

    void GetOSTexture(platform::Pattern& pattern) const;
    platform::Pattern GetOSTexture() const;
    /// Leaves the dash unchanged.
    void SetOSTexture(const platform::Pattern& pattern);

    void ClearDash()
    {
        dashPhase = 0;
        dashLengths.clear();
    }

    friend bool operator==(const CTexture&, const CTexture&) = default;
};

/// Empty. Brushes and pens only accept it for older callers.
struct CPattern { };

} // namespace Teskar
