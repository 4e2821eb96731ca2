#pragma once

#include <cstddef>
#include <array>
#include <memory>
#include <string>

namespace editor {

class OutputFile;

/// The float map that the plug-in hands over: RGB rows from the top down.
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
    /// Makes the file's first row the last one, and so on.
    void TurnOver();

    /// Red, green and blue, without gaps between the rows.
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

/// Writes the map as other programs read it: from the bottom up. Where it can, it makes the map's own file
/// the result.
void WriteFloatMap(FloatMap&, OutputFile&);

} // namespace editor
