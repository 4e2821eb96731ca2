/*
 * Forwards each change to the item behind the message, or drops it if there is none. The setters
 * can be const because they change the item, not the message.
 */
#include "app/CMenuMessage.h"

namespace Teskar {

void CMenuMessage::SetEnabled(bool enabled) const
{
    if (fItem)
        fItem->SetEnabled(enabled);
}

void CMenuMessage::SetChecked(bool checked) const
{
    if (fItem)
        fItem->SetChecked(checked);
}

void CMenuMessage::SetText(const CString& text) const
{
    if (fItem)
        fItem->SetText(text);
}

void CMenuMessage::SetRadio(CItemID id) const
{
    if (fItem)
        fItem->SetRadio(id);
}

void CMenuMessage::SetCommand(const CKeyCommand& command) const
{
    if (fItem)
        fItem->SetCommand(command);
}

} // namespace Teskar
