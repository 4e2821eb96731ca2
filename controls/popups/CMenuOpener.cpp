#include "controls/popups/CMenuOpener.h"

#include "controls/menus/OpenMenu.h"
#include "layout/LayoutVariables.h"
#include "views/CPane.h"

namespace Teskar {

CMenuOpener::CMenuOpener(const CJorvane& layout)
    : fX(KivPopupPosX(layout, 0))
    , fY(KivPopupPosY(layout, 1))
{
}

void CMenuOpener::Open(
    CPane& control, const CMouseClick& click, const std::function<void(bool)>& showPressed) const
{
    if (!fMenu || !control.IsActive() || !control.IsAble())
        return;
    const CRectL& bounds = control.GetBounds();
    const CPointL at(Saturate<int32_t>(bounds.left + (double(bounds.right) - bounds.left) * fX),
        Saturate<int32_t>(bounds.top + (double(bounds.bottom) - bounds.top) * fY));
    OpenMenu(*fMenu, control, control, at, click, showPressed);
}

} // namespace Teskar
