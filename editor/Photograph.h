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

/// A decoded photograph, upright and in RGB, as the host's channels hand it out: three planes of
/// rows without padding. Samples of 8 bits run from 0 to 255, those of 16 bits (native `uint16_t`)
/// from 0 to 32768.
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

/// Planes of the given size, their samples not set yet.
Photograph MakePhotograph(int width, int height, int depth);

/// The file's 16 bits in the range of the planes: (value * 32768 + 32767) / 65535.
constexpr uint16_t PlaneSample16(uint16_t value)
{
    return uint16_t((value + 1u) / 2);
}

/// A file to load, with the orientation that EXIF gives it, from 1 to 8.
struct PhotographFile {
    std::string path;
    int orientation = 1;
};

/// Decodes photographs of one size side by side; with one of 16 bits among them, all have 16 bits.
/// A failure names the file.
std::vector<Photograph> LoadPhotographs(std::span<const PhotographFile>);

} // namespace editor
