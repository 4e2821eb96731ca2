/*
 * Connects menu items to their group and, for single entries, to a native menu item. By default,
 * an item asks its group for its receiver, menu and position, and without a group gets null or 0.
 * `CSoloItem` creates its native item when it is installed and drops it when it is uninstalled or
 * deleted, so `fNativeItem` is null outside a menu.
 */
#include "controls/menus/CMenuItem.h"

#include "app/CProcess.h"
#include "controls/menus/CGroupItem.h"
#include "controls/menus/CMenu.h"
#include "platform/desktop/NSEvent.h"

namespace Teskar {

CMenuSelection::CMenuSelection(
    CMenuItem* chosen, const CKeyboardMod& held, CSystemTime when, bool isKeyCommand, bool isRepeatedKey)
    : item(chosen)
    , menu(chosen ? chosen->GetMenu() : nullptr)
    , modifiers(held)
    , time(when)
    , isCommand(isKeyCommand)
    , isRepeat(isRepeatedKey)
{
}

CMenuSelection::CMenuSelection(CMenuItem* chosen, const platform::NSEvent* event, const HICommand& command)
    : CMenuSelection(
        chosen, CKeyboardMod(event), CSystemTime(event), command.attributes & HICommand::kFromMenu, false)
{
}

bool CMenuSelection::Equals(const CMenuSelection& other) const
{
    return item == other.item && modifiers == other.modifiers && isCommand == other.isCommand
        && isRepeat == other.isRepeat;
}

uint32_t CMenuItem::GetGroupIndex() const
{
    return fGroup ? fGroup->IndexOf(this) : 0;
}

CMessenger* CMenuItem::GetReceiver() const
{
    return fGroup ? fGroup->GetReceiver() : nullptr;
}

CMenu* CMenuItem::GetMenu()
{
    return fGroup ? fGroup->GetMenu() : nullptr;
}

uint32_t CMenuItem::GetPosition() const
{
    return fGroup ? fGroup->PositionOf(this) : 0;
}

CMenuItem* CMenuItem::LocateItemByPos(uint32_t position)
{
    // Positions count from the start of the menu, so the search starts at the item's own: a
    // `CSoloItem` at 3 finds itself for 3, and nothing for 4.
    uint32_t counter = GetPosition();
    return FindItemByPos(position, counter);
}

std::unique_ptr<CMenuItem> CMenuItem::Detach()
{
    return fGroup ? fGroup->Remove(this) : nullptr;
}

void CMenuItem::Update(EMenuUpdate update)
{
    if (!GetMenu())
        return;
    if (CMessenger* receiver = GetReceiver())
        UpdateFrom(*receiver, update);
    else
        Defaults();
}

CSoloItem::~CSoloItem()
{
    DisposeNativeItem();
}

uint32_t CSoloItem::InstallAt(CMenu& menu, uint32_t position)
{
    // An item that is already installed moves instead of appearing twice.
    DisposeNativeItem();
    fNativeItem = MakeNativeItem();
    menu.NativeMenu().insertItem(fNativeItem.Get(), int(position));
    return position + 1;
}

void CSoloItem::Uninstall()
{
    DisposeNativeItem();
}

void CSoloItem::DisposeNativeItem()
{
    if (!fNativeItem)
        return;
    // The platform may be about to call the action.
    fNativeItem->setAction({});
    // The native item itself tells which menu it is in, so this doesn't depend on the item's
    // group.
    if (platform::NSMenu* menu = fNativeItem->menu())
        menu->removeItemAtIndex(menu->indexOfItem(fNativeItem.Get()));
    fNativeItem = {};
}

CRetained<platform::NSMenuItem> CSeparatorItem::MakeNativeItem()
{
    return CRetained(platform::NSMenuItem::separatorItem());
}

} // namespace Teskar
