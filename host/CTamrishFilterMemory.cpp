#include "foundation/CException.h"
#include "foundation/MemoryFunctions.h"
#include "host/CTamrishFilter.h"
#include "pixels/CVirtualHeap.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint32_t kMinimumShare = 512 * 1024;
constexpr uint64_t kMaximumHeap = 3072ull * 1024 * 1024;

/// Allocates the heap's blocks from the host. It holds on to the suite itself, since blocks are released
/// after the process that created it is gone.
class CBufferSuiteAllocator : public CVirtualAllocator {
public:
    static std::unique_ptr<CVirtualAllocator> Make(const host::BasicSuite* basic)
    {
        const void* suite = nullptr;
        if (!basic || basic->acquire(host::kBufferSuite, host::kBufferSuiteVersion, &suite) != 0 || !suite)
            return nullptr;
        const auto& buffers = *static_cast<const host::BufferSuite*>(suite);
        if (buffers.allocate && buffers.dispose)
            return std::unique_ptr<CVirtualAllocator>(new CBufferSuiteAllocator(*basic, buffers));
        basic->release(host::kBufferSuite, host::kBufferSuiteVersion);
        return nullptr;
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

} // namespace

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
    const uint32_t least = std::min(total / 2, kMinimumShare);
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
    const uint64_t byMemory = std::clamp<uint64_t>(GetPhysicalRAM() / 2, kMinimumHeap, kMaximumHeap);
    // Hosts use signed numbers, so larger sizes come out negative.
    const uint64_t byBuffers
        = std::clamp(uint64_t(int64_t(int32_t(GetBufferBytes()))), kMinimumHeap, kMaximumHeap);
    CVirtualHeap::Get()->SetVirtualMaximum(std::min(byMemory, byBuffers));
    SetUpSwap();
    fIsHeapConfigured = true;
}

uint32_t CTamrishFilter::GetBufferBytes() const
{
    return fRecord ? fRecord->bufferSpace : 0;
}

uint32_t CTamrishFilter::GetPluginBytes() const
{
    return fRecord ? fRecord->maxSpace - fRecord->bufferSpace : 0;
}

} // namespace Teskar
