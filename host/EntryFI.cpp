#include "host/CTamrishFilter.h"

/// Called by the host for every step of a run.
extern "C" __attribute__((visibility("default"))) void EntryFI(
    int16_t selector, void* record, void* data, int16_t* result)
{
    Teskar::CTamrishFilter::Entry(selector, record, data, result);
}
