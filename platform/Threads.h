#pragma once

#include <cstdint>

namespace platform {

/// The ID of the calling thread; never 0.
uintptr_t MPCurrentTaskID();

} // namespace platform
