#pragma once

#include <string>
#include <vector>

namespace editor {

/// What the levels of a photograph mean: an ICC profile, or sRGB.
class ColourProfile {
public:
    ColourProfile() = default; ///< sRGB
    /// A profile that isn't about RGB colours, or can't be read, counts as none.
    explicit ColourProfile(std::string bytes);

    /// Empty for a photograph without a profile.
    const std::string& Bytes() const { return fBytes; }
    /// Whether they mean the same, whatever their bytes.
    bool operator==(const ColourProfile&) const;

    /// The levels of this profile, from 0 to 1, for those of sRGB's curve, which are evenly spaced from 0
    /// to 1.
    std::vector<float> LevelsForSrgb() const;

private:
    std::string fBytes;
};

} // namespace editor
