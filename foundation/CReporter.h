#pragma once

#include "foundation/CException.h"

#include <utility>

namespace Teskar {

/// Where a failure becomes something that the user sees: nothing, a beep, or an alert.
class CReporter {
public:
    virtual ~CReporter() = default;

    static CReporter* Get(bool create = true);

    virtual void ReportError(const CException& exception);
    /// Reports a failure that carries no description.
    virtual void ReportUnknown();
};

/// Reports the exception being handled, whatever it is. Never throws: what fails while a failure is
/// reported goes to standard error.
void ReportCurrentException() noexcept;
/// Writes it to standard error, whoever would hear of it otherwise.
void LogCurrentException() noexcept;

/// Whether the exception being handled says that memory is short, so that the same may succeed later.
bool IsShortOfMemory();

/// Runs what the platform called. No exception gets back to the platform.
template <typename Function> void Guarded(Function&& function) noexcept
{
    try {
        std::forward<Function>(function)();
    } catch (...) {
        ReportCurrentException();
    }
}

} // namespace Teskar
