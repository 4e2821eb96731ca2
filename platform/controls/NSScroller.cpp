/*
 * Draws a scroll bar with Qt's style and turns presses and drags into actions. Geometry, hit
 * testing and painting all start from OptionOf, which translates the value and the knob's
 * proportion into Qt's integer range, so what is drawn is also what is hit. mouseDown records the
 * hit part first, then lets the knob or the arrows track the mouse. Only dragging the knob changes
 * the value here; for arrows and pages, the receiver of the action has to set it.
 */
#include "platform/controls/NSScroller.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/ThemeStyle.h"

#include <QApplication>
#include <QPainter>
#include <QStyle>
#include <QStyleOptionSlider>

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

/// Qt's scroll bars use integer steps.
constexpr int kScrollerSteps = 1 << 20;

struct Part {
    NSScrollerPart part;
    QStyle::SubControl control;
};
// PartAt takes the first part that contains the point, so the order matters: the slot comes last
// because its rectangle can also cover the knob and the pages.
constexpr Part kParts[] = {
    { NSScrollerPart::Knob, QStyle::SC_ScrollBarSlider },
    { NSScrollerPart::DecrementLine, QStyle::SC_ScrollBarSubLine },
    { NSScrollerPart::IncrementLine, QStyle::SC_ScrollBarAddLine },
    { NSScrollerPart::DecrementPage, QStyle::SC_ScrollBarSubPage },
    { NSScrollerPart::IncrementPage, QStyle::SC_ScrollBarAddPage },
    { NSScrollerPart::KnobSlot, QStyle::SC_ScrollBarGroove },
};

QStyle::SubControl ControlOf(NSScrollerPart part)
{
    const auto found = std::find_if(
        std::begin(kParts), std::end(kParts), [&](const Part& each) { return each.part == part; });
    return found == std::end(kParts) ? QStyle::SC_None : found->control;
}

bool IsVertical(const NSScroller& scroller)
{
    // A square scroller counts as horizontal.
    return scroller.bounds().size.height > scroller.bounds().size.width;
}

QStyleOptionSlider OptionOf(const NSScroller& scroller)
{
    QStyleOptionSlider option;
    SetThemeState(option, scroller.bounds(), { ThemeStateOf(scroller.isEnabled(), true, false) });
    option.subControls = QStyle::SC_All;
    option.orientation = IsVertical(scroller) ? Qt::Vertical : Qt::Horizontal;
    option.state.setFlag(QStyle::State_Horizontal, !IsVertical(scroller));
    const double proportion = scroller.knobProportion();
    // The maximum and the page step always add up to kScrollerSteps, which gives the knob its
    // share of the slot. With a proportion of 0.25, the maximum is 786432 and the page step
    // 262144; a value of 0.5 then becomes position 393216. With a proportion of 1, the maximum is
    // 0 and the value no longer matters.
    option.maximum = int(std::lround((1 - proportion) * kScrollerSteps));
    option.pageStep = kScrollerSteps - option.maximum;
    option.sliderPosition = option.sliderValue = int(std::lround(scroller.doubleValue() * option.maximum));
    return option;
}

} // namespace

NSScroller::NSScroller(const NSRect& frame)
    : NSControl(frame)
{
}

void NSScroller::setDoubleValue(double value)
{
    fValue = std::clamp(value, 0.0, 1.0);
    setNeedsDisplay(true);
}

void NSScroller::setKnobProportion(double proportion)
{
    fKnobProportion = std::clamp(proportion, 0.0, 1.0);
    setNeedsDisplay(true);
}

void NSScroller::highlight(bool on)
{
    // Tracking calls this for each mouse movement, so an unchanged state must not cause a redraw.
    if (fIsHighlighted == on)
        return;
    fIsHighlighted = on;
    setNeedsDisplay(true);
}

void NSScroller::setHitPart(NSScrollerPart part)
{
    if (fHitPart == part)
        return;
    fHitPart = part;
    setNeedsDisplay(true);
}

