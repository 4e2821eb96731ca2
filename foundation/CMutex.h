#pragma once

#include <mutex>

namespace Teskar {

/// A recursive lock, the only kind in the framework.
class CMutex {
public:
    void Enter() { fRegion.lock(); }
    void Leave() { fRegion.unlock(); }

    /// For std::lock_guard.
    void lock() { Enter(); }
    void unlock() { Leave(); }

private:
    std::recursive_mutex fRegion;
};

} // namespace Teskar
