#pragma once

#include "platform/files/Files.h"

#include <string>
#include <vector>

namespace platform {

/// Lets the user choose a file. Texts are UTF-8; empty ones are replaced with standard texts.
struct NSFilePanel {
    std::string title;
    /// The title of the button that confirms.
    std::string prompt;
    std::string message;
    /// Extensions. If empty, any file can be chosen.
    std::vector<std::string> allowedFileTypes;
    FSRef directory;
};

struct NSOpenPanel : NSFilePanel {
    /// Returns false if the user cancels.
    bool runModal(FSRef* file) const;
};

struct NSSavePanel : NSFilePanel {
    /// The suggested name. The part before its extension is selected, so that typing replaces it.
    std::string name;

    /// If the file exists, the user has agreed to replace it.
    bool runModal(FSRef* folder, std::string* chosenName) const;
};

} // namespace platform
