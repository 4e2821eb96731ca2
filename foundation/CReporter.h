#pragma once

#include "foundation/CException.h"

#include <utility>

namespace Teskar {

/// Decides how an error is shown to the user: not at all, with a beep, or in an alert.
class CReporter {
public:
    virtual ~CReporter() = default;

    static CReporter* Get(bool create = true);

    virtual void ReportError(const CException& exception);
    /// Reports an error that has no description.
    virtual void ReportUnknown();
};

/// Reports the exception being handled, whatever its type. Never throws: errors that occur while reporting go
/// to standard error.
void ReportCurrentException() noexcept;
/// Writes the exception being handled to standard error, regardless of how it would normally be reported.
void LogCurrentException() noexcept;

/// Whether the exception being handled means that memory has run out, so that trying again later might
/// succeed.
bool IsShortOfMemory();

/// Runs a callback from the platform. Exceptions are reported and don't reach the platform.
template <typename Function> void Guarded(Function&& function) noexcept
{
    try {
        std::forward<Function>(function)();
    } catch (...) {
        ReportCurrentException();
    }
}

} // namespace Teskar
