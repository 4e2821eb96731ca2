/*
 * Divides memory between the host and the plug-in, and sets up the virtual heap with its limit and
 * swap volumes. ConfigureVirtualHeap sets the limit first and then calls SetUpSwap, which takes
 * the volumes from a host property.
 */
#include "foundation/MemoryFunctions.h"
#include "host/CTamrishPlugin.h"
#include "pixels/CVirtualHeap.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint64_t kMaximumPluginHeap = 1024 * 1024 * 1024;

// The cast to uint8_t keeps bytes from 128 up from being sign-extended into the higher bits. The
// bytes 0, 0, 1, 2 give 258.
int32_t FromBigEndian(const char* bytes)
{
    uint32_t value = 0;
    for (int i = 0; i < 4; ++i)
        value = value << 8 | uint8_t(bytes[i]);
    return int32_t(value);
}

} // namespace

bool CTamrishPlugin::ConfigureMemory(uint32_t total, uint32_t& buffer, uint32_t& plugin)
{
    buffer = total / 2;
    // Subtracting instead of halving again keeps the odd byte: 101 is split into 50 and 51.
    plugin = total - buffer;
    return true;
}

void CTamrishPlugin::ConfigureVirtualHeap()
{
    // Half of the physical memory, within limits: with 8 GiB, the half is 4 GiB and the maximum of
    // 1 GiB applies.
    CVirtualHeap::Get()->SetVirtualMaximum(
        std::clamp<uint64_t>(GetPhysicalRAM() / 2, kMinimumHeap, kMaximumPluginHeap));
    SetUpSwap();
}

void CTamrishPlugin::SetUpSwap()
{
    CVirtualHeap* const heap = CVirtualHeap::Get();
    if (heap->IsSwapReady())
        return;
    std::vector<int32_t> volumes;
    // The result is ignored on purpose of the flow: if the host has no list, InitSwap gets an
    // empty one.
    GetScratchVolumeList(volumes);
    const std::vector<int16_t> numbers(volumes.begin(), volumes.end());
    heap->InitSwap(&numbers);
}

bool CTamrishPlugin::GetScratchVolumeList(std::vector<int32_t>& volumes)
{
    host::Handle handle;
    if (!GetComplexProperty(host::kSignature, host::kScratchVolumesProperty, 0, handle) || !handle)
        return false;
    const char* const bytes = LockHandle(handle, false);
    // An incomplete number at the end is dropped, so 10 bytes give 2 volumes. A handle that can't
    // be locked gives none.
    const uint32_t count = bytes ? GetHandleSize(handle) / 4 : 0;
    for (uint32_t i = 0; i < count; ++i)
        volumes.push_back(FromBigEndian(bytes + i * 4));
    UnlockHandle(handle);
    // GetComplexProperty leaves the handle to its caller, so it is disposed of here, even if
    // locking failed.
    DisposeHandle(handle);
    return bytes != nullptr;
}

} // namespace Teskar
