#pragma once

#include "editor/ColorProfile.h"
#include "host/HostProtocol.h"

namespace editor {

/// Converts planes of radiance to a viewable picture, with one of the host's toning methods. Each plane
/// has width × height samples; the result, `uint8_t` or `uint16_t`, uses the full range of its type. Its
/// levels follow the profile's curve; the colours themselves aren't converted.
template <class Sample>
void ToneMap(const host::ToningVars& vars, int width, int height, const float* const source[3],
    Sample* const destination[3], const ColorProfile& profile = {});

/// The plug-in's initial settings.
host::ToningVars DefaultToning();

} // namespace editor
