#pragma once

#include "host/HostProtocol.h"

namespace editor {

/// Draws a part of a gray or RGB map of 8 bits, pixel for pixel. In the context y grows downwards.
host::Status DisplayPixels(
    const host::PixelMap* map, const host::VRect* source, int32_t y, int32_t x, void* context);

} // namespace editor
