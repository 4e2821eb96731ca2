/*
 * Turns a chosen item into a command for its menu's receiver; without a receiver, the choice
 * counts as unhandled.
 */
#include "controls/menus/CCommandItem.h"

#include "app/CCommandMessage.h"
#include "app/CMessenger.h"

namespace Teskar {

bool CCommandItem::HandleSelect(const CMenuSelection&)
{
    CMessenger* receiver = GetReceiver();
    return receiver && receiver->ReceiveCommand(CMenuCommand(ID(), *this));
}

} // namespace Teskar
