#pragma once

#include "views/tracking/CTracker.h"

#include <optional>

namespace Teskar {

/// Waits until the mouse is released, has moved far enough, or has been held long enough. `Wait` returns
/// false if it was released first. The click is in the view's coordinates.
class CMouseWait : public CTracker {
public:
    explicit CMouseWait(CView* view);

    bool Wait(const CMouseClick& click) { return Wait(click, {}, {}); }
    bool Wait(const CMouseClick& click, const CPointL& distance) { return Wait(click, distance, {}); }
    bool Wait(const CMouseClick& click, CSystemTime timeout) { return Wait(click, {}, timeout); }
    bool Wait(const CMouseClick& click, std::optional<CPointL> distance, std::optional<CSystemTime> timeout);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    bool TrackIdle(CSystemTime now) override;
    void TrackEnd(bool cancelled) override;

private:
    CView* fClickView;
    std::optional<CPointL> fDistance;
    std::optional<CSystemTime> fTimeout;
    bool fHappened = false;
};

} // namespace Teskar
