#pragma once

#include "platform/NSObject.h"

#include <functional>

/// The main thread's run loop, whether it is run by the application, a modal window or a mouse tracker.
namespace platform {

/// Called each time the loop is about to wait, until the observer is removed. The callback can run the loop
/// itself, and is then called recursively.
class CFRunLoopObserver : public NSObject {
public:
    explicit CFRunLoopObserver(std::function<void()> callback)
        : callback(std::move(callback))
    {
    }

    const std::function<void()> callback;
};

CFRunLoopObserver* CFRunLoopObserverCreate(std::function<void()> beforeWaiting);

/// The loop retains its observers.
void CFRunLoopAddObserver(CFRunLoopObserver* observer);
void CFRunLoopRemoveObserver(CFRunLoopObserver* observer);

/// Makes the loop run one more iteration before it sleeps. Can be called from any thread.
void CFRunLoopWakeUp();

} // namespace platform
