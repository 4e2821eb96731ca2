#pragma once

#include "editor/ColorProfile.h"
#include "host/HostProtocol.h"

namespace editor {

/// Sets the colour profile of everything that is displayed from now on. The levels always use the sRGB curve.
void SetDisplayedProfile(const ColorProfile&);

/// Draws part of an 8-bit grey or RGB map, pixel for pixel. The context's y axis must point down.
host::Status DisplayPixels(
    const host::PixelMap* map, const host::VRect* source, int32_t y, int32_t x, void* context);

} // namespace editor
