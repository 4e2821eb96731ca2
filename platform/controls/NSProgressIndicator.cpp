/*
 * Draws a progress bar with the Qt style, either filled up to a value or with a section that moves
 * back and forth. A new value is painted at once, but only if it changes the filled width in whole
 * points. The moving section has no stored position: a timer requests redraws, and drawRect works
 * the position out from the clock.
 */
#include "platform/controls/NSProgressIndicator.h"

#include "platform/Clock.h"
#include "platform/desktop/NSTimer.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/ThemeStyle.h"

#include <QApplication>
#include <QPainter>
#include <QStyle>
#include <QStyleOptionProgressBar>

#include <algorithm>
#include <cmath>
#include <utility>

namespace platform {

namespace {

constexpr double kSecondsPerFrame = 0.05;
/// For moving to the end and back.
constexpr double kSecondsPerSwing = 3;

/// Qt draws bars in whole points.
int FilledWidth(double value, int width)
{
    // In a bar 200 points wide, 33.3 and 33.4 give 66.6 and 66.8, which are both cut to 66, so
    // going from one to the other needs no redraw.
    return int(value / 100 * width);
}

} // namespace

NSProgressIndicator::NSProgressIndicator(const NSRect& frame)
    : NSView(frame)
{
}

NSProgressIndicator::~NSProgressIndicator()
{
    // The timer's callback captures this object, so it must not outlive it.
    stopAnimation();
}

void NSProgressIndicator::setDoubleValue(double value)
{
    value = std::clamp(value, 0.0, 100.0);
    // The exact value is stored even if nothing is redrawn, so small steps still add up.
    const double old = std::exchange(fValue, value);
    const int width = int(bounds().size.width);
    // Long work reports much smaller steps than the bar can show.
    if (fIsIndeterminate || FilledWidth(old, width) == FilledWidth(value, width))
        return;
    setNeedsDisplay(true);
    displayIfNeededIgnoringOpacity();
}

void NSProgressIndicator::setIndeterminate(bool indeterminate)
{
    if (fIsIndeterminate == indeterminate)
        return;
    fIsIndeterminate = indeterminate;
    setNeedsDisplay(true);
    displayIfNeededIgnoringOpacity();
}

void NSProgressIndicator::startAnimation()
{
    // A second start keeps the running timer, so a single stop is enough.
    if (fTimer)
        return;
    // The timer also runs while the bar shows a value, but then requests nothing. Switching to
    // indeterminate later starts the movement without another call.
    fTimer = NSTimer::scheduledTimerWithTimeInterval(kSecondsPerFrame, true, [this](NSTimer*) {
        if (fIsIndeterminate)
            setNeedsDisplay(true);
    });
    fTimer->retain();
}

void NSProgressIndicator::stopAnimation()
{
    if (!fTimer)
        return;
    fTimer->invalidate();
    fTimer->release();
    fTimer = nullptr;
}

void NSProgressIndicator::drawRect(const NSRect&)
{
    PaintUpright(NSGraphicsContext::currentContext()->graphicsPort(), bounds(), [this](QPainter& painter) {
        QStyleOptionProgressBar option;
        SetThemeState(option, bounds(), {});
        option.state |= QStyle::State_Horizontal;
        // One unit of progress is one point. The minimum of 1 matters for an empty bar, since Qt
        // takes a range from 0 to 0 as a busy indicator.
        option.maximum = std::max(1, option.rect.width());
        option.progress = FilledWidth(fValue, option.rect.width());
        QStyle& style = *QApplication::style();
        style.drawControl(QStyle::CE_ProgressBarGroove, &option, &painter);
        // As the phase comes from the clock, late or missed frames don't slow the movement.
        if (fIsIndeterminate) {
            // A section of the bar moves back and forth.
            const double phase = std::fmod(GetCurrentEventTime(), kSecondsPerSwing) / kSecondsPerSwing;
            const int width = option.rect.width() / 4;
            const int way = option.rect.width() - width;
            // At 200 points, the section is 50 wide and has 150 to travel. Phases 0, 0.25, 0.5 and
            // 0.75 put its left edge at 0, 75, 150 and 75.
            option.rect.setLeft(int(way * (1 - std::abs(1 - 2 * phase))));
            // QRect::setLeft keeps the right edge and so changes the width, which is why the width
            // is set afterwards.
            option.rect.setWidth(width);
            // The section is drawn completely filled, whatever value is stored.
            option.progress = option.maximum;
        }
        if (option.progress > 0)
            style.drawControl(QStyle::CE_ProgressBarContents, &option, &painter);
    });
}

} // namespace platform
