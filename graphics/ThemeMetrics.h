#pragma once

#include "foundation/CRect.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace Teskar {

class CSystemPort;

/// A measure of the theme by the platform's number; 0 when there is none.
int32_t ThemeItemSize(uint32_t selector);
/// The widths of the four sides.
CRectL ThemeFrameSize(EThemeFrame frame);
/// What the platform calls a control in this state. `active` is the window's.
uint32_t MakeThemeDrawState(bool active, bool enabled, bool pressed, bool rollover);

/// The part with the arrows at the right end of a control that drops a list.
int32_t DropDownButtonWidth(int32_t height);
void PlotDropDownButton(CSystemPort& port, const CRectL& rect, uint32_t themeState);

} // namespace Teskar
