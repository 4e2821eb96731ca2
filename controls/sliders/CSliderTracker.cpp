/*
 * Turns a mouse drag into slider values. TrackBegin remembers the state, value and position at the
 * press, Follow works out each new value from the mouse and these saved numbers, and TrackEnd
 * either keeps the last value or puts the saved one back. Reports are sent after the slider has
 * been updated.
 */
#include "controls/sliders/CSliderTracker.h"

#include "app/CValueMessage.h"
#include "controls/sliders/CDraggedSlider.h"

namespace Teskar {

CSliderTracker::CSliderTracker(CDraggedSlider& slider)
    : CTracker(&slider, slider.WantsTrackIdleMessages() ? uint32_t(kTrack_IdleEvents) : 0)
    , fSlider(slider)
{
}

bool CSliderTracker::TrackBegin()
{
    const CPointL& where = OriginalClick().Where();
    fStartState = fSlider.GetState();
    fStartValue = fSlider.GetValue();
    fStartPosition = fSlider.CurrentPosition();
    // Keeps the indicator from jumping when it is grabbed off centre: at position 40 and pressed
    // at 43 the offset is -3, so a mouse at 50 puts it at 47.
    if (fSlider.InIndicator(where))
        fGrabOffset = fStartPosition - fSlider.PositionAt(where);
    // Tracking goes on, since the mouse may still enter the track later.
    if (!Follow(where))
        return true;
    fSlider.Report(OriginalClick(), kValue_TrackBegin, fStartValue, fStartValue, fStartValue);
    if (const CNumber value = fSlider.GetValue(); value != fStartValue)
        fSlider.Report(OriginalClick(), kValue_Tracking, value, fStartValue, fStartValue);
    return true;
}

bool CSliderTracker::TrackChange(bool, bool modifiersChanged)
{
    // Must be read before Follow, which changes the value.
    const CNumber old = fSlider.GetValue();
    if (Follow(CurrentState().Where()))
        fSlider.Report(CurrentState(), kValue_TrackBegin, fStartValue, fStartValue, fStartValue);
    const CNumber value = fSlider.GetValue();
    // A changed modifier key is reported even if the value stays the same.
    if (fIsInTrack && (value != old || modifiersChanged))
        fSlider.Report(CurrentState(), kValue_Tracking, value, old, fStartValue);
    return true;
}

bool CSliderTracker::Follow(const CPointL& point)
{
    const bool wasInTrack = fIsInTrack;
    // Once set this stays set, so leaving the track doesn't end the drag; the wider drag area then
    // decides.
    fIsInTrack = wasInTrack || fSlider.InTrack(point);
    const bool isInDrag = fIsInTrack && fSlider.InDrag(point);
    CFlags<uint32_t> state = fSlider.GetState();
    state.Set(kSlider_InTrack, fIsInTrack);
    state.Set(kSlider_InDrag, isInDrag);
    state.Set(kSlider_Tracking);
    CNumber value = fStartValue;
    double position = fStartPosition;
    const double moved = fSlider.PositionAt(point) + fGrabOffset;
    // Several values can share a position, so the indicator keeps its value until it moves.
    if (isInDrag && moved != fStartPosition) {
        position = fSlider.PinPosition(moved);
        value = fSlider.PositionToValue(position);
    }
    fSlider.SetState(state, value, position, ERepaint::Now);
    return fIsInTrack && !wasInTrack;
}

bool CSliderTracker::TrackIdle(CSystemTime)
{
    fSlider.SendValue(CValueMessage(&fSlider, fSlider.ID(), kValue_TrackIdle));
    return true;
}

void CSliderTracker::TrackEnd(bool cancelled)
{
    const CNumber shown = fSlider.GetValue();
    const bool keeps = fIsInTrack && !cancelled;
    fSlider.SetState(fStartState, keeps ? shown : fStartValue,
        keeps ? fSlider.CurrentPosition() : fStartPosition, ERepaint::Now);
    if (!fIsInTrack)
        return;
    const CNumber value = fSlider.GetValue();
    // After a cancelled drag this tells receivers that the value has gone back; no overall change
    // follows, because the value equals the starting one again.
    if (value != shown)
        fSlider.Report(CurrentState(), kValue_Tracking, value, shown, fStartValue);
    if (value != fStartValue)
        fSlider.Report(CurrentState(), kValue_Changed, value, fStartValue, fStartValue);
    fSlider.Report(CurrentState(), kValue_TrackEnd, value, fStartValue, fStartValue);
}

} // namespace Teskar
