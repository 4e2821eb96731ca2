#pragma once

#include "editor/ColourProfile.h"
#include "host/HostProtocol.h"

namespace editor {

/// Turns planes of radiance into a picture for the eye, by one of the host's four methods. The planes are
/// runs of width × height samples; the result, `uint8_t` or `uint16_t`, takes the sample's full range. Its
/// levels follow the profile's curve, which leaves the colours themselves alone.
template <class Sample>
void ToneMap(const host::ToningVars& vars, int width, int height, const float* const source[3],
    Sample* const destination[3], const ColourProfile& profile = {});

/// The settings that a plug-in begins with.
host::ToningVars DefaultToning();

} // namespace editor
