#pragma once

#include <string>
#include <vector>

namespace editor {

/// The colour space of a photograph: an ICC profile, or sRGB.
class ColorProfile {
public:
    ColorProfile() = default; ///< sRGB
    /// A profile that can't be read, or isn't for RGB, is ignored.
    explicit ColorProfile(std::string bytes);

    /// Empty if there is no profile.
    const std::string& Bytes() const { return fBytes; }
    /// Whether they describe the same colours, even if their bytes differ.
    bool operator==(const ColorProfile&) const;

    /// A table that converts levels from sRGB's curve to that of this profile, both from 0 to 1. Its entries
    /// are evenly spaced on sRGB's curve.
    std::vector<float> LevelsForSrgb() const;

private:
    std::string fBytes;
};

} // namespace editor
