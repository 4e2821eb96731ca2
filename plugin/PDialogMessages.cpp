/*
 * Routes the dialog's messages to the methods that do the work. Values and commands are looked up
 * by id in local tables, and what nobody takes ends up in CDialog. Before a new change runs,
 * BeginChange lets a field enter its text and puts the current toning on the undo stack; undo and
 * the zoom menu skip this step. Menu messages only ask which entries are enabled or checked, and
 * keys are divided between the focused field, undo and the curve plot.
 */
#include "app/CCommandMessage.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CValueMessage.h"
#include "app/CommandIds.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CRadioPopup.h"
#include "controls/scrolling/CZoomPanel.h"
#include "plugin/CCurvePlot.h"
#include "plugin/DialogIds.h"
#include "plugin/PDialog.h"

namespace Project {

using Teskar::CObjID;

bool PDialog::HandleValue(const Teskar::CValueMessage& message)
{
    // Steps, typing and drags continue a change. Anything else starts a new one.
    const int32_t action = message.Action();
    // A slider writes the record at each of these messages, so saving a state each time would
    // split one drag or typed number into many undo steps.
    if (action != Teskar::kValue_Nudged && action != Teskar::kValue_Edited
        && action != Teskar::kValue_Tracking)
        BeginChange(message);

    const struct {
        CObjID id;
        bool (PDialog::*handle)(const Teskar::CValueMessage& message);
    } handlers[] = {
        { kProject_Thumbnails, &PDialog::HandleThumbnails },
        { kProject_Deghost, &PDialog::HandleDeghosting },
        { kProject_DepthPopup, &PDialog::HandleDepthPopup },
        { kProject_FPScale, &PDialog::HandleWhitePoint },
        { kProject_PresetMenu, &PDialog::HandlePresetMenu },
        { kProject_ToningMethod, &PDialog::HandleToningMethod },
        { kProject_LASwitchPane, &PDialog::HandleToningTab },
        { kProject_ToneCurve, &PDialog::HandleToningCurve },
        { kProject_ToneCurveInput, &PDialog::HandleCurveField },
        { kProject_ToneCurveOutput, &PDialog::HandleCurveField },
        { kProject_ToneCurveCorner, &PDialog::HandleCurveCorner },
        { kProject_ToneCurveHRamp, &PDialog::HandleCurveRamp },
    };
    // The handler's answer is final. If it returns false, the message isn't offered to the
    // sliders, the boxes or CDialog.
    for (const auto& known : handlers) {
        if (known.id == message.ID())
            return (this->*known.handle)(message);
    }
    // A slider in the middle of a drag can return false although it has stored its value, and then
    // CDialog gets the message as well.
    return HandleToneMappingSlider(message) || HandleToningBox(message) || CDialog::HandleValue(message);
}

bool PDialog::HandleCommand(const Teskar::CCommandMessage& message)
{
    const CObjID id = message.ID();
    if (id.InRange(kZoomMenu_First, kZoomMenu_Last)) {
        HandleZoomMenu(id);
        return true;
    }
    if (id == Teskar::kCmnd_Undo) {
        HandleUndo();
        return true;
    }
    // The cancel button has two roles: while fIsResetOffered is set, it runs DoReset instead of
    // Cancel.
    const struct {
        CObjID id;
        void (*action)(PDialog& dialog);
    } actions[] = {
        { Teskar::kZoomPanel_IncButton, [](PDialog& dialog) { dialog.Preview().IncZoom(); } },
        { Teskar::kZoomPanel_DecButton, [](PDialog& dialog) { dialog.Preview().DecZoom(); } },
        { kProject_ToneCurveReset,
            [](PDialog& dialog) {
                // UpdateToningCurve copies the plot's points to the record, so the plot must be
                // reset first.
                dialog.GetToneCurve().ResetCurve();
                dialog.UpdateToningCurve();
            } },
        { kCmnd_AutoResponseCurve, [](PDialog& dialog) { dialog.DoCurveFile(ECurveSource::Automatic); } },
        { kCmnd_LoadResponseCurve, [](PDialog& dialog) { dialog.DoCurveFile(ECurveSource::Loaded); } },
        { kCmnd_SaveResponseCurve, [](PDialog& dialog) { dialog.DoCurveFile(ECurveSource::Saved); } },
        { kCmnd_LoadPreset, [](PDialog& dialog) { dialog.LoadPreset(); } },
        { kCmnd_SavePreset, [](PDialog& dialog) { dialog.SavePreset(); } },
        { kCmnd_DeleteCurrentPreset, [](PDialog& dialog) { dialog.DeleteCurrentPreset(); } },
        { kProject_OKButton, [](PDialog& dialog) { dialog.DoOK(); } },
        { kProject_CancelButton,
            [](PDialog& dialog) { dialog.fIsResetOffered ? dialog.DoReset() : dialog.Cancel(); } },
    };
    for (const auto& known : actions) {
        if (known.id == id) {
            // Only commands from the table get here, so an unknown one doesn't end the typing in a
            // field. OK needs this too: a number that is still being typed is entered before DoOK
            // runs.
            BeginChange(message);
            known.action(*this);
            return true;
        }
    }
    return CDialog::HandleCommand(message);
}

bool PDialog::HandleMenu(const Teskar::CMenuMessage& message)
{
    const CObjID id = message.ID();
    // The load entry is checked for both other sources, so it is also checked after a curve has
    // been saved.
    const bool isAutomatic = fCurveSource == ECurveSource::Automatic;
    const struct {
        CObjID id;
        bool isEnabled;
        bool isChecked = false;
    } items[] = {
        { kCmnd_AutoResponseCurve, true, isAutomatic },
        { kCmnd_LoadResponseCurve, true, !isAutomatic },
        { kCmnd_SaveResponseCurve, true },
        { kCmnd_LoadPreset, true },
        { kCmnd_SavePreset, true },
        { kCmnd_DeleteCurrentPreset, fPresets.CanDelete(fPresetStation) },
        { Teskar::kCmnd_Undo, CanUndo() },
        { Teskar::kCmnd_Redo, false },
    };
    if (id.InRange(kZoomMenu_First, kZoomMenu_Last)) {
        message.SetEnabled(GetPreviewPane());
        return true;
    }
    for (const auto& item : items) {
        if (item.id == id) {
            message.SetEnabled(item.isEnabled);
            message.SetChecked(item.isChecked);
            return true;
        }
    }
    return CDialog::HandleMenu(message);
}

bool PDialog::HandleKeyboard(const Teskar::CKeyboardMessage& message)
{
    const CMessenger* const focus = Bullseye();
    if (IsVisible() && IsActive() && IsAble()) {
        // In a field, Return enters the text instead of pressing OK.
        const bool isInField = dynamic_cast<const Teskar::CEditString*>(focus)
            || dynamic_cast<const Teskar::CRadioPopup*>(focus);
        // Return is used up here even if the focus doesn't move, so it can't go on to CDialog.
        // Taking the focus from the field makes it enter its text.
        if (message.IsOK() && isInField) {
            if (CanBullseye() && !IsBullseye())
                BecomeBullseye();
            return true;
        }
        if (message.MatchesCharCommand('z', Teskar::CKeyboardMod::kCommand, false)) {
            HandleUndo();
            return true;
        }
    }
    CCurvePlot& curve = GetToneCurve();
    const bool isInCurveField
        = focus == FindChildPane(kProject_ToneCurveInput) || focus == FindChildPane(kProject_ToneCurveOutput);
    // The plot gets a key before CDialog does, but not while one of its number fields has the
    // focus; there, the key has to edit the number.
    if (!isInCurveField && curve.IsVisible() && curve.IsAble() && curve.HandleKeyboard(message))
        return true;
    return CDialog::HandleKeyboard(message);
}

} // namespace Project
