/*
 * Gives a host the samples of a photograph's planes through a table of functions, either unchanged
 * or scaled and reduced to 8 bits. Both readers clip the requested area and write back the part
 * that they fill, but the memory is still addressed from the corner of the original request. For
 * scaling, Span selects the source rows and columns of a result, AddRow adds up the rows, and
 * Average divides the total.
 */
#include "editor/ChannelPorts.h"

#include "platform/CpuClones.h"
#include "platform/Parallel.h"

#include <algorithm>
#include <cstring>
#include <span>

namespace editor {

namespace {

using host::VRect;

VRect Intersection(const VRect& a, const VRect& b)
{
    return { std::max(a.top, b.top), std::max(a.left, b.left), std::min(a.bottom, b.bottom),
        std::min(a.right, b.right) };
}

bool IsEmpty(const VRect& rect)
{
    return rect.top >= rect.bottom || rect.left >= rect.right;
}

VRect Bounds(const Photograph& photograph)
{
    return { 0, 0, photograph.height, photograph.width };
}

/// Whether the memory holds samples of that depth, without gaps between them.
bool IsPlane(const host::PixelMemory& memory, int depth)
{
    // Rows have to start at whole bytes, because the readers divide rowBits by 8.
    return memory.data && memory.depth == depth && memory.columnBits == depth && memory.bitOffset == 0
        && memory.rowBits % 8 == 0;
}

host::Status ReadPixels(host::ChannelPort* port, int32_t level, VRect* area, const host::PixelMemory* memory)
{
    const Photograph& photograph = *port->photograph;
    if (level != 0 || !IsPlane(*memory, photograph.depth))
        return host::kBadParameter;
    // The area is overwritten below, but the data still begins at the requested corner: if the
    // requested left is -3, column 0 goes to the fourth sample of a row.
    const VRect wanted = *area;
    *area = Intersection(wanted, Bounds(photograph));
    if (IsEmpty(*area))
        return host::kSuccess;
    const int sampleBytes = photograph.depth / 8;
    for (int y = area->top; y < area->bottom; ++y) {
        char* const row = static_cast<char*>(memory->data) + int64_t(y - wanted.top) * (memory->rowBits / 8);
        std::memcpy(row + int64_t(area->left - wanted.left) * sampleBytes,
            photograph.Row(port->plane, y) + int64_t(area->left) * sampleBytes,
            size_t(area->right - area->left) * size_t(sampleBytes));
    }
    return host::kSuccess;
}

// The 32-bit sums have room for 65537 rows of 16-bit samples, as 65535 * 65537 is 2^32 - 1.
template <class Sample>
CPU_CLONES void AddRow(const Sample* __restrict samples, int count, uint32_t* __restrict sums)
{
    for (int x = 0; x < count; ++x)
        sums[x] += samples[x];
}

/// The range of source columns (or rows) that are averaged for a column (or row) of the destination; at least
/// one.
struct Span {
    int start;
    int end;

    Span(int place, int sourceStart, int sourceEnd, int destinationStart, int destinationEnd)
    {
        const int64_t source = int64_t(sourceEnd) - sourceStart;
        const int64_t destination = int64_t(destinationEnd) - destinationStart;
        const int64_t step = int64_t(place) - destinationStart;
        // Scaling 10 columns to 4 gives 0 to 2, 2 to 5, 5 to 7 and 7 to 10, with the ends
        // excluded, so the ranges meet without gaps. When enlarging, a range could be empty, so it
        // is extended to one column.
        start = int(sourceStart + step * source / destination);
        end = std::max(start + 1, int(sourceStart + (step + 1) * source / destination));
    }
};

/// Divides sums of `count` samples by `count`, with rounding. If that gives exact results, it multiplies
/// instead, which is much faster.
class Average {
public:
    explicit Average(uint64_t count)
        : fCount(count)
        , fFactor(count <= kMaximumExact ? (uint64_t(1) << kShift) / count + 1 : 0)
    {
    }

