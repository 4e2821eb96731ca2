#pragma once

#include <cstddef>
#include <cstdint>

namespace Teskar {

// If memory can't be allocated, these functions throw a CSystemError and leave the old block unchanged. Those
// without "OS" in their names first ask the virtual heap, if there is one, to release what it can, and try
// again.

void* MemAlloc(uint64_t size, bool clear);
void* MemResize(void* memory, uint64_t size);
void* MemReallocate(void* memory, uint64_t size);
void MemFree(void* memory);

void* ObjAlloc(uint64_t size);
void* ObjResize(void* memory, uint64_t oldSize, uint64_t newSize);
void* ObjReallocate(void* memory, uint64_t oldSize, uint64_t newSize);
void ObjFree(void* memory, uint64_t size);

void* OSMemAlloc(uint64_t size, bool clear);
void* OSMemResize(void* memory, uint64_t size);
void OSMemFree(void* memory);

// Memory that knows its size.
char* PtrAlloc(uint64_t size, bool clear);
char* PtrResize(char* pointer, uint64_t size);
char* PtrReallocate(char* pointer, uint64_t size);
void PtrFree(char* pointer);
uint64_t PtrSize(const char* pointer);
char* OSPtrAlloc(uint64_t size, bool clear);
char* OSPtrResize(char* pointer, uint64_t size);
void OSPtrFree(char* pointer);

// Memory that can move when it is resized: a handle points to the pointer to the bytes.
char** HandleAlloc(uint64_t size);
char** HandleResize(char** handle, uint64_t size);
char** HandleReallocate(char** handle, uint64_t size);
void HandleFree(char** handle);
uint64_t HandleSize(char** handle);
char* HandleLock(char** handle, bool moveHigh);
void HandleUnlock(char** handle);
char* HandlePtr(char** handle);
char** HandleFromPtr(char* pointer);
char** OSHandleAlloc(uint64_t size);
char** OSHandleResize(char** handle, uint64_t size);
void OSHandleFree(char** handle);

/// Copies between ranges, which can overlap. Note the order of the arguments.
void MoveData(const void* source, void* destination, uint64_t count);
void MoveCode(const void* source, void* destination, int64_t count);

/// The number of bytes for `count` items of `size` bytes. Throws the out-of-memory error if it overflows.
uint64_t CheckedSize(uint64_t count, uint64_t size);

uint64_t GetPhysicalRAM();
int64_t GetLogicalRAM();

} // namespace Teskar
