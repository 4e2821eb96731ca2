#pragma once

#include <cstddef>
#include <array>
#include <memory>
#include <string>

namespace editor {

class OutputFile;

/// The float map written by the plug-in, with RGB rows from top to bottom.
class FloatMap {
public:
    explicit FloatMap(const std::string& path);
    ~FloatMap();
    FloatMap(const FloatMap&) = delete;
    FloatMap& operator=(const FloatMap&) = delete;

    int Width() const { return fWidth; }
    int Height() const { return fHeight; }
    const std::string& Path() const { return fPath; }
    void ReadRow(int y, float* rgb) const;
    /// Reverses the order of the rows in the file.
    void TurnOver();

    /// Red, green and blue, without row padding.
    using Planes = std::array<std::unique_ptr<float[]>, 3>;
    Planes ReadPlanes() const;

private:
    void WriteRow(int y, const float* rgb);

    std::string fPath;
    int fFile;
    int fWidth = 0;
    int fHeight = 0;
    size_t fStart = 0;
};

/// Writes the map the way other programs expect it: from bottom to top. If possible, the map's own file
/// becomes the result.
void WriteFloatMap(FloatMap&, OutputFile&);

} // namespace editor
