#pragma once

#include <chrono>
#include <cstdint>
#include <thread>

/// One monotonic clock, in seconds since the system started, stamps events and measures waits.
namespace platform {

/// A moment on the clock.
using AbsoluteTime = std::chrono::steady_clock::time_point;

inline AbsoluteTime UpTime()
{
    return std::chrono::steady_clock::now();
}

inline double GetCurrentEventTime()
{
    return std::chrono::duration<double>(UpTime().time_since_epoch()).count();
}

/// Sixtieths of a second.
inline uint32_t TickCount()
{
    return uint32_t(uint64_t(GetCurrentEventTime() * 60));
}

inline AbsoluteTime AddDurationToAbsolute(int32_t milliseconds, AbsoluteTime time)
{
    return time + std::chrono::milliseconds(milliseconds);
}

/// Blocks the calling thread; no events are served meanwhile.
inline void MPDelayUntil(AbsoluteTime time)
{
    std::this_thread::sleep_until(time);
}

} // namespace platform
