#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace editor {

/// A decoded photograph, upright and in RGB, the way the host's channels provide it: as three planes without
/// row padding. 8-bit samples range from 0 to 255, 16-bit samples (native `uint16_t`) from 0 to 32768.
struct Photograph {
    struct FreePlane {
        void operator()(std::byte* plane) const { std::free(plane); }
    };
    using Plane = std::unique_ptr<std::byte[], FreePlane>;

    int width = 0;
    int height = 0;
    int depth = 8;
    std::array<Plane, 3> planes;

    size_t RowBytes() const { return size_t(width) * (depth / 8); }
    std::byte* Row(int plane, int y) { return planes[plane].get() + size_t(y) * RowBytes(); }
    const std::byte* Row(int plane, int y) const { return planes[plane].get() + size_t(y) * RowBytes(); }
};

/// Creates planes of the given size, with uninitialised samples.
Photograph MakePhotograph(int width, int height, int depth);

/// Converts a 16-bit sample from a file to the range of the planes: (value * 32768 + 32767) / 65535.
constexpr uint16_t PlaneSample16(uint16_t value)
{
    return uint16_t((value + 1u) / 2);
}

/// A file to load, with its EXIF orientation from 1 to 8.
struct PhotographFile {
    std::string path;
    int orientation = 1;
};

/// Decodes photographs of the same size in parallel. If any of them has 16 bits, all are converted to 16
/// bits. Errors name the file.
std::vector<Photograph> LoadPhotographs(std::span<const PhotographFile>);

} // namespace editor
