/*
 * Draws pixmaps through the host's display procedure and uses the same path to capture the host's
 * transparency checkers. DisplayModePixmap describes a pixmap in the host's terms and hands it to
 * DisplayPixels, which copes with hosts that reject newer maps. MakeCheckers fills a virtual
 * pixmap that way, and the two getters make theirs on first use and keep it in fGrayCheckers or
 * fRGBCheckers.
 */
#include "host/CTamrishPlugin.h"

#include "graphics/CDrawTools.h"
#include "graphics/CImage.h"
#include "graphics/CTemporaryClipContext.h"
#include "host/HostRects.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CVirtualPixmap.h"
#include "pixels/PixmapOps.h"

namespace Teskar {

namespace {

/// The map version that every host can draw.
constexpr int32_t kFirstMapVersion = 1;

} // namespace

void CTamrishPlugin::DisplayModePixmap(const CMemoryPixmap& pixmap, const CRectL& area, CSystemPort& port,
    int32_t x, int32_t y, bool mask, int32_t mode)
{
    const CRectL bounds = pixmap.Bounds();
    const int32_t channels = ModeToSamples(mode);
    CRectL part;
    // The host doesn't check the bounds, so the area must be inside the pixmap.
    if (pixmap.GetPlanes() < channels || !CRectL::_Intersect(area, bounds, part))
        return;
    const auto rowBytes = int32_t(pixmap.GetRowBytes());
    // The mask is the plane right after the colour channels. This record and the map are locals,
    // so they are valid only until DisplayPixels returns.
    host::PixelMask maskPlane{ nullptr, pixmap.Plane<uint8_t>(channels), rowBytes, pixmap.GetPixBytes() };
    const host::PixelMap map{ kFirstMapVersion, ToHost(bounds), mode, rowBytes, pixmap.GetPixBytes(),
        int32_t(pixmap.GetPlaneBytes()), pixmap.Base(),
        mask && pixmap.GetPlanes() > channels ? &maskPlane : nullptr };
    // Clipping can move the top left corner, so the destination moves with it. With area.left -10,
    // bounds starting at 0 and x 100, part.left is 0 and drawing starts at 110.
    DisplayPixels(map, ToHost(part), port, x + part.left - area.left, y + part.top - area.top);
}

void CTamrishPlugin::DisplayPixels(
    const host::PixelMap& map, const host::VRect& area, CSystemPort& port, int32_t x, int32_t y)
{
    const auto display = GetDisplayPixelsProc();
    const CTemporaryClipContext context(port);
    if (!display || !context)
        return;
    // A host that rejects a newer map is never offered one again: the flag sends later calls
    // straight to the first version, which this call also falls back to.
    if (map.version > kFirstMapVersion && !fDrawsOnlyFirstMaps) {
        if (display(&map, &area, y, x, context.Context()) == host::kSuccess)
            return;
        fDrawsOnlyFirstMaps = true;
    }
    host::PixelMap firstMap = map;
    firstMap.version = kFirstMapVersion;
    display(&firstMap, &area, y, x, context.Context());
}

void CTamrishPlugin::MakeCheckers(
    std::unique_ptr<CVirtualPixmap>& checkers, int32_t size, int32_t mode, uint8_t depth, CImage& image)
{
    constexpr int32_t kSmall = 128;
    // The tile setting depends on the size: 128 gives kPreset + 1, and 129 gives kPreset + 2.
    const auto tiles = uint8_t(CVirtualPixmap::kPreset + (size <= kSmall ? 1 : 2));
    auto made = std::make_unique<CVirtualPixmap>(depth, size, size, 1, tiles,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::AtOnce);
    // Without a display procedure, the pixmap keeps the contents it was constructed with.
    if (HasDisplayPixelsProc()) {
        const CRectL area = made->Bounds();
        // There is one channel more than the mode needs, which DisplayModePixmap passes to the
        // host as the mask.
        CMemoryPixmap transparent(area, 8, ModeToSamples(mode) + 1, 1, 0);
        transparent.Clear();
        DisplayModePixmap(transparent, area, image, 0, 0, true, mode);
        CopyPixels(*made, *image.GetPixmap(), area, area);
    }
    // Stored only when complete. If a step above throws, the pointer stays null and the next
    // getter call tries again.
    checkers = std::move(made);
}

CVirtualPixmap& CTamrishPlugin::GetGrayCheckers(int32_t size)
{
    // The size counts only for the call that makes the pixmap. Later calls return the same one,
    // whatever size they pass.
    if (!fGrayCheckers)
        MakeCheckers(fGrayCheckers, size, host::kGrayMode, 3,
            CDrawTools::Get()->GrayDisplayImage({ 0, 0, size, size }));
    return *fGrayCheckers;
}

CVirtualPixmap& CTamrishPlugin::GetRGBCheckers(int32_t size)
{
    if (!fRGBCheckers)
        MakeCheckers(
            fRGBCheckers, size, host::kRGBMode, 5, CDrawTools::Get()->RGBDisplayImage({ 0, 0, size, size }));
    return *fRGBCheckers;
}

} // namespace Teskar
