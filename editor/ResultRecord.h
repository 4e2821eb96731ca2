#pragma once

#include "editor/Descriptors.h"
#include "host/HostProtocol.h"

#include <string>

namespace editor {

/// Where the plug-in left the merged picture.
std::string FloatMapPath(const host::Descriptor& result);

/// The bits per sample that the result is to have.
int DepthOf(const host::Descriptor& result);

/// The settings for a result of 16 or 8 bits.
host::ToningVars ToningOf(const host::Descriptor& result);

/// One "key value" a line; the values of a list stand side by side. The merged picture's own file is left
/// out, since it doesn't outlive the run.
std::string ResultText(const host::Descriptor& result);

} // namespace editor
