#pragma once

#include "editor/Exposure.h"

#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace editor {

/// What the command line asks for.
struct Options {
    std::vector<std::string> photographs;
    std::vector<Exposure> exposures; ///< none, or one for each photograph
    std::string output; ///< empty: the result is named after the first photograph
    bool mayReplace = false; ///< a file that already has that name
    int depth = 16; ///< bits of the result: 32, 16 or 8
    std::optional<int> ghost;
    bool silent = false;
    bool printResult = false;
    bool help = false;
};

struct UsageError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

extern const char* const kHelp;

/// The depth that a file name asks for by its ending, or 0.
int DepthOfName(const std::string& name);

/// Reads the arguments behind the program's name. `samples` stand in for photographs when none are named.
Options ParseCommandLine(std::span<char* const> arguments, std::vector<std::string> samples = {});

} // namespace editor
