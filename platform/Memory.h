#pragma once

#include "platform/Status.h"

#include <cstdint>

namespace platform {

/// A memory block that stores its size.
using Ptr = char*;
/// A pointer to a pointer to the bytes, which can move when their size changes.
using Handle = char**;

Ptr NewPtr(uint64_t size);
Ptr NewPtrClear(uint64_t size);
void DisposePtr(Ptr pointer);
uint64_t GetPtrSize(const char* pointer);
/// Resizes in place, so a block can only shrink.
void SetPtrSize(Ptr pointer, uint64_t size);

Handle NewHandle(uint64_t size);
void DisposeHandle(Handle handle);
uint64_t GetHandleSize(Handle handle);
void SetHandleSize(Handle handle, uint64_t size);
/// The handle whose bytes start at the pointer.
Handle RecoverHandle(Ptr pointer);

/// The bytes of a locked handle don't move, and can't grow.
void HLock(Handle handle);
void HUnlock(Handle handle);

/// The status of the last call to one of these functions.
OSErr MemError();

/// The machine's memory in bytes.
uint64_t GetInstalledMemory();

} // namespace platform
