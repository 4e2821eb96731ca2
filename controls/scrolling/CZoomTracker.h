#pragma once

#include "foundation/CSystemTime.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Tracks a rectangle from a click to the mouse, and draws it with a moving dashed line.
class CZoomTracker : public CTracker {
public:
    CZoomTracker(CView& view, CFlags<uint32_t> options, const CPointL& minimumScroll = {})
        : CTracker(&view, options, minimumScroll)
    {
    }

    /// Also set if tracking was cancelled. Empty after a click without a drag.
    virtual const CRectL& GetZoomRect() const { return fZoomRect; }

    void DrawView(const CViewState& state) override;

protected:
    virtual void DrawMarquee(const CRectL& rect, const CRegion& region);

    void OffsetLocalCoordinates(int32_t dx, int32_t dy) override;
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    bool TrackIdle(CSystemTime now) override;
    void TrackEnd(bool cancelled) override;

private:
    CRectL fZoomRect;
    /// The rectangle that is on the screen
    CRectL fMarquee;
    CSystemTime fStepTime = CSystemTime::Now();
    uint32_t fStep = 0;
};

} // namespace Teskar
