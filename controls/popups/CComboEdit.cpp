#include "controls/popups/CComboEdit.h"

#include "controls/popups/CComboBox.h"

namespace Teskar {

CComboEdit::CComboEdit(CComboBox& comboBox, const CRectL& frame, const CFont& font, int32_t maximumCharacters)
    : CEditString(comboBox, frame, { 1, 1, 1, 1 }, kView_TabStop, kBind_Sizeable, kComboBox_Edit,
        kEdit_NoFrame, font, ETextAlign::Default, maximumCharacters)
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

} // namespace Teskar
