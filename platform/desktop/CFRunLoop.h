#pragma once

#include "platform/NSObject.h"

#include <functional>

/// The main thread's loop, whoever runs it: the application, a modal window, a mouse tracker.
namespace platform {

/// Called each time the loop is about to wait, from its adding to its removal. The callback may run
/// the loop itself, and is then called from within.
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

/// Lets the loop turn once more before it sleeps. May be called from any thread.
void CFRunLoopWakeUp();

} // namespace platform
