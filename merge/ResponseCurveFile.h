#pragma once

#include "merge/ResponseFit.h"

#include <string>
#include <string_view>

namespace Project {

/// A response curve as the user keeps it: a readable text that also names the camera. Numbers have a full
/// stop in every locale.
struct PCurveFile {
    std::string camera;
    PCurve curve;
};

std::string WriteCurveFile(const PCurveFile& file);

enum class ECurveFileStatus { Read, UnknownVersion, Damaged };

ECurveFileStatus ReadCurveFile(std::string_view text, PCurveFile& file);

} // namespace Project
