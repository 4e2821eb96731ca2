#include "controls/scrolling/CNativeScrollBar.h"

#include "app/CMouse.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "app/CValueMessage.h"
#include "controls/scrolling/CScrollBar.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CTip.h"
#include "views/windows/CPopup.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr double kPollTime = 1.0 / 60;

/// How far and how often a held arrow steps: at once, then faster and faster, then further and further.
class CArrowPace {
public:
    CArrowPace(double step, double range)
        : fLimit(std::max(2.0, std::max(50.0, range / 300) / step))
    {
    }

    bool IsDue(CSystemTime now) const { return now - fLastTime >= CSystemTime(fDelay); }
    void Step(CSystemTime now) { fLastTime = now; }
    double Multiplier() const { return fMultiplier; }

    void Accelerate()
    {
        fDelay /= 1.5;
        if (fDelay < kPollTime) {
            fDelay = kPollTime;
            fMultiplier = std::min(fMultiplier * 1.25, fLimit);
        }
    }

private:
    double fLimit;
    double fMultiplier = 1;
    double fDelay = 0.375;
    CSystemTime fLastTime;
};

} // namespace

CNativeScrollBar::CNativeScrollBar(CScrollBar& bar)
    : fBar(&bar)
{
}

platform::NSScrollerPart CNativeScrollBar::PartUnderMouse() const
{
    const platform::NSWindow* in = window();
    return in ? testPart(in->convertScreenToBase(platform::NSEvent::mouseLocation()))
              : platform::NSScrollerPart::None;
}

void CNativeScrollBar::mouseDown(platform::NSEvent* event)
{
    const CEventScope scope;
    Guarded([this] {
        // A bar in the topmost popup is part of it.
        if (CPopup::PopupsAreOpen() && fBar && CPopup::TopmostPopup() != fBar->GetWindow())
            CPopup::CloseAllPopups(true);
        CTip::ClearCurrentTip();
    });
    const platform::NSScrollerPart part = PartUnderMouse();
    if (part == platform::NSScrollerPart::DecrementPage || part == platform::NSScrollerPart::IncrementPage)
        Guarded([=, this] { ClickPage(part); });
    else
        NSScroller::mouseDown(event);
}

void CNativeScrollBar::mouseUp(platform::NSEvent* event)
{
    highlight(false);
    NSScroller::mouseUp(event);
}

void CNativeScrollBar::trackScrollButtons(platform::NSEvent*)
{
    HandleEvent([this] {
        const CTemporaryExecuteFlags flags(kExecute_NoIdle);
        TrackArrows();
    });
}

void CNativeScrollBar::trackKnob(platform::NSEvent* event)
{
    HandleEvent([=, this] {
        const CTemporaryExecuteFlags flags(kExecute_NoIdle);
        TrackKnob(CMouseState(event).Where());
    });
}

bool CNativeScrollBar::CanScroll() const
{
    return fBar && fBar->GetWindow() && fBar->GetMinimum() != fBar->GetMaximum();
}

void CNativeScrollBar::ClickPage(platform::NSScrollerPart part)
{
    if (!CanScroll())
        return;
    const double step = fBar->GetPageInc().Float();
    const CNumber old = fBar->GetValue();
    const CNumber current
        = fBar->MoveTo(old.Float() + (part == platform::NSScrollerPart::DecrementPage ? -step : step));
    if (current != old)
        fBar->Report(kValue_Changed, current, old, old);
}

void CNativeScrollBar::TrackArrows()
{
    if (!CanScroll())
        return;
    const double step = RoundF(fBar->GetButtonInc().Float());
    CArrowPace pace(step, fBar->GetMaximum().Float() - fBar->GetMinimum().Float());
    auto lastPart = platform::NSScrollerPart::None;
    TTrackData data;
    fBar->BeginTracking(data);
    CPointL where;
    do {
        const auto part = PartUnderMouse();
        const CSystemTime now = CSystemTime::Now();
        if (part == lastPart && !pace.IsDue(now))
            continue;
        lastPart = part;
        pace.Step(now);
        const bool isDown = part == platform::NSScrollerPart::IncrementLine;
        const bool isArrow = isDown || part == platform::NSScrollerPart::DecrementLine;
        setHitPart(part);
        highlight(isArrow);
        const double distance = (isDown ? step : -step) * pace.Multiplier();
        if (isArrow && fBar->TrackTo(data, data.current.Float() + distance, ETrackStep::Whole))
            pace.Accelerate();
    } while (CanScroll() && CMouse::TrackMouseLocation(kPollTime, where));
    if (CanScroll())
        fBar->EndTracking(data, ETrackStep::Whole);
}

void CNativeScrollBar::TrackKnob(CPointL before)
{
    if (!CanScroll())
        return;
    const bool isVertical = fBar->IsVerticalBar();
    const auto lengthOf = [=, this](platform::NSScrollerPart part) {
        const platform::NSSize size = rectForPart(part).size;
        return isVertical ? size.height : size.width;
    };
    const double room
        = lengthOf(platform::NSScrollerPart::KnobSlot) - lengthOf(platform::NSScrollerPart::Knob);
    if (room <= 0)
        return;
    double place = doubleValue();
    TTrackData data;
    fBar->BeginTracking(data);
    for (bool isHeld = true; isHeld && CanScroll();) {
        CPointL where;
        isHeld = CMouse::TrackMouseLocation(kPollTime, where);
        // Beyond the ends it keeps counting, so that the knob comes back with the mouse.
        place += (isVertical ? where.y - before.y : where.x - before.x) / room;
        before = where;
        const double knob = std::clamp(place, 0.0, 1.0);
        fBar->TrackTo(data, fBar->ValueAt(knob), ETrackStep::Part);
        setDoubleValue(knob);
    }
    if (CanScroll())
        fBar->EndTracking(data, ETrackStep::Part);
}

} // namespace Teskar
