#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

namespace editor {

/// Reads a picture file row by row, in the order in which it is stored. Errors are `std::runtime_error`s that
/// give the cause, but not the file.
class PhotographReader {
public:
    virtual ~PhotographReader() = default;

    /// Reads the next row in RGB, with 8-bit samples or native 16-bit samples that use the full range.
    virtual void ReadRow(std::byte* rgb) = 0;

    int Width() const { return fWidth; }
    int Height() const { return fHeight; }
    int Depth() const { return fDepth; }

    /// The memory needed by a picture that can't be decoded row by row; 0 for others.
    int64_t BytesHeld() const { return fBytesHeld; }

protected:
    int fWidth = 0;
    int fHeight = 0;
    int fDepth = 8;
    int64_t fBytesHeld = 0;
};

struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using InputFile = std::unique_ptr<std::FILE, CloseFile>;

/// Opens a JPEG, PNG or TIFF file and reads its header.
std::unique_ptr<PhotographReader> OpenPhotograph(const std::string& path);

std::unique_ptr<PhotographReader> OpenJpeg(InputFile);
std::unique_ptr<PhotographReader> OpenPng(InputFile);
std::unique_ptr<PhotographReader> OpenTiff(InputFile);

/// For errors reported by a decoding library.
[[noreturn]] void FailToDecode(const std::string& cause);

/// Converts CMYK to RGB. `paper` is the sample that means "no ink": 0 or the maximum.
template <class Sample>
void InksToRgb(const Sample* inks, int inksPerPixel, Sample paper, Sample* rgb, int count)
{
    constexpr uint32_t kMaximum = Sample(-1);
    const Sample flip = paper ? 0 : Sample(-1);
    for (int x = 0; x < count; ++x, inks += inksPerPixel, rgb += 3) {
        const uint32_t light = Sample(inks[3] ^ flip);
        for (int i = 0; i < 3; ++i)
            rgb[i] = Sample((Sample(inks[i] ^ flip) * light + kMaximum / 2) / kMaximum);
    }
}

} // namespace editor
