#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <span>

namespace editor {

/// The functions that the plug-in uses to allocate memory.
extern const host::HandleProcs kHandleProcs;
extern const host::BufferProcs kBufferProcs;

/// Null if there isn't enough memory.
host::Handle NewHandle(std::span<const char> bytes);
/// Empty if it isn't a valid handle.
std::span<const char> HandleBytes(host::Handle handle);

/// Frees whatever the plug-in didn't.
void FreeLeftMemory();

} // namespace editor
