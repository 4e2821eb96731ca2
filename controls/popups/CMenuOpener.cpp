#include "controls/popups/CMenuOpener.h"

#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"
#include "foundation/CFirstFailure.h"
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
    if (!fMenu || !control.IsActive() || !control.IsAble() || fMenu->BeforeClosed(click.When()))
        return;
    const CEventScope event;
    const CRectL& bounds = control.GetBounds();
    CPointL where(Saturate<int32_t>(bounds.left + (double(bounds.right) - bounds.left) * fX),
        Saturate<int32_t>(bounds.top + (double(bounds.bottom) - bounds.top) * fY));
    control.LocalToGlobal(where);
    CFirstFailure failure;
    failure.Try([&] {
        showPressed(true);
        fMenu->Popup(&control, click.At(where));
    });
    failure.Try([&] { showPressed(false); });
    failure.PassOn();
}

} // namespace Teskar
