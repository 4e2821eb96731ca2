#pragma once

namespace editor {

class OutputFile;

/// Writes three planes without row padding, their samples of 8 bits or native ones of 16 bits, as a
/// PNG in sRGB.
void WritePng(const void* const planes[3], int width, int height, int depth, OutputFile&);

} // namespace editor
