#pragma once

#include "editor/Exposure.h"

#include <span>
#include <string>
#include <vector>

namespace editor {

/// One photograph as the plug-in hears of it.
struct Source {
    std::string path;
    std::string camera;
    SourceExposure exposure;
    std::u16string name; ///< of its layer, by which the plug-in finds the layer
};

/// Names each source after its file, composed, so that no two names are equal and none is longer than the
/// 63 units that the plug-in compares.
void NameSources(std::span<Source>);

/// The text that describes all sources, one line for each.
std::string SourceList(std::span<const Source>, int width, int height, int depth);

} // namespace editor
