#include "foundation/CException.h"
#include "graphics/CDrawTools.h"
#include "graphics/CImage.h"
#include "host/CTamrishFilter.h"
#include "pixels/CBlendTable.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/DisplayOps.h"
#include "pixels/PlaneOps.h"

#include <algorithm>
#include <cstring>

namespace Teskar {

namespace {

constexpr host::Status kCancelled = -128;
constexpr host::Status kInterrupted = 1000;

void CheckAdvance(host::Status status)
{
    if (status == kCancelled || status == kInterrupted)
        throw CAbort(true, false);
    if (status != host::kSuccess)
        throw CSystemError(status);
}

/// Crops two areas to their pixmaps and to their common size.
bool CutToPixmaps(const CMemoryPixmap& from, CRectL& fromArea, const CMemoryPixmap& to, CRectL& toArea)
{
    const CPointL way{ toArea.left - fromArea.left, toArea.top - fromArea.top };
    if (!fromArea.Intersect(from.Bounds()))
        return false;
    fromArea.Offset(way.x, way.y);
    if (!toArea.Intersect(fromArea) || !toArea.Intersect(to.Bounds()))
        return false;
    fromArea = toArea;
    fromArea.Offset(-way.x, -way.y);
    return true;
}

} // namespace

void CTamrishFilter::GetLayerDisplayPixmap(
    CMemoryPixmap& pixmap, int32_t layer, int32_t background, bool blackMatte)
{
    const bool isGray = CImageMode::At(GetImageMode()).isGray;
    if (isGray && GetModeSampleDepth() <= 8) {
        GetLayerPixmap(pixmap, layer, background, kEdgeFill_None, nullptr);
    } else {
        const int32_t planes = isGray ? pixmap.GetPlanes() : GetModeSamples() + 1;
        CMemoryPixmap native(pixmap.Bounds(), GetModeSampleDepth(), planes, 1, 0);
        GetLayerPixmap(native, layer, background, kEdgeFill_None, nullptr);
        if (!isGray) {
            NativeToDisplayPixmap(native, pixmap, pixmap.Bounds(), pixmap.Bounds(), blackMatte);
            return;
        }
        int32_t mode;
        DownSamplePixels16To8(pixmap, native, mode, GetImageMode());
    }
    if (blackMatte && pixmap.GetPlanes() > 1) {
        CPixels view;
        pixmap.Pixels(view);
        BlackMat_MX8(view, CBlendTable::Get()->Pointer());
    }
}

void CTamrishFilter::NativeToDisplayPixmap(CMemoryPixmap& native, CMemoryPixmap& display,
    const CRectL& nativeArea, const CRectL& displayArea, bool blackMatte)
{
    int32_t mode = GetImageMode();
    if (native.GetPixBits() == 16) {
        CMemoryPixmap small(8, native.GetPlanes(), 1, 0);
        DownSamplePixels16To8(small, native, mode, mode);
        ShowPixmap(small, mode, display, nativeArea, displayArea, blackMatte);
    } else {
        ShowPixmap(native, mode, display, nativeArea, displayArea, blackMatte);
    }
}

void CTamrishFilter::ShowPixmap(CMemoryPixmap& pixmap, int32_t mode, CMemoryPixmap& display, CRectL area,
    CRectL displayArea, bool blackMatte)
{
    constexpr int32_t kColorPlanes = 4;
    constexpr int32_t kGrayPlanes = 2;
    const int32_t samples = ModeToSamples(mode);
    if (pixmap.GetPlanes() <= samples || display.GetPlanes() < kGrayPlanes || display.GetPixBits() != 8
        || !CutToPixmaps(pixmap, area, display, displayArea))
        return;
    const bool isColor = display.GetPlanes() >= kColorPlanes;
    CDrawTools& tools = *CDrawTools::Get();
    CImage& image = isColor ? tools.RGBDisplayImage(displayArea) : tools.GrayDisplayImage(displayArea);
    DisplayModePixmap(pixmap, area, image, displayArea.left, displayArea.top, false, mode);

    CPixels planes;
    CPixels colors;
    CPixels transparency;
    display.MakeSubPixels(planes, displayArea);
    image.GetPixmap()->MakeSubPixels(colors, displayArea);
    pixmap.MakeSubPixels(transparency, area, samples, 1);
    const uint8_t* const table = CBlendTable::Get()->Pointer();
    if (!isColor) {
        // In this image, 0 is black, so the samples can be copied as they are.
        CopyPlane_8(planes, 0, colors);
        CopyPlane_8(planes, 1, transparency);
        if (blackMatte)
            BlackMat_MX8(planes, table);
    } else if (blackMatte) {
        BlackMat_RGBX8_Color32_X8(planes, colors, transparency, table);
    } else {
        Merge_RGBX8_Color32_X8(planes, colors, transparency);
    }
}

void CTamrishFilter::DisplayLayer(
    const CRectL& area, CSystemPort& port, int32_t x, int32_t y, int32_t layer, int32_t background)
{
    CMemoryPixmap pixmap(area, GetModeSampleDepth(), GetModeSamples() + 1, 1, 0);
    GetLayerPixmap(pixmap, layer, background, kEdgeFill_None, nullptr);
    DisplayPixmap(pixmap, area, port, x, y, true);
}

void CTamrishFilter::DisplayPixmap(
    const CMemoryPixmap& pixmap, const CRectL& area, CSystemPort& port, int32_t x, int32_t y, bool mask)
{
    DisplayModePixmap(pixmap, area, port, x, y, mask, GetImageMode());
}

void CTamrishFilter::SetOutData(CMemoryPixmap& pixmap, const CRectL& area, int32_t planes)
{
    const host::AdvanceStateProc advance = GetAdvanceStateProc();
    CRectL part;
    planes = std::min(planes, pixmap.GetPlanes());
    if (!advance || planes < 1 || !CRectL::_Intersect(area, pixmap.Bounds(), part))
        return;
    SetOutRect(part);
    fRecord->outLoPlane = 0;
    fRecord->outHiPlane = int16_t(planes - 1);
    CheckAdvance(advance());
    if (fRecord->outData) {
        CPixels from;
        pixmap.MakeSubPixels(from, part, 0, planes);
        const size_t bytes = size_t(part.Width()) * pixmap.GetPixBytes();
        for (int32_t plane = 0; plane < planes; ++plane) {
            for (int32_t y = 0; y < part.Height(); ++y) {
                std::memcpy(static_cast<uint8_t*>(fRecord->outData) + int64_t(plane) * fRecord->outPlaneBytes
                        + int64_t(y) * fRecord->outRowBytes,
                    PixelRow<uint8_t>(from, plane, y), bytes);
            }
        }
    }
    ClearDataRequests();
    CheckAdvance(advance());
}

void CTamrishFilter::SetOutData(CMemoryPixmap& pixmap, int32_t planes)
{
    SetOutData(pixmap, pixmap.Bounds(), planes);
}

} // namespace Teskar
