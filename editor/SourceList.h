#pragma once

#include "editor/Exposure.h"

#include <span>
#include <string>
#include <vector>

namespace editor {

/// A photograph as described to the plug-in.
struct Source {
    std::string path;
    std::string camera;
    SourceExposure exposure;
    std::u16string name; ///< of its layer; the plug-in uses it to find the layer
};

/// Names each source after its file. The names are unique, in composed Unicode, and no longer than the 63
/// units that the plug-in compares.
void NameSources(std::span<Source>);

/// Describes all sources, one per line.
std::string SourceList(std::span<const Source>, int width, int height, int depth);

} // namespace editor
