#include "foundation/CException.h"
#include "host/CTamrishFilter.h"
#include "host/HostRects.h"
#include "host/Suites.h"
#include "pixels/PixmapOps.h"
#include "pixels/PlaneOps.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

constexpr int32_t kFirst16BitMode = 10;
constexpr int32_t k8BitModes[] = { 1, 3, 9, 4, 7, 8 };

constexpr size_t kMaximumSampleBytes = 4;

uint32_t OpaqueSample(int32_t bits)
{
    return bits == 16 ? host::kWhite16 : ~0u;
}

/// The part of the pixmap that a channel covers. The channel's coordinates are offset from the pixmap's.
CRectL SharedPart(const CMemoryPixmap& pixmap, const host::ReadChannelDesc* channel, const CPointL& offset)
{
    if (!channel)
        return {};
    CRectL part = FromHost(channel->bounds);
    part.Offset(-offset.x, -offset.y);
    return part.Intersect(pixmap.Bounds()) ? part : CRectL();
}

void ReadPlane(const host::ChannelPortsSuite* ports, const host::ReadChannelDesc& channel,
    const CPointL& offset, CMemoryPixmap& pixmap, int32_t plane, const CRectL& part)
{
    CPixels view;
    pixmap.MakeSubPixels(view, part, plane, 1);
    const int32_t depth = pixmap.GetPixBits();
    const host::PixelMemory memory{ view.GetPtr(0), int32_t(view.RowBits()), depth, 0, depth };
    CRectL place(part);
    place.Offset(offset.x, offset.y);
    host::VRect area = ToHost(place);
    const auto read = ports ? ports->readPixels : nullptr;
    if (Project::TryHost(read, channel.port, 0, &area, &memory) != host::kSuccess)
        throw CAbort(true, false);
}

} // namespace

void CTamrishFilter::GetLayerPixmap(
    CMemoryPixmap& pixmap, int32_t layer, int32_t background, EEdgeFill edges, const void* fill)
{
    const std::vector<uint8_t> zeros(size_t(pixmap.GetPlanes()) * kMaximumSampleBytes);
    const void* const values = fill ? fill : zeros.data();
    const host::ReadChannelDesc* colors;
    const host::ReadChannelDesc* transparency;
    GetLayerReadChannelDesc(layer, colors, transparency);
    const host::ChannelPortsSuite* ports = GetChannelPortsSuite();
    CPointL offset;
    GetDocumentOffset(offset);
    const CRectL part = SharedPart(pixmap, colors, offset);
    if (part.IsEmpty()) {
        FillPlanes(pixmap, values);
        return;
    }
    if (part != pixmap.Bounds())
        GetLayerPixmap(pixmap, background, kBlank, edges, fill);

    const int32_t samples = GetModeSamples();
    int32_t plane = 0;
    for (; colors && plane < std::min(samples, pixmap.GetPlanes()); colors = colors->next) {
        if (layer != kTarget || colors->isTarget)
            ReadPlane(ports, *colors, offset, pixmap, plane++, part);
    }
    if (samples < pixmap.GetPlanes()) {
        const uint32_t opaque = OpaqueSample(pixmap.GetPixBits());
        if (transparency)
            ReadPlane(ports, *transparency, offset, pixmap, samples, part);
        else
            FillPlanes(pixmap, part, &opaque, samples, 1);
    }
    CPixels view;
    pixmap.Pixels(view);
    if (part != pixmap.Bounds())
        MakeEdges(view, part, edges, values);
}

void CTamrishFilter::GetChannelPixmap(CMemoryPixmap& pixmap, int32_t index, int32_t channel, uint32_t fill)
{
    const host::ReadChannelDesc* source = GetChannelDesc(index, channel);
    const host::ChannelPortsSuite* ports = GetChannelPortsSuite();
    CPointL offset;
    GetDocumentOffset(offset);
    const CRectL part = SharedPart(pixmap, source, offset);
    if (part != pixmap.Bounds())
        FillPlanes(pixmap, &fill, 0, 1);
    if (part.IsEmpty())
        return;
    if (index != kSelection || pixmap.GetPixBits() != 16) {
        ReadPlane(ports, *source, offset, pixmap, 0, part);
        return;
    }
    // The selection has 8 bits in every mode.
    CMemoryPixmap selection(part, 8, 1, 1, 0);
    ReadPlane(ports, *source, offset, selection, 0, part);
    CPixels from;
    CPixels to;
    selection.Pixels(from);
    pixmap.MakeSubPixels(to, part);
    for (int32_t y = 0; y < part.Height(); ++y) {
        std::transform(PixelRow<uint8_t>(from, 0, y), PixelRow<uint8_t>(from, 0, y) + part.Width(),
            PixelRow<uint16_t>(to, 0, y), host::To16Bits);
    }
}

void CTamrishFilter::DownSamplePixels16To8(
    CMemoryPixmap& destination, CMemoryPixmap& source, int32_t& mode, int32_t mode16)
{
    const int32_t place = mode16 - kFirst16BitMode;
    mode = place >= 0 && place < int32_t(std::size(k8BitModes)) ? k8BitModes[place] : -1;
    if (destination.GetPixBits() != 8 || source.GetPixBits() != 16)
        return;
    destination.SetBounds(source.Bounds());
    CPixels from;
    CPixels to;
    source.Pixels(from);
    destination.Pixels(to);
    for (int32_t plane = 0; plane < std::min(from.PlaneCount(), to.PlaneCount()); ++plane) {
        for (int32_t y = 0; y < to.Height(); ++y) {
            const uint16_t* samples = PixelRow<uint16_t>(from, plane, y);
            std::transform(samples, samples + to.Width(), PixelRow<uint8_t>(to, plane, y), host::To8Bits);
        }
    }
}

} // namespace Teskar
