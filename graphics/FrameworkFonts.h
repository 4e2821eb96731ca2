#pragma once

#include "graphics/CFont.h"

namespace Teskar {

/// The platform font for a theme font number, retained for the caller, or null.
platform::NSFont* ThemeFontToNSFont(uint16_t themeFont);

/// The default font, with the family and size that a dictionary may specify under the two keys.
CFont MakeFrameworkFont(
    const CString& nameKey, const CString& sizeKey, CFlags<uint32_t> style, const CFont& defaultFont);
/// Lets the running process customise one of the framework's fonts.
void MakeProcessFont(EFont which, CFont& font);
int32_t GetProcessFontTheme();

/// Creates one of the framework's fonts for the drawing tools.
CFont MakeToolFont(EFont which);

uint32_t GetFontEncoding(const CFont& font);

} // namespace Teskar