    uint32_t operator()(uint64_t sum) const
    {
        // Adding half the count rounds to the nearest value: a sum of 10 for 4 samples gives 12 /
        // 4 = 3.
        sum += fCount / 2;
        return uint32_t(fFactor ? sum * fFactor >> kShift : sum / fCount);
    }

private:
    // The factor is too large by less than 1 / 2^kShift, so the average is too large by less than sum /
    // 2^kShift. For 16-bit samples, that must stay below 1 / count, and the product below 2^64.
    static constexpr int kShift = 46;
    // With this count, sums of 16-bit samples stay below 2^30, so the error is below 2^-16, which
    // is less than 1 / 2^14.
    static constexpr uint64_t kMaximumExact = 1 << 14;

    uint64_t fCount;
    uint64_t fFactor;
};

template <class Sample>
void AverageRow(const host::ChannelPort& port, const host::Scaling& scaling, std::span<const Span> columns,
    int y, std::vector<uint32_t>& sums, uint8_t* out)
{
    const auto& [from, to] = scaling;
    const Span rows(y, from.top, from.bottom, to.top, to.bottom);
    std::ranges::fill(sums, 0);
    for (int row = rows.start; row < rows.end; ++row)
        AddRow(reinterpret_cast<const Sample*>(port.photograph->Row(port.plane, row)) + from.left,
            from.right - from.left, sums.data());
    // Each destination column covers this many source columns, or one more.
    const int least = std::max(1, (from.right - from.left) / (to.right - to.left));
    const auto count = [&](int width) { return uint64_t(width) * uint64_t(rows.end - rows.start); };
    // For 10 columns scaled to 4, the least width is 2, so a range covers 2 or 3 columns and the
    // index below is 0 or 1.
    const Average averages[] = { Average(count(least)), Average(count(least + 1)) };
    for (const Span& covered : columns) {
        uint64_t sum = 0;
        for (int column = covered.start; column < covered.end; ++column)
            sum += sums[size_t(column - from.left)];
        const uint32_t average = averages[covered.end - covered.start - least](sum);
        *out++ = sizeof(Sample) == 1 ? uint8_t(average) : host::To8Bits(average);
    }
}

host::Status ReadScaledPixels(
    host::ChannelPort* port, VRect* area, const host::Scaling* scaling, const host::PixelMemory* memory)
try {
    const Photograph& photograph = *port->photograph;
    const VRect source = Intersection(scaling->source, Bounds(photograph));
    // Clipping the source would change the scale, so a source that extends beyond the photograph
    // is rejected.
    if (!IsPlane(*memory, 8) || IsEmpty(scaling->source) || IsEmpty(scaling->destination)
        || std::memcmp(&source, &scaling->source, sizeof source) != 0)
        return host::kBadParameter;
    const VRect wanted = *area;
    *area = Intersection(wanted, scaling->destination);
    if (IsEmpty(*area))
        return host::kSuccess;
    // The column ranges are the same for all rows, so they are computed once and only read by the
    // parallel part.
    std::vector<Span> columns;
    for (int x = area->left; x < area->right; ++x)
        columns.emplace_back(
            x, source.left, source.right, scaling->destination.left, scaling->destination.right);
    platform::InParallel(area->bottom - area->top, [&](int first, int last) {
        // Each call has its own sums, because parallel calls would otherwise add to the same ones.
        std::vector<uint32_t> sums(size_t(source.right - source.left));
        for (int y = area->top + first; y < area->top + last; ++y) {
            uint8_t* const out = static_cast<uint8_t*>(memory->data)
                + int64_t(y - wanted.top) * (memory->rowBits / 8) + (area->left - wanted.left);
            (photograph.depth == 16 ? AverageRow<uint16_t> : AverageRow<uint8_t>)(*port, *scaling, columns, y,
                sums, out);
        }
    });
    return host::kSuccess;
} catch (const std::bad_alloc&) {
    // The host gets a status instead of an exception that leaves through the function table.
    return host::kMemoryFull;
}

} // namespace

const host::ChannelPortsSuite kChannelPortsSuite{
    .countLevels = [](host::ChannelPort*, int32_t* levels) -> host::Status {
        *levels = 1;
        return host::kSuccess;
    },
    .unused = {},
    .readPixels = ReadPixels,
    .unusedToo = nullptr,
    .readScaledPixels = ReadScaledPixels,
};

} // namespace editor
