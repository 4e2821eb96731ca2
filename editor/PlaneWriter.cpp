/*
 * Splits interleaved RGB rows into three planes while it mirrors or rotates them. The caller fills
 * the buffer from NextRow and then calls PlaceRow, once for each row of the file from top to
 * bottom, and gets the planes from Take afterwards. Rows that still run from left to right go
 * straight to their place in the planes. Other rows are first collected in a band for each plane,
 * which Scatter empties by mirroring a single row or by turning a block of rows into columns.
 */
#include "editor/PhotographReader.h"
#include "editor/PlaneWriter.h"
#include "platform/CpuClones.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace editor {

namespace {

constexpr int kBandRows = 64;

CPU_CLONES void Split8(const uint8_t* __restrict rgb, uint8_t* __restrict red, uint8_t* __restrict green,
    uint8_t* __restrict blue, int count)
{
    for (int x = 0; x < count; ++x) {
        red[x] = rgb[3 * x];
        green[x] = rgb[3 * x + 1];
        blue[x] = rgb[3 * x + 2];
    }
}

CPU_CLONES void Split16(const uint16_t* __restrict rgb, uint16_t* __restrict red, uint16_t* __restrict green,
    uint16_t* __restrict blue, int count)
{
    for (int x = 0; x < count; ++x) {
        red[x] = PlaneSample16(rgb[3 * x]);
        green[x] = PlaneSample16(rgb[3 * x + 1]);
        blue[x] = PlaneSample16(rgb[3 * x + 2]);
    }
}

template <class Sample>
CPU_CLONES void Mirror(const Sample* __restrict row, Sample* __restrict mirrored, int count)
{
    for (int x = 0; x < count; ++x)
        mirrored[x] = row[count - 1 - x];
}

/// A square of samples, in which each row fills a 64-bit word
template <class Sample> struct Square {
    // 8 for 8-bit samples and 4 for 16-bit ones.
    static constexpr int kSide = int(sizeof(uint64_t) / sizeof(Sample));

    /// Swaps rows and columns: first halves of words between rows that are half the square apart, then
    /// quarters between closer rows, and so on.
    void Turn()
    {
        // Selects the samples in the first half of each group. With 8-bit samples it becomes
        // 0x00000000FFFFFFFF, then 0x0000FFFF0000FFFF, then 0x00FF00FF00FF00FF.
        uint64_t low = ~uint64_t(0);
        for (int distance = kSide / 2; distance > 0; distance /= 2) {
            const int bits = distance * int(sizeof(Sample)) * 8;
            low ^= low << bits;
            for (int row = 0; row < kSide; ++row) {
                // This row was already exchanged with the one `distance` above it.
                if (row & distance)
                    continue;
                // Swaps the later samples of the upper row with the earlier samples of the lower
                // one, by way of their differing bits.
                const uint64_t exchanged = ((rows[row] >> bits) ^ rows[row + distance]) & low;
                rows[row] ^= exchanged << bits;
                rows[row + distance] ^= exchanged;
            }
        }
    }

    uint64_t rows[kSide];
};
// Turn's shifts take the first sample of a row to be in the lowest bits of its word.
static_assert(std::endian::native == std::endian::little);

/// Converts 8-bit samples to 16 bits in place, from last to first.
void Widen(std::byte* row, size_t count)
{
    auto* wide = reinterpret_cast<uint16_t*>(row);
    // Sample i fills bytes 2i and 2i + 1, so going backwards overwrites only samples that are
    // already converted. The factor maps 255 to 65535.
    for (size_t i = count; i-- > 0;)
        wide[i] = uint16_t(uint8_t(row[i]) * 257);
}

} // namespace

PlaneWriter::PlaneWriter(const PhotographReader& reader, int orientation, int depth)
    : fWidth(reader.Width())
    , fHeight(reader.Height())
    , fWiden(depth > reader.Depth())
{
    // Orientations 5 to 8 swap width and height. With orientation 6, a file 3 wide and 2 high
    // becomes 2 wide and 3 high: fOrigin is 1, fRight is 2 and fDown is -1, so the first pixel
    // lands at the top right and its right neighbour below it.
    const bool isOnItsSide = orientation > 4;
    const bool fromRight = orientation == 2 || orientation == 3 || orientation == 7 || orientation == 8;
    const bool fromBelow = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
    fPhotograph = MakePhotograph(isOnItsSide ? fHeight : fWidth, isOnItsSide ? fWidth : fHeight, depth);
    fRight = isOnItsSide ? fHeight : 1;
    fDown = isOnItsSide ? 1 : fWidth;
    if (fromRight) {
        fOrigin += fRight * (fWidth - 1);
        fRight = -fRight;
    }
    if (fromBelow) {
        fOrigin += fDown * (fHeight - 1);
        fDown = -fDown;
    }
    // Has the size for the resulting depth, so that 8-bit rows can be widened in place.
    fRow.resize(size_t(fWidth) * 3 * size_t(depth / 8));
    // A file on its side with a single row also has a distance of 1 or -1 here, and is then copied
    // or mirrored.
    if (fRight != 1) {
        fBandRows = isOnItsSide ? kBandRows : 1;
        for (auto& band : fBand)
            band.resize(size_t(fWidth) * size_t(fBandRows) * size_t(depth / 8));
    }
}

