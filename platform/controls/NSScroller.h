#pragma once

#include "platform/controls/NSControl.h"

namespace platform {

enum class NSScrollerPart {
    None = 0,
    DecrementPage = 1,
    Knob = 2,
    IncrementPage = 3,
    DecrementLine = 4,
    IncrementLine = 5,
    KnobSlot = 6,
};

/// A scroll bar, which is vertical if it is taller than wide. At 0, its knob is at the top or left.
class NSScroller : public NSControl {
public:
    explicit NSScroller(const NSRect& frame = {});

    double doubleValue() const { return fValue; }
    void setDoubleValue(double value);
    /// The fraction of the content that is visible.
    double knobProportion() const { return fKnobProportion; }
    void setKnobProportion(double proportion);

    /// Shows the hit part as pressed.
    void highlight(bool on);
    void setHitPart(NSScrollerPart part);
    /// The part at a point in the window's base space.
    NSScrollerPart testPart(const NSPoint& point) const;
    NSRect rectForPart(NSScrollerPart part) const;

    void drawRect(const NSRect& rect) override;
    /// Calls one of the two functions below for the arrows and the knob.
    void mouseDown(NSEvent* event) override;
    virtual void trackScrollButtons(NSEvent* event);
    virtual void trackKnob(NSEvent* event);

private:
    NSScrollerPart PartAt(const NSPoint& point) const;

    double fValue = 0;
    double fKnobProportion = 1;
    NSScrollerPart fHitPart = NSScrollerPart::None;
    bool fIsHighlighted = false;
};

} // namespace platform
