#pragma once

#include "merge/ResponseFit.h"

#include <string>
#include <string_view>

namespace Project {

/// A response curve as saved by the user: a readable text that also contains the name of the camera. Numbers
/// have a decimal point in all locales.
struct PCurveFile {
    std::string camera;
    PCurve curve;
};

std::string WriteCurveFile(const PCurveFile& file);

enum class ECurveFileStatus { Read, UnknownVersion, Damaged };

ECurveFileStatus ReadCurveFile(std::string_view text, PCurveFile& file);

} // namespace Project
