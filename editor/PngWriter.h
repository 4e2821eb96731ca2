#pragma once

#include "editor/ColourProfile.h"

namespace editor {

class OutputFile;

/// Writes three planes without row padding, their samples of 8 bits or native ones of 16 bits, as a
/// PNG with the given profile.
void WritePng(const void* const planes[3], int width, int height, int depth, OutputFile&,
    const ColourProfile& profile = {});

} // namespace editor
