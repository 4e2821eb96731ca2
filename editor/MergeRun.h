#pragma once

#include "editor/ColourProfile.h"
#include "editor/Descriptors.h"
#include "editor/Photograph.h"
#include "editor/SourceList.h"

#include <exception>
#include <optional>
#include <string>
#include <vector>

namespace editor {

/// What the plug-in is to merge, and how.
struct MergeTask {
    std::vector<Source> sources;
    std::vector<Photograph> photographs;
    ColourProfile profile; ///< of all photographs
    int depth = 16;
    std::optional<int> ghost; ///< the place of a source
    bool isSilent = true;
};

/// There is no result, and the plug-in has told the user why.
struct MergeFailed : std::exception { };

/// Loads the plug-in and lets it merge, in its dialogs or silently. Answers what it says about its result, of
/// which the path of a float map in the temporary folder is a part.
host::Descriptor RunMerge(
    const MergeTask& task, const std::string& temporaryFolder, const std::string& pluginFolder);

} // namespace editor
