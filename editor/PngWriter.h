#pragma once

#include "editor/ColorProfile.h"

namespace editor {

class OutputFile;

/// Writes three planes of 8-bit or native 16-bit samples, without row padding, as a PNG with the given
/// profile.
void WritePng(const void* const planes[3], int width, int height, int depth, OutputFile&,
    const ColorProfile& profile = {});

} // namespace editor
