#pragma once

#include "editor/ColourProfile.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace editor {

/// How a photograph was exposed; what isn't known is 0.
struct Exposure {
    double time = 0; ///< seconds
    double fNumber = 0;
    double iso = 0;
};

/// Reads `TIME[,fN[,ISO]]`, such as "1/125,f5.6,100" or "4,,100". False when it says something else.
bool ParseExposure(std::string_view text, Exposure&);

/// What a file says about its photograph apart from the pixels.
struct PhotographData {
    Exposure exposure;
    std::string camera;
    int orientation = 1; ///< as EXIF counts, 1 to 8
    ColourProfile profile;
};

PhotographData ReadPhotographData(const std::string& path);

/// The exposure data of all photographs as the plug-in compares them.
struct SourceExposure {
    double time = 0;
    double aperture = 0; ///< as `host::ApertureValue` gives it
    double iso = 0;
};

/// Aperture and ISO count only when all photographs that tell their time have them: a source that lacks one
/// would be taken for many stops brighter or darker than the others.
std::vector<SourceExposure> ComparableExposures(std::span<const Exposure>);

/// How bright a source comes out, in stops.
double Stops(const SourceExposure&);

/// Whether the photographs can't be told apart by their exposure.
bool ExposedAlike(std::span<const SourceExposure>);

} // namespace editor
