#include "platform/controls/NSMenu.h"

#include <algorithm>

namespace platform {

NSMenu::NSMenu(std::string title)
    : fTitle(std::move(title))
{
}

NSMenu::~NSMenu()
{
    while (!fItems.empty())
        removeItemAtIndex(numberOfItems() - 1);
}

void NSMenu::setTitle(std::string title)
{
    fTitle = std::move(title);
}

NSMenuItem* NSMenu::itemAtIndex(int index) const
{
    return index >= 0 && index < numberOfItems() ? fItems[size_t(index)] : nullptr;
}

int NSMenu::indexOfItem(const NSMenuItem* item) const
{
    const auto found = std::find(fItems.begin(), fItems.end(), item);
    return found == fItems.end() ? -1 : int(found - fItems.begin());
}

void NSMenu::insertItem(NSMenuItem* item, int index)
{
    item->retain();
    item->fMenu = this;
    fItems.insert(fItems.begin() + std::clamp(index, 0, numberOfItems()), item);
}

NSMenuItem* NSMenu::insertItemWithTitle(
    std::string title, std::function<void()> action, std::string keyEquivalent, int index)
{
    auto* item = new NSMenuItem(std::move(title), std::move(action), std::move(keyEquivalent));
    insertItem(item, index);
    item->release();
    return item;
}

void NSMenu::removeItemAtIndex(int index)
{
    NSMenuItem* item = itemAtIndex(index);
    if (!item)
        return;
    fItems.erase(fItems.begin() + index);
    item->fMenu = nullptr;
    item->release();
}

bool NSMenu::IsItemEnabled(const NSMenuItem& item) const
{
    if (item.isSeparatorItem())
        return false;
    return fAutoenablesItems ? item.action() || item.submenu() : item.isEnabled();
}

NSMenu* NSMenu::supermenu() const
{
    return fSuperitem ? fSuperitem->menu() : nullptr;
}

void NSMenu::removeFromSupermenu()
{
    if (fSuperitem)
        fSuperitem->setSubmenu(nullptr);
}

bool NSMenu::performKeyEquivalent(NSEvent*)
{
    return false;
}

void NSMenu::performActionForItemAtIndex(int) { }

void NSMenu::update() { }

double NSMenu::menuBarHeight() const
{
    return 0;
}

void NSMenu::popUpContextMenu(NSMenu*, NSEvent*, NSView*) { }

} // namespace platform
