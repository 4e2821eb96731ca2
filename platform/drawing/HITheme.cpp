#include "platform/drawing/HITheme.h"

namespace platform {

void HIThemeDrawButton(const NSRect&, uint16_t, const ThemeButtonDrawInfo&, CGContext*) { }
void HIThemeDrawFocusRect(const NSRect&, bool, CGContext*) { }
void HIThemeDrawFrame(const NSRect&, HIThemeFrameKind, uint32_t, bool, CGContext*) { }
void HIThemeDrawGenericWell(const NSRect&, uint32_t, CGContext*) { }
void HIThemeDrawPlacard(const NSRect&, uint32_t, CGContext*) { }
void HIThemeDrawGroupBox(const NSRect&, uint32_t, CGContext*) { }
void HIThemeDrawSeparator(const NSRect&, uint32_t, CGContext*) { }
void HIThemeDrawWindowFrame(const NSRect&, uint32_t, CGContext*) { }
void HIThemeApplyBackground(const NSRect&, uint32_t, uint32_t, CGContext*) { }

} // namespace platform
