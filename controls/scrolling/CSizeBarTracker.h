#pragma once

#include "controls/scrolling/CSizeBar.h"
#include "views/tracking/CTracker.h"

namespace Teskar {

/// Drags a size bar, taking the least lengths of its panes into account.
class CSizeBarTracker : public CTracker {
public:
    /// The click must be in global coordinates, since the bar moves under the mouse.
    explicit CSizeBarTracker(CSizeBar& bar);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

    /// Adjusts a distance to the panes' least lengths.
    virtual int32_t AdjustOffset(int32_t distance) const;

private:
    int32_t DistanceToSettle() const;

    CSizeBar& fBar;
    CSizeBar::CPlaces fStart;
    int32_t fDistance = 0;
};

} // namespace Teskar
