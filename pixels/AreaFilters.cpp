#include "pixels/AreaFilters.h"

#include "foundation/CBlock.h"
#include "pixels/PixelRows.h"

#include <algorithm>
#include <numeric>

namespace Teskar {

namespace {

/// Slides the box along each row of the source. `window` receives the samples that enter and leave, and
/// returns the result for those inside.
template <typename Sample, typename Window>
void SlideBox(const CPixels& destination, const CPixels& source, const CFilterBox& box, Window window)
{
    if (box.width < 1 || box.height < 1 || destination.Width() < 1)
        return;
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        const auto row = [&](int32_t index) {
            const int32_t shift = box.shear == 0 ? 0 : box.shear > 0 ? box.height - 1 - index : index;
            return PixelRow<Sample>(source, plane, y + index) + shift;
        };
        window.Clear();
        for (int32_t index = 0; index < box.height; ++index) {
            for (int32_t x = 0; x < box.width; ++x)
                window.Enter(row(index)[x]);
        }
        Sample* result = PixelRow<Sample>(destination, plane, y);
        result[0] = window.Result();
        for (int32_t x = 1; x < destination.Width(); ++x) {
            for (int32_t index = 0; index < box.height; ++index) {
                window.Leave(row(index)[x - 1]);
                window.Enter(row(index)[x - 1 + box.width]);
            }
            result[x] = window.Result();
        }
    });
}

template <typename Sample> class CMeanWindow {
public:
    CMeanWindow(const CFilterBox& box, bool round)
        : fArea(box.Area())
        , fBias(round ? box.Area() / 2 : 0)
    {
    }

    void Clear() { fSum = 0; }
    void Enter(Sample sample) { fSum += sample; }
    void Leave(Sample sample) { fSum -= sample; }
    Sample Result() const { return Sample((fSum + fBias) / fArea); }

private:
    uint64_t fArea;
    uint64_t fBias;
    uint64_t fSum = 0;
};

template <typename Sample> class CRankWindow {
public:
    CRankWindow(uint32_t* counts, uint32_t size, uint32_t rank, const CFilterBox& box)
        : fCounts(counts)
        , fSize(size)
        , fRank(uint32_t(std::clamp<int64_t>(rank, 1, std::max<int64_t>(box.Area(), 1))))
    {
    }

    void Clear()
    {
        std::fill_n(fCounts, fSize, 0);
        fValue = 0;
        fUpToValue = 0;
    }
    void Enter(Sample sample)
    {
        ++fCounts[sample];
        fUpToValue += sample <= fValue;
    }
    void Leave(Sample sample)
    {
        --fCounts[sample];
        fUpToValue -= sample <= fValue;
    }
    Sample Result()
    {
        while (fUpToValue < fRank)
            fUpToValue += fCounts[++fValue];
        while (fUpToValue - fCounts[fValue] >= fRank)
            fUpToValue -= fCounts[fValue--];
        return Sample(fValue);
    }

private:
    uint32_t* fCounts;
    uint32_t fSize;
    uint32_t fRank;
    uint32_t fValue = 0;
    /// How many samples in the box are at most the current value
    uint32_t fUpToValue = 0;
};

class CModeWindow {
public:
    void Clear() { std::fill(std::begin(fCounts), std::end(fCounts), 0); }
    void Enter(uint8_t sample) { ++fCounts[sample]; }
    void Leave(uint8_t sample) { --fCounts[sample]; }
    uint8_t Result() const
    {
        return uint8_t(std::max_element(std::begin(fCounts), std::end(fCounts)) - std::begin(fCounts));
    }

private:
    uint32_t fCounts[256];
};

/// Reduces each box to one of its samples: first each column, then the results. The working row is as wide as
/// the source.
template <typename Choose>
void ReduceBoxes(uint8_t* result, int32_t width, const CPixels& source, int32_t plane, int32_t y,
    const CFilterBox& box, uint8_t* columns, Choose choose)
{
    const int32_t sourceWidth = width + box.width - 1;
    std::copy_n(PixelRow<uint8_t>(source, plane, y), sourceWidth, columns);
    for (int32_t index = 1; index < box.height; ++index) {
        const uint8_t* row = PixelRow<uint8_t>(source, plane, y + index);
        for (int32_t x = 0; x < sourceWidth; ++x)
            columns[x] = choose(columns[x], row[x]);
    }
    std::copy_n(columns, width, result);
    for (int32_t index = 1; index < box.width; ++index) {
        for (int32_t x = 0; x < width; ++x)
            result[x] = choose(result[x], columns[x + index]);
    }
}

