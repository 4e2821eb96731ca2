/*
 * Keeps the run loop's observers and calls them in the order they were added. A wake-up raises a
 * counter besides waking Qt's dispatcher, so that NotifyLoopObservers can tell whether one arrived
 * during the callbacks.
 */
#include "platform/desktop/CFRunLoop.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"

#include <QAbstractEventDispatcher>
#include <QCoreApplication>

#include <algorithm>
#include <atomic>
#include <vector>

namespace platform {

namespace {

std::vector<CFRunLoopObserver*> gObservers;
std::atomic<unsigned> gWakeUpCount = 0;

void WakeDispatcher()
{
    if (auto* dispatcher = QCoreApplication::eventDispatcher())
        dispatcher->wakeUp();
}

} // namespace

CFRunLoopObserver* CFRunLoopObserverCreate(std::function<void()> beforeWaiting)
{
    return new CFRunLoopObserver(std::move(beforeWaiting));
}

void CFRunLoopAddObserver(CFRunLoopObserver* observer)
{
    NSApplication::sharedApplication();
    observer->retain();
    gObservers.push_back(observer);
}

void CFRunLoopRemoveObserver(CFRunLoopObserver* observer)
{
    if (std::erase(gObservers, observer))
        observer->release();
}

void CFRunLoopWakeUp()
{
    // Counts before waking: a nested loop could otherwise use up the wake-up before the comparison
    // in NotifyLoopObservers can notice it.
    ++gWakeUpCount;
    WakeDispatcher();
}

void NotifyLoopObservers()
{
    const unsigned wakeUpCount = gWakeUpCount;
    // Loops over a copy, since callbacks may change the list. Observers added meanwhile wait for
    // the next call.
    const auto observers = gObservers;
    for (CFRunLoopObserver* observer : observers) {
        // A previous observer may have removed this one.
        if (std::find(gObservers.begin(), gObservers.end(), observer) == gObservers.end())
            continue;
        // Keeps the callback alive if it removes its own observer.
        observer->retain();
        Guarded(observer->callback);
        observer->release();
    }
    // If an observer has run the loop, that has used up any wake-ups that arrived meanwhile.
    if (gWakeUpCount != wakeUpCount)
        WakeDispatcher();
}

} // namespace platform
