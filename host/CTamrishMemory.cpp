#include "foundation/CException.h"
#include "foundation/MemoryFunctions.h"
#include "foundation/Numbers.h"
#include "host/CTamrishFilter.h"
#include "pixels/CVirtualHeap.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint32_t kMiB = 1024 * 1024;
constexpr uint32_t kLeastShare = 512 * 1024;
constexpr uint64_t kSmallestHeap = 32 * kMiB;
constexpr uint64_t kLargestHeap = 3072ull * kMiB;
constexpr uint64_t kLargestPluginHeap = 1024 * kMiB;

/// Takes the heap's blocks from the host. It holds the suite itself, since blocks are given back after the
/// process that made it is gone.
class CBufferSuiteAllocator : public CVirtualAllocator {
public:
    static std::unique_ptr<CVirtualAllocator> Make(const host::BasicSuite* basic)
    {
        const void* suite = nullptr;
        if (!basic || basic->acquire(host::kBufferSuite, host::kBufferSuiteVersion, &suite) != 0 || !suite)
            return nullptr;
        return std::unique_ptr<CVirtualAllocator>(
            new CBufferSuiteAllocator(*basic, *static_cast<const host::BufferSuite*>(suite)));
    }
    ~CBufferSuiteAllocator() override { fBasic.release(host::kBufferSuite, host::kBufferSuiteVersion); }

    void* New(uint32_t size) override { return fSuite.allocate(&size, size); }
    void Dispose(void* block) override { fSuite.dispose(&block); }

private:
    CBufferSuiteAllocator(const host::BasicSuite& basic, const host::BufferSuite& suite)
        : fBasic(basic)
        , fSuite(suite)
    {
    }

    const host::BasicSuite& fBasic;
    const host::BufferSuite& fSuite;
};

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
    plugin = total - buffer;
    return true;
}

void CTamrishPlugin::ConfigureVirtualHeap()
{
    CVirtualHeap::Get(true)->SetVirtualMaximum(
        std::clamp<uint64_t>(GetPhysicalRAM() / 2, kSmallestHeap, kLargestPluginHeap));
    SetUpSwap();
}

void CTamrishPlugin::SetUpSwap()
{
    CVirtualHeap* const heap = CVirtualHeap::Get(true);
    if (heap->IsSwapReady())
        return;
    std::vector<int32_t> volumes;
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
    const uint32_t count = bytes ? GetHandleSize(handle) / 4 : 0;
    for (uint32_t i = 0; i < count; ++i)
        volumes.push_back(FromBigEndian(bytes + i * 4));
    UnlockHandle(handle);
    DisposeHandle(handle);
    return bytes != nullptr;
}

bool CTamrishFilter::DoPrepareMemory()
{
    const uint32_t total = fRecord->maxSpace;
    uint32_t buffer = total / 2;
    uint32_t plugin = total - buffer;
    if (!ConfigureMemory(total, buffer, plugin))
        throw CError(
            "$$$/Teskar/TamrishPlugin/Error/NotEnoughMemory=This plugin requires more memory than the host "
            "can currently supply.",
            false, true);
    const uint32_t least = std::min(total / 2, kLeastShare);
    buffer = std::clamp(buffer, least, total - least);
    plugin = std::clamp(plugin, least, total - buffer);
    fRecord->maxSpace = buffer + plugin;
    fRecord->bufferSpace = buffer;
    ConfigureVirtualHeap();
    if (fUsesHostBuffers) {
        fRecord->maxSpace = plugin;
        fRecord->bufferSpace = 0;
    }
    return true;
}

void CTamrishFilter::ConfigureVirtualHeap()
{
    if (fIsHeapConfigured)
        return;
    CVirtualBlock::SetAllocator(nullptr);
    if (fUsesHostBuffers)
        CVirtualBlock::SetAllocator(CBufferSuiteAllocator::Make(GetYHBasic()));
    const uint64_t byMemory = std::clamp<uint64_t>(GetPhysicalRAM() / 2, kSmallestHeap, kLargestHeap);
    // Hosts count in signed numbers, and more than they can say comes out negative.
    const uint64_t byBuffers
        = std::clamp(uint64_t(int64_t(int32_t(GetBufferBytes()))), kSmallestHeap, kLargestHeap);
    CVirtualHeap::Get(true)->SetVirtualMaximum(std::min(byMemory, byBuffers));
    SetUpSwap();
    fIsHeapConfigured = true;
}

uint32_t CTamrishFilter::GetBufferBytes() const
{
    return fRecord->bufferSpace;
}

uint32_t CTamrishFilter::GetPluginBytes() const
{
    return fRecord->maxSpace - fRecord->bufferSpace;
}

} // namespace Teskar
