/*
 * Provides the sizes and state numbers of themed controls from built-in values, and draws the
 * arrow end of a drop-down control. Item and frame sizes depend on GAquaAppearance, which is asked
 * on each call.
 */
#include "graphics/ThemeMetrics.h"

#include "foundation/SystemQueries.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "platform/drawing/HITheme.h"

#include <iterator>

namespace Teskar {

namespace {

// Indexed by the platform's numbers
constexpr int8_t kAquaSizes[] = {
    15, 11, 18, 18, 2, 1, 1, 4, 3, 0, //
    23, 12, 3, -1, 1, 19, 10, 20, 20, 20, //
    17, 16, 21, 17, 17, 13, 13, 21, 13, 8, //
    20, 17, 16, 20, 17, 17, 15, 10, 15, 11, //
    25, 22, 5, 15, 4, 22, 5, 15, 4, 13, //
    18, 14, 18, 14, 13, 14, 6, 6, 12, 4, //
    2, 1, 1, //
};
constexpr int8_t kClassicSizes[] = {
    16, 11, 12, 12, 2, 2, 2, 3, 2, 1, //
    21, 12, 3, 5, 0, 16, 12, 0, 0, 20, //
    0, 12, 0, 0, 0, 12, 12, 0, 0, 0, //
    0, 0, 20, 0, 0, 0, 12, 0, 0, 0, //
    0, 0, 0, 0, 0, 0, 0, 0, 0, 0, //
    14, 14, 12, 12, 0, 0, 0, 0, 14, 0, //
    0, 0, 0, //
};
// ThemeItemSize checks a selector against the first table only, then may read either.
static_assert(std::size(kAquaSizes) == std::size(kClassicSizes));

constexpr int32_t kDropDownWidth = 32;

// The result holds a width for each side, not a position.
CRectL SameSides(int32_t width)
{
    return { width, width, width, width };
}

} // namespace

int32_t ThemeItemSize(uint32_t selector)
{
    if (selector >= std::size(kAquaSizes))
        return 0;
    // Entries can be negative: selector 13 gives -1 in Aqua.
    return (GAquaAppearance() ? kAquaSizes : kClassicSizes)[selector];
}

CRectL ThemeFrameSize(EThemeFrame frame)
{
    const bool isAqua = GAquaAppearance();
    switch (frame) {
    case EThemeFrame::FocusRing:
        return SameSides(isAqua ? 4 : 3);
    case EThemeFrame::EditText:
    case EThemeFrame::ListBox:
    case EThemeFrame::Separator:
        return SameSides(isAqua ? 1 : 2);
    case EThemeFrame::Placard:
        return SameSides(1);
    case EThemeFrame::Well:
        return SameSides(isAqua ? 3 : 2);
    case EThemeFrame::PrimaryGroup:
    case EThemeFrame::SecondaryGroup:
        return SameSides(isAqua ? 1 : 0);
    case EThemeFrame::Window:
        return SameSides(isAqua ? 0 : 2);
    }
    return {};
}

// The window's state comes first, then whether the control is enabled, and pressed wins over
// rollover. So a pressed control in an inactive window just looks inactive.
uint32_t MakeThemeDrawState(bool active, bool enabled, bool pressed, bool rollover)
{
    using namespace platform;
    if (!active)
        return enabled ? kThemeStateInactive : kThemeStateUnavailableInactive;
    if (!enabled)
        return kThemeStateUnavailable;
    return pressed ? kThemeStatePressed : rollover ? kThemeStateRollover : kThemeStateActive;
}

int32_t DropDownButtonWidth(int32_t height)
{
    return height < 22 ? 19 : 22;
}

void PlotDropDownButton(CSystemPort& port, const CRectL& rect, uint32_t themeState)
{
    // Draws a whole pop-up button, clipped to the end with the arrows.
    CRectL button = rect;
    if (rect.Height() < 20 && IsMacX4OrLater())
        button.Offset(-1, 0);
    CRectL visible = button;
    // The left side stays where it is, to hide the rest of the button. The others leave room for
    // drawing outside the rectangle.
    visible.Outset({ 0, 8, 8, 8 });
    // With a right edge at 19, the button starts at -13, and the clip hides everything left of the
    // visible part.
    button.left = button.right - kDropDownWidth;

    CRegion clip;
    port.GetClipRegion(clip);
    if (!CRegion::IntersectF(clip, CRegion(visible), clip))
        return;
    // Has to come before the clip is changed, so that the narrower clip ends with this function.
    const CSaveGraphicsPort save(port);
    port.SetClipRegion(clip);
    port.DrawThemeButton(button, platform::kThemePopupButton, 0, themeState, 0);
}

} // namespace Teskar