constexpr auto kLarger = [](uint8_t a, uint8_t b) { return std::max(a, b); };
constexpr auto kSmaller = [](uint8_t a, uint8_t b) { return std::min(a, b); };

template <typename Choose>
void ReduceArea(const CPixels& destination, const CPixels& source, const CFilterBox& box, Choose choose)
{
    const int32_t width = destination.Width();
    if (box.width < 1 || box.height < 1 || width < 1)
        return;
    CMemoryBlock columns(uint64_t(width) + box.width - 1);
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        ReduceBoxes(PixelRow<uint8_t>(destination, plane, y), width, source, plane, y, box, columns.Pointer(),
            choose);
    });
}

} // namespace

void AreaBlur_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round)
{
    SlideBox<uint8_t>(destination, source, box, CMeanWindow<uint8_t>(box, round));
}

void AreaBlur_U32(const CPixels& destination, const CPixels& source, const CFilterBox& box, bool round)
{
    SlideBox<uint32_t>(destination, source, box, CMeanWindow<uint32_t>(box, round));
}

void AreaRank_8(const CPixels& destination, const CPixels& source, const CFilterBox& box, uint32_t rank)
{
    uint32_t histogram[256];
    SlideBox<uint8_t>(destination, source, box, CRankWindow<uint8_t>(histogram, 256, rank, box));
}

void AreaRank_U32(const CPixels& destination, const CPixels& source, uint32_t* histogram,
    uint32_t histogramSize, const CFilterBox& box, uint32_t rank)
{
    SlideBox<uint32_t>(destination, source, box, CRankWindow<uint32_t>(histogram, histogramSize, rank, box));
}

void AreaMode_8(const CPixels& destination, const CPixels& source, const CFilterBox& box)
{
    SlideBox<uint8_t>(destination, source, box, CModeWindow());
}

void AreaMax_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight)
{
    ReduceArea(destination, source, { boxWidth, boxHeight }, kLarger);
}

void AreaMin_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight)
{
    ReduceArea(destination, source, { boxWidth, boxHeight }, kSmaller);
}

void AreaDiff_8(const CPixels& destination, const CPixels& source, int32_t boxWidth, int32_t boxHeight)
{
    const CFilterBox box{ boxWidth, boxHeight };
    const int32_t width = destination.Width();
    if (boxWidth < 1 || boxHeight < 1 || width < 1)
        return;
    CMemoryBlock columns(uint64_t(width) + boxWidth - 1);
    CMemoryBlock smallest(width);
    ForEachRow(destination, [&](int32_t plane, int32_t y) {
        uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
        // The minimum first, since the destination may overlap the source.
        ReduceBoxes(smallest.Pointer(), width, source, plane, y, box, columns.Pointer(), kSmaller);
        ReduceBoxes(result, width, source, plane, y, box, columns.Pointer(), kLarger);
        for (int32_t x = 0; x < width; ++x)
            result[x] -= smallest.Pointer()[x];
    });
}

void TileAve_8(
    const CPixels& destination, const CPixels& source, int32_t tileWidth, int32_t tileHeight, bool round)
{
    if (tileWidth < 1 || tileHeight < 1)
        return;
    const int64_t area = int64_t(tileWidth) * tileHeight;
    for (int32_t plane = 0; plane < destination.PlaneCount(); ++plane) {
        for (int32_t top = 0; top <= destination.Height() - tileHeight; top += tileHeight) {
            for (int32_t left = 0; left <= destination.Width() - tileWidth; left += tileWidth) {
                int64_t sum = round ? area / 2 : 0;
                for (int32_t y = top; y < top + tileHeight; ++y) {
                    const uint8_t* row = PixelRow<uint8_t>(source, plane, y) + left;
                    sum = std::accumulate(row, row + tileWidth, sum);
                }
                for (int32_t y = top; y < top + tileHeight; ++y)
                    std::fill_n(PixelRow<uint8_t>(destination, plane, y) + left, tileWidth, sum / area);
            }
        }
    }
}

} // namespace Teskar
