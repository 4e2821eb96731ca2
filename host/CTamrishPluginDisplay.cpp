#include "host/CTamrishPlugin.h"

#include "graphics/CSystemPort.h"
#include "graphics/CTemporaryClipContext.h"
#include "host/HostRects.h"
#include "pixels/CMemoryPixmap.h"

namespace Teskar {

namespace {

/// The form of a map that every host can draw.
constexpr int32_t kFirstMapVersion = 1;

} // namespace

void CTamrishPlugin::DisplayModePixmap(const CMemoryPixmap& pixmap, const CRectL& area, CSystemPort& port,
    int32_t x, int32_t y, bool mask, int32_t mode)
{
    const CRectL bounds = pixmap.Bounds();
    const int32_t channels = ModeToSamples(mode);
    CRectL part;
    // The host reads what it is told to, so nothing beyond the pixmap may be named.
    if (pixmap.GetPlanes() < channels || !CRectL::_Intersect(area, bounds, part))
        return;
    const auto rowBytes = int32_t(pixmap.GetRowBytes());
    host::PixelMask maskPlane{ nullptr, pixmap.Plane<uint8_t>(channels), rowBytes, pixmap.GetPixBytes() };
    const host::PixelMap map{ kFirstMapVersion, ToHost(bounds), mode, rowBytes, pixmap.GetPixBytes(),
        int32_t(pixmap.GetPlaneBytes()), pixmap.Base(),
        mask && pixmap.GetPlanes() > channels ? &maskPlane : nullptr };
    DisplayPixels(map, ToHost(part), port, x + part.left - area.left, y + part.top - area.top);
}

void CTamrishPlugin::DisplayPixels(
    const host::PixelMap& map, const host::VRect& area, CSystemPort& port, int32_t x, int32_t y)
{
    const auto display = GetDisplayPixelsProc();
    const CTemporaryClipContext context(port);
    if (!display || !context)
        return;
    if (map.version > kFirstMapVersion && !fDrawsOnlyFirstMaps) {
        if (display(&map, &area, y, x, context.Context()) == host::kSuccess)
            return;
        fDrawsOnlyFirstMaps = true;
    }
    host::PixelMap firstMap = map;
    firstMap.version = kFirstMapVersion;
    display(&firstMap, &area, y, x, context.Context());
}

} // namespace Teskar
