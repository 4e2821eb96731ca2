#include "platform/desktop/NSTimer.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"

#include <QCoreApplication>
#include <QPointer>
#include <QTimerEvent>

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace platform {

/// Receives the ticks of all timers. Destroyed with the application object.
class TimerHub : public QObject {
public:
    int Start(NSTimer* timer, double seconds)
    {
        // Qt's timers use milliseconds. With 0, the loop would never sleep.
        const double milliseconds = std::clamp(std::ceil(seconds * 1000), 1.0, 1e9);
        const int id = startTimer(int(milliseconds), Qt::PreciseTimer);
        fTimers[id] = timer;
        return id;
    }

    void Stop(int id)
    {
        killTimer(id);
        fTimers.erase(id);
    }

    using QObject::QObject;

protected:
    void timerEvent(QTimerEvent* event) override
    {
        if (const auto timer = fTimers.find(event->timerId()); timer != fTimers.end())
            timer->second->Fire();
    }

private:
    std::unordered_map<int, NSTimer*> fTimers;
};

namespace {

QPointer<TimerHub> gHub;

} // namespace

NSTimer* NSTimer::scheduledTimerWithTimeInterval(
    double seconds, bool repeats, std::function<void(NSTimer*)> callback)
{
    auto* timer = new NSTimer;
    timer->fCallback = std::move(callback);
    timer->fRepeats = repeats;
    NSApplication::sharedApplication();
    if (!gHub)
        gHub = new TimerHub(qApp);
    timer->fID = gHub->Start(timer, seconds);
    return timer;
}

void NSTimer::invalidate()
{
    if (!isValid())
        return;
    if (gHub)
        gHub->Stop(fID);
    fID = 0;
    fCallback = nullptr;
    release();
}

void NSTimer::Fire()
{
    retain();
    // Moved out of the timer, so that the callback can invalidate it and still run to its end. Qt doesn't
    // fire a timer again during its own tick.
    auto callback = std::move(fCallback);
    Guarded([&] { callback(this); });
    if (isValid())
        fCallback = std::move(callback);
    if (!fRepeats)
        invalidate();
    release();
}

} // namespace platform
