#pragma once

#include "controls/fields/CEditString.h"

namespace Teskar {

class CComboBox;

/// The edit field of a combo box. It leaves the vertical arrow keys and all notifications to the combo box.
class CComboEdit : public CEditString {
public:
    CComboEdit(CComboBox& comboBox, const CRectL& frame, const CFont& font, int32_t maximumCharacters);

    /// Handles keys that cut, copy, paste or select all. Returns false for other keys.
    bool TakeEditingKey(const CKeyboardMessage& key);

protected:
    void DoEditOn() override;
    void DoEditOff() override;
    void Changed() override;
    bool Entered() override;
    bool SendEnteredCommand() override;
    bool IsValidKey(const CKeyboardMessage& key) const override;
    bool IsOneWord() const override { return true; }

private:
    CComboBox& fComboBox;
};

} // namespace Teskar
