#pragma once

#include "controls/alerts/CSystemAlert.h"
#include "views/windows/CAlert.h"

#include <array>

namespace Teskar {

class CCheckButton;
class CEditString;
class CPushButton;
class CStaticText;

/// What a message alert has beside its texts and buttons
struct CAlertExtras {
    /// The button that Return presses
    CObjID defaultButton;
    /// A check box by which the user asks not to see the message again
    bool hasCheckBox = false;
    bool isChecked = false;
    /// A field in which the user answers
    bool hasPrompt = false;
    /// All buttons stand at the right
    bool isEvenSpaced = false;
};

/// A modal alert made of views. It grows with its texts and buttons. Texts given by their key are localised.
class CMessageAlert : public CAlert {
public:
    CMessageAlert(CExecutable* owner, EAlertStyle style, EAlertIcon icon, const CString& message,
        const CString& information, const CString& title, const CAlertExtras& extras);
    ~CMessageAlert() override;

    // Before it runs
    void SetButtonLabel(CObjID button, const CString& label);
    void SetDoNotShowAgainLabel(const CString& label);
    void SetPromptText(const CString& text);
    void SetDoNotShowAgain(bool checked);
    void SetCancelButtonID(CObjID button) { fCancelButton = button; }
    void SetEvenSpacedButtons(bool on) { fExtras.isEvenSpaced = on; }

    /// Waits for the answer: the button's id, or none when the window was closed otherwise. The check box
    /// begins with the given value and leaves its own there.
    virtual CObjID RunAlert(bool* doNotShowAgain = nullptr);

    /// What the user has typed
    const CString& GetPromptText() const { return fPromptText; }
    /// Null while there is none.
    CPushButton* ButtonFromID(CObjID button) const;

    CView* InitTabStop() override;
    void Draw(const CViewState& state) override;
    void Cancel() override;
    CButtonControl* GetCancelButton() const override;
    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleValue(const CValueMessage& value) override;
    bool HandleMenu(const CMenuMessage& message) override;

protected:
    void DoBuild() override;
    void DoDispose() override;

private:
    struct CAlertButton {
        CObjID id;
        CString label;
        CPushButton* pane = nullptr;
    };

    int32_t TextLeft() const;
    int32_t ButtonWidth(const CAlertButton& button) const;
    int32_t CheckBoxWidth() const;
    void MakeRoomForButtons();
    void BuildTexts(int32_t buttonsTop);
    void BuildButtons(int32_t top);
    void FitHeight();

    EAlertIcon fIcon;
    CPointL fSize;
    CString fMessage;
    CString fInformation;
    CString fTitle;
    CAlertExtras fExtras;
    CString fPromptText;
    CString fCheckLabel;
    std::array<CAlertButton, 4> fButtons;
    CObjID fCancelButton;
    CObjID fResult;

    CStaticText* fMessageText = nullptr;
    CStaticText* fInformationText = nullptr;
    CEditString* fPrompt = nullptr;
    CCheckButton* fCheckBox = nullptr;
};

} // namespace Teskar
