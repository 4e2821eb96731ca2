/*
 * Stores a font request, made from either a theme font number or a platform font.
 */
#include "graphics/CFontSpec.h"

#include "platform/drawing/NSFont.h"

namespace Teskar {

CFontSpec::CFontSpec() = default;

CFontSpec::CFontSpec(uint16_t themeFont, int16_t size, int16_t osStyle, int16_t)
    : fThemeFont(themeFont)
    , fSize(size)
    , fOSStyle(osStyle)
{
}

// The number is set explicitly because the member's default, 0, isn't the mark for fonts without a
// theme number.
CFontSpec::CFontSpec(platform::NSFont* font, int16_t size, int16_t osStyle)
    : fThemeFont(kNoThemeFont)
    , fOSFont(font)
    , fSize(size)
    , fOSStyle(osStyle)
{
}

CFontSpec::CFontSpec(const CFontSpec& other) = default;
CFontSpec& CFontSpec::operator=(const CFontSpec& other) = default;
CFontSpec::~CFontSpec() = default;

} // namespace Teskar
