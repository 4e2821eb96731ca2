/*
 * Runs one mouse gesture on a drawn scroll bar and reports it as value messages. TrackBegin fixes
 * the pressed part and takes the first step, TrackIdle repeats it for arrows and page areas, and
 * TrackChange moves the thumb. The bar itself holds the current value; fStartValue stays as it was
 * at the press, for reports and for cancelling. fShownPart links the steps: while it is None,
 * TrackIdle does nothing.
 */
#include "controls/scrolling/CScrollbarTracker.h"

#include "app/CValueMessage.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr double kFirstDelay = 0.333;
constexpr double kMinimumDelay = 0.001;

} // namespace

bool CScrollbarTracker::TrackBegin()
{
    fPart = fShownPart = fBar.PointToPart(OriginalClick().Where());
    if (fPart == EScrollbarPart::None || fPart == EScrollbarPart::Track)
        return false;
    fStartValue = fBar.GetValue();
    fDelay = kFirstDelay;
    fStepTime = OriginalClick().When();
    if (fPart == EScrollbarPart::Thumb) {
        fStartPosition = fBar.ValueToPosition(fStartValue);
        Show(fStartValue, fPart);
    } else {
        const bool isArrow = fPart == EScrollbarPart::FirstArrow || fPart == EScrollbarPart::LastArrow;
        const bool isBack = fPart == EScrollbarPart::FirstArrow || fPart == EScrollbarPart::PageBefore;
        const bool isReversed = fBar.GetMinimum() > fBar.GetMaximum();
        // Reversed limits flip the sign: with minimum 100 and maximum 0, the last arrow steps by
        // -1 times the increment, the first by +1.
        fStep = (isArrow ? fBar.GetButtonInc() : fBar.GetPageInc()).Float() * (isBack != isReversed ? -1 : 1);
        Step();
    }
    // The first step is already shown, but TrackBegin must be reported before it, with the start
    // value. Reading the value here keeps a handler of that message from affecting the test below.
    const CNumber stepped = fBar.GetValue();
    fBar.SendValue(CValMsg<CNumber>(&fBar, OriginalClick().Mods(), OriginalClick().When(), fBar.ID(),
        kValue_TrackBegin, fStartValue, fStartValue, fStartValue));
    if (stepped != fStartValue)
        Report(OriginalClick(), kValue_Tracking, fStartValue);
    return true;
}

/// Steps once. If this brings the thumb under the mouse, the stepping stops.
void CScrollbarTracker::Step()
{
    Show(fBar.GetValue().Float() + fStep, fShownPart);
    if (fBar.PointToPart(CurrentState().Where()) == fPart)
        return;
    fShownPart = EScrollbarPart::None;
    Show(fBar.GetValue(), fShownPart);
}

void CScrollbarTracker::Show(CNumber value, EScrollbarPart pressed)
{
    fBar.SetScrollbarState(value, EScrollbarPart::None, pressed, ERepaint::Now);
}

void CScrollbarTracker::Report(const CMouseState& state, int32_t action, CNumber old)
{
    fBar.SendValue(CValMsg<CNumber>(
        &fBar, state.Mods(), state.When(), fBar.ID(), action, fBar.GetValue(), old, fStartValue));
}

bool CScrollbarTracker::TrackChange(bool, bool modifiersChanged)
{
    const CPointL& where = CurrentState().Where();
    const CNumber old = fBar.GetValue();
    if (fPart != EScrollbarPart::Thumb) {
        fShownPart = fBar.PointToPart(where) == fPart ? fPart : EScrollbarPart::None;
        Show(old, fShownPart);
        return true;
    }
    const int32_t distance = (where - OriginalClick().Where()).*fBar.Along().at;
    // Measured from the press, so rounding doesn't add up. At distance 0 the exact start value
    // returns, which a trip through pixels might miss.
    Show(distance == 0 ? fStartValue : fBar.PositionToValue(fStartPosition + distance), fPart);
    if (fBar.GetValue() != old || modifiersChanged)
        Report(CurrentState(), kValue_Tracking, old);
    return true;
}

bool CScrollbarTracker::TrackIdle(CSystemTime now)
{
    if (fPart == EScrollbarPart::Thumb || fShownPart == EScrollbarPart::None
        || (now - fStepTime).Seconds() < fDelay)
        return true;
    fStepTime = now;
    // Waits halve from 0.333 to 0.1665 seconds and so on, until the ninth halving reaches the
    // floor of 0.001.
    fDelay = std::max(fDelay / 2, kMinimumDelay);
    const CNumber old = fBar.GetValue();
    Step();
    if (fBar.GetValue() != old)
        Report(CurrentState(), kValue_Tracking, old);
    return true;
}

void CScrollbarTracker::TrackEnd(bool cancelled)
{
    const CNumber old = fBar.GetValue();
    // Cancelling restores the start value, so the change back is reported as tracking and no
    // kValue_Changed follows.
    Show(cancelled ? fStartValue : old, EScrollbarPart::None);
    if (fBar.GetValue() != old)
        Report(CurrentState(), kValue_Tracking, old);
    if (fBar.GetValue() != fStartValue)
        Report(CurrentState(), kValue_Changed, fStartValue);
    Report(CurrentState(), kValue_TrackEnd, fStartValue);
}

} // namespace Teskar
