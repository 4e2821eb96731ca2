/*
 * Converts between a texture's two 32-bit halves and the platform's eight pattern bytes, using the
 * same row order both ways so that a round trip changes nothing.
 */
#include "graphics/CTexture.h"

#include "platform/drawing/NSColor.h"

namespace Teskar {

void CTexture::GetOSTexture(platform::Pattern& pattern) const
{
    for (int row = 0; row < 4; ++row) {
        // An upper half of 0x11223344 gives 0x11 for row 0 and 0x44 for row 3.
        pattern.pat[row] = uint8_t(upperRows >> (24 - 8 * row));
        pattern.pat[row + 4] = uint8_t(lowerRows >> (24 - 8 * row));
    }
}

platform::Pattern CTexture::GetOSTexture() const
{
    platform::Pattern pattern;
    GetOSTexture(pattern);
    return pattern;
}

void CTexture::SetOSTexture(const platform::Pattern& pattern)
{
    upperRows = lowerRows = 0;
    for (int row = 0; row < 4; ++row) {
        upperRows = upperRows << 8 | pattern.pat[row];
        lowerRows = lowerRows << 8 | pattern.pat[row + 4];
    }
}

} // namespace Teskar
