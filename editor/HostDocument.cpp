/*
 * Builds linked lists of layer and channel descriptions for the photographs, then points a filter
 * record at them. The links lead into fLayers and fChannels, which get their final size before an
 * address is taken and mustn't be resized afterwards. The record receives pointers to members, so
 * this object has to exist for as long as the record is in use.
 */
#include "editor/HostDocument.h"

namespace editor {

namespace {

constexpr int32_t kResolution = 72 << 16;

// Keeps the low 16 bits of each coordinate, so 40000 turns into -25536. The big document holds the
// full values.
host::Point16 LowBits(const host::VPoint& point)
{
    return { int16_t(point.v), int16_t(point.h) };
}

host::Rect16 LowBits(const host::VRect& rect)
{
    return { int16_t(rect.top), int16_t(rect.left), int16_t(rect.bottom), int16_t(rect.right) };
}

} // namespace

HostDocument::HostDocument(
    std::span<const Photograph> photographs, std::span<const Source> sources, std::span<const Ports> ports)
    : fDepth(photographs[0].depth)
    , fChannels(photographs.size())
    , fLayers(photographs.size())
{
    // The first photograph determines the size and depth of the whole document, so there must be
    // at least one.
    const host::VRect bounds{ 0, 0, photographs[0].height, photographs[0].width };
    fBigDocument.imageSize = fBigDocument.wholeSize = { bounds.bottom, bounds.right };
    fBigDocument.filterRect = bounds;
    for (size_t i = 0; i < fLayers.size(); ++i) {
        for (size_t plane = 0; plane < 3; ++plane) {
            host::ReadChannelDesc& channel = fChannels[i][plane];
            channel.next = plane < 2 ? &fChannels[i][plane + 1] : nullptr;
            channel.port = ports[i][plane];
            channel.bounds = bounds;
        }
        fLayers[i].version = 1;
        fLayers[i].next = i + 1 < fLayers.size() ? &fLayers[i + 1] : nullptr;
        fLayers[i].composite = fChannels[i].data();
        fLayers[i].unicodeName = sources[i].name.c_str();
    }
    fInfo.version = 2;
    fInfo.layers = fLayers.data();
}

void HostDocument::FillIn(host::FilterRecord& record)
{
    record.documentInfo = &fInfo;
    record.bigDocument = &fBigDocument;
    record.imageMode = fDepth == 16 ? host::kRGB16Mode : host::kRGBMode;
    record.imageSize = record.wholeSize = LowBits(fBigDocument.imageSize);
    record.filterRect = LowBits(fBigDocument.filterRect);
    record.imageHRes = record.imageVRes = kResolution;
}

} // namespace editor
