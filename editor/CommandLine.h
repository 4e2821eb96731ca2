#pragma once

#include "editor/Exposure.h"

#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace editor {

/// What the user asked for on the command line.
struct Options {
    std::vector<std::string> photographs;
    std::vector<Exposure> exposures; ///< none, or one for each photograph
    std::string output; ///< if empty, the result is named after the first photograph
    bool mayReplace = false; ///< whether to replace an existing file
    int depth = 16; ///< bits per channel of the result: 32, 16 or 8
    std::optional<int> ghost;
    bool silent = false;
    bool printResult = false;
    bool help = false;
};

struct UsageError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

extern const char* const kHelp;

/// The depth implied by a file name's extension, or 0.
int DepthOfName(const std::string& name);

/// Parses the arguments after the program's name. `samples` are used if no photographs are named.
Options ParseCommandLine(std::span<char* const> arguments, std::vector<std::string> samples = {});

} // namespace editor
