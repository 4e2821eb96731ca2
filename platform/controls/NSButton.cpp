#include "platform/controls/NSButton.h"

namespace platform {

void NSButton::setButtonType(NSButtonType type)
{
    fType = type;
    setNeedsDisplay(true);
}

void NSButton::setObjectValue(int state)
{
    fState = state;
    setNeedsDisplay(true);
}

void NSButton::drawRect(const NSRect&) { }

void NSButton::mouseDown(NSEvent*) { }

} // namespace platform
