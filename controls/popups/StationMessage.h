#pragma once

#include <cstdint>

namespace Teskar {

class CMessenger;

/// Tells a control's supervisor that another of its items is chosen, at once or with a turn of the loop.
void SendStation(
    CMessenger& control, uint32_t first, uint32_t old, uint32_t current, bool isTracking, bool isPosted);

} // namespace Teskar
