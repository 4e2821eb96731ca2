#pragma once

#include "platform/desktop/NSGeometry.h"

#include <vector>

namespace platform {

/// A monitor. The lower left corner of the first one is the origin of screen coordinates.
struct NSScreen {
    NSRect frame;
    /// The part that isn't covered by panels and docks.
    NSRect visibleFrame;

    static std::vector<NSScreen> screens();
};

} // namespace platform
