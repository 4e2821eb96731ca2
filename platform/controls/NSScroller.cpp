#include "platform/controls/NSScroller.h"

namespace platform {

void NSScroller::setDoubleValue(double value)
{
    fValue = value;
    setNeedsDisplay(true);
}

void NSScroller::setKnobProportion(double proportion)
{
    fKnobProportion = proportion;
    setNeedsDisplay(true);
}

void NSScroller::highlight(bool on)
{
    fIsHighlighted = on;
    setNeedsDisplay(true);
}

void NSScroller::setHitPart(NSScrollerPart part)
{
    fHitPart = part;
}

NSScrollerPart NSScroller::testPart(const NSPoint&) const
{
    return NSScrollerPart::None;
}

NSRect NSScroller::rectForPart(NSScrollerPart) const
{
    return {};
}

void NSScroller::drawRect(const NSRect&) { }

void NSScroller::mouseDown(NSEvent*) { }

void NSScroller::trackScrollButtons(NSEvent*) { }

void NSScroller::trackKnob(NSEvent*) { }

} // namespace platform
