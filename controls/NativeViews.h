#pragma once

#include "foundation/CRect.h"

namespace platform {
class NSView;
}

namespace Teskar {

class CPane;

// For panes that contain a native view. Frames are in port coordinates.

/// Adds the view to the pane's window, or removes it from the screen if the pane isn't in a window. Shows the
/// part of it that is inside the views that contain the pane.
void PlaceNativeView(platform::NSView& view, const CPane& pane, const CRectL& frame);
/// Using a native view closes open popups and the tip.
void ClosePopupsAndTip();

} // namespace Teskar
