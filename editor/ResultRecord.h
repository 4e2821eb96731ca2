#pragma once

#include "editor/Descriptors.h"
#include "host/HostProtocol.h"

#include <string>

namespace editor {

/// The path of the merged picture.
std::string FloatMapPath(const host::Descriptor& result);

/// The bits per sample chosen for the result.
int DepthOf(const host::Descriptor& result);

/// The toning settings, for results with 16 or 8 bits.
host::ToningVars ToningOf(const host::Descriptor& result);

/// One "key value" per line; the values of a list are separated by spaces. The path of the merged picture is
/// left out, since that file is deleted after the run.
std::string ResultText(const host::Descriptor& result);

} // namespace editor
