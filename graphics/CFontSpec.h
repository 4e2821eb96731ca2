#pragma once

#include "graphics/CRetained.h"

#include <cstdint>

namespace platform {
class NSFont;
}

namespace Teskar {

/// The number of fonts that weren't created from a theme font
constexpr uint16_t kNoThemeFont = 200;

/// What to create a font from: a theme font or a platform object.
class CFontSpec {
public:
    CFontSpec();
    CFontSpec(uint16_t themeFont, int16_t size, int16_t osStyle, int16_t extra);
    CFontSpec(platform::NSFont* font, int16_t size, int16_t osStyle);
    CFontSpec(const CFontSpec& other);
    CFontSpec& operator=(const CFontSpec& other);
    ~CFontSpec();

    uint16_t ThemeFont() const { return fThemeFont; }
    platform::NSFont* OSFont() const { return fOSFont.Get(); }
    int16_t Size() const { return fSize; }
    int16_t OSStyle() const { return fOSStyle; }

private:
    uint16_t fThemeFont = 0;
    CRetained<platform::NSFont> fOSFont;
    int16_t fSize = 12;
    int16_t fOSStyle = 0;
};

} // namespace Teskar
