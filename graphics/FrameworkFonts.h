#pragma once

#include "graphics/CFont.h"

namespace Teskar {

/// The platform's font for one of the theme's numbers, retained for the caller, or null.
platform::NSFont* ThemeFontToNSFont(uint16_t themeFont);

/// The default font, unless a dictionary has another family or size for the two keys.
CFont MakeFrameworkFont(
    const CString& nameKey, const CString& sizeKey, CFlags<uint32_t> style, const CFont& defaultFont);
/// Lets the running process change one of the framework's fonts.
void MakeProcessFont(EFont which, CFont& font);
int32_t GetProcessFontTheme();

/// One of the framework's fonts as it is made for the drawing tools.
CFont MakeToolFont(EFont which);

uint32_t GetFontEncoding(const CFont& font);

} // namespace Teskar
