#include "platform/controls/NSProgressIndicator.h"

namespace platform {

NSProgressIndicator::NSProgressIndicator(const NSRect& frame)
    : NSView(frame)
{
}

void NSProgressIndicator::setDoubleValue(double value)
{
    fValue = value;
}

void NSProgressIndicator::setIndeterminate(bool indeterminate)
{
    fIsIndeterminate = indeterminate;
}

void NSProgressIndicator::startAnimation() { }

void NSProgressIndicator::stopAnimation() { }

} // namespace platform
