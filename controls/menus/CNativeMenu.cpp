/*
 * Passes the platform's menu callbacks on to the `CMenu`, if it still exists, and counts the open
 * menus.
 */
#include "controls/menus/CNativeMenu.h"

#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"
#include "views/CTip.h"
#include "views/ControlInterfaces.h"

namespace Teskar {

CNativeMenu::CNativeMenu(CMenu* menu, std::string title)
    : NSMenu(std::move(title))
    , fMenu(menu)
{
}

void CNativeMenu::menuNeedsUpdate(NSMenu*)
{
    HandleEvent([this] {
        if (fMenu)
            fMenu->Update();
    });
}

void CNativeMenu::menuWillOpen()
{
    HandleEvent([] { CTip::ClearCurrentTip(); });
    ++gOpenMenuCount;
}

void CNativeMenu::menuDidClose()
{
    // Balances `menuWillOpen`, so it must also run if the `CMenu` was deleted while open.
    --gOpenMenuCount;
    if (fMenu)
        fMenu->fCloseTime = CSystemTime::Now();
}

} // namespace Teskar
