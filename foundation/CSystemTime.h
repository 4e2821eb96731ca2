#pragma once

#include <compare>
#include <cstdint>

namespace platform {
class NSEvent;
}

namespace Teskar {

/// A point in time or a duration, in seconds on the clock used for event timestamps.
class CSystemTime {
public:
    constexpr CSystemTime() = default;
    explicit constexpr CSystemTime(double seconds)
        : fSeconds(seconds)
    {
    }
    /// The event's time, or 0 if null.
    explicit CSystemTime(const platform::NSEvent* event);

    static CSystemTime Now();
    /// The maximum time between two clicks that count as a double click.
    static CSystemTime DoubleClick();

    constexpr double Seconds() const { return fSeconds; }

    void SetOSTime(uint32_t ticks) { fSeconds = ticks / 60.0; }
    void Set10ths(int32_t count) { fSeconds = count / 10.0; }
    void Set60ths(int32_t count) { fSeconds = count / 60.0; }
    void Set100ths(int32_t count) { fSeconds = count / 100.0; }
    void Set1000ths(int32_t count) { fSeconds = count / 1000.0; }

    int64_t GetOSTime() const;
    int32_t Get10ths() const;
    int32_t Get60ths() const;
    int32_t Get100ths() const;
    int32_t Get1000ths() const;

    friend constexpr auto operator<=>(CSystemTime, CSystemTime) = default;
    friend constexpr CSystemTime operator-(CSystemTime a, CSystemTime b)
    {
        return CSystemTime(a.fSeconds - b.fSeconds);
    }
    friend constexpr CSystemTime operator+(CSystemTime a, CSystemTime b)
    {
        return CSystemTime(a.fSeconds + b.fSeconds);
    }

private:
    double fSeconds = 0;
};

/// Blocks the calling thread, without handling events.
void Wait(CSystemTime time);

/// Sixtieths of a second since the system started.
uint32_t SystemTicks();

} // namespace Teskar
