#pragma once

#include <cstdint>

namespace platform {

/// The calling thread's number, never 0.
uintptr_t MPCurrentTaskID();

} // namespace platform
