/*
 * Lets a native scroller drive a CScrollBar with the mouse. mouseDown handles page areas itself
 * and leaves the rest to NSScroller, which calls back trackKnob or trackScrollButtons; each of
 * these runs a tracker. The trackers keep a TTrackData for the whole gesture and pass it to the
 * bar's BeginTracking, TrackTo and EndTracking. The bar, its window or its range can be gone after
 * such a call, so CanScroll is asked again before going on.
 */
#include "controls/scrolling/CNativeScrollBar.h"

#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "app/MessageIds.h"
#include "controls/scrolling/CScrollBar.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CTip.h"
#include "views/tracking/CTracker.h"
#include "views/windows/CPopup.h"

#include <algorithm>
#include <utility>

namespace Teskar {

namespace {

/// How far and how often an arrow steps while it is held down: immediately at first, then faster and faster,
/// then in larger and larger steps.
class CArrowPace {
public:
    // The limit is the largest multiple of a step. With a step of 1, a range of 30000 gives 100,
    // and a range of 300 gives 50. Large steps can still double: a step of 40 with the range of
    // 300 gives 1.25, which is raised to 2.
    CArrowPace(double step, double range)
        : fLimit(std::max(2.0, std::max(50.0, range / 300) / step))
    {
    }

    bool IsDue(CSystemTime now) const { return now - fLastTime >= fDelay; }
    double Multiplier() const { return fMultiplier; }

    /// A step that is slightly late doesn't delay the next one.
    void Step(CSystemTime now)
    {
        // If a step due at 1.000 s is made at 1.010 s, the next delay counts from 1.000 s, which
        // keeps the rhythm. At 1.050 s the step is more than kLateness late, so counting restarts
        // from now; otherwise a pause would be followed by a burst of steps. Steps made early,
        // after a change of part, also restart it.
        const CSystemTime due = fLastTime + fDelay;
        const CSystemTime late = now - due;
        fLastTime = late >= CSystemTime() && late < kLateness ? due : now;
    }

    void Accelerate()
    {
        // The delay shrinks from 0.375 s to 0.25 s, 0.167 s and so on. The eighth call takes it
        // below 1/60 s, where it stays from then on, and each further call makes the steps a
        // quarter larger instead, up to the limit.
        fDelay = CSystemTime(fDelay.Seconds() / 1.5);
        if (fDelay < kMinimumDelay) {
            fDelay = kMinimumDelay;
            fMultiplier = std::min(fMultiplier * 1.25, fLimit);
        }
    }

private:
    static constexpr CSystemTime kMinimumDelay{ 1.0 / 60 };
    static constexpr CSystemTime kLateness{ 2.0 / 60 };

    double fLimit;
    double fMultiplier = 1;
    CSystemTime fDelay{ 0.375 };
    CSystemTime fLastTime;
};

} // namespace

/// Steps while an arrow is held down and the mouse is over one of them.
class CNativeScrollBar::CArrowTracker : public CTracker {
public:
    explicit CArrowTracker(CNativeScrollBar& scroller)
        : CTracker(kTrack_IdleEvents, scroller.fBar->GetContext())
        , fScroller(scroller)
        , fStep(RoundF(scroller.fBar->GetButtonInc().Float()))
        , fPace(fStep, scroller.fBar->GetMaximum().Float() - scroller.fBar->GetMinimum().Float())
    {
    }

protected:
    bool TrackBegin() override
    {
        fScroller.fBar->BeginTracking(fData);
        return Step(CSystemTime::Now());
    }
    bool TrackChange(bool, bool) override { return Step(CSystemTime::Now()); }
    bool TrackIdle(CSystemTime now) override { return Step(now); }
    void TrackEnd(bool) override
    {
        // The bar may have lost its window or range during tracking, and fBar may be null.
        if (fScroller.CanScroll())
            fScroller.fBar->EndTracking(fData, ETrackStep::Whole);
    }

private:
    bool Step(CSystemTime now)
    {
        const platform::NSScrollerPart part = fScroller.PartAt(CurrentState().Where());
        const bool isDown = part == platform::NSScrollerPart::IncrementLine;
        const bool isArrow = isDown || part == platform::NSScrollerPart::DecrementLine;
        // Reaching another part makes a step due at once, without waiting for the delay. The
        // comparison comes first so that fLastPart is updated on every call.
        bool isDue = part != std::exchange(fLastPart, part) || fPace.IsDue(now);
        fScroller.setHitPart(part);
        fScroller.highlight(isArrow);
        // A fast arrow takes several steps per call.
        for (; isDue && fScroller.CanScroll(); isDue = isArrow && fPace.IsDue(now)) {
            // This is also reached once when the mouse leaves the arrows. It restarts the delay,
            // and then the loop ends because isArrow is false.
            fPace.Step(now);
            const double distance = (isDown ? fStep : -fStep) * fPace.Multiplier();
            if (isArrow
                && fScroller.fBar->TrackTo(fData, fData.current.Float() + distance, ETrackStep::Whole))
                fPace.Accelerate();
        }
        return fScroller.CanScroll();
    }

