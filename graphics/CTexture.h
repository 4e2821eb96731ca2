#pragma once

#include <cstdint>
#include <vector>

namespace platform {
struct Pattern;
}

namespace Teskar {

/// A pattern of 8 by 8 bits, row 0 in the highest byte of the upper half, and the dash of lines. Only the
/// dash is ever drawn, from two lengths on.
struct CTexture {
    uint32_t upperRows = 0xFFFFFFFF;
    uint32_t lowerRows = 0xFFFFFFFF;
    double dashPhase = 0;
    /// In pixels, on and off in turn
    std::vector<double> dashLengths;

    void GetOSTexture(platform::Pattern& pattern) const;
    platform::Pattern GetOSTexture() const;
    /// The dash stays.
    void SetOSTexture(const platform::Pattern& pattern);

    void ClearDash()
    {
        dashPhase = 0;
        dashLengths.clear();
    }

    friend bool operator==(const CTexture&, const CTexture&) = default;
};

/// Brushes and pens take one for the sake of old callers; it holds nothing.
struct CPattern { };

} // namespace Teskar
