#pragma once

#include "platform/files/Files.h"

#include <string>
#include <vector>

namespace platform {

/// Lets the user choose a file. Texts are UTF-8; empty ones stay the desktop's own.
struct NSFilePanel {
    std::string title;
    /// Of the button that confirms.
    std::string prompt;
    std::string message;
    /// Extensions. Without any, every file can be chosen.
    std::vector<std::string> allowedFileTypes;
    FSRef directory;
};

struct NSOpenPanel : NSFilePanel {
    /// False when the user cancels.
    bool runModal(FSRef* file) const;
};

struct NSSavePanel : NSFilePanel {
    /// The proposal. The part before its extension is selected, ready to be typed over.
    std::string name;

    /// The user has agreed to replace a file that exists.
    bool runModal(FSRef* folder, std::string* chosenName) const;
};

} // namespace platform
