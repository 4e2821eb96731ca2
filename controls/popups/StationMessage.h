#pragma once

#include <cstdint>

namespace Teskar {

class CMessenger;

/// Whether the user has chosen, or is still going through the list
enum class EChoice { Made, Tracking };
/// At once, or with a turn of the loop
enum class EDelivery { Now, Posted };

/// Tells a control's supervisor that another of its items is chosen.
void SendStation(
    CMessenger& control, uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery);

} // namespace Teskar
