#pragma once

#include "controls/scrolling/CSizeBar.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Drags a size bar, and keeps to what its panes need at least.
class CSizeBarTracker : public CTracker {
public:
    /// The click has to be in global coordinates, since the bar moves below the mouse.
    explicit CSizeBarTracker(CSizeBar& bar);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

    /// Brings a distance to where the panes' least lengths allow it.
    virtual int32_t AdjustOffset(int32_t distance) const;

private:
    int32_t DistanceToSettle() const;

    CSizeBar& fBar;
    CSizeBar::CPlaces fStart;
    int32_t fDistance = 0;
};

} // namespace Teskar
