#include "app/CMenuMessage.h"

namespace Teskar {

void CMenuMessage::SetEnabled(bool enabled) const
{
    if (fItem)
        fItem->SetEnabled(enabled, fMenu, fPosition);
}

void CMenuMessage::SetChecked(bool checked) const
{
    if (fItem)
        fItem->SetChecked(checked, fMenu, fPosition);
}

void CMenuMessage::SetText(const CString& text) const
{
    if (fItem)
        fItem->SetText(text, fMenu, fPosition);
}

void CMenuMessage::SetRadio(CItemID id) const
{
    if (fItem)
        fItem->SetRadio(id, fMenu, fPosition);
}

void CMenuMessage::SetCommand(const CKeyCommand& command) const
{
    if (fItem)
        fItem->SetCommand(command, fMenu, fPosition);
}

} // namespace Teskar
