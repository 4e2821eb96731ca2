#include "merge/PIncrementalProgress.h"

#include "host/HostProtocol.h"

namespace Project {

PIncrementalProgress::PIncrementalProgress(const host::FilterRecord& record, ECancel cancel)
    : fRecord(record)
    , fCancel(cancel)
{
}

void PIncrementalProgress::Increment()
{
    ++fDone;
    if (fRecord.updateProgress)
        fRecord.updateProgress(int32_t(fDone), int32_t(fMaximum));
    if (fCancel == ECancel::Polled && fRecord.testAbort && fRecord.testAbort())
        throw PProgressCanceledException{ fDone };
}

} // namespace Project
