#pragma once

#include "foundation/CRect.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace Teskar {

class CSystemPort;

/// A theme metric by the platform's number, or 0 if it has none.
int32_t ThemeItemSize(uint32_t selector);
/// The widths of the four sides.
CRectL ThemeFrameSize(EThemeFrame frame);
/// The platform's number for a control state. `active` refers to the window.
uint32_t MakeThemeDrawState(bool active, bool enabled, bool pressed, bool rollover);

/// The width of the part with the arrows, at the right end of a drop-down control.
int32_t DropDownButtonWidth(int32_t height);
void PlotDropDownButton(CSystemPort& port, const CRectL& rect, uint32_t themeState);

} // namespace Teskar
