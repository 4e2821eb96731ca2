/*
 * Creates pixmaps that match the document and fills them with a layer's pixels, either a section
 * at the document's depth or the whole layer scaled to 8 bits. Both readers get the channel list
 * from ColorChannels, return early if it is null, and pass ReadChannels a lambda that has the host
 * write straight into the pixmap's planes.
 */
#include "host/CTamrishError.h"
#include "host/HostRects.h"
#include "host/PPlugin.h"
#include "host/Suites.h"
#include "pixels/PixmapOps.h"

namespace Project {

using Teskar::CMemoryPixmap;
using Teskar::CPixels;
using Teskar::CPointL;
using Teskar::CRectL;
using Teskar::ToHost;

namespace {

// Used whatever the document's depth. The offset in GetScaledLayerPixmap counts one byte per
// column and relies on it.
constexpr int32_t kScaledDepth = 8;

bool Covers(const host::VRect& outer, const CRectL& inner)
{
    return outer.left <= inner.left && outer.top <= inner.top && outer.right >= inner.right
        && outer.bottom >= inner.bottom;
}

// The offset is in bytes, while the row step and the depth are in bits.
host::PixelMemory PlaneMemory(const CPixels& view, int32_t plane, int64_t offset, int32_t depth)
{
    return { view.GetPtr(plane) + offset, int32_t(view.RowBits()), depth, 0, depth };
}

/// Null if there is nothing to read. For the blank layer, clears the pixmap.
const host::ReadChannelDesc* ColorChannels(PPlugin& plugin, CMemoryPixmap& pixmap, int32_t layer)
{
    if (layer == Teskar::CTamrishFilter::kBlank) {
        pixmap.Clear();
        return nullptr;
    }
    const host::ReadChannelDesc* channels;
    const host::ReadChannelDesc* transparency;
    plugin.GetLayerReadChannelDesc(layer, channels, transparency);
    return channels;
}

/// Reads the colour channels into the first planes. If one fails, the rest are read before throwing. For the
/// target, only channels selected by the user are read.
template <typename Read>
void ReadChannels(const host::ReadChannelDesc* channel, int32_t layer, int32_t planes, Read read)
{
    host::Status status = host::kSuccess;
    // The plane advances only when a channel is read, so skipped channels leave no gap: if only
    // the second of three target channels is selected, it lands in plane 0.
    for (int32_t plane = 0; channel && plane < planes; channel = channel->next) {
        if (layer == Teskar::CTamrishFilter::kTarget && !channel->isTarget)
            continue;
        const host::Status result = read(*channel, plane++);
        if (status == host::kSuccess)
            status = result;
    }
    Teskar::ThrowHostStatus(status);
}

} // namespace

std::unique_ptr<CMemoryPixmap> PPlugin::CreateCompatiblePixmap(
    uint32_t width, uint32_t height, uint32_t depth)
{
    const CPointL size = GetPieceSize(0);
    auto pixmap = std::make_unique<CMemoryPixmap>(depth == 0 ? GetModeSampleDepth() : int32_t(depth),
        width == 0 ? size.x : int32_t(width), height == 0 ? size.y : int32_t(height), GetModeSamples() + 1, 1,
        0);
    pixmap->Clear();
    return pixmap;
}

void PPlugin::GetLayerPixmapSection(CMemoryPixmap& pixmap, int32_t layer)
{
    const host::ReadChannelDesc* channels = ColorChannels(*this, pixmap, layer);
    if (!channels)
        return;
    const host::ChannelPortsSuite* ports = GetChannelPortsSuite();
    const int32_t samples = GetModeSamples();
    const int32_t depth = GetModeSampleDepth();
    // Pixels outside the layer would otherwise keep old contents. A layer spanning 0 to 100
    // doesn't cover a pixmap spanning 50 to 150, so the colour planes are zeroed first; the extra
    // plane is left alone.
    if (!Covers(channels->bounds, pixmap.Bounds()))
        Teskar::FillPixels(pixmap, uint32_t(0), 0, samples);
    CPixels view;
    pixmap.Pixels(view);
    ReadChannels(channels, layer, samples, [&](const host::ReadChannelDesc& channel, int32_t plane) {
        // Made anew for each channel, so nothing the host writes to it carries over to the next
        // read.
        host::VRect area = ToHost(pixmap.Bounds());
        const host::PixelMemory memory = PlaneMemory(view, plane, 0, depth);
        return TryHost(ports ? ports->readPixels : nullptr, channel.port, 0, &area, &memory);
    });
}

void PPlugin::GetScaledLayerPixmap(CMemoryPixmap& pixmap, int32_t layer)
{
    const host::ReadChannelDesc* channels = ColorChannels(*this, pixmap, layer);
    if (!channels)
        return;
    const host::ChannelPortsSuite* ports = GetChannelPortsSuite();
    CPointL offset;
    GetDocumentOffset(offset);
    // Moves the pixmap by the document's offset before its bounds are taken, as the scaling and
    // the corner below depend on them. The caller's pixmap keeps the new origin.
    pixmap.SetOriginXY(pixmap.Origin().x + offset.x, pixmap.Origin().y + offset.y);
    const CRectL bounds = pixmap.Bounds();
    const CRectL source = Teskar::FromHost(channels->bounds);
    const host::Scaling scaling{ channels->bounds, ToHost(bounds) };
    CPixels view;
    pixmap.Pixels(view);
    // Bytes from the pixmap's corner to the layer's. With the layer at 30, 5, the pixmap at 10, 2
    // and rows of 100 bytes, it is 20 + 3 * 100 = 320. It is negative if the layer starts further
    // up.
    const int64_t corner = (source.left - bounds.left) + (source.top - bounds.top) * view.RowBytes();
    ReadChannels(channels, layer, GetModeSamples(), [&](const host::ReadChannelDesc& channel, int32_t plane) {
        host::VRect area = channels->bounds;
        const host::PixelMemory memory = PlaneMemory(view, plane, corner, kScaledDepth);
        return TryHost(ports ? ports->readScaledPixels : nullptr, channel.port, &area, &scaling, &memory);
    });
}

} // namespace Project
