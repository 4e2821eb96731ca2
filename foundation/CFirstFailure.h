#pragma once

#include "foundation/CReporter.h"

#include <exception>
#include <utility>

namespace Teskar {

/// For steps that must all be performed, even if some of them fail. The first exception is kept until the
/// end.
class CFirstFailure {
public:
    template <typename Step> void Try(Step&& step) noexcept
    {
        try {
            std::forward<Step>(step)();
        } catch (...) {
            if (!fFailure)
                fFailure = std::current_exception();
        }
    }

    explicit operator bool() const { return fFailure != nullptr; }

    void PassOn()
    {
        if (fFailure)
            std::rethrow_exception(std::exchange(fFailure, nullptr));
    }
    /// For destructors and callbacks from the platform.
    void Report() noexcept
    {
        Guarded([this] { PassOn(); });
    }

private:
    std::exception_ptr fFailure;
};

} // namespace Teskar
