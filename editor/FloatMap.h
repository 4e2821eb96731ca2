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
    void ReadRow(int y, float* rgb) const;

    /// Red, green and blue, without gaps between the rows.
    using Planes = std::array<std::unique_ptr<float[]>, 3>;
    Planes ReadPlanes() const;

private:
    bool TryReadRow(int y, float* rgb) const;

    int fFile;
    int fWidth = 0;
    int fHeight = 0;
    size_t fStart = 0;
};

/// Writes the map as other programs read it: from the bottom up.
void WriteFloatMap(const FloatMap&, OutputFile&);

} // namespace editor
