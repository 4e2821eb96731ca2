/*
 * Allocates, resizes and frees three kinds of memory: plain C blocks, pointer blocks that know
 * their size, and relocatable handles. Requests to allocate or grow by functions without OS in
 * their names go through WithRetry, which calls the memoryNeeded hook after a failure and tries
 * once more. The Obj functions forward to the Mem ones and don't use the old sizes they are given.
 * The kinds come from different allocators, so a block must be resized and freed by the family
 * that made it.
 */
#include "foundation/MemoryFunctions.h"

#include "foundation/CException.h"
#include "foundation/Hooks.h"
#include "platform/Gestalt.h"
#include "platform/Memory.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace Teskar {

namespace {

/// Tries again after the virtual heap has released what it can.
template <typename Attempt> auto WithRetry(uint64_t size, Attempt attempt)
{
    // Without a hook nothing can be released, so only the attempt at the end runs.
    const auto memoryNeeded = Hooks().memoryNeeded;
    if (memoryNeeded) {
        try {
            // An attempt can run twice, so a failed one must leave the old block usable.
            return attempt();
        } catch (...) {
            memoryNeeded(size);
        }
    }
    // Runs outside the try block, so a second failure reaches the caller.
    return attempt();
}

template <typename Pointer> Pointer CheckedMemory(Pointer memory)
{
    RSThrowMemNull(memory);
    return memory;
}

/// Resizes in place, or else moves to a new block.
char* ResizeOrMove(char* pointer, uint64_t size)
{
    // SetPtrSize reports failure only through MemError, which has to be read before another memory
    // call changes it.
    platform::SetPtrSize(pointer, size);
    if (platform::MemError() == 0)
        return pointer;
    char* const moved = CheckedMemory(platform::NewPtr(size));
    // Copies the smaller size: 40 bytes both when 40 grows to 100 and when 100 shrinks to 40.
    std::memcpy(moved, pointer, std::min(PtrSize(pointer), size));
    // Disposed of only after the copy. If NewPtr fails, the exception leaves the old block intact,
    // which the retry in PtrResize depends on.
    platform::DisposePtr(pointer);
    return moved;
}

} // namespace

void* MemAlloc(uint64_t size, bool clear)
{
    return WithRetry(size, [=] { return OSMemAlloc(size, clear); });
}

void* MemResize(void* memory, uint64_t size)
{
    return memory ? WithRetry(size, [=] { return OSMemResize(memory, size); }) : MemAlloc(size, false);
}

void* MemReallocate(void* memory, uint64_t size)
{
    return MemResize(memory, size);
}

void MemFree(void* memory)
{
    std::free(memory);
}

void* ObjAlloc(uint64_t size)
{
    return MemAlloc(size, false);
}

// The old size isn't needed, because realloc knows the size of its own blocks.
void* ObjResize(void* memory, uint64_t, uint64_t newSize)
{
    return MemResize(memory, newSize);
}

void* ObjReallocate(void* memory, uint64_t, uint64_t newSize)
{
    return MemResize(memory, newSize);
}

void ObjFree(void* memory, uint64_t)
{
    MemFree(memory);
}

void* OSMemAlloc(uint64_t size, bool clear)
{
    void* const memory = clear ? std::calloc(size, 1) : std::malloc(size);
    // For zero bytes the C library may return null, which isn't a failure.
    if (size != 0)
        RSThrowNull(memory);
    return memory;
}

void* OSMemResize(void* memory, uint64_t size)
{
    void* const resized = std::realloc(memory, size);
    if (size != 0)
        RSThrowNull(resized);
    return resized;
}

void OSMemFree(void* memory)
{
    std::free(memory);
}

char* PtrAlloc(uint64_t size, bool clear)
{
    return WithRetry(size, [=] { return OSPtrAlloc(size, clear); });
}

char* PtrResize(char* pointer, uint64_t size)
{
    if (!pointer)
        return PtrAlloc(size, false);
    const uint64_t oldSize = PtrSize(pointer);
    if (size == oldSize)
        return pointer;
    // Only growth is retried after releasing memory; a shrink gets a single attempt.
    if (size < oldSize)
        return ResizeOrMove(pointer, size);
    return WithRetry(size, [=] { return ResizeOrMove(pointer, size); });
}

