#pragma once

#include "foundation/MemoryFunctions.h"

#include <vector>

namespace Teskar {

/// Allocates with the framework's functions, which ask the virtual heap to release memory if necessary.
template <typename T> struct CMemAllocator {
    using value_type = T;

    CMemAllocator() = default;
    template <typename Other> CMemAllocator(const CMemAllocator<Other>&) { }

    T* allocate(size_t count) { return static_cast<T*>(MemAlloc(CheckedSize(count, sizeof(T)), false)); }
    void deallocate(T* memory, size_t) { MemFree(memory); }

    friend bool operator==(const CMemAllocator&, const CMemAllocator&) { return true; }
};

/// For data that grows with the size of a picture.
template <typename T> using CMemVector = std::vector<T, CMemAllocator<T>>;

} // namespace Teskar
