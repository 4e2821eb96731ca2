#pragma once

#include <cstdint>

namespace Teskar {

class CMessenger;

/// Whether the user has made a choice, or is still browsing the list
enum class EChoice { Made, Tracking };
/// Immediately, or through the event loop
enum class EDelivery { Now, Posted };

/// Notifies a control's supervisor that another item has been chosen.
void SendStation(
    CMessenger& control, uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery);

} // namespace Teskar
