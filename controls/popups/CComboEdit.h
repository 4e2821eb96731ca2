#pragma once

#include "controls/fields/CEditString.h"

namespace Teskar {

class CComboBox;

/// The part of a combo box in which the user types. It leaves the vertical arrow keys and all reports to the
/// combo box.
class CComboEdit : public CEditString {
public:
    CComboEdit(CComboBox& comboBox, const CRectL& frame, const CFont& font, int32_t maximumCharacters);

    /// Answers whether the key cuts, copies, pastes or selects all, and does so.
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
