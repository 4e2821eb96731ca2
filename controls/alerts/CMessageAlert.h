#pragma once

#include "controls/alerts/CSystemAlert.h"
#include "views/ViewIds.h"
#include "views/windows/CAlert.h"

#include <array>

namespace Teskar {

class CCheckButton;
class CEditString;
class CPushButton;
class CStaticText;

/// Additional parts and settings of a message alert
struct CAlertExtras {
    /// The button that Return presses. This id stands for the first one in all styles.
    CObjID defaultButton = kAlert_OK;
    /// A check box that stops the message from being shown again
    bool hasCheckBox = false;
    bool isChecked = false;
    /// An edit field for the user's answer
    bool hasPrompt = false;
    /// All buttons are aligned at the right, with equal gaps
    bool isEvenSpaced = false;
};

/// A modal alert built from views. It grows to fit its texts and buttons. Texts can be keys of localised
/// texts.
class CMessageAlert : public CAlert {
public:
    CMessageAlert(CExecutable* owner, EAlertStyle style, EAlertIcon icon, const CString& message,
        const CString& information, const CString& title, const CAlertExtras& extras);
    ~CMessageAlert() override;

    // To be called before `RunAlert`
    void SetButtonLabel(CObjID button, const CString& label);
    void SetDoNotShowAgainLabel(const CString& label);
    void SetPromptText(const CString& text);
    void SetDoNotShowAgain(bool checked);
    /// The button that Escape presses, by default Cancel or the second one. A lone OK button has to be set.
    void SetCancelButtonID(CObjID button) { fCancelButton = button; }
    void SetEvenSpacedButtons(bool on) { fExtras.isEvenSpaced = on; }

    /// Waits for the user and returns the id of the button, or the null id if the window was closed some
    /// other way. `doNotShowAgain` is the initial state of the check box, and receives its final one.
    virtual CObjID RunAlert(bool* doNotShowAgain = nullptr);

    /// The text that the user has typed
    const CString& GetPromptText() const { return fPromptText; }
    /// Null if there is no such button, or the alert isn't open.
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
    void MakeSpaceForButtons();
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
