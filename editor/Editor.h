#pragma once

#include <span>

namespace editor {

/// Runs the editor with the arguments behind the program's name and answers the exit status: 0 when
/// the photographs were merged, 1 when that failed, 2 for wrong usage.
int Run(std::span<char* const> arguments);

} // namespace editor
