#pragma once

#include "host/HostProtocol.h"

#include <string>
#include <string_view>

namespace editor {

/// One "name value" a line; each point of the curve has its input, its output and whether it is smooth.
std::string ToningText(const host::ToningVars& vars);

/// False for a text that holds no settings. What it doesn't name stays as it was.
bool ReadToning(std::string_view text, host::ToningVars& vars);

} // namespace editor
