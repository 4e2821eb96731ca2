#pragma once

#include "views/tracking/CTracker.h"

#include <vector>

namespace Teskar {

class CTabDock;
class CTabStack;

/// Drags the bar below a dock. The docks above the bar grow or shrink, the nearest first, and those below it
/// compensate for the difference as far as they can.
class CTabBarTracker : public CTracker {
public:
    enum class ETotal { Free, Keep };

    /// The click must be in global coordinates, since the docks move under the mouse. With `ETotal::Keep`,
    /// the height of the stack doesn't change.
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

    int32_t SpaceBelow(bool isGrowing) const;
    std::vector<int32_t> HeightsFor(int32_t distance) const;

    CTabStack& fStack;
    uint32_t fDockIndex;
    ETotal fTotal;
    std::vector<CDockHeights> fDocks;
    std::vector<int32_t> fHeights;
    int32_t fDistance = 0;
};

} // namespace Teskar