void PlaneWriter::PlaceRow()
{
    if (fWiden)
        Widen(fRow.data(), size_t(fWidth) * 3);
    const ptrdiff_t sampleBytes = fPhotograph.depth / 8;
    const int waiting = fPlaced % fBandRows;
    std::byte* target[3];
    for (int i = 0; i < 3; ++i) {
        target[i] = fRight == 1 ? fPhotograph.planes[i].get() + (fOrigin + fPlaced * fDown) * sampleBytes
                                : fBand[i].data() + waiting * fWidth * sampleBytes;
    }
    if (sampleBytes == 2) {
        Split16(reinterpret_cast<const uint16_t*>(fRow.data()), reinterpret_cast<uint16_t*>(target[0]),
            reinterpret_cast<uint16_t*>(target[1]), reinterpret_cast<uint16_t*>(target[2]), fWidth);
    } else {
        Split8(reinterpret_cast<const uint8_t*>(fRow.data()), reinterpret_cast<uint8_t*>(target[0]),
            reinterpret_cast<uint8_t*>(target[1]), reinterpret_cast<uint8_t*>(target[2]), fWidth);
    }
    ++fPlaced;
    // The last band may be incomplete: 100 rows on their side are scattered as 64 and 36.
    if (fRight != 1 && (waiting + 1 == fBandRows || fPlaced == fHeight)) {
        if (sampleBytes == 2)
            Scatter<uint16_t>(waiting + 1);
        else
            Scatter<uint8_t>(waiting + 1);
    }
}

template <class Sample> void PlaneWriter::Scatter(int rows)
{
    // fPlaced already counts the rows of this band, so this is where the band's first row starts.
    const ptrdiff_t first = fOrigin + (fPlaced - rows) * fDown;
    for (int plane = 0; plane < 3; ++plane) {
        const auto* band = reinterpret_cast<const Sample*>(fBand[plane].data());
        auto* target = reinterpret_cast<Sample*>(fPhotograph.planes[plane].get()) + first;
        // The target is the row's first pixel, which ends up rightmost. The band holds just one
        // row in this case.
        if (fRight == -1)
            Mirror(band, target - (fWidth - 1), fWidth);
        else
            Turn(band, target, rows);
    }
}

/// Turns rows into columns, mostly in squares.
template <class Sample> void PlaneWriter::Turn(const Sample* band, Sample* target, int rows) const
{
    constexpr int kSide = Square<Sample>::kSide;
    const int squareRows = rows - rows % kSide;
    const int squareColumns = fWidth - fWidth % kSide;
    for (ptrdiff_t x = 0; x < squareColumns; x += kSide) {
        for (ptrdiff_t y = 0; y < squareRows; y += kSide) {
            Square<Sample> square;
            for (int i = 0; i < kSide; ++i) {
                // If the file's rows go leftwards in the plane, the square is loaded from its last
                // row up, so that the turned words can still be written in ascending order. Its
                // corner is then kSide - 1 samples to the left of row y.
                const int row = fDown > 0 ? i : kSide - 1 - i;
                std::memcpy(&square.rows[i], band + (y + row) * fWidth + x, sizeof(uint64_t));
            }
            square.Turn();
            Sample* const corner = target + x * fRight + (fDown > 0 ? y : -y - (kSide - 1));
            for (int i = 0; i < kSide; ++i)
                std::memcpy(corner + i * fRight, &square.rows[i], sizeof(uint64_t));
        }
    }
    // Copies what doesn't fill a square: the remaining rows below the squares, and whole columns
    // to the right of them. With 8-bit samples and a width of 10, these are columns 8 and 9.
    for (ptrdiff_t x = 0; x < fWidth; ++x) {
        for (ptrdiff_t y = x < squareColumns ? squareRows : 0; y < rows; ++y)
            target[x * fRight + y * fDown] = band[y * fWidth + x];
    }
}

} // namespace editor