NSRect NSScroller::rectForPart(NSScrollerPart part) const
{
    if (part == NSScrollerPart::None)
        return {};
    const QStyleOptionSlider option = OptionOf(*this);
    const QRect rect = QApplication::style()->subControlRect(QStyle::CC_ScrollBar, &option, ControlOf(part));
    return { { double(rect.left()), double(rect.top()) }, { double(rect.width()), double(rect.height()) } };
}

// Expects the scroller's own coordinates, as TrackMouse delivers them, while testPart converts
// from the window first.
NSScrollerPart NSScroller::PartAt(const NSPoint& point) const
{
    for (const Part& each : kParts) {
        if (NSPointInRect(point, rectForPart(each.part)))
            return each.part;
    }
    return NSScrollerPart::None;
}

NSScrollerPart NSScroller::testPart(const NSPoint& point) const
{
    return PartAt(convertPoint(point, nullptr));
}

void NSScroller::drawRect(const NSRect&)
{
    PaintUpright(NSGraphicsContext::currentContext()->graphicsPort(), bounds(), [this](QPainter& painter) {
        QStyleOptionSlider option = OptionOf(*this);
        if (fIsHighlighted) {
            // The sunken state refers to the active part, so both are set together.
            option.activeSubControls = ControlOf(fHitPart);
            option.state |= QStyle::State_Sunken;
        }
        QApplication::style()->drawComplexControl(QStyle::CC_ScrollBar, &option, &painter);
    });
}

void NSScroller::mouseDown(NSEvent* event)
{
    if (!isEnabled())
        return;
    // The action may release the scroller, but highlight(false) at the end still uses it.
    const Kept kept(this);
    setHitPart(testPart(event->locationInWindow()));
    highlight(true);
    switch (fHitPart) {
    case NSScrollerPart::Knob:
        trackKnob(event);
        break;
    case NSScrollerPart::DecrementLine:
    case NSScrollerPart::IncrementLine:
        trackScrollButtons(event);
        break;
    case NSScrollerPart::DecrementPage:
    case NSScrollerPart::IncrementPage:
        // A press beside the knob sends one action and doesn't track the mouse.
        sendAction();
        break;
    default:
        break;
    }
    highlight(false);
}

/// The action has to find out which part was hit.
void NSScroller::trackScrollButtons(NSEvent*)
{
    // Copied, since the action may set another hit part.
    const NSScrollerPart part = fHitPart;
    sendAction();
    // Holding the button doesn't repeat the action. It only shows the arrow as pressed while the
    // mouse is over it.
    TrackMouse([&](const NSPoint& point) { highlight(PartAt(point) == part); });
}

void NSScroller::trackKnob(NSEvent* event)
{
    const auto along = [this](const NSPoint& point) { return IsVertical(*this) ? point.y : point.x; };
    const auto length
        = [this](const NSRect& rect) { return IsVertical(*this) ? rect.size.height : rect.size.width; };
    // The distance the knob can travel. It is zero if the knob fills the slot, and the divisions
    // below would fail.
    const double way
        = length(rectForPart(NSScrollerPart::KnobSlot)) - length(rectForPart(NSScrollerPart::Knob));
    if (way <= 0)
        return;
    // Keeps the knob at the same place under the mouse instead of jumping to it. With a way of 80,
    // a value of 0.5 and a press at 50, start is 0.5 - 0.625 = -0.125; dragging to 66 gives 0.825
    // - 0.125 = 0.7.
    const double start = fValue - along(convertPoint(event->locationInWindow(), nullptr)) / way;
    TrackMouse([&](const NSPoint& point) {
        const double former = fValue;
        setDoubleValue(start + along(point) / way);
        // Beyond either end, the clamped value stays the same, so no further actions are sent.
        if (fValue != former)
            sendAction();
    });
}

} // namespace platform
