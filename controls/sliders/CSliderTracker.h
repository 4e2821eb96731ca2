#pragma once

#include "foundation/CNumber.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

class CDraggedSlider;

/// Drags the indicator of a slider, and reports the start, each change, the overall change if there was one,
/// and the end. While the mouse is too far away, the slider has its old value. A drag that never enters the
/// track doesn't move or report anything.
class CSliderTracker : public CTracker {
public:
    explicit CSliderTracker(CDraggedSlider& slider);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    bool TrackIdle(CSystemTime now) override;
    void TrackEnd(bool cancelled) override;

private:
    /// Returns whether the mouse has just entered the track.
    bool Follow(const CPointL& point);

    CDraggedSlider& fSlider;
    CFlags<uint32_t> fStartState;
    CNumber fStartValue;
    double fStartPosition = 0;
    /// From the mouse to the indicator. A press beside the indicator moves it to the mouse.
    double fGrabOffset = 0;
    bool fIsInTrack = false;
};

} // namespace Teskar
