#include "host/CTamrishFilter.h"

#include "foundation/CReporter.h"
#include "foundation/Framework.h"
#include "host/CTamrishError.h"
#include "pixels/CVirtualHeap.h"
#include "platform/NSObject.h"

#include <cstdio>

namespace Teskar {

namespace {

/// The object for the current run.
std::unique_ptr<CTamrishFilter> gRun;

/// If the program exits during a run, the run is left alone, since what it depends on may already be gone.
bool gIsProgramOver = false;
const struct CProgramEnd {
    ~CProgramEnd()
    {
        gIsProgramOver = true;
        gRun.release();
    }
} gProgramEnd;

/// Performs one step of the clean-up, so that the others happen even if it fails.
template <typename Function> void EndQuietly(Function function) noexcept
{
    try {
        function();
    } catch (...) {
        std::fputs("lumifuse: an error occurred while the plug-in was closing\n", stderr);
    }
}

void DisposeFramework() noexcept
{
    EndQuietly(TeskarDispose);
    EndQuietly([] { CVirtualBlock::SetAllocator(nullptr); });
}

void EndRun() noexcept
{
    EndQuietly([] { gRun.reset(); });
    DisposeFramework();
}

/// A host can unload the module during a run. This is called before any of the module's objects are
/// destroyed.
__attribute__((destructor)) void EndInterruptedRun()
{
    if (!gIsProgramOver && gRun)
        EndRun();
}

/// Converts exceptions from a step to a result for the host. The host's own statuses are returned without a
/// message.
template <typename Step> int16_t Answer(Step step)
{
    try {
        return int16_t(step() ? host::kSuccess : host::kFailed);
    } catch (const CTamrishError& error) {
        return error.Code() != host::kSuccess ? error.Code() : int16_t(host::kFailed);
    } catch (...) {
        ReportCurrentException();
        return host::kFailed;
    }
}

} // namespace

CTamrishFilter* CTamrishFilter::gThisFilter = nullptr;

CTamrishFilter::CTamrishFilter(CFlags<uint32_t> pluginOptions, CFlags<uint32_t> filterOptions)
    : CTamrishPlugin(pluginOptions)
    , fFilterOptions(filterOptions)
{
    gThisFilter = this;
}

CTamrishFilter::~CTamrishFilter()
{
    ClearResourceRefNum();
    gThisFilter = nullptr;
}

void CTamrishFilter::Entry(int16_t selector, void* record, void*, int16_t* result) noexcept
{
    const platform::NSAutoreleasePool pool;
    try {
        *result = Dispatch(selector, record);
    } catch (...) {
        EndRun();
        *result = host::kFailed;
    }
}

int16_t CTamrishFilter::Dispatch(int16_t selector, void* record)
{
    if (selector < host::kAbout || selector > host::kFinish)
        return host::kSuccess;
    if (selector == host::kAbout) {
        // There is nothing to show, and a run in progress isn't affected.
        if (gRun)
            return host::kSuccess;
        TeskarInitialize();
        const int16_t result = Create()->RunAbout(static_cast<host::AboutRecord*>(record));
        DisposeFramework();
        return result;
    }

    const bool mayBegin = selector != host::kContinue && selector != host::kFinish;
    if (!gRun && mayBegin) {
        TeskarInitialize();
        gRun = Create();
    }
    const int16_t result
        = gRun ? gRun->RunStep(selector, static_cast<host::FilterRecord*>(record)) : int16_t(host::kSuccess);
    if (selector == host::kFinish || (result != host::kSuccess && selector != host::kContinue))
        EndRun();
    return result;
}

int16_t CTamrishFilter::RunAbout(host::AboutRecord* record)
{
    fAboutRecord = record;
    fSelector = host::kAbout;
    fOptions.Clear(kInFilterCall);
    fOptions.Set(kAboutRunning);
    fFilterOptions.Clear(kDialogAllowed);
    return Answer([this] {
        DoAbout();
        fOptions.Clear(kAboutRunning);
        return true;
    });
}

int16_t CTamrishFilter::RunStep(int16_t selector, host::FilterRecord* record)
{
    fRecord = record;
    fSelector = selector;
    fOptions.Set(kInFilterCall);
    return Answer([=, this] {
        const bool isDone = PerformStep(selector);
        const bool endsTheRun = selector == host::kPrepare || selector == host::kStart;
        if (selector == host::kFinish || (endsTheRun && !isDone))
            fFilterOptions.Clear(kDialogAllowed);
        return isDone;
    });
}

bool CTamrishFilter::PerformStep(int16_t selector)
{
    if (selector != host::kFinish)
        ThrowIfMissing(fRecord);
    switch (selector) {
    case host::kParameters:
        fFilterOptions.Set(kDialogAllowed);
        return DoParameters();
    case host::kPrepare:
        return DoPrepareMemory() && DoPrepare();
    case host::kStart:
        ConfigureVirtualHeap();
        return DoStart();
    case host::kContinue:
        return DoContinue();
    default:
        DoFinish();
        return true;
    }
}

bool CTamrishFilter::ShowDialog()
{
    return CTamrishPlugin::ShowDialog() && fFilterOptions.Has(kDialogAllowed);
}

CString CTamrishFilter::GetWindowClassName(EWindowClass windowClass)
{
    return MakeWindowClassName("QVFilter_", windowClass);
}

uint32_t CTamrishFilter::GetWindowSignature(EWindowSignature signature)
{
    return PickWindowSignature({ 'FiVw', 'FiCo', 'FiRp', 'FiCb', 'FiWi' }, signature);
}

} // namespace Teskar
