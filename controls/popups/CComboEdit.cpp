#include "controls/popups/CComboEdit.h"

#include "controls/popups/CComboBox.h"

namespace Teskar {

namespace {

/// Items have more space above their text than below it, so typed text would be lower than in other fields.
CRectL SpaceForText(const CRectL& item)
{
    return { item.left, item.top, item.right, item.bottom - 1 };
}

} // namespace

CComboEdit::CComboEdit(CComboBox& comboBox, const CRectL& frame, const CFont& font, int32_t maximumCharacters)
    : CEditString(comboBox, SpaceForText(frame), { 1, 1, 1, 1 }, kView_TabStop, kBind_Sizeable,
        kComboBox_Edit, kEdit_NoFrame, font, ETextAlign::Default, maximumCharacters)
    , fComboBox(comboBox)
{
    SetIgnoreYArrows(true);
}

void CComboEdit::DoEditOn()
{
    fComboBox.DoEditOn();
}

void CComboEdit::DoEditOff()
{
    CEditString::DoEditOff();
    fComboBox.DoEditOff();
}

void CComboEdit::Changed()
{
    if (!IsSilent())
        fComboBox.Changed();
}

bool CComboEdit::Entered()
{
    if (IsEntering())
        return true;
    const CEntering entering(*this);
    return fComboBox.Entered();
}

bool CComboEdit::SendEnteredCommand()
{
    return fComboBox.SendEnteredCommand();
}

bool CComboEdit::IsValidKey(const CKeyboardMessage& key) const
{
    return fComboBox.IsValidKey(key);
}

bool CComboEdit::TakeEditingKey(const CKeyboardMessage& key)
{
    bool pass = false;
    return CEditString::PreprocessKey(key, pass);
}

} // namespace Teskar
