#pragma once

#include <cstdint>

namespace host {
struct FilterRecord;
}

namespace Project {

/// The user stopped long work after so many steps. Whoever began the work cleans up after it.
struct PProgressCanceledException {
    double done;
};

/// Counts the steps of long work, shows them in the host, and lets the user stop the work between two.
class PIncrementalProgress {
public:
    enum class ECancel { No, Polled };

    PIncrementalProgress(const host::FilterRecord& record, ECancel cancel);

    void SetMaximum(double maximum) { fMaximum = maximum; }
    void Increment();

private:
    const host::FilterRecord& fRecord;
    ECancel fCancel;
    double fMaximum = 10;
    double fDone = 0;
};

} // namespace Project
