#pragma once

#include <cstdint>
#include <optional>

namespace Project {

/// The positions of the host's presets in the popup, where stations start at 1: "Default", the host's own
/// presets, the user's, and "Custom", with dividers in between. Preset indexes start at 0 and cover both
/// groups.
struct PresetStations {
    static constexpr uint32_t kDefault = 1;

    uint32_t count = 0;
    /// The number of presets that are the host's own
    uint32_t fixedCount = 0;

    bool HasTwoGroups() const { return fixedCount != 0 && count > fixedCount; }
    uint32_t Custom() const { return count + HasTwoGroups() + 4; }
    uint32_t OfPreset(uint32_t index) const { return index + 3 + (HasTwoGroups() && index >= fixedCount); }
    std::optional<uint32_t> PresetAt(uint32_t station) const
    {
        for (uint32_t index = 0; index < count; ++index) {
            if (OfPreset(index) == station)
                return index;
        }
        return {};
    }
    /// Only the user's own presets can be deleted.
    bool CanDelete(uint32_t station) const { return PresetAt(station) >= std::optional(fixedCount); }
};

} // namespace Project
