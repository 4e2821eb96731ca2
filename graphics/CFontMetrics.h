/*
 * Carries a font's measures by value: they are zero until a port fills them in, and both heights
 * are computed on demand.
 */
#pragma once

#include <cstdint>

namespace Teskar {

class CFont;
class CSystemPort;

/// The measures of a font in whole pixels, all positive.
struct CFontMetrics {
    int32_t ascent = 0;
    int32_t descent = 0;
    int32_t leading = 0;
    int32_t widestAdvance = 0;

    CFontMetrics() = default;
    explicit CFontMetrics(const CSystemPort& port);
    CFontMetrics(const CFont& font, const CSystemPort& port);

    int32_t Height() const { return ascent + descent; }
    // Ascent 12, descent 3 and leading 1 give a height of 15 and a line height of 16.
    int32_t LineHeight() const { return Height() + leading; }
    bool Equals(const CFontMetrics& other) const { return *this == other; }
    friend bool operator==(const CFontMetrics&, const CFontMetrics&) = default;
};

} // namespace Teskar
