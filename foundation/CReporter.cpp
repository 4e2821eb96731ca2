/*
 * Turns an exception into nothing, a beep, an alert or a line on standard error.
 * ReportCurrentException and LogCurrentException have to be called while an exception is being
 * handled, because WithCurrentException rethrows it to find out its type. The first leaves the
 * choice of form to the CReporter service; the second bypasses that choice, and is also the
 * fallback when reporting itself throws. Both paths take their wording from TextsOf.
 */
#include "foundation/CReporter.h"

#include "foundation/CService.h"
#include "foundation/Hooks.h"

#include <cerrno>
#include <cstdio>

namespace Teskar {

namespace {

void WriteToStandardError(const char* text)
{
    std::fprintf(stderr, "%s: %s\n", program_invocation_short_name, text);
}

// Takes copies, because the conversion and the joining change the texts.
void WriteToStandardError(CString message, CString information)
{
    message.ConvertZString();
    information.ConvertZString();
    if (information.NotEmpty())
        message.Append(U' ').Append(information);
    WriteToStandardError(message.AsUTF8());
}

void ShowAlert(const CString& message, const CString& information)
{
    const CString title("$$$/Teskar/Reporter/Title=Error");
    if (Hooks().showAlert)
        Hooks().showAlert(message, information, title);
    else
        WriteToStandardError(message, information);
}

/// The task that failed and the reason; if there is no task, the reason is the message.
void TextsOf(const CException& exception, CString& message, CString& information)
{
    message = exception.Task();
    information = exception.Error();
    if (message.IsEmpty())
        std::swap(message, information);
    // Still empty only if the exception had neither a task nor a reason, since a lone reason has
    // just been moved here.
    if (message.IsEmpty())
        message = "$$$/Teskar/Reporter/Default=The operation could not be completed.";
}

/// Passes the exception being handled to `take`, converted to one of the framework's, with the untranslated
/// message of a standard one.
template <typename Take> void WithCurrentException(Take take)
{
    try {
        // Ends the process if no exception is being handled. `take` runs inside the handlers
        // below, so whatever it throws goes to the caller and isn't caught by a neighbouring
        // handler.
        throw;
    } catch (const CException& exception) {
        take(exception, "");
    } catch (const std::bad_alloc&) {
        // This handler has to precede the one for std::exception, the base class, or the code that
        // IsShortOfMemory looks for would be lost.
        take(CSystemError(platform::memFullErr), "");
    } catch (const std::exception& exception) {
        take(CError(exception), exception.what());
    } catch (...) {
        take(CException(), "");
    }
}

} // namespace

CReporter* CReporter::Get(bool create)
{
    static CServiceT<CReporter> service;
    return service.Get(create);
}

void CReporter::ReportError(const CException& exception)
{
    if (exception.IsSilent())
        return;
    if (!exception.ShowAlert()) {
        if (Hooks().beep)
            Hooks().beep();
        return;
    }
    CString message;
    CString information;
    TextsOf(exception, message, information);
    ShowAlert(message, information);
}

void CReporter::ReportUnknown()
{
    ReportError(CException());
}

bool IsShortOfMemory()
{
    bool isShort = false;
    WithCurrentException([&](const CException& exception, const char*) {
        // The cast gives null for other kinds of errors, which therefore don't count as a shortage
        // of memory.
        const auto* const error = dynamic_cast<const CSystemError*>(&exception);
        isShort = error && error->Code() == platform::memFullErr;
    });
    return isShort;
}

void ReportCurrentException() noexcept
{
    // The loop keeps running while a report is on screen, so a callback that always fails would open endless
    // alerts.
    static bool isReporting = false;
    if (isReporting) {
        WriteToStandardError("another error occurred while an error was being reported");
        return;
    }
    isReporting = true;
    bool isReported = true;
    try {
        WithCurrentException(
            [](const CException& exception, const char*) { CReporter::Get()->ReportError(exception); });
    } catch (...) {
        isReported = false;
    }
    isReporting = false;
    // Done after the catch block has ended, so that the exception being handled is the original
    // one again, not the one thrown while reporting.
    if (!isReported)
        LogCurrentException();
}

void LogCurrentException() noexcept
{
    try {
        WithCurrentException([](const CException& exception, const char* detail) {
            CString message;
            CString information;
            TextsOf(exception, message, information);
            // The untranslated detail only fills a gap; a reason found by TextsOf takes
            // precedence.
            if (information.IsEmpty())
                information.AssignUTF8(detail);
            WriteToStandardError(message, information);
        });
    } catch (...) {
        WriteToStandardError("an error occurred, but it could not be reported");
    }
}

} // namespace Teskar
