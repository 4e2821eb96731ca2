#pragma once

#include "foundation/CSystemTime.h"

namespace platform {
class NSTimer;
}

namespace Teskar {

class CWindow;

/// Calls a function periodically on the main thread, even while a dialog is running or the mouse is being
/// tracked. The function receives the current time and the time since the last call. The window is for the
/// function's own use: the timer doesn't stop when it closes.
class CTimer {
public:
    using Callback = void (*)(CTimer& timer, const CSystemTime& now, const CSystemTime& elapsed, void* data);

    explicit CTimer(CWindow* window);
    CTimer(CSystemTime period, CWindow* window);
    CTimer(Callback callback, void* data, CWindow* window);
    CTimer(CSystemTime period, Callback callback, void* data, CWindow* window);
    CTimer(const CTimer&) = delete;
    CTimer& operator=(const CTimer&) = delete;
    virtual ~CTimer();

    void SetCallback(Callback callback, void* data);
    void ClearCallback() { SetCallback(nullptr, nullptr); }
    void AssociateWindow(CWindow* window) { fWindow = window; }
    CWindow* Window() const { return fWindow; }

    bool IsTicking() const { return fIsTicking; }
    void StartTicking();
    void StopTicking();
    void SetTicking(bool ticking);
    void SetPeriod(CSystemTime period);
    /// Restarts the current period.
    void ResetTime();

    void Fire();
    void Fire(CSystemTime now);
    /// Fires if the period is over, unless the timer is suspended.
    void Poll(CSystemTime now);
    void SetSkippedWhenPolling(bool skipped) { fIsSkippedWhenPolling = skipped; }
    static void PollTimers(CSystemTime now);

    /// Lowers `wait` to the time until the next call; if negative, it isn't set yet.
    void NextWait(CSystemTime now, CSystemTime& wait) const;
    static void NextTimerWait(CSystemTime now, CSystemTime& wait);

protected:
    virtual void DoStartTicking() { }
    virtual void DoStopTicking() { }
    virtual void DoFire(const CSystemTime& now, const CSystemTime& elapsed);

private:
    void InstallOSTimer();
    void RemoveOSTimer();

    CSystemTime fPeriod;
    CSystemTime fLastTime = CSystemTime::Now();
    Callback fCallback = nullptr;
    void* fData = nullptr;
    CWindow* fWindow = nullptr;
    platform::NSTimer* fOSTimer = nullptr;
    bool fIsTicking = false;
    bool fIsSkippedWhenPolling = false;
};

} // namespace Teskar
