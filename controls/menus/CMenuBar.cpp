/*
 * Keeps the menus of the menu bar in a list and mirrors them as titles in a native menu, which the
 * constructor makes the application's main menu. The native menu holds titles only while the bar
 * is shown, and then the title at an index belongs to the menu at the same index of `fMenus`.
 * Insertion, removal and title changes go by that index, so list and titles must change together.
 * Updates first let the receiver prepare, then go to the menus one by one.
 */
#include "controls/menus/CMenuBar.h"

#include "app/AppHooks.h"
#include "app/CMessenger.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSApplication.h"

#include <algorithm>

namespace Teskar {

namespace {

void ShowTitle(const CMenu& menu, platform::NSMenuItem& title)
{
    title.setTitle(MenuTitle(menu.GetText(), {}));
    title.setEnabled(menu.IsEnabled());
}

} // namespace

CMenuBar::CMenuBar(CMessenger* receiver)
    : fReceiver(receiver)
    , fNativeBar(CRetained<platform::NSMenu>::Adopt(new platform::NSMenu))
    , fFormerMainMenu(platform::NSApplication::sharedApplication()->mainMenu())
{
    // Titles have no action, so they would all be disabled.
    fNativeBar->setAutoenablesItems(false);
    platform::NSApplication::sharedApplication()->setMainMenu(fNativeBar.Get());
}

CMenuBar::~CMenuBar()
{
    if (fIsShown)
        AppHooks().removeMenuBar(*this);
    auto& application = *platform::NSApplication::sharedApplication();
    // If something else has become the main menu since, it stays, and the former one isn't brought
    // back.
    if (application.mainMenu() == fNativeBar.Get())
        application.setMainMenu(fFormerMainMenu.Get());
}

CMessenger* CMenuBar::GetReceiver() const
{
    return fReceiver ? fReceiver : CMessenger::Bullseye();
}

void CMenuBar::Insert(uint32_t index, std::unique_ptr<CMenu> menu)
{
    if (!menu)
        return;
    menu->fBar = this;
    // The list and the native bar must get the same index: with 3 menus, 10 becomes 3, which
    // appends.
    index = std::min(index, MenuCount());
    fMenus.Insert(index, std::move(menu));
    if (fIsShown)
        ShowMenu(index);
}

std::unique_ptr<CMenu> CMenuBar::RemoveIndex(uint32_t index)
{
    auto menu = fMenus.Remove(index);
    // Null for an index beyond the end, such as `IndexFromMenu` returns for a menu of another bar.
    // The titles must then stay as they are.
    if (menu) {
        menu->fBar = nullptr;
        if (fIsShown)
            fNativeBar->removeItemAtIndex(int(index));
    }
    return menu;
}

void CMenuBar::DisposeAll()
{
    while (const uint32_t count = MenuCount())
        DisposeLater(RemoveIndex(count - 1));
}

CMenu* CMenuBar::MenuFromID(CMenuID id) const
{
    // `kMenu_NULL` finds nothing, even if a menu has that ID.
    const auto found = std::find_if(
        fMenus.begin(), fMenus.end(), [=](const auto& menu) { return id != kMenu_NULL && menu->ID() == id; });
    return found == fMenus.end() ? nullptr : found->get();
}

CMenuItem* CMenuBar::LocateItem(CItemID id) const
{
    for (const auto& menu : fMenus)
        if (CMenuItem* item = menu->LocateItem(id))
            return item;
    return nullptr;
}

CMenu* CMenuBar::LocateMenu(CMenuID id) const
{
    if (id == kMenu_NULL)
        return nullptr;
    for (const auto& menu : fMenus)
        if (CMenu* found = menu->LocateMenu(id))
            return found;
    return nullptr;
}

void CMenuBar::Defaults()
{
    for (const auto& menu : fMenus)
        menu->Defaults();
}

void CMenuBar::Update(EMenuUpdate update)
{
    const CEventScope event;
    CMessenger* receiver = GetReceiver();
    if (receiver && update != EMenuUpdate::Menus)
        receiver->PropagateMenuPrepare(nullptr, update == EMenuUpdate::Keys);
    fMenus.ForEach([=](CMenu& menu) { menu.Update(update); });
}

bool CMenuBar::HandleKeyCommand(const CKeyboardMessage& key)
{
    // Stops at the first menu that takes the key, so earlier menus win if two share a shortcut.
    return std::any_of(
        fMenus.begin(), fMenus.end(), [&](const auto& menu) { return menu->HandleKeyCommand(key); });
}

void CMenuBar::SetShown(bool shown)
{
    if (shown == fIsShown)
        return;
    fIsShown = shown;
    for (uint32_t index = 0; shown && index < MenuCount(); ++index)
        ShowMenu(index);
    while (!shown && fNativeBar->numberOfItems())
        fNativeBar->removeItemAtIndex(fNativeBar->numberOfItems() - 1);
    fNativeBar->update();
}

void CMenuBar::ShowMenu(uint32_t index)
{
    CMenu& menu = *fMenus.At(index);
    auto* title = fNativeBar->insertItemWithTitle({}, {}, {}, int(index));
    ShowTitle(menu, *title);
    title->setSubmenu(&menu.NativeMenu());
    fNativeBar->update();
}

void CMenuBar::MenuTitleChanged(const CMenu& menu)
{
    // There is no title while the bar is hidden. `ShowMenu` sets the current one later.
    auto* title = fNativeBar->itemAtIndex(int(IndexFromMenu(&menu)));
    if (!title)
        return;
    ShowTitle(menu, *title);
    fNativeBar->update();
}

} // namespace Teskar
