#include "editor/ChannelPorts.h"

#include "editor/Parallel.h"
#include "platform/CpuClones.h"

#include <algorithm>
#include <cstring>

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

/// Whether samples of that depth follow one another without gaps.
bool IsPlane(const host::PixelMemory& memory, int depth)
{
    return memory.data && memory.depth == depth && memory.columnBits == depth && memory.bitOffset == 0
        && memory.rowBits % 8 == 0;
}

host::Status ReadPixels(host::ChannelPort* port, int32_t level, VRect* area, const host::PixelMemory* memory)
{
    const Photograph& photograph = *port->photograph;
    if (level != 0 || !IsPlane(*memory, photograph.depth))
        return host::kBadParameter;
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

template <class Sample>
CPU_CLONES void AddRow(const Sample* __restrict samples, int count, uint32_t* __restrict sums)
{
    for (int x = 0; x < count; ++x)
        sums[x] += samples[x];
}

/// The source's columns, or rows, that a place of the destination covers; at least one.
struct Span {
    int start;
    int end;

    Span(int place, int sourceStart, int sourceEnd, int destinationStart, int destinationEnd)
    {
        const int64_t source = int64_t(sourceEnd) - sourceStart;
        const int64_t destination = int64_t(destinationEnd) - destinationStart;
        const int64_t step = int64_t(place) - destinationStart;
        start = int(sourceStart + step * source / destination);
        end = std::max(start + 1, int(sourceStart + (step + 1) * source / destination));
    }
};

uint8_t Average8(uint64_t sum, uint64_t count, int depth)
{
    const uint64_t average = (sum + count / 2) / count;
    return depth == 8 ? uint8_t(average) : host::To8Bits(uint32_t(average));
}

template <class Sample>
void AverageRow(const host::ChannelPort& port, const host::Scaling& scaling, const VRect& area, int y,
    std::vector<uint32_t>& sums, uint8_t* out)
{
    const auto& [from, to] = scaling;
    const Span rows(y, from.top, from.bottom, to.top, to.bottom);
    std::ranges::fill(sums, 0);
    for (int row = rows.start; row < rows.end; ++row)
        AddRow(reinterpret_cast<const Sample*>(port.photograph->Row(port.plane, row)) + from.left,
            from.right - from.left, sums.data());
    for (int x = area.left; x < area.right; ++x) {
        const Span columns(x, from.left, from.right, to.left, to.right);
        uint64_t sum = 0;
        for (int column = columns.start; column < columns.end; ++column)
            sum += sums[size_t(column - from.left)];
        *out++ = Average8(
            sum, uint64_t(columns.end - columns.start) * uint64_t(rows.end - rows.start), sizeof(Sample) * 8);
    }
}

host::Status ReadScaledPixels(
    host::ChannelPort* port, VRect* area, const host::Scaling* scaling, const host::PixelMemory* memory)
{
    const Photograph& photograph = *port->photograph;
    const VRect source = Intersection(scaling->source, Bounds(photograph));
    if (!IsPlane(*memory, 8) || IsEmpty(scaling->source) || IsEmpty(scaling->destination)
        || std::memcmp(&source, &scaling->source, sizeof source) != 0)
        return host::kBadParameter;
    const VRect wanted = *area;
    *area = Intersection(wanted, scaling->destination);
    if (IsEmpty(*area))
        return host::kSuccess;
    InParallel(area->bottom - area->top, [&](int first, int last) {
        std::vector<uint32_t> sums(size_t(source.right - source.left));
        for (int y = area->top + first; y < area->top + last; ++y) {
            uint8_t* const out = static_cast<uint8_t*>(memory->data)
                + int64_t(y - wanted.top) * (memory->rowBits / 8) + (area->left - wanted.left);
            (photograph.depth == 16 ? AverageRow<uint16_t> : AverageRow<uint8_t>)(*port, *scaling, *area, y,
                sums, out);
        }
    });
    return host::kSuccess;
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
