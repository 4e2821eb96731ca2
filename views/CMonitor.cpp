#include "views/CMonitor.h"

#include "foundation/ScreenPoints.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSScreen.h"
#include "platform/drawing/CGImage.h"

#include <string_view>

namespace Teskar {

namespace {

constexpr double kMillimetresPerInch = 25.4;

struct Encoding {
    std::string_view pixel;
    int32_t depth;
};

constexpr Encoding kEncodings[] = {
    { "P", 1 },
    { "PP", 2 },
    { "PPPP", 4 },
    { "PPPPPPPP", 8 },
    { "O8", 8 },
    { "Y4U2V2", 8 },
    { "-RRRRRGGGGGBBBBB", 16 },
    { "-16FR16FG16FB16", 16 },
    { "--RRRRRRRRRRGGGGGGGGGGBBBBBBBBBB", 30 },
    { "--------RRRRRRRRGGGGGGGGBBBBBBBB", 32 },
    { "-32FR32FG32FB32", 32 },
    { "-16R16G16B16", 64 },
};

int32_t DepthOf(std::string_view encoding)
{
    for (const Encoding& known : kEncodings) {
        if (known.pixel == encoding)
            return known.depth;
    }
    return 1;
}

/// The first screen without the areas that the desktop reserves for itself.
CRectL MainWorkArea(const CRectL& bounds)
{
    const auto screens = platform::NSScreen::screens();
    return screens.empty() ? bounds : TranslateScreenCGtoCRect(screens[0].visibleFrame);
}

} // namespace

CMonitor::CMonitor(uint32_t displayID)
    : fDisplayID(displayID)
{
    Update();
}

CMonitor::~CMonitor()
{
    if (fColorSpace)
        fColorSpace->release();
}

void CMonitor::Update()
{
    if (fDisplayID == 0)
        fDisplayID = platform::CGMainDisplayID();
    const platform::NSRect bounds = platform::CGDisplayBounds(fDisplayID);
    fBounds = CRectD(bounds.origin.x, bounds.origin.y, bounds.origin.x + bounds.size.width,
        bounds.origin.y + bounds.size.height);
    fIsMain = fDisplayID == platform::CGMainDisplayID();
    fWork = fIsMain ? MainWorkArea(fBounds) : fBounds;
    fDepth = DepthOf(platform::CGDisplayModeCopyPixelEncoding(fDisplayID));

    // If the display doesn't know its physical size, the default resolution is kept.
    const platform::NSSize size = platform::CGDisplayScreenSize(fDisplayID);
    if (size.width > 0)
        fXResolution = fBounds.Width() / size.width * kMillimetresPerInch;
    if (size.height > 0)
        fYResolution = fBounds.Height() / size.height * kMillimetresPerInch;

    if (fColorSpace)
        fColorSpace->release();
    fColorSpace = platform::CGDisplayCopyColorSpace(fDisplayID);
}

} // namespace Teskar
