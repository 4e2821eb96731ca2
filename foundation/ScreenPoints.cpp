/*
 * Converts by subtracting y from the primary screen's height, which is looked up again for each
 * conversion.
 */
#include "foundation/ScreenPoints.h"

#include "platform/desktop/NSScreen.h"

namespace Teskar {

namespace {

double PrimaryHeight()
{
    const std::vector<platform::NSScreen> screens = platform::NSScreen::screens();
    // Without screens the height is 0, so y is merely negated.
    return screens.empty() ? 0 : screens[0].frame.size.height;
}

} // namespace

platform::NSPoint TranslateScreenCPointToCG(const CPointL& point)
{
    return { double(point.x), PrimaryHeight() - point.y };
}

CPointL TranslateScreenCGToCPoint(const platform::NSPoint& point)
{
    return CPointD(point.x, PrimaryHeight() - point.y);
}

platform::NSRect TranslateScreenCRecttoCG(const CRectL& rect)
{
    // The origin is the bottom edge: at height 1000, top 100 and bottom 300 give y 700 and height
    // 200.
    return { { double(rect.left), PrimaryHeight() - rect.bottom },
        { double(rect.right) - rect.left, double(rect.bottom) - rect.top } };
}

CRectL TranslateScreenCGtoCRect(const platform::NSRect& rect)
{
    const CPointL corner = CPointD(rect.origin.x, PrimaryHeight() - rect.origin.y - rect.size.height);
    // Measured from the converted corner, so a fractional origin doesn't change a whole-number
    // size.
    const CPointL end = CPointD(corner.x + rect.size.width, corner.y + rect.size.height);
    return { corner.x, corner.y, end.x, end.y };
}

} // namespace Teskar
