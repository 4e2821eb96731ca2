#pragma once

#include "foundation/CRect.h"

namespace platform {
class NSView;
}

namespace Teskar {

class CPane;

// For panes that have a view of the platform's. Frames are in port coordinates.

/// Puts the view into the pane's window, or takes it off the screen when the pane has none.
void PlaceNativeView(platform::NSView& view, const CPane& pane, const CRectL& frame);
/// Whether the views around the pane show all of the frame.
bool IsUncovered(const CPane& pane, const CRectL& frame);
/// Whoever uses such a view is done with open popups and the tip.
void ClosePopupsAndTip();

} // namespace Teskar
