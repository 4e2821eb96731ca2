#pragma once

#include <chrono>
#include <cstdint>
#include <thread>

/// A monotonic clock, in seconds since the system started, for event timestamps and timeouts.
namespace platform {

/// A point in time on this clock.
using AbsoluteTime = std::chrono::steady_clock::time_point;

inline AbsoluteTime UpTime()
{
    return std::chrono::steady_clock::now();
}

inline double GetCurrentEventTime()
{
    return std::chrono::duration<double>(UpTime().time_since_epoch()).count();
}

/// In sixtieths of a second.
inline uint32_t TickCount()
{
    return uint32_t(uint64_t(GetCurrentEventTime() * 60));
}

inline AbsoluteTime AddDurationToAbsolute(int32_t milliseconds, AbsoluteTime time)
{
    return time + std::chrono::milliseconds(milliseconds);
}

/// Blocks the calling thread, without handling events.
inline void MPDelayUntil(AbsoluteTime time)
{
    std::this_thread::sleep_until(time);
}

} // namespace platform
