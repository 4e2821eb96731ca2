#include "platform/controls/NSControl.h"

#include "platform/desktop/Desktop.h"

#include <utility>

namespace platform {

NSControl::NSControl(const NSRect& frame)
    : NSView(frame)
{
}

NSControl::~NSControl() = default;

void NSControl::setEnabled(bool enabled)
{
    if (fIsEnabled == enabled)
        return;
    fIsEnabled = enabled;
    setNeedsDisplay(true);
}

void NSControl::setFont(NSFont* font)
{
    fFont = font;
    setNeedsDisplay(true);
}

void NSControl::setControlSize(NSControlSize size)
{
    fControlSize = size;
    setNeedsDisplay(true);
}

void NSControl::setTitle(const std::string& title)
{
    fTitle = title;
    setNeedsDisplay(true);
}

void NSControl::sendAction()
{
    if (!fAction)
        return;
    // The action may end the control, or set another action.
    const auto action = fAction;
    retain();
    Guarded(action);
    release();
}

} // namespace platform
