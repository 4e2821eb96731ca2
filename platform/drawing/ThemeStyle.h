#pragma once

#include "platform/drawing/HITheme.h"

class QPainter;
class QStyleOption;

/// What the layer's own files share about the look of controls. Nobody else includes this.
namespace platform {

/// What a control looks like now, for Qt's style.
void SetThemeState(QStyleOption& option, const NSRect& rect, const ThemeButtonDrawInfo& info);
ThemeDrawState ThemeStateOf(bool isEnabled, bool isActive, bool isPressed);

} // namespace platform
