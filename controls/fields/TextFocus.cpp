#include "controls/fields/TextFocus.h"

#include "controls/fields/CEditString.h"
#include "controls/popups/CRadioPopup.h"

namespace Teskar {

bool EnterSurrenderHasFocus()
{
    const CMessenger* bullseye = CMessenger::Bullseye();
    return dynamic_cast<const CEditString*>(bullseye) || dynamic_cast<const CRadioPopup*>(bullseye);
}

bool TextInputHasFocus()
{
    const auto* field = dynamic_cast<const CEditString*>(CMessenger::Bullseye());
    return field && field->IsEditable() && field->CanPaste();
}

} // namespace Teskar
