#pragma once

#include "platform/Status.h"

#include <cstdint>

namespace platform {

/// Gets information about the system: its version, its appearance, or how it handles paths.
OSErr Gestalt(uint32_t selector, int32_t* response);

} // namespace platform
