#pragma once

#include <mutex>

namespace Teskar {

/// The framework's only lock. The thread that holds it may enter it again and leaves it as often.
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
