#pragma once

#include "platform/drawing/HITheme.h"

class QPainter;
class QStyleOption;

/// The appearance of controls, for files in `platform/`. Don't include this anywhere else.
namespace platform {

/// Describes a control's current appearance to Qt's style.
void SetThemeState(QStyleOption& option, const NSRect& rect, const ThemeButtonDrawInfo& info);
ThemeDrawState ThemeStateOf(bool isEnabled, bool isActive, bool isPressed);

} // namespace platform
