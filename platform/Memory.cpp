/*
 * Allocates sized memory blocks and relocatable handles on top of the C heap. Each block is
 * preceded by a header: a pointer's header stores its size, a handle's header points back to a
 * separately allocated master pointer that holds the current address, the size and the lock. The
 * conversions between the two are plain pointer arithmetic, so they only work for addresses that
 * came from these allocators. The allocation, size and lock functions leave their outcome in one
 * shared status, which `MemError` reports until the next call replaces it.
 */
#include "platform/Memory.h"

#include <algorithm>
#include <cstddef>
#include <cstdlib>
#include <cstring>
#include <unistd.h>

namespace platform {

namespace {

struct alignas(std::max_align_t) PtrHeader {
    uint64_t size;
};

// `data` must stay the first member: a handle is the address of this field, and `MasterOf` casts
// that address back to the whole struct.
struct MasterPointer {
    char* data;
    uint64_t size;
    bool isLocked;
};

/// Precedes a handle's bytes, so that the handle can be found from them.
struct alignas(std::max_align_t) HandleHeader {
    MasterPointer* master;
};

OSErr gMemError = noErr;

template <typename Result> Result Finish(OSStatus status, Result result)
{
    gMemError = OSErr(status);
    return result;
}

void Finish(OSStatus status)
{
    gMemError = OSErr(status);
}

template <typename Header> Header* HeaderOf(const char* data)
{
    return reinterpret_cast<Header*>(const_cast<char*>(data)) - 1;
}

template <typename Header> void* Allocate(uint64_t size, bool clear)
{
    // Keeps the sum of header and bytes from wrapping around to a small allocation.
    if (size > PTRDIFF_MAX - sizeof(Header))
        return nullptr;
    return clear ? std::calloc(1, sizeof(Header) + size) : std::malloc(sizeof(Header) + size);
}

Ptr MakePtr(uint64_t size, bool clear)
{
    auto* header = static_cast<PtrHeader*>(Allocate<PtrHeader>(size, clear));
    if (!header)
        return Finish(memFullErr, nullptr);
    header->size = size;
    return Finish(noErr, reinterpret_cast<Ptr>(header + 1));
}

MasterPointer* MasterOf(Handle handle)
{
    return reinterpret_cast<MasterPointer*>(handle);
}

} // namespace

Ptr NewPtr(uint64_t size)
{
    return MakePtr(size, false);
}

Ptr NewPtrClear(uint64_t size)
{
    return MakePtr(size, true);
}

void DisposePtr(Ptr pointer)
{
    if (pointer)
        std::free(HeaderOf<PtrHeader>(pointer));
    Finish(noErr);
}

uint64_t GetPtrSize(const char* pointer)
{
    return Finish(noErr, HeaderOf<PtrHeader>(pointer)->size);
}

void SetPtrSize(Ptr pointer, uint64_t size)
{
    PtrHeader* const header = HeaderOf<PtrHeader>(pointer);
    // Compares with the recorded size, which shrinks too: after going from 100 to 40 bytes, a
    // request for 60 fails.
    if (size > header->size)
        return Finish(memFullErr);
    header->size = size;
    Finish(noErr);
}

Handle NewHandle(uint64_t size)
{
    auto* master = static_cast<MasterPointer*>(std::malloc(sizeof(MasterPointer)));
    auto* header = static_cast<HandleHeader*>(Allocate<HandleHeader>(size, false));
    if (!master || !header) {
        // One of the two allocations can have succeeded; freeing null does nothing.
        std::free(master);
        std::free(header);
        return Finish(memFullErr, nullptr);
    }
    header->master = master;
    *master = { reinterpret_cast<char*>(header + 1), size, false };
    return Finish(noErr, &master->data);
}

void DisposeHandle(Handle handle)
{
    if (handle) {
        std::free(HeaderOf<HandleHeader>(*handle));
        std::free(MasterOf(handle));
    }
    Finish(noErr);
}

uint64_t GetHandleSize(Handle handle)
{
    return Finish(noErr, MasterOf(handle)->size);
}

void SetHandleSize(Handle handle, uint64_t size)
{
    MasterPointer* const master = MasterOf(handle);
    if (size > master->size) {
        if (master->isLocked)
            return Finish(memFullErr);
        void* moved = nullptr;
        if (size <= PTRDIFF_MAX - sizeof(HandleHeader))
            moved = std::realloc(HeaderOf<HandleHeader>(master->data), sizeof(HandleHeader) + size);
        if (!moved)
            return Finish(memFullErr);
        // The header moved along with the bytes and still points to the master, so only the
        // address stored there changes. If `realloc` fails, the old block and size remain valid.
        master->data = static_cast<char*>(moved) + sizeof(HandleHeader);
    }
    master->size = size;
    Finish(noErr);
}

Handle RecoverHandle(Ptr pointer)
{
    return Finish(noErr, &HeaderOf<HandleHeader>(pointer)->master->data);
}

void HLock(Handle handle)
{
    MasterOf(handle)->isLocked = true;
    Finish(noErr);
}

void HUnlock(Handle handle)
{
    MasterOf(handle)->isLocked = false;
    Finish(noErr);
}

OSErr MemError()
{
    return gMemError;
}

uint64_t GetInstalledMemory()
{
    return uint64_t(sysconf(_SC_PHYS_PAGES)) * uint64_t(sysconf(_SC_PAGESIZE));
}

} // namespace platform
