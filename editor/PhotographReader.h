#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

namespace editor {

/// Reads one picture file row by row, as it is stored. A failure is a `std::runtime_error` whose
/// text tells the cause but not the file.
class PhotographReader {
public:
    virtual ~PhotographReader() = default;

    /// The next row in RGB: samples of 8 bits, or native ones of 16 bits in their full range.
    virtual void ReadRow(std::byte* rgb) = 0;

    int Width() const { return fWidth; }
    int Height() const { return fHeight; }
    int Depth() const { return fDepth; }

    /// What a picture takes that can't be decoded by rows; 0 for others.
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

/// Opens a JPEG, PNG or TIFF file and reads what it says about its size.
std::unique_ptr<PhotographReader> OpenPhotograph(const std::string& path);

std::unique_ptr<PhotographReader> OpenJpeg(InputFile);
std::unique_ptr<PhotographReader> OpenPng(InputFile);
std::unique_ptr<PhotographReader> OpenTiff(InputFile);

/// For what a decoding library complains of.
[[noreturn]] void FailToDecode(const std::string& cause);

/// Turns four inks into RGB. `paper` is the sample that means "no ink": 0 or the maximum.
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
