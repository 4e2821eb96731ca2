/*
 * Hands out two kinds of memory, resizable handles and fixed buffers, and records each block in a
 * static map that owns it. Disposing of a block erases its entry, and FreeLeftMemory clears both
 * maps, after which nothing handed out earlier may be used. The maps have no lock, so these
 * functions mustn't be called from several threads at once.
 */
#include "editor/HostMemory.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <new>
#include <unordered_map>

/// Memory of a fixed size.
struct host::Buffer {
    std::unique_ptr<char[]> bytes;
};

namespace editor {

namespace {

/// The pointer that a handle refers to comes first, so that the handle is also the address of the block.
struct Block {
    char* bytes = nullptr;
    uint32_t size = 0;

    Block() = default;
    Block(const Block&) = delete;
    ~Block() { std::free(bytes); }

    bool Resize(uint32_t newSize)
    {
        // A request for 0 bytes could free the block or return null, so at least one byte is
        // requested and an empty handle still has a valid pointer. On failure, the old bytes and
        // size remain as they were.
        auto* const resized = static_cast<char*>(std::realloc(bytes, std::max(newSize, 1u)));
        if (!resized)
            return false;
        // Only the added part is cleared: growing from 10 to 16 bytes sets bytes 10 to 15 to zero.
        if (newSize > size)
            std::fill(resized + size, resized + newSize, 0);
        bytes = resized;
        size = newSize;
        return true;
    }
};

constexpr uint32_t kMaximumSpace = 1u << 30;

std::unordered_map<host::Handle, std::unique_ptr<Block>>& Handles()
{
    static std::unordered_map<host::Handle, std::unique_ptr<Block>> handles;
    return handles;
}

std::unordered_map<host::Buffer*, std::unique_ptr<host::Buffer>>& Buffers()
{
    static std::unordered_map<host::Buffer*, std::unique_ptr<host::Buffer>> buffers;
    return buffers;
}

Block* Find(host::Handle handle)
{
    const auto found = Handles().find(handle);
    return found != Handles().end() ? found->second.get() : nullptr;
}

host::Handle MakeHandle(uint32_t size)
try {
    auto block = std::make_unique<Block>();
    if (!block->Resize(size))
        return nullptr;
    // The block stays at one address on the heap, so the handle remains valid when Resize replaces
    // the pointer inside it. A copy of that pointer may dangle after a resize and has to be
    // fetched again.
    const host::Handle handle = &block->bytes;
    Handles().emplace(handle, std::move(block));
    return handle;
} catch (const std::bad_alloc&) {
    return nullptr;
}

void Dispose(host::Handle handle)
{
    Handles().erase(handle);
}

host::Status SetSize(host::Handle handle, uint32_t size)
{
    // The lookup rejects an unknown handle without dereferencing it.
    Block* const block = Find(handle);
    if (!block)
        return host::kBadParameter;
    return block->Resize(size) ? host::kSuccess : host::kMemoryFull;
}

host::Status AllocateBuffer(uint32_t size, host::Buffer** buffer)
try {
    // The bytes start out as zeros. The buffer's own address is the key under which it is found
    // again when it is freed.
    auto made = std::make_unique<host::Buffer>(host::Buffer{ std::make_unique<char[]>(size) });
    *buffer = made.get();
    Buffers().emplace(made.get(), std::move(made));
    return host::kSuccess;
} catch (const std::bad_alloc&) {
    return host::kMemoryFull;
}

} // namespace

host::Handle NewHandle(std::span<const char> bytes)
{
    const host::Handle handle = MakeHandle(uint32_t(bytes.size()));
    if (handle)
        std::ranges::copy(bytes, *handle);
    return handle;
}

std::span<const char> HandleBytes(host::Handle handle)
{
    const Block* const block = Find(handle);
    return block ? std::span<const char>(block->bytes, block->size) : std::span<const char>();
}

void FreeLeftMemory()
{
    Handles().clear();
    Buffers().clear();
}

const host::HandleProcs kHandleProcs{
    .version = 1,
    .count = 8,
    .newHandle = MakeHandle,
    .dispose = Dispose,
    .getSize = [](host::Handle handle) { return uint32_t(HandleBytes(handle).size()); },
    .setSize = SetSize,
    .lock = [](host::Handle handle, bool) { return *handle; },
    .unlock = [](host::Handle) {},
    .recoverSpace = [](uint32_t) {},
    .disposeRegular = Dispose,
};

const host::BufferProcs kBufferProcs{
    .version = 2,
    .count = 6,
    .allocate = AllocateBuffer,
    .lock = [](host::Buffer* buffer, bool) { return buffer->bytes.get(); },
    .unlock = [](host::Buffer*) {},
    .free = [](host::Buffer* buffer) { Buffers().erase(buffer); },
    .space = [] { return kMaximumSpace; },
    .reserve = [](uint32_t) -> host::Status { return host::kSuccess; },
};

} // namespace editor
