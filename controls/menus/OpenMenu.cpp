#include "controls/menus/OpenMenu.h"

#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"
#include "foundation/CFirstFailure.h"
#include "views/CView.h"

namespace Teskar {

void OpenContextMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen)
{
    const CEventScope event;
    CPointL where = at;
    view.LocalToGlobal(where);
    CFirstFailure failure;
    failure.Try([&] {
        showOpen(true);
        menu.Popup(&receiver, click.At(where));
    });
    failure.Try([&] { showOpen(false); });
    failure.PassOn();
}

void OpenMenu(CMenu& menu, CMessenger& receiver, const CView& view, const CPointL& at,
    const CMouseClick& click, const std::function<void(bool)>& showOpen)
{
    if (!menu.BeforeClosed(click.When()))
        OpenContextMenu(menu, receiver, view, at, click, showOpen);
}

} // namespace Teskar
