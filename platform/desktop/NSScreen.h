#pragma once

#include "platform/desktop/NSGeometry.h"

#include <vector>

namespace platform {

/// A monitor. The first one has the menu bar, and its lower left corner is the screen's origin.
struct NSScreen {
    NSRect frame;
    /// What panels and docks leave free.
    NSRect visibleFrame;

    static std::vector<NSScreen> screens();
};

} // namespace platform
