#include "platform/controls/NSPopUpButton.h"

#include "platform/controls/NSMenu.h"

namespace platform {

NSPopUpButton::~NSPopUpButton()
{
    setMenu(nullptr);
}

void NSPopUpButton::setMenu(NSMenu* menu)
{
    if (menu)
        menu->retain();
    if (fMenu)
        fMenu->release();
    fMenu = menu;
}

void NSPopUpButton::selectItemAtIndex(int index)
{
    fSelectedIndex = index;
    setNeedsDisplay(true);
}

void NSPopUpButton::drawRect(const NSRect&) { }

void NSPopUpButton::mouseDown(NSEvent*) { }

} // namespace platform
