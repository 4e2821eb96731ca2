#include "graphics/CFlyoutGraphic.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"

namespace Teskar {

CFlyoutGraphic::CFlyoutGraphic(const CRectL& bounds, EButtonState state, EControlSize size)
    : fBounds(bounds)
    , fState(state)
    , fSize(size)
{
}

CFlyoutGraphic::CFlyoutGraphic(EButtonState state, EControlSize size)
    : CFlyoutGraphic({}, state, size)
{
}

void CFlyoutGraphic::Draw(CSystemPort& port) const
{
    CDrawTools& tools = *CDrawTools::Get();
    const CIconSet& icons
        = fSize == EControlSize::Small ? tools.IconSet_IconTabFlyout() : tools.IconSet_Flyout();
    port.Plot(icons.ButtonState(fState), fBounds);
}

int32_t CFlyoutGraphic::DefaultWidth(EControlSize size)
{
    return size == EControlSize::Small ? 14 : 18;
}

int32_t CFlyoutGraphic::DefaultHeight(EControlSize size)
{
    return size == EControlSize::Small ? 7 : 13;
}

} // namespace Teskar
