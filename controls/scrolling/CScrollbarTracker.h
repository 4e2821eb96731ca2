#pragma once

#include "controls/scrolling/CCustomScrollbar.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Tracks the mouse on a drawn scroll bar from press to release. Arrows and page areas step faster and faster
/// while they are held down.
class CScrollbarTracker : public CTracker {
public:
    explicit CScrollbarTracker(CCustomScrollbar& bar)
        : CTracker(&bar, kTrack_IdleEvents)
        , fBar(bar)
    {
    }

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    bool TrackIdle(CSystemTime now) override;
    void TrackEnd(bool cancelled) override;

private:
    void Step();
    void Show(CNumber value, EScrollbarPart pressed);
    void Report(const CMouseState& state, int32_t action, CNumber old);

    CCustomScrollbar& fBar;
    EScrollbarPart fPart = EScrollbarPart::None;
    EScrollbarPart fShownPart = EScrollbarPart::None;
    CNumber fStartValue;
    int32_t fStartPosition = 0;
    double fStep = 0;
    CSystemTime fStepTime;
    double fDelay = 0;
};

} // namespace Teskar