char* PtrReallocate(char* pointer, uint64_t size)
{
    return PtrResize(pointer, size);
}

void PtrFree(char* pointer)
{
    if (pointer)
        platform::DisposePtr(pointer);
}

uint64_t PtrSize(const char* pointer)
{
    return pointer ? platform::GetPtrSize(const_cast<char*>(pointer)) : 0;
}

char* OSPtrAlloc(uint64_t size, bool clear)
{
    return CheckedMemory(clear ? platform::NewPtrClear(size) : platform::NewPtr(size));
}

char* OSPtrResize(char* pointer, uint64_t size)
{
    return pointer ? ResizeOrMove(pointer, size) : OSPtrAlloc(size, false);
}

void OSPtrFree(char* pointer)
{
    platform::DisposePtr(pointer);
}

char** HandleAlloc(uint64_t size)
{
    return WithRetry(size, [=] { return OSHandleAlloc(size); });
}

char** HandleResize(char** handle, uint64_t size)
{
    if (!handle)
        return HandleAlloc(size);
    // As in PtrResize, only growth goes through WithRetry. The handle itself stays the same, but
    // pointers taken from it earlier may be stale afterwards.
    const uint64_t oldSize = HandleSize(handle);
    if (size == oldSize)
        return handle;
    if (size < oldSize)
        return OSHandleResize(handle, size);
    return WithRetry(size, [=] { return OSHandleResize(handle, size); });
}

char** HandleReallocate(char** handle, uint64_t size)
{
    return HandleResize(handle, size);
}

void HandleFree(char** handle)
{
    if (handle)
        platform::DisposeHandle(handle);
}

uint64_t HandleSize(char** handle)
{
    return handle ? platform::GetHandleSize(handle) : 0;
}

char* HandleLock(char** handle, bool)
{
    if (!handle)
        return nullptr;
    // Locks before reading the pointer, so that the block can't move between the two steps.
    platform::HLock(handle);
    return *handle;
}

void HandleUnlock(char** handle)
{
    if (handle)
        platform::HUnlock(handle);
}

char* HandlePtr(char** handle)
{
    // The block isn't locked, so the pointer holds only until the block moves.
    return handle ? *handle : nullptr;
}

char** HandleFromPtr(char* pointer)
{
    return pointer ? platform::RecoverHandle(pointer) : nullptr;
}

char** OSHandleAlloc(uint64_t size)
{
    return CheckedMemory(platform::NewHandle(size));
}

char** OSHandleResize(char** handle, uint64_t size)
{
    platform::SetHandleSize(handle, size);
    // SetHandleSize returns nothing, so its status comes from MemError immediately afterwards.
    RSThrow(platform::MemError());
    return handle;
}

void OSHandleFree(char** handle)
{
    platform::DisposeHandle(handle);
}

void MoveData(const void* source, void* destination, uint64_t count)
{
    // memmove needs valid pointers even for zero bytes; this test lets callers pass null with a
    // count of 0.
    if (count != 0)
        std::memmove(destination, source, count);
}

void MoveCode(const void* source, void* destination, int64_t count)
{
    // A negative count does nothing. Converted to size_t, -1 would become the largest possible
    // size.
    if (count > 0)
        std::memmove(destination, source, size_t(count));
}

uint64_t CheckedSize(uint64_t count, uint64_t size)
{
    uint64_t bytes;
    // Three items of 8 bytes give 24, but 2^33 items of 2^31 bytes need 2^64, which doesn't fit
    // and throws.
    if (__builtin_mul_overflow(count, size, &bytes))
        throw CSystemError(platform::memFullErr);
    return bytes;
}

uint64_t GetPhysicalRAM()
{
    return platform::GetInstalledMemory();
}

int64_t GetLogicalRAM()
{
    int32_t value = 0;
    // A failed query gives 0, whatever was written to the value.
    return platform::Gestalt('lram', &value) == 0 ? value : 0;
}

} // namespace Teskar
