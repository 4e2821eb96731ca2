#include "app/CTimer.h"

#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSTimer.h"

#include <algorithm>
#include <vector>

namespace Teskar {

namespace {

constexpr CSystemTime kDefaultPeriod(1);

/// In the order they were started.
std::vector<CTimer*>& TickingTimers()
{
    static std::vector<CTimer*> timers;
    return timers;
}

} // namespace

CTimer::CTimer(CWindow* window)
    : CTimer(kDefaultPeriod, window)
{
}

CTimer::CTimer(CSystemTime period, CWindow* window)
    : CTimer(period, nullptr, nullptr, window)
{
}

CTimer::CTimer(Callback callback, void* data, CWindow* window)
    : CTimer(kDefaultPeriod, callback, data, window)
{
}

CTimer::CTimer(CSystemTime period, Callback callback, void* data, CWindow* window)
    : fPeriod(period)
    , fCallback(callback)
    , fData(data)
    , fWindow(window)
{
}

CTimer::~CTimer()
{
    std::erase(TickingTimers(), this);
    RemoveOSTimer();
}

void CTimer::SetCallback(Callback callback, void* data)
{
    fCallback = callback;
    fData = data;
}

void CTimer::StartTicking()
{
    if (fIsTicking)
        return;
    InstallOSTimer();
    fLastTime = CSystemTime::Now();
    TickingTimers().push_back(this);
    fIsTicking = true;
    DoStartTicking();
}

void CTimer::StopTicking()
{
    if (!fIsTicking)
        return;
    std::erase(TickingTimers(), this);
    fIsTicking = false;
    RemoveOSTimer();
    DoStopTicking();
}

void CTimer::SetTicking(bool ticking)
{
    if (ticking)
        StartTicking();
    else
        StopTicking();
}

void CTimer::SetPeriod(CSystemTime period)
{
    if (period == fPeriod)
        return;
    fPeriod = period;
    if (fIsTicking)
        ResetTime();
}

void CTimer::ResetTime()
{
    fLastTime = CSystemTime::Now();
    if (fIsTicking) {
        RemoveOSTimer();
        InstallOSTimer();
    }
}

void CTimer::Fire()
{
    Fire(CSystemTime::Now());
}

void CTimer::Fire(CSystemTime now)
{
    if (!fIsTicking)
        return;
    const CSystemTime elapsed = now - fLastTime;
    fLastTime = now;
    DoFire(now, elapsed);
}

void CTimer::Poll(CSystemTime now)
{
    if (!fIsSkippedWhenPolling && now - fLastTime >= fPeriod)
        Fire(now);
}

void CTimer::PollTimers(CSystemTime now)
{
    // Callbacks can stop and destroy timers, including the one that called them.
    const std::vector<CTimer*> timers(TickingTimers());
    for (CTimer* timer : timers) {
        const auto& ticking = TickingTimers();
        if (std::find(ticking.begin(), ticking.end(), timer) != ticking.end())
            timer->Poll(now);
    }
}

void CTimer::NextWait(CSystemTime now, CSystemTime& wait) const
{
    if (!fIsTicking)
        return;
    const CSystemTime remaining = std::max(fLastTime + fPeriod - now, CSystemTime());
    if (wait < CSystemTime() || remaining < wait)
        wait = remaining;
}

void CTimer::NextTimerWait(CSystemTime now, CSystemTime& wait)
{
    for (const CTimer* timer : TickingTimers())
        timer->NextWait(now, wait);
}

void CTimer::DoFire(const CSystemTime& now, const CSystemTime& elapsed)
{
    if (fCallback)
        fCallback(*this, now, elapsed, fData);
}

void CTimer::InstallOSTimer()
{
    fOSTimer = platform::NSTimer::scheduledTimerWithTimeInterval(fPeriod.Seconds(), true, [this](auto*) {
        const CProcess* process = CProcess::Get();
        if (!process || !process->ExecuteFlags().Has(kExecute_NoIdle))
            HandleEvent([this] { Fire(); });
    });
}

void CTimer::RemoveOSTimer()
{
    if (fOSTimer)
        fOSTimer->invalidate();
    fOSTimer = nullptr;
}

} // namespace Teskar
