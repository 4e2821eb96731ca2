#pragma once

#include "controls/buttons/CSystemButton.h"
#include "views/ControlInterfaces.h"

namespace Teskar {

extern const CObjID kID_DefaultOK;
extern const CObjID kID_DefaultCancel;

/// Sends its id as a command. Return presses the OK button of a window, Escape its Cancel button.
class CPushButton : public CSystemButton, public CWindowButton {
public:
    CPushButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, const CString& title, bool isOK, bool isCancel);
    CPushButton(CView& parent, CJorvane& layout);
    ~CPushButton() override;

    static void Measure(CContext& context, CJorvane& layout);

    bool IsOKButton() const override { return fIsOK; }
    bool IsCancelButton() const override { return fIsCancel; }
    void SetOKButton(bool isOK) override { fIsOK = isOK; }
    void SetCancelButton(bool isCancel) override { fIsCancel = isCancel; }
    // Replaces the window's current OK or Cancel button.
    virtual void MakeOKButton();
    virtual void MakeCancelButton();
    void SetDefaultState(bool isDefault) override;
    CPane& ButtonPane() override { return *this; }
    CButtonControl& ButtonControl() override { return *this; }

    EButtonValue GetValue() const override { return EButtonValue::Off; }
    void SetValue(EButtonValue) override { }
    void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) override;

    static int32_t DefaultHeight(const CFont& font);
    /// The width that the button needs in addition to its title.
    static int32_t DefaultWidth();

    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;

protected:
    /// False if the field that has the focus doesn't accept its text, and so can't be left.
    bool ConfirmAction() override;
    /// Moves a button that sticks out of its parent on the left or right back inside.
    CRectL GetControlFrame() const override;
    void DestructPane() noexcept;

private:
    void Construct(const CString& title);

    bool fIsOK;
    bool fIsCancel;
    bool fIsDefault = false;
};

} // namespace Teskar
