/*
 * Creates menu items and manages the references they hold to their title, image and submenu,
 * including the submenu's pointer back to its item.
 */
#include "platform/controls/NSMenu.h"

#include "platform/desktop/NSEvent.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSImage.h"

namespace platform {

// The mask is computed from the member, since the argument has been moved away. This relies on the
// key being declared before the mask.
NSMenuItem::NSMenuItem(std::string title, std::function<void()> action, std::string keyEquivalent)
    : fTitle(std::move(title))
    , fAction(std::move(action))
    , fKeyEquivalent(std::move(keyEquivalent))
    , fKeyEquivalentModifierMask(fKeyEquivalent.empty() ? 0 : uint32_t(NSCommandKeyMask))
{
}

NSMenuItem::~NSMenuItem()
{
    setSubmenu(nullptr);
    setAttributedTitle(nullptr);
    setImage(nullptr);
}

NSMenuItem* NSMenuItem::separatorItem()
{
    auto* item = new NSMenuItem({});
    item->fIsSeparator = true;
    item->autorelease();
    return item;
}

void NSMenuItem::setAttributedTitle(NSAttributedString* title)
{
    Hold(fAttributedTitle, title);
}

void NSMenuItem::setImage(NSImage* image)
{
    Hold(fImage, image);
}

void NSMenuItem::setSubmenu(NSMenu* menu)
{
    if (menu == fSubmenu)
        return;
    if (menu) {
        // The previous item may hold the last reference, so retaining comes first. Detaching must
        // precede the new back pointer, because it uses the old one and clears it.
        menu->retain();
        menu->removeFromSupermenu();
        menu->fSuperitem = this;
    }
    if (fSubmenu) {
        fSubmenu->fSuperitem = nullptr;
        fSubmenu->release();
    }
    fSubmenu = menu;
}

} // namespace platform
