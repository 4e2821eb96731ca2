#pragma once

#include "platform/NSObject.h"

#include <functional>

namespace platform {

/// Calls back on the main thread, in any kind of run loop. Late ticks are combined into one. Whatever the
/// callback captures exists until the timer is invalidated, which the callback itself can do.
class NSTimer : public NSObject {
public:
    /// The run loop owns the timer until it is invalidated; retain it to keep it longer.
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
