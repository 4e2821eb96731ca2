#pragma once

#include "editor/ColorProfile.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace editor {

/// How a photograph was exposed; unknown values are 0.
struct Exposure {
    double time = 0; ///< seconds
    double fNumber = 0;
    double iso = 0;
};

/// Parses `TIME[,fN[,ISO]]`, such as "1/125,f5.6,100" or "4,,100". Returns false for anything else.
bool ParseExposure(std::string_view text, Exposure&);

/// The metadata in a photograph's file.
struct PhotographData {
    Exposure exposure;
    std::string camera;
    int orientation = 1; ///< the EXIF value, 1 to 8
    ColorProfile profile;
};

PhotographData ReadPhotographData(const std::string& path);

/// A photograph's exposure data, in the form that the plug-in compares.
struct SourceExposure {
    double time = 0;
    double aperture = 0; ///< as returned by `host::ApertureValue`
    double iso = 0;
};

/// Only uses aperture and ISO if all photographs have them. Otherwise, a source that lacks one would seem
/// many stops brighter or darker than the others. If an exposure time is missing, the plug-in asks for it,
/// and gets everything that is known.
std::vector<SourceExposure> ComparableExposures(std::span<const Exposure>);

/// How bright the exposure makes a source, in stops.
double Stops(const SourceExposure&);

/// Whether all exposures are practically equal.
bool ExposedAlike(std::span<const SourceExposure>);

} // namespace editor
