#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <span>

namespace editor {

/// The memory that the plug-in gets from its host.
extern const host::HandleProcs kHandleProcs;
extern const host::BufferProcs kBufferProcs;

/// Null when there is no memory.
host::Handle NewHandle(std::span<const char> bytes);
/// Empty for what is no handle.
std::span<const char> HandleBytes(host::Handle handle);

/// Takes back what the plug-in didn't return.
void FreeLeftMemory();

} // namespace editor