    CNativeScrollBar& fScroller;
    double fStep;
    CArrowPace fPace;
    platform::NSScrollerPart fLastPart = platform::NSScrollerPart::None;
    TTrackData fData;
};

/// Moves the knob with the mouse. If the mouse goes past an end, the knob stays there until the mouse comes
/// back.
class CNativeScrollBar::CKnobTracker : public CTracker {
public:
    explicit CKnobTracker(CNativeScrollBar& scroller)
        : CTracker(0, scroller.fBar->GetContext())
        , fScroller(scroller)
        , fStart(scroller.doubleValue())
        , fTravel(LengthOf(platform::NSScrollerPart::KnobSlot) - LengthOf(platform::NSScrollerPart::Knob))
    {
    }

protected:
    bool TrackBegin() override
    {
        // A knob that fills its slot can't move, and fTravel is a divisor in TrackChange.
        if (fTravel <= 0)
            return false;
        fScroller.fBar->BeginTracking(fData);
        return fScroller.CanScroll();
    }
    bool TrackChange(bool, bool) override
    {
        if (!fScroller.CanScroll())
            return false;
        // The distance is measured from the original click and not from the last move, so rounding
        // errors don't add up. With a start of 0.25 and a travel of 200, moving by 50 gives 0.5,
        // and moving by 500 is limited to 1.
        const CPointL way = CurrentState().Where() - OriginalClick().Where();
        const double knob
            = std::clamp(fStart + (fScroller.fBar->IsVerticalBar() ? way.y : way.x) / fTravel, 0.0, 1.0);
        fScroller.fBar->TrackTo(fData, fScroller.fBar->ValueAt(knob), ETrackStep::Part);
        // The knob is placed by the mouse and not by the bar's resulting value, so it moves
        // smoothly even if that value is coarser.
        fScroller.setDoubleValue(knob);
        return true;
    }
    void TrackEnd(bool) override
    {
        if (fScroller.CanScroll())
            fScroller.fBar->EndTracking(fData, ETrackStep::Part);
    }

private:
    double LengthOf(platform::NSScrollerPart part) const
    {
        const platform::NSSize size = fScroller.rectForPart(part).size;
        return fScroller.fBar->IsVerticalBar() ? size.height : size.width;
    }

    CNativeScrollBar& fScroller;
    double fStart;
    double fTravel;
    TTrackData fData;
};

CNativeScrollBar::CNativeScrollBar(CScrollBar& bar)
    : fBar(&bar)
{
}

bool CNativeScrollBar::CanScroll() const
{
    return fBar && fBar->GetWindow() && fBar->GetMinimum() != fBar->GetMaximum();
}

platform::NSScrollerPart CNativeScrollBar::PartAt(const CPointL& global) const
{
    // Without a window, the point can't be converted, and no part is hit.
    const platform::NSWindow* in = window();
    return in ? testPart(in->convertScreenToBase(TranslateScreenCPointToCG(global)))
              : platform::NSScrollerPart::None;
}

void CNativeScrollBar::mouseDown(platform::NSEvent* event)
{
    const CEventScope scope;
    Guarded([this] {
        // A click on a bar in the topmost popup doesn't close it.
        if (CPopup::PopupsAreOpen() && fBar && CPopup::TopmostPopup() != fBar->GetWindow())
            CPopup::CloseAllPopups(true);
        CTip::ClearCurrentTip();
    });
    // Popups and tips have been dealt with by now, so a click on a disabled bar affects them too.
    if (!isEnabled())
        return;
    // If the program was busy, the mouse may have moved since it was pressed.
    const platform::NSScrollerPart part = testPart(event->locationInWindow());
    if (part == platform::NSScrollerPart::DecrementPage || part == platform::NSScrollerPart::IncrementPage)
        HandleEvent([=, this] {
            ClickPage(part);
            // Keep key presses from the window until the mouse is released.
            if (CanScroll())
                CTracker(0, fBar->GetContext()).Track(CMouseClick(event, kMsg_MouseDown));
        });
    else
        NSScroller::mouseDown(event);
}

void CNativeScrollBar::mouseUp(platform::NSEvent* event)
{
    // CArrowTracker may have left an arrow highlighted when it ended.
    highlight(false);
    NSScroller::mouseUp(event);
}

void CNativeScrollBar::trackScrollButtons(platform::NSEvent* event)
{
    HandleEvent([=, this] {
        if (CanScroll())
            CArrowTracker(*this).Track(CMouseClick(event, kMsg_MouseDown));
    });
}

void CNativeScrollBar::trackKnob(platform::NSEvent* event)
{
    HandleEvent([=, this] {
        if (CanScroll())
            CKnobTracker(*this).Track(CMouseClick(event, kMsg_MouseDown));
    });
}

void CNativeScrollBar::ClickPage(platform::NSScrollerPart part)
{
    if (!CanScroll())
        return;
    const double step = fBar->GetPageInc().Float();
    const CNumber old = fBar->GetValue();
    const CNumber current
        = fBar->MoveTo(old.Float() + (part == platform::NSScrollerPart::DecrementPage ? -step : step));
    // MoveTo returns the value that the bar ended up with, and only a real change is reported. A
    // page click is a single step, so `old` also serves as the value at the start of the gesture.
    if (current != old)
        fBar->Report(kValue_Changed, current, old, old);
}

} // namespace Teskar
