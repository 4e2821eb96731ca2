#include "host/CTamrishFilter.h"

#include "foundation/text/Language.h"
#include "host/CImageMode.h"
#include "host/HostRects.h"

#include <algorithm>

namespace Teskar {

using host::ReadChannelDesc;
using host::ReadLayerDesc;

namespace {

const CImageMode& ModeOf(const host::FilterRecord* record)
{
    return CImageMode::At(record ? record->imageMode : -1);
}

// The document's version determines which of the later fields exist.
constexpr int32_t kHasLayers = 2;
constexpr int32_t kHasFilterMask = 4;
constexpr int32_t kLayerHasUnicodeName = 1;
constexpr int32_t kChannelHasUnicodeName = 3;

constexpr int kColorChannels = 4;

/// Positions up to this limit can be added to an image's size without overflow.
constexpr int64_t kMaximumCoordinate = 1 << 30;

CPointL PlaceInReach(int64_t x, int64_t y)
{
    return { int32_t(std::clamp(x, -kMaximumCoordinate, kMaximumCoordinate)),
        int32_t(std::clamp(y, -kMaximumCoordinate, kMaximumCoordinate)) };
}

/// Gets a value that the record contains in one of two forms; without a record it is empty.
template <typename Large, typename Small>
auto RecordValue(const CTamrishFilter& run, Large host::BigDocument::*large, Small host::FilterRecord::*small)
{
    const host::FilterRecord* record = run.GetPluginInfo();
    if (!record)
        return decltype(FromHost(record->*small))();
    return run.UsingBigDocuments() ? FromHost(record->bigDocument->*large) : FromHost(record->*small);
}

/// Requests an area from the host, in both forms if it supports them.
void Ask(const CTamrishFilter& run, host::VRect host::BigDocument::*large,
    host::Rect16 host::FilterRecord::*small, const CRectL& area)
{
    host::FilterRecord* const record = run.GetPluginInfo();
    if (!record)
        return;
    record->*small = ToHost<host::Rect16>(area);
    if (run.HasBigDocumentSupport())
        record->bigDocument->*large = ToHost(area);
}

void CopyColor(const uint8_t* from, uint8_t color[4])
{
    if (from)
        std::copy_n(from, 4, color);
    else
        std::fill_n(color, 4, 0);
}

template <typename Item> int32_t CountOf(const Item* first)
{
    int32_t count = 0;
    for (; first; first = first->next)
        ++count;
    return count;
}

template <typename Item> const Item* ItemAt(const Item* item, int32_t index)
{
    if (index < 0)
        return nullptr;
    while (item && index-- > 0)
        item = item->next;
    return item;
}

const ReadChannelDesc* FirstTarget(const ReadChannelDesc* channel)
{
    while (channel && !channel->isTarget)
        channel = channel->next;
    return channel;
}

CString NameOf(const char* name, const char16_t* unicodeName)
{
    return unicodeName ? CString().AssignUTF16(unicodeName)
                       : CString().AssignMultibyte(name, GetSystemEncoding());
}

double FromFixed(int32_t value)
{
    return value / 65536.0;
}

} // namespace

bool CTamrishFilter::HasBigDocumentSupport() const
{
    return fRecord && fRecord->bigDocument;
}

bool CTamrishFilter::UsingBigDocuments() const
{
    return HasBigDocumentSupport() && fRecord->bigDocument->isInUse != 0;
}

void CTamrishFilter::SetBigDocuments(bool on)
{
    if (HasBigDocumentSupport())
        fRecord->bigDocument->isInUse = on;
}

CPointL CTamrishFilter::ImageSize() const
{
    return RecordValue(*this, &host::BigDocument::imageSize, &host::FilterRecord::imageSize);
}

CPointL CTamrishFilter::WholeSize() const
{
    return RecordValue(*this, &host::BigDocument::wholeSize, &host::FilterRecord::wholeSize);
}

CPointL CTamrishFilter::FloatCoord() const
{
    return RecordValue(*this, &host::BigDocument::floatOrigin, &host::FilterRecord::floatCoord);
}

CRectL CTamrishFilter::FilterRect() const
{
    return RecordValue(*this, &host::BigDocument::filterRect, &host::FilterRecord::filterRect);
}

CRectL CTamrishFilter::InRect() const
{
    return RecordValue(*this, &host::BigDocument::inRect, &host::FilterRecord::inRect);
}

CRectL CTamrishFilter::OutRect() const
{
    return RecordValue(*this, &host::BigDocument::outRect, &host::FilterRecord::outRect);
}

CRectL CTamrishFilter::MaskRect() const
{
    return RecordValue(*this, &host::BigDocument::maskRect, &host::FilterRecord::maskRect);
}

void CTamrishFilter::GetImageRect(CRectL& rect) const
{
    const CPointL size = ImageSize();
    rect = { 0, 0, size.x, size.y };
}

void CTamrishFilter::GetTargetRect(CRectL& rect) const
{
    if (!IsFloating()) {
        GetImageRect(rect);
        return;
    }
    const CPointL size = WholeSize();
    const CPointL origin = PlaceInReach(FloatCoord().x, FloatCoord().y);
    rect = { -origin.x, -origin.y, size.x - origin.x, size.y - origin.y };
}

void CTamrishFilter::GetMergedRect(CRectL& rect) const
{
    if (IsFloating()) {
        GetTargetRect(rect);
        return;
    }
    const CPointL size = WholeSize();
    CPointL offset;
    GetDocumentOffset(offset);
    rect = { -offset.x, -offset.y, size.x - offset.x, size.y - offset.y };
}

void CTamrishFilter::GetDocumentOffset(CPointL& offset) const
{
    const CPointL origin = FloatCoord();
    const CRectL filter = IsFloating() ? CRectL() : FilterRect();
    offset = PlaceInReach(int64_t(origin.x) - filter.left, int64_t(origin.y) - filter.top);
}

void CTamrishFilter::SetInRect(const CRectL& rect)
{
    Ask(*this, &host::BigDocument::inRect, &host::FilterRecord::inRect, rect);
}

void CTamrishFilter::SetOutRect(const CRectL& rect)
{
    Ask(*this, &host::BigDocument::outRect, &host::FilterRecord::outRect, rect);
}

void CTamrishFilter::SetMaskRect(const CRectL& rect)
{
    Ask(*this, &host::BigDocument::maskRect, &host::FilterRecord::maskRect, rect);
}

void CTamrishFilter::ClearDataRequests()
{
    if (!fRecord)
        return;
    SetEmptyInRect();
    SetEmptyOutRect();
    SetEmptyMaskRect();
    fRecord->inLoPlane = fRecord->inHiPlane = 0;
    fRecord->outLoPlane = fRecord->outHiPlane = 0;
}

int32_t CTamrishFilter::GetModeSamples() const
{
    return ModeOf(fRecord).samples;
}

int32_t CTamrishFilter::GetModeSampleDepth() const
{
    return ModeOf(fRecord).sampleDepth;
}

int32_t CTamrishFilter::GetModeColorSpace() const
{
    return ModeOf(fRecord).colorSpace;
}

bool CTamrishFilter::IsDisplayMode() const
{
    return ModeOf(fRecord).isDisplay;
}

bool CTamrishFilter::IsRGBDisplay() const
{
    return ModeOf(fRecord).isRGB;
}

bool CTamrishFilter::IsGrayDisplay() const
{
    return ModeOf(fRecord).isGray;
}

bool CTamrishFilter::IsFloating() const
{
    return fRecord && fRecord->isFloating;
}

bool CTamrishFilter::HasTransparency() const
{
    return fRecord && fRecord->filterCase >= 4 && fRecord->filterCase <= 7
        && fRecord->inTransparencyMasks == 1;
}

bool CTamrishFilter::HasEditableTransparency() const
{
    return HasTransparency() && fRecord->filterCase <= 5 && fRecord->outTransparencyMasks == 1;
}

bool CTamrishFilter::HasProtectedTransparency() const
{
    return HasTransparency() && fRecord->filterCase >= 6;
}

bool CTamrishFilter::HasMask()
{
    return (fRecord && fRecord->haveMask) || (HasChannelPortProcs() && GetDocumentInfo()->selection);
}

bool CTamrishFilter::HasSelection()
{
    CRectL image;
    GetImageRect(image);
    return HasMask() || IsFloating() || FilterRect() != image;
}

bool CTamrishFilter::HasLayerMask()
{
    return HasChannelPortProcs() && GetDocumentInfo()->targetLayerMask;
}

bool CTamrishFilter::HasMergedComposite()
{
    return HasChannelPortProcs() && GetDocumentInfo()->mergedComposite;
}

bool CTamrishFilter::HasMergedTransparency()
{
    return HasChannelPortProcs() && GetDocumentInfo()->mergedTransparency;
}

bool CTamrishFilter::HasFilterMask()
{
    return HasChannelPortProcs() && GetDocumentInfo()->version >= kHasFilterMask
        && GetDocumentInfo()->filterMask;
}

bool CTamrishFilter::IsColorCompositeTarget()
{
    if (!HasChannelPortProcs())
        return false;
    for (const ReadChannelDesc* channel = GetDocumentInfo()->targetComposite; channel;
         channel = channel->next) {
        if (!channel->isTarget)
            return false;
    }
    return true;
}

bool CTamrishFilter::IsColorChannelTarget()
{
    return HasChannelPortProcs() && FirstTarget(GetDocumentInfo()->targetComposite)
        && !IsColorCompositeTarget();
}

bool CTamrishFilter::IsLayerMaskTarget()
{
    return HasChannelPortProcs() && FirstTarget(GetDocumentInfo()->targetLayerMask);
}

bool CTamrishFilter::IsAlphaChannelTarget()
{
    return HasChannelPortProcs() && FirstTarget(GetDocumentInfo()->alphaChannels);
}

bool CTamrishFilter::IsFilterMaskTarget()
{
    return HasFilterMask() && FirstTarget(GetDocumentInfo()->filterMask);
}

int32_t CTamrishFilter::LayerCount() const
{
    const host::DocumentInfo* document = GetDocumentInfo();
    return document && document->version >= kHasLayers ? CountOf(document->layers) : 0;
}

const ReadLayerDesc* CTamrishFilter::GetLayer(int32_t index) const
{
    const host::DocumentInfo* document = GetDocumentInfo();
    return document && document->version >= kHasLayers ? ItemAt<ReadLayerDesc>(document->layers, index)
                                                       : nullptr;
}

bool CTamrishFilter::LayerHasTransparency(int32_t index) const
{
    const ReadLayerDesc* layer = GetLayer(index);
    return layer && layer->transparency;
}

bool CTamrishFilter::LayerHasMask(int32_t index) const
{
    const ReadLayerDesc* layer = GetLayer(index);
    return layer && layer->layerMask;
}

CString CTamrishFilter::GetLayerName(int32_t index) const
{
    const ReadLayerDesc* layer = GetLayer(index);
    if (!layer)
        return {};
    return NameOf(layer->name, layer->version >= kLayerHasUnicodeName ? layer->unicodeName : nullptr);
}

int32_t CTamrishFilter::LayerLevelCount(int32_t index)
{
    const ReadChannelDesc* composite;
    const ReadChannelDesc* transparency;
    GetLayerReadChannelDesc(index, composite, transparency);
    const host::ChannelPortsSuite* ports = GetChannelPortsSuite();
    int32_t levels = 0;
    if (composite && ports && ports->countLevels)
        ports->countLevels(composite->port, &levels);
    return levels;
}

int32_t CTamrishFilter::AlphaCount() const
{
    return GetDocumentInfo() ? CountOf(GetDocumentInfo()->alphaChannels) : 0;
}

const ReadChannelDesc* CTamrishFilter::GetAlpha(int32_t index) const
{
    return GetDocumentInfo() ? ItemAt<ReadChannelDesc>(GetDocumentInfo()->alphaChannels, index) : nullptr;
}

CString CTamrishFilter::GetAlphaName(int32_t index) const
{
    const ReadChannelDesc* channel = GetAlpha(index);
    if (!channel)
        return {};
    return NameOf(
        channel->name, GetDocumentInfo()->version >= kChannelHasUnicodeName ? channel->unicodeName : nullptr);
}

void CTamrishFilter::GetLayerReadChannelDesc(
    int32_t index, const ReadChannelDesc*& composite, const ReadChannelDesc*& transparency)
{
    composite = transparency = nullptr;
    if (!HasChannelPortProcs())
        return;
    const host::DocumentInfo& document = *GetDocumentInfo();
    if (const ReadLayerDesc* layer = GetLayer(index)) {
        composite = layer->composite;
        transparency = layer->transparency;
    } else if (index == kTarget) {
        composite = FirstTarget(document.targetComposite);
        if (composite) {
            transparency = document.targetTransparency;
            return;
        }
        composite = FirstTarget(document.targetLayerMask);
        if (!composite && document.version >= kHasFilterMask)
            composite = FirstTarget(document.filterMask);
        if (!composite)
            composite = FirstTarget(document.alphaChannels);
    } else if (index == kMerged) {
        composite = document.mergedComposite;
        if (composite)
            transparency = document.mergedTransparency;
        else
            composite = FirstTarget(document.alphaChannels);
    }
}

const ReadChannelDesc* CTamrishFilter::GetChannelDesc(int32_t index, int32_t channel) const
{
    const host::DocumentInfo* document = GetDocumentInfo();
    if (!document)
        return nullptr;
    if (index == kSelection)
        return document->selection;
    if (index == kAlpha)
        return GetAlpha(channel);

    const ReadChannelDesc* composite = nullptr;
    const ReadChannelDesc* transparency = nullptr;
    const ReadChannelDesc* layerMask = nullptr;
    const ReadChannelDesc* filterMask = nullptr;
    if (const ReadLayerDesc* layer = GetLayer(index)) {
        composite = layer->composite;
        transparency = layer->transparency;
        layerMask = layer->layerMask;
    } else if (index == kTarget) {
        composite = document->targetComposite;
        transparency = document->targetTransparency;
        layerMask = document->targetLayerMask;
        filterMask = document->version >= kHasFilterMask ? document->filterMask : nullptr;
    } else if (index == kMerged) {
        composite = document->mergedComposite;
        transparency = document->mergedTransparency;
    }
    switch (channel) {
    case kTransparency:
        return transparency;
    case kLayerMask:
        return layerMask;
    case kFilterMask:
        return filterMask;
    default:
        return channel < kColorChannels ? ItemAt(composite, channel) : nullptr;
    }
}

void CTamrishFilter::GetBackgroundColor(uint8_t color[4]) const
{
    CopyColor(fRecord ? fRecord->backColor : nullptr, color);
}

void CTamrishFilter::GetForegroundColor(uint8_t color[4]) const
{
    CopyColor(fRecord ? fRecord->foreColor : nullptr, color);
}

void CTamrishFilter::GetBackgroundColor16(uint16_t color[4]) const
{
    uint8_t color8[4];
    GetBackgroundColor(color8);
    std::transform(color8, color8 + 4, color, host::To16Bits);
}

void CTamrishFilter::SetAutoMask(bool on)
{
    if (fRecord)
        fRecord->autoMask = on;
}

double CTamrishFilter::GetImageXRes() const
{
    return fRecord ? FromFixed(fRecord->imageHRes) : 0;
}

double CTamrishFilter::GetImageYRes() const
{
    return fRecord ? FromFixed(fRecord->imageVRes) : 0;
}

char* CTamrishFilter::GetICCProfileData()
{
    if (!fRecord || fRecord->hasICCProfile == 0 || !fRecord->iccProfile)
        return nullptr;
    fICCProfile = fRecord->iccProfile;
    return LockHandle(fICCProfile, false);
}

void CTamrishFilter::ReleaseICCProfileData()
{
    if (fICCProfile)
        UnlockHandle(fICCProfile);
    fICCProfile = nullptr;
}

void CTamrishFilter::GetDocumentTitle(CString& title)
{
    title.Clear();
    if (!HasPropertyProcs())
        return;
    host::Handle handle;
    if (GetComplexProperty(host::kSignature, host::kUnicodeTitleProperty, 0, handle) && handle) {
        // The last unit is the terminator.
        const uint32_t units = GetHandleSize(handle) / sizeof(char16_t);
        if (units >= 2)
            title.AssignUTF16(reinterpret_cast<const char16_t*>(LockHandle(handle, false)), units - 1);
    } else if (GetComplexProperty(host::kSignature, host::kTitleProperty, 0, handle) && handle) {
        title.AssignMultibyte(LockHandle(handle, false), GetHandleSize(handle), GetSystemEncoding());
    }
    DisposeHandle(handle);
}

} // namespace Teskar
