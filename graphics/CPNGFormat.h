#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace Teskar {

class CStream;

/// A PNG image's header, row layout, palette and transparency.
class CPNGFormat {
public:
    /// The pixels of one pass. Each row starts with the filter type, if there are filters.
    struct LayoutInfo {
        uint32_t xOrigin = 0;
        uint32_t yOrigin = 0;
        uint32_t xStep = 1;
        uint32_t yStep = 1;
        uint32_t columns = 0;
        uint32_t rows = 0;
        uint64_t rowBytes = 0;

        uint64_t TotalBytes() const { return rows * rowBytes; }
    };

    enum EColorType : uint8_t { kGray = 0, kRGB = 2, kIndexed = 3, kGrayAlpha = 4, kRGBAlpha = 6 };

    /// Reads the 13-byte header and lays out the passes. Throws if the image is too large.
    void ReadHeader(CStream& stream);
    void ReadPalette(CStream& stream, uint64_t length);
    void ReadTransparency(CStream& stream, uint64_t length);

    uint32_t Width() const { return fWidth; }
    uint32_t Height() const { return fHeight; }
    uint8_t BitDepth() const { return fBitDepth; }
    uint8_t ColorType() const { return fColorType; }
    bool HasFilters() const { return fFilterMethod == 0; }
    /// Per pixel in the file; 0 for invalid colour types.
    uint32_t Samples() const;
    /// In the decoded image
    uint32_t Planes() const;
    /// One, or seven if the image is interlaced.
    const std::vector<LayoutInfo>& Passes() const { return fPasses; }
    uint64_t TotalBytes() const;

    /// Red, green, blue and alpha
    using Palette = std::array<std::array<uint8_t, 256>, 4>;
    const Palette& GetPalette() const { return fPalette; }
    bool HasTransparency() const { return fHasTransparency; }
    /// The transparent colour, one value per sample
    const std::array<uint16_t, 3>& KeyColor() const { return fKeyColor; }

private:
    void LayOut(bool isInterlaced);

    uint32_t fWidth = 0;
    uint32_t fHeight = 0;
    uint8_t fBitDepth = 0;
    uint8_t fColorType = 0;
    uint8_t fFilterMethod = 0;
    std::vector<LayoutInfo> fPasses;
    Palette fPalette{};
    bool fHasTransparency = false;
    std::array<uint16_t, 3> fKeyColor{};
};

/// Throws the error for an invalid header.
[[noreturn]] void ThrowInvalidPNGHeader();

} // namespace Teskar
