/*
 * Answers size and position questions for a window's content from the native window, and moves its
 * pixels when it scrolls. With no window the bounds are empty and the global origin is zero.
 * Scroll works in the port's drawing coordinates and leaves painting of the uncovered area to its
 * caller.
 */
#include "views/CWindowPort.h"

#include "foundation/ScreenPoints.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CTemporaryClipContext.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"

namespace Teskar {

namespace {

platform::NSRect ContentFrame(const platform::NSWindow* window)
{
    const platform::NSView* const content = window ? window->contentView() : nullptr;
    return content ? content->frame() : platform::NSRect();
}

} // namespace

void CWindowPort::GetPortBounds(CRectL& bounds) const
{
    // Unlike GetDrawBounds, this drops the frame's origin and starts at 0, 0.
    const platform::NSSize size = ContentFrame(GetOSWindow()).size;
    bounds = CRectD(0, 0, size.width, size.height);
}

void CWindowPort::GetDrawBounds(CRectL& bounds) const
{
    const platform::NSRect frame = ContentFrame(GetOSWindow());
    bounds = CRectD(frame.origin.x, frame.origin.y, frame.origin.x + frame.size.width,
        frame.origin.y + frame.size.height);
}

CPointL CWindowPort::GetGlobalOrigin() const
{
    const platform::NSWindow* const window = GetOSWindow();
    if (!window)
        return {};
    return TranslateScreenCGtoCRect(window->contentRectForFrameRect(window->frame())).TopLeft();
}

CRegion CWindowPort::GetVisibleRegion() const
{
    CRectL bounds;
    GetDrawBounds(bounds);
    return CRegion(bounds);
}

CRegion CWindowPort::Scroll(const CRectL& rect, int32_t dx, int32_t dy)
{
    CRegion area;
    GetClipRegion(area);
    area &= CRegion(rect);
    CRegion moved(area);
    moved.Offset(dx, dy);

    if (platform::NSWindow* window = GetOSWindow(); window && window->contentView()) {
        const CSaveGraphicsPort saved(*this);
        const CPointL origin = GetOrigin();
        // Brings the origin to zero for the native call, so the rectangle below has the old origin
        // subtracted by hand.
        SubOrigin(origin);
        const CTemporaryClipContext context(*this);
        window->contentView()->scrollRect({ { double(rect.left) - origin.x, double(rect.top) - origin.y },
                                              { double(rect.Width()), double(rect.Height()) } },
            { double(dx), double(dy) });
    }
    // For an area from 0 to 100 moved by -10, the pixels end at -10 to 90 and 90 to 100 is
    // returned.
    area -= moved;
    return area;
}

} // namespace Teskar
