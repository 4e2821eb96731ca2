#pragma once

#include "editor/ColorProfile.h"
#include "editor/Descriptors.h"
#include "editor/Photograph.h"
#include "editor/SourceList.h"

#include <exception>
#include <optional>
#include <string>
#include <vector>

namespace editor {

/// What the plug-in should merge, and how.
struct MergeTask {
    std::vector<Source> sources;
    std::vector<Photograph> photographs;
    ColorProfile profile; ///< of all photographs
    int depth = 16;
    std::optional<int> ghost; ///< the index of the only source to use where something moved
    bool isSilent = true;
};

/// Thrown if there is no result and the plug-in has already told the user why.
struct MergeFailed : std::exception { };

/// Loads the plug-in and runs the merge, with its dialogs or silently. Returns the plug-in's description of
/// the result, which includes the path of a float map in the temporary folder.
host::Descriptor RunMerge(
    const MergeTask& task, const std::string& temporaryFolder, const std::string& pluginFolder);

} // namespace editor
