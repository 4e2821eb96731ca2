#pragma once

#include "platform/NSObject.h"

#include <functional>

namespace platform {

/// Calls back on the main thread in every kind of loop. Ticks that come late become one. What the
/// callback holds lives until the timer is invalidated, which may happen in the callback itself.
class NSTimer : public NSObject {
public:
    /// The loop owns the timer until it is invalidated; whoever keeps it longer retains it.
    static NSTimer* scheduledTimerWithTimeInterval(
        double seconds, bool repeats, std::function<void(NSTimer*)> callback);

    void invalidate();
    bool isValid() const { return fID != 0; }

private:
    friend class TimerHub;

    NSTimer() = default;
    void Fire();

    std::function<void(NSTimer*)> fCallback;
    int fID = 0;
    bool fRepeats = false;
};

} // namespace platform
