/*
 * Turns a PNG header into a row layout, the passes with their sizes in bytes, and collects the
 * palette and transparency that later chunks add. ReadHeader has to come first: it sets the colour
 * type that ReadTransparency branches on, and resets the palette that ReadPalette and
 * ReadTransparency then fill in. An image whose passes total more bytes than 32 bits can count is
 * refused.
 */
#include "graphics/CPNGFormat.h"

#include "foundation/CException.h"
#include "foundation/CStream.h"

#include <algorithm>
#include <limits>

namespace Teskar {

namespace {

/// The first pixel and the spacing of the seven passes of an interlaced image.
constexpr CPNGFormat::LayoutInfo kInterlacedPasses[] = {
    { 0, 0, 8, 8 },
    { 4, 0, 8, 8 },
    { 0, 4, 4, 8 },
    { 2, 0, 4, 4 },
    { 0, 2, 2, 4 },
    { 1, 0, 2, 2 },
    { 0, 1, 1, 2 },
};

// The check keeps the unsigned subtraction from wrapping. With origin 4 and step 8, a size of 13
// gives (13 - 4 - 1) / 8 + 1 = 2, for pixels 4 and 12.
uint32_t CountFrom(uint32_t origin, uint32_t step, uint32_t size)
{
    return size <= origin ? 0 : (size - origin - 1) / step + 1;
}

} // namespace

void ThrowInvalidPNGHeader()
{
    throw CError("$$$/Teskar/PNGDecoder/Error/InvalidHeader=The PNG header data is not valid.", false, true);
}

void CPNGFormat::ReadHeader(CStream& stream)
{
    fWidth = stream.Get_unum32();
    fHeight = stream.Get_unum32();
    fBitDepth = stream.Get_unum8();
    fColorType = stream.Get_unum8();
    stream.Skip(1); // the compression method, of which there is only one
    fFilterMethod = stream.Get_unum8();
    const bool isInterlaced = stream.Get_unum8() == 1;

    constexpr uint32_t kMaximumSide = std::numeric_limits<int32_t>::max();
    if (fWidth > kMaximumSide || fHeight > kMaximumSide)
        ThrowInvalidPNGHeader();
    // TotalBytes adds up the passes, so they must be laid out before its check.
    LayOut(isInterlaced);
    if (TotalBytes() > std::numeric_limits<uint32_t>::max())
        ThrowInvalidPNGHeader();
    for (auto& component : fPalette)
        component.fill(0);
    // Palette entries that get no alpha of their own stay opaque.
    fPalette[3].fill(255);
}

void CPNGFormat::LayOut(bool isInterlaced)
{
    if (isInterlaced)
        fPasses.assign(std::begin(kInterlacedPasses), std::end(kInterlacedPasses));
    else
        fPasses.assign(1, LayoutInfo());
    // Rows fill whole bytes: 10 columns of 1-bit grey take (10 + 7) / 8 = 2 bytes, plus one for
    // the filter type. A pass without pixels keeps rowBytes at 0, as it has no filter bytes
    // either.
    for (LayoutInfo& pass : fPasses) {
        pass.columns = CountFrom(pass.xOrigin, pass.xStep, fWidth);
        pass.rows = CountFrom(pass.yOrigin, pass.yStep, fHeight);
        if (pass.columns == 0 || pass.rows == 0)
            pass.columns = pass.rows = 0;
        else
            pass.rowBytes = (uint64_t(fBitDepth) * Samples() * pass.columns + 7) / 8 + HasFilters();
    }
}

void CPNGFormat::ReadPalette(CStream& stream, uint64_t length)
{
    // An incomplete last entry is dropped; entries past the count stay black.
    const uint64_t count = std::min<uint64_t>(length / 3, 256);
    for (uint64_t i = 0; i < count; ++i)
        for (int component = 0; component < 3; ++component)
            fPalette[component][i] = stream.Get_unum8();
}

void CPNGFormat::ReadTransparency(CStream& stream, uint64_t length)
{
    switch (fColorType) {
    case kIndexed:
        fHasTransparency = length > 0;
        stream.GetArray(fPalette[3].data(), std::min<uint64_t>(length, 256));
        break;
    case kRGB:
        fHasTransparency = true;
        stream.GetArray(fKeyColor.data(), 3);
        break;
    case kGray:
        fHasTransparency = true;
        fKeyColor.fill(stream.Get_unum16());
        break;
    default:
        break;
    }
}

uint32_t CPNGFormat::Samples() const
{
    switch (fColorType) {
    case kGray:
    case kIndexed:
        return 1;
    case kGrayAlpha:
        return 2;
    case kRGB:
        return 3;
    case kRGBAlpha:
        return 4;
    default:
        return 0;
    }
}

uint32_t CPNGFormat::Planes() const
{
    // Indexed pixels are expanded to red, green and blue. Samples already includes the alpha of
    // the types that have one.
    const uint32_t colors = fColorType == kIndexed ? 3 : Samples();
    return colors + fHasTransparency;
}

uint64_t CPNGFormat::TotalBytes() const
{
    uint64_t total = 0;
    // The maximum makes ReadHeader throw. Passes that get by are below 2^32 bytes each, so the sum
    // can't overflow.
    for (const LayoutInfo& pass : fPasses) {
        // The product, or the sum, could exceed 64 bits.
        if (pass.rows != 0 && pass.rowBytes > std::numeric_limits<uint32_t>::max() / pass.rows)
            return std::numeric_limits<uint64_t>::max();
        total += pass.TotalBytes();
    }
    return total;
}

} // namespace Teskar
