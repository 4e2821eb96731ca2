#pragma once

#include <span>

namespace editor {

/// Runs the editor with the arguments after the program's name. Returns the exit status: 0 if the photographs
/// were merged, 1 if that failed, 2 for wrong usage.
int Run(std::span<char* const> arguments);

} // namespace editor
