#pragma once

#include "views/tracking/CTracker.h"

#include <vector>

namespace Teskar {

class CTabDock;
class CTabStack;

/// Drags the bar below a dock. The docks above it get or give room, the nearest first, and those below it
/// take what they can of the difference.
class CTabBarTracker : public CTracker {
public:
    enum class ETotal { Free, Keep };

    /// The click has to be in global coordinates, since the docks move below the mouse. When the total is
    /// kept, the stack doesn't change its height.
    CTabBarTracker(CTabDock& dock, ETotal total);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

private:
    struct CDockHeights {
        int32_t start;
        int32_t minimum;
        int32_t maximum;
    };

    int32_t RoomBelow(bool isGrowing) const;
    std::vector<int32_t> HeightsFor(int32_t distance) const;

    CTabStack& fStack;
    uint32_t fDockIndex;
    ETotal fTotal;
    std::vector<CDockHeights> fDocks;
    std::vector<int32_t> fHeights;
    int32_t fDistance = 0;
};

} // namespace Teskar
