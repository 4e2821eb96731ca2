#pragma once

#include "platform/Status.h"

#include <cstdint>

namespace platform {

/// Memory that knows its size.
using Ptr = char*;
/// A pointer to the pointer to the bytes, which may move when the size changes.
using Handle = char**;

Ptr NewPtr(uint64_t size);
Ptr NewPtrClear(uint64_t size);
void DisposePtr(Ptr pointer);
uint64_t GetPtrSize(const char* pointer);
/// Resizes in place, and may refuse to grow.
void SetPtrSize(Ptr pointer, uint64_t size);

Handle NewHandle(uint64_t size);
void DisposeHandle(Handle handle);
uint64_t GetHandleSize(Handle handle);
void SetHandleSize(Handle handle, uint64_t size);
/// The handle whose bytes begin here.
Handle RecoverHandle(Ptr pointer);

/// A locked handle stays where it is and refuses to grow.
void HLock(Handle handle);
void HUnlock(Handle handle);
int8_t HGetState(Handle handle);
void HSetState(Handle handle, int8_t state);

/// How the last of these calls ended.
OSErr MemError();

/// The machine's memory in bytes.
uint64_t GetInstalledMemory();

} // namespace platform
