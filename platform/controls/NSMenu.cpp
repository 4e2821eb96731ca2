/*
 * Keeps a menu's list of items, finds the item for a key press, and runs what is chosen by key or
 * from a context menu. Items are retained while they are in the list and point back to their menu,
 * and a submenu points back to the item that holds it. A key press first updates the whole tree
 * and then searches it. Both ways of choosing end in performActionForItemAtIndex, so a subclass
 * can override that method to see the choice.
 */
#include "platform/controls/NSMenu.h"

#include "platform/controls/MenuPopup.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

#include <QPointF>
#include <QString>

#include <algorithm>

namespace platform {

namespace {

/// Whether to compare the key that is pressed or the character that it types. Command-plus must work even on
/// keyboards where plus requires Shift.
enum class Match { Pressed, Typed };

char16_t Lower(char16_t character)
{
    // `\b` and this both mean Backspace.
    constexpr char16_t kDelete = 0x7F;
    return character == kDelete ? u'\b' : QChar(character).toLower().unicode();
}

// Compares the first character of the key equivalent, regardless of case, and requires the
// modifiers in the mask to be exactly the same. If plus is Shift and the equals key, Command-plus
// fails as Pressed, since '=' isn't '+', but succeeds as Typed, where '+' is compared and Shift is
// left out.
bool Matches(const NSMenuItem& item, const NSEvent& event, Match match)
{
    const QString key = QString::fromStdString(item.keyEquivalent());
    const std::u16string& typed = event.charactersIgnoringModifiers();
    if (key.isEmpty() || typed.empty())
        return false;
    uint32_t mask = NSCommandKeyMask | NSAlternateKeyMask | NSControlKeyMask;
    // As Typed ignores Shift, it refuses letters and unprintable characters. Otherwise
    // Command-Shift-S would also run an item for Command-S.
    char16_t character = Lower(typed[0]);
    if (match == Match::Pressed) {
        mask |= NSShiftKeyMask;
        // If the key code gives no character, the typed one is kept.
        if (const char16_t plain = UCKeyTranslate(event.keyCode()))
            character = Lower(plain);
    } else if (QChar(character).isLetter() || !QChar(character).isPrint())
        return false;
    return Lower(key[0].unicode()) == character
        && (item.keyEquivalentModifierMask() & mask) == (event.modifierFlags() & mask);
}

/// Includes disabled submenus, since updating can enable them.
void UpdateWithSubmenus(NSMenu& menu)
{
    const Kept kept(&menu);
    menu.menuNeedsUpdate(&menu);
    // The count is read again in each round, since updates may add or remove items. A menu is
    // updated before its submenus, so those it has just added are included.
    for (int index = 0; index < menu.numberOfItems(); ++index) {
        if (NSMenu* const submenu = menu.itemAtIndex(index)->submenu())
            UpdateWithSubmenus(*submenu);
    }
}

/// The enabled item with a key equivalent, in the menu or its submenus
NSMenuItem* FindItem(const NSMenu& menu, const NSEvent& event, Match match)
{
    for (int index = 0; index < menu.numberOfItems(); ++index) {
        NSMenuItem* const item = menu.itemAtIndex(index);
        // Skipping a disabled item also skips its whole submenu.
        if (!menu.IsItemEnabled(*item))
            continue;
        // An item with a submenu is never matched by its own key equivalent. The first match in
        // menu order wins, with submenus searched in place.
        NSMenuItem* const found = item->submenu() ? FindItem(*item->submenu(), event, match)
            : Matches(*item, event, match)        ? item
                                                  : nullptr;
        if (found)
            return found;
    }
    return nullptr;
}

} // namespace

NSMenu::NSMenu(std::string title)
    : fTitle(std::move(title))
{
}

NSMenu::~NSMenu()
{
    // Going through removeItemAtIndex clears the back pointer of items that somebody else still
    // retains.
    while (!fItems.empty())
        removeItemAtIndex(numberOfItems() - 1);
}

void NSMenu::setTitle(std::string title)
{
    fTitle = std::move(title);
}

NSMenuItem* NSMenu::itemAtIndex(int index) const
{
    // Any index outside the list gives null, so the -1 from indexOfItem can be passed on without
    // harm.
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
    // With three items, index 10 appends at 3 and index -1 inserts at 0.
    fItems.insert(fItems.begin() + std::clamp(index, 0, numberOfItems()), item);
}

NSMenuItem* NSMenu::insertItemWithTitle(
    std::string title, std::function<void()> action, std::string keyEquivalent, int index)
{
    auto* item = new NSMenuItem(std::move(title), std::move(action), std::move(keyEquivalent));
    insertItem(item, index);
    // The menu's own reference remains, so the returned pointer is valid at least as long as the
    // item stays in the menu.
    item->release();
    return item;
}

void NSMenu::removeItemAtIndex(int index)
{
    NSMenuItem* item = itemAtIndex(index);
    if (!item)
        return;
    fItems.erase(fItems.begin() + index);
    // This must come before the release, which may destroy the item.
    item->fMenu = nullptr;
    item->release();
}

bool NSMenu::IsItemEnabled(const NSMenuItem& item) const
{
    const bool isIdle = !item.action() && !item.submenu();
    return item.isEnabled() && !item.isSeparatorItem() && !(fAutoenablesItems && isIdle);
}

void NSMenu::removeFromSupermenu()
{
    // The item releases this menu, which may destroy it, so nothing may use the menu after this
    // call.
    if (fSuperitem)
        fSuperitem->setSubmenu(nullptr);
}

bool NSMenu::performKeyEquivalent(NSEvent* event)
{
    const Kept kept(this);
    Guarded([this] { UpdateWithSubmenus(*this); });
    NSMenuItem* const pressed = FindItem(*this, *event, Match::Pressed);
    // The second search runs only if the first finds nothing in the whole tree, so a match of the
    // pressed key beats a match of the typed character anywhere.
    NSMenuItem* const item = pressed ? pressed : FindItem(*this, *event, Match::Typed);
    if (!item)
        return false;
    // The item may be in a submenu, and its index counts only there. That menu is kept too, as the
    // action may remove it.
    NSMenu* const menu = item->menu();
    const Kept keptMenu(menu);
    Guarded([=] { menu->performActionForItemAtIndex(menu->indexOfItem(item)); });
    return true;
}

void NSMenu::performActionForItemAtIndex(int index)
{
    NSMenuItem* const item = itemAtIndex(index);
    if (!item || !item->action())
        return;
    // The action may change the menu, and the item.
    const Kept kept(item);
    const auto action = item->action();
    action();
}

double NSMenu::menuBarHeight() const
{
    return kMenuBarHeight;
}

void NSMenu::popUpContextMenu(NSMenu* menu, NSEvent* event, NSView*)
{
    const NSWindow* window = event->window();
    // Without a window, the event's location is used as a screen position.
    const NSPoint where
        = window ? window->convertBaseToScreen(event->locationInWindow()) : event->locationInWindow();
    const Kept kept(menu);
    const int chosen = ChooseFromMenu(*menu, OnDesktop(where).toPoint());
    // A negative index means that nothing was chosen.
    if (chosen >= 0)
        Guarded([&] { menu->performActionForItemAtIndex(chosen); });
}

} // namespace platform
