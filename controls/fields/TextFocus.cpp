/*
 * Looks at the type of the current bullseye to tell what has the keyboard focus; without a
 * bullseye, both answers are false.
 */
#include "controls/fields/TextFocus.h"

#include "controls/fields/CEditString.h"
#include "controls/popups/CComboBox.h"
#include "controls/popups/CRadioPopup.h"

namespace Teskar {

bool EnterSurrenderHasFocus()
{
    const CMessenger* bullseye = CMessenger::Bullseye();
    return dynamic_cast<const CEditString*>(bullseye) || dynamic_cast<const CComboBox*>(bullseye)
        || dynamic_cast<const CRadioPopup*>(bullseye);
}

bool TextInputHasFocus()
{
    const CMessenger* bullseye = CMessenger::Bullseye();
    const auto* comboBox = dynamic_cast<const CComboBox*>(bullseye);
    const auto* field = dynamic_cast<const CEditString*>(bullseye);
    // An edit field must also be able to paste, while for a combo box, being editable is enough.
    return (field && field->IsEditable() && field->CanPaste()) || (comboBox && comboBox->IsEditable());
}

} // namespace Teskar
