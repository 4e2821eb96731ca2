#pragma once

#include "editor/ColourProfile.h"
#include "host/HostProtocol.h"

namespace editor {

/// What the colours mean that are displayed from now on. Their levels always follow the curve of sRGB.
void SetDisplayedProfile(const ColourProfile&);

/// Draws a part of a gray or RGB map of 8 bits, pixel for pixel. In the context y grows downwards.
host::Status DisplayPixels(
    const host::PixelMap* map, const host::VRect* source, int32_t y, int32_t x, void* context);

} // namespace editor
