#pragma once

#include "platform/Status.h"

#include <cstdint>

namespace platform {

/// What the system answers about itself: its version, its look, its way with paths.
OSErr Gestalt(uint32_t selector, int32_t* response);

} // namespace platform
