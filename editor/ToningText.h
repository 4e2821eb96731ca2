#pragma once

#include "host/HostProtocol.h"

#include <string>
#include <string_view>

namespace editor {

/// One "name value" per line; for each point of the curve, it lists the input, the output and whether the
/// point is smooth.
std::string ToningText(const host::ToningVars& vars);

/// Returns false if the text contains no settings. Settings that aren't in the text stay unchanged.
bool ReadToning(std::string_view text, host::ToningVars& vars);

} // namespace editor
