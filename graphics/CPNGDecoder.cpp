/*
 * Decodes PNG data into a pixmap with one plane per component. Signature, header and chunks are
 * read in that order; the chunks complete fFormat and collect the compressed bytes in fCompressed.
 * Then everything is inflated at once, and each pass has its filters undone in place before its
 * samples are spread over the planes. The passes in fFormat determine the size of the inflated
 * data and where each row lies, so inflating, unfiltering and rendering depend on the same
 * numbers.
 */
#include "graphics/CPNGDecoder.h"

#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "pixels/CMemoryPixmap.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <cstdlib>

namespace Teskar {

namespace {

using LayoutInfo = CPNGFormat::LayoutInfo;

constexpr uint64_t kHeaderLength = 13;

// Deflate can't compress by more than this ratio. Small images are allowed to lack more data than that.
constexpr uint64_t kMaximumRatio = 1032;
constexpr uint64_t kAlwaysBelieved = 16 << 20;

/// The Paeth predictor: whichever of the left, upper and upper left neighbours is closest to left + above -
/// corner.
uint8_t PredictPaeth(int left, int above, int corner)
{
    const int estimate = left + above - corner;
    const int toLeft = std::abs(estimate - left);
    const int toAbove = std::abs(estimate - above);
    const int toCorner = std::abs(estimate - corner);
    // Ties go to left, then above. Encoders rely on this order, so it can't change. With left 10,
    // above 20 and corner 18 the estimate is 12; the distances are 2, 8 and 6, and left is chosen.
    if (toLeft <= toAbove && toLeft <= toCorner)
        return uint8_t(left);
    return uint8_t(toAbove <= toCorner ? above : corner);
}

/// Adds to each byte what the filter predicts from the byte `distance` to the left and those above both.
template <typename Predict>
void Unfilter(uint8_t* row, const uint8_t* above, uint64_t count, uint64_t distance, Predict predict)
{
    // Runs from the left because the byte at `distance` must already be decoded. Neighbours
    // outside the image count as 0.
    for (uint64_t i = 0; i < count; ++i) {
        const bool hasLeft = i >= distance;
        // The sum is meant to wrap at 256: 200 plus a prediction of 100 gives 44.
        row[i] += predict(hasLeft ? row[i - distance] : 0, above ? above[i] : 0,
            hasLeft && above ? above[i - distance] : 0);
    }
}

/// Undoes the filters of all rows in place, from the top, since each row depends on the decoded one above it.
void ReverseFilters(uint8_t* data, const LayoutInfo& pass, uint64_t pixelBytes)
{
    enum { kSub = 1, kUp, kAverage, kPaeth };
    // Null for the first row of each pass, as passes are filtered independently.
    const uint8_t* above = nullptr;
    for (uint32_t y = 0; y < pass.rows; ++y, data += pass.rowBytes) {
        uint8_t* row = data + 1;
        const uint64_t count = pass.rowBytes - 1;
        // The first byte of a row is the number of its filter. Rows with other numbers, such as 0
        // for no filter, stay as they are.
        switch (data[0]) {
        case kSub:
            Unfilter(row, above, count, pixelBytes, [](int left, int, int) { return uint8_t(left); });
            break;
        case kUp:
            Unfilter(row, above, count, pixelBytes, [](int, int up, int) { return uint8_t(up); });
            break;
        case kAverage:
            // The sum is formed as an int, so it doesn't wrap before it is halved: 255 and 254
            // give 254.
            Unfilter(row, above, count, pixelBytes,
                [](int left, int up, int) { return uint8_t((left + up) / 2); });
            break;
        case kPaeth:
            Unfilter(row, above, count, pixelBytes, PredictPaeth);
            break;
        }
        above = row;
    }
}

/// Where a row of a pass is written, in each plane.
struct Target {
    std::array<uint8_t*, 4> planes{};
    // The distance between neighbouring pixels of the pass in the finished picture, more than 1 if
    // it is interlaced.
    uint32_t step = 1;
};

void RenderIndexed(const uint8_t* row, uint32_t columns, const Target& target, const CPNGFormat& format)
{
    for (uint32_t plane = 0; plane < format.Planes(); ++plane) {
        // The palette is stored by component, so each plane looks up the same index in a table of
        // its own.
        const auto& component = format.GetPalette()[plane];
        for (uint32_t x = 0; x < columns; ++x)
            target.planes[plane][x * target.step] = component[row[x]];
    }
}

void RenderSamples(const uint8_t* row, uint32_t columns, const Target& target, uint32_t samples)
{
    // Samples are interleaved in the row: with three per pixel, the second sample of pixel 2 is
    // byte 7.
    for (uint32_t plane = 0; plane < samples; ++plane)
        for (uint32_t x = 0; x < columns; ++x)
            target.planes[plane][x * target.step] = row[x * samples + plane];
}

void RenderKeyAlpha(const uint8_t* row, uint32_t columns, const Target& target, const CPNGFormat& format)
{
    const uint32_t samples = format.Samples();
    for (uint32_t x = 0; x < columns; ++x) {
        // All samples have to match the key colour; a single different one keeps the pixel opaque.
        // Alpha goes to the plane after the colour samples.
        const bool isKey = std::equal(row + x * samples, row + (x + 1) * samples, format.KeyColor().begin());
        target.planes[samples][x * target.step] = isKey ? 0 : 255;
    }
}

void RenderPass(CMemoryPixmap& pixmap, const uint8_t* data, const LayoutInfo& pass, const CPNGFormat& format)
{
    Target target;
    target.step = pass.xStep;
    for (uint32_t y = 0; y < pass.rows; ++y, data += pass.rowBytes) {
        // Row 1 of a pass with origin 4 and step 8 belongs in row 12 of the picture. The columns
        // are spread in the same way, by `step`.
        const int64_t offset = (pass.yOrigin + int64_t(y) * pass.yStep) * pixmap.GetRowBytes() + pass.xOrigin;
        for (uint32_t plane = 0; plane < format.Planes(); ++plane)
            target.planes[plane] = pixmap.Plane<uint8_t>(plane) + offset;
        // Skips the filter byte, if rows have one.
        const uint8_t* row = data + format.HasFilters();
        if (format.ColorType() == CPNGFormat::kIndexed) {
            RenderIndexed(row, pass.columns, target, format);
            continue;
        }
        RenderSamples(row, pass.columns, target, format.Samples());
        if (format.HasTransparency())
            RenderKeyAlpha(row, pass.columns, target, format);
    }
}

} // namespace

std::unique_ptr<CMemoryPixmap> CPNGDecoder::StreamToPixmap(CStream& stream)
{
    // Clears what an earlier picture left behind, so a decoder can be used again.
    fFormat = {};
    fCompressed.clear();
    stream.SetSwapping(true); // PNG has the highest byte first.
    if (!ReadSignature(stream))
        throw CError("$$$/Teskar/PNGDecoder/Error/InvalidSig=This is not valid PNG data. It does not begin "
                     "with a proper signature.",
            false, true);
    ReadHeader(stream);
    ReadChunks(stream);
    // Rendering takes each sample to be one byte, so other depths must stop here.
    if (fFormat.BitDepth() != 8)
        throw CError(
            "$$$/Teskar/PNGDecoder/Error/InvalidDepth=The PNG pixel depth is not supported.", false, true);
    // Callers have to expect null for a format without samples.
    if (fFormat.Samples() == 0)
        return nullptr;

    std::vector<uint8_t> data = Inflate();
    auto pixmap = std::make_unique<CMemoryPixmap>(
        8, int32_t(fFormat.Width()), int32_t(fFormat.Height()), int32_t(fFormat.Planes()), 4, 0);
    uint8_t* passData = data.data();
    for (const LayoutInfo& pass : fFormat.Passes()) {
        // Samples are single bytes here, so their number is also the distance in bytes to the
        // pixel on the left.
        if (fFormat.HasFilters())
            ReverseFilters(passData, pass, fFormat.Samples());
        RenderPass(*pixmap, passData, pass, fFormat);
        // The passes lie one behind the other in the inflated data.
        passData += pass.TotalBytes();
    }
    return pixmap;
}

std::unique_ptr<CMemoryPixmap> CPNGDecoder::ContainerToPixmap(CContainer& container)
{
    container.SetReadPosition(0);
    return StreamToPixmap(container);
}

bool CPNGDecoder::ReadSignature(CStream& stream)
{
    constexpr std::array<uint8_t, 8> kSignature{ 137, 80, 78, 71, 13, 10, 26, 10 };
    std::array<uint8_t, 8> signature;
    stream.Get(signature.data(), signature.size());
    return signature == kSignature;
}

void CPNGDecoder::ReadHeader(CStream& stream)
{
    const uint32_t length = stream.Get_unum32();
    const uint32_t type = stream.Get_unum32();
    CMemoryContainer header(kHeaderLength);
    stream.GetBuffer(header, length);
    stream.Skip(4);
    // The header has to be the first chunk. A longer one is accepted, but a shorter one would lack
    // fields.
    if (type != 'IHDR' || length < kHeaderLength)
        ThrowInvalidPNGHeader();
    fFormat.ReadHeader(header);
}

void CPNGDecoder::ReadChunks(CStream& stream)
{
    constexpr uint64_t kGranularity = 4096;
    CMemoryContainer chunk(kGranularity);
    for (bool wantsMore = true; wantsMore;) {
        const uint32_t length = stream.Get_unum32();
        const uint32_t type = stream.Get_unum32();
        stream.GetBuffer(chunk, length);
        stream.Skip(4); // Checksums go unchecked.
        // The end chunk stops the loop without being processed.
        wantsMore = type != 'IEND' && ProcessChunk(chunk, type, length);
    }
}

bool CPNGDecoder::ProcessChunk(CStream& chunk, uint32_t type, uint64_t length)
{
    switch (type) {
    // The compressed stream can be split between chunks at any byte, so the pieces are joined
    // before inflating.
    case 'IDAT': {
        const size_t old = fCompressed.size();
        fCompressed.resize(old + length);
        chunk.Get(fCompressed.data() + old, length);
        break;
    }
    case 'PLTE':
        fFormat.ReadPalette(chunk, length);
        break;
    case 'tRNS':
        fFormat.ReadTransparency(chunk, length);
        break;
    }
    // Chunks of other types are ignored; ReadChunks has already read past them.
    return true;
}

std::vector<uint8_t> CPNGDecoder::Inflate() const
{
    const uint64_t total = fFormat.TotalBytes();
    // Checked before allocating, as the size comes from the header alone. A picture of 104857600
    // bytes needs at least 101606 compressed ones.
    if (total > kAlwaysBelieved && total / kMaximumRatio > fCompressed.size())
        ThrowInvalidPNGHeader();
    // Starts out as zeros, so rows that the compressed data don't reach have no filter and zero
    // samples.
    std::vector<uint8_t> data(total);
    uLongf size = total;
    uncompress(data.data(), &size, fCompressed.data(), fCompressed.size());
    return data;
}

} // namespace Teskar
