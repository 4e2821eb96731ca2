#include "foundation/CReporter.h"

#include "foundation/CService.h"
#include "foundation/Hooks.h"

#include <cstdio>

namespace Teskar {

namespace {

void WriteToStandardError(const char* text)
{
    std::fprintf(stderr, "lumifuse: %s\n", text);
}

void ShowAlert(CString message, CString information)
{
    CString title("$$$/Teskar/Reporter/Title=Error");
    if (Hooks().showAlert) {
        Hooks().showAlert(message, information, title);
        return;
    }
    message.ConvertZString();
    information.ConvertZString();
    if (information.NotEmpty())
        message.Append(U' ').Append(information);
    WriteToStandardError(message.AsUTF8());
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
    CString task = exception.Task();
    CString error = exception.Error();
    if (task.IsEmpty())
        std::swap(task, error);
    if (task.IsEmpty())
        task = "$$$/Teskar/Reporter/Default=The operation could not be completed.";
    ShowAlert(task, error);
}

void CReporter::ReportUnknown()
{
    ReportError(CException());
}

void ReportCurrentException() noexcept
{
    // While a report is on screen the loop goes on, so a callback that always fails would open
    // alerts without end.
    static bool isReporting = false;
    if (isReporting) {
        WriteToStandardError("a failure while another one is being reported");
        return;
    }
    isReporting = true;
    try {
        CReporter* const reporter = CReporter::Get(true);
        try {
            throw;
        } catch (const CException& exception) {
            reporter->ReportError(exception);
        } catch (const std::exception& exception) {
            reporter->ReportError(CError(exception));
        } catch (...) {
            reporter->ReportUnknown();
        }
    } catch (...) {
        WriteToStandardError("a failure could not be reported");
    }
    isReporting = false;
}

} // namespace Teskar
