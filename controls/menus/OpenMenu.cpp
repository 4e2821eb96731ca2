#include "controls/menus/OpenMenu.h"

#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"
#include "foundation/CFirstFailure.h"
#include "views/CView.h"

namespace Teskar {

void OpenMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showPressed)
{
    if (menu.BeforeClosed(click.When()))
        return;
    const CEventScope event;
    CPointL where = at;
    view.LocalToGlobal(where);
    CFirstFailure failure;
    failure.Try([&] {
        showPressed(true);
        menu.Popup(&receiver, click.At(where));
    });
    failure.Try([&] { showPressed(false); });
    failure.PassOn();
}

} // namespace Teskar
