/*
 * Keeps the undo stack and the preset menu in step with the merge's toning record. SaveUndoState
 * pushes a copy of the record when it differs from the last state, and HandleUndo drops that state
 * and loads the one before. Undo and presets both fill the controls through LoadToningVars, then
 * set ghost removal, and end in ShowNewToning. The menu is rebuilt after a preset was loaded,
 * saved or deleted, and fPresetStation follows what SelectPreset shows.
 */
#include "app/CValueMessage.h"
#include "controls/fields/CEditString.h"
#include "controls/popups/CRadioPopup.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/DialogIds.h"
#include "plugin/LayoutControls.h"
#include "plugin/PDialog.h"

#include <algorithm>

namespace Project {

using Teskar::CRadioPopup;

namespace {

bool ToningCurvesDifferent(const host::SplineCurve& a, const host::SplineCurve& b)
{
    if (a.count != b.count)
        return true;
    for (int32_t i = 0; i < a.count; ++i) {
        if (a.points[i].input != b.points[i].input || a.points[i].output != b.points[i].output
            || a.continuity[i] != b.continuity[i])
            return true;
    }
    return false;
}

bool IsSameToning(const host::ToningVars& a, const host::ToningVars& b)
{
    const auto isSame = [&](const auto& setting) { return a.*setting.field == b.*setting.field; };
    // Only listed values and flags take part, so a new setting must be added to
    // host::kToningValues or host::kToningFlags, or changing it won't make an undo step.
    return a.method == b.method && !ToningCurvesDifferent(a.curve, b.curve)
        && std::ranges::all_of(host::kToningValues, isSame)
        && std::ranges::all_of(host::kToningFlags, isSame);
}

} // namespace

void PDialog::RecordDeghosting()
{
    const uint8_t isOn = Merger().GetDeghostingReference() >= 0;
    if (std::exchange(Merger().GetToningVars().deghost, isOn) == isOn)
        return;
    for (CUndoState& state : fUndoStack)
        state.toning.deghost = isOn;
}

bool PDialog::HasNewToning() const
{
    // An empty stack counts as new, so SaveUndoState pushes a first state and can rely on back()
    // afterwards.
    return fUndoStack.empty() || !IsSameToning(Merger().GetToningVars(), fUndoStack.back().toning);
}

void PDialog::BeginChange(const Teskar::CMessage& message)
{
    const bool hasFocus = message.Sender() && message.Sender()->IsTarget();
    if (!hasFocus && dynamic_cast<const Teskar::CEditString*>(Bullseye()))
        TakeFocus();
    SaveUndoState();
}

void PDialog::SaveUndoState()
{
    // This comes before the comparison, so that switching ghost removal doesn't look like new
    // toning.
    RecordDeghosting();
    if (HasNewToning())
        fUndoStack.push_back({ Merger().GetToningVars() });
    // The reference isn't part of the comparison, so it is updated even when no state was pushed.
    fUndoStack.back().ghostReference = Merger().GetDeghostingReference();
}

void PDialog::HandleUndo()
{
    // A change that isn't on the stack yet is pushed first. With A on the stack and B in the
    // record, this gives A, B; then B is dropped and A is restored. With a single state, there is
    // nothing to go back to.
    SaveUndoState();
    if (!CanUndo())
        return;
    fUndoStack.pop_back();
    SelectCustomPreset();
    host::ToningVars& vars = Merger().GetToningVars();
    const int32_t reference = fUndoStack.back().ghostReference;
    vars = fUndoStack.back().toning;
    LoadToningVars(vars);
    // A photograph that is no longer used can't be the reference, so the automatic one takes its
    // place.
    const bool isMerged = reference >= 0 && fPlugin.GetPiece(uint32_t(reference))->fUsed;
    SetDeghosting(vars.deghost, isMerged ? reference : PResponseCurves::kAutomaticReference);
    ShowNewToning();
}

void PDialog::ShowNewToning()
{
    Preview().RecomputePreviewImage(EWaitCursor::Shown);
    UpdateEnable();
    InvalidateAll();
}

void PDialog::InitializePresetMenu()
{
    int32_t fixedCount = 0;
    const std::vector<Teskar::CString> names = fPlugin.GetPresetList(fixedCount);
    fPresets = { uint32_t(names.size()), uint32_t(std::max(fixedCount, 0)) };

    auto& popup = RequireControl<CRadioPopup>(*this, kProject_PresetMenu);
    popup.RemoveAllItems();
    popup.AppendItem("$$$/Project/Lumifuse/Dialog/PresetMenu/Default=Default");
    popup.AppendDivider();
    for (uint32_t i = 0; i < names.size(); ++i) {
        if (i == fPresets.fixedCount && fPresets.HasTwoGroups())
            popup.AppendDivider();
        popup.AppendItem(names[i]);
    }
    popup.AppendDivider();
    popup.AppendItem("$$$/Project/Lumifuse/Dialog/PresetMenu/Custom=Custom", nullptr, false);
    SelectPreset(PresetStations::kDefault);
}

void PDialog::RefreshPresetMenu()
{
    const auto& popup = RequireControl<CRadioPopup>(*this, kProject_PresetMenu);
    const bool isDefault = fPresetStation == PresetStations::kDefault;
    // The name is read before the rebuild, which replaces the entries and fPresetStation. A
    // preset's station can shift when one before it is deleted, so the name identifies it. If the
    // name is gone, Custom stays selected.
    const Teskar::CString chosen
        = fPresets.PresetAt(fPresetStation) ? popup.GetItemText(fPresetStation) : Teskar::CString();
    InitializePresetMenu();
    if (isDefault)
        return;
    SelectCustomPreset();
    for (uint32_t i = 0; i < fPresets.count; ++i) {
        if (popup.GetItemText(fPresets.OfPreset(i)) == chosen)
            SelectPreset(fPresets.OfPreset(i));
    }
}

void PDialog::SelectPreset(uint32_t station)
{
    auto& popup = RequireControl<CRadioPopup>(*this, kProject_PresetMenu);
    // The user can't pick Custom, as it is enabled only while it is the current entry.
    popup.SetItemEnabled(fPresets.Custom(), station == fPresets.Custom());
    popup.SetStation(station);
    fPresetStation = station;
}

void PDialog::SelectCustomPreset()
{
    SelectPreset(fPresets.Custom());
}

bool PDialog::HandlePresetMenu(const Teskar::CValueMessage& message)
{
    const auto* station = dynamic_cast<const Teskar::CValMsg<uint32_t>*>(&message);
    if (!station)
        return false;
    if (station->Current() == PresetStations::kDefault) {
        Merger().ResetDefaultToningVars();
        InitializeToningSettings();
    } else if (const auto index = fPresets.PresetAt(station->Current())) {
        host::ToningVars* const vars = Merger().GetPresetToningVars(int32_t(*index));
        // The preset may have disappeared since the menu was built. Then only the menu is rebuilt,
        // and the toning stays as it is.
        if (!vars) {
            RefreshPresetMenu();
            return true;
        }
        LoadToningVars(*vars);
        SetDeghosting(vars->deghost);
    } else {
        return false;
    }
    SelectPreset(station->Current());
    ShowNewToning();
    return true;
}

void PDialog::LoadPreset()
{
    // The host asks the user which one.
    host::ToningVars* const vars = Merger().GetPresetToningVars(-1);
    if (!vars)
        return;
    LoadToningVars(*vars);
    SetDeghosting(vars->deghost);
    // OfPreset depends on the counts in fPresets, so the menu is rebuilt before the preset is
    // selected.
    InitializePresetMenu();
    SelectPreset(fPresets.OfPreset(uint32_t(vars->presetIndex)));
    ShowNewToning();
}

void PDialog::SavePreset()
{
    if (!Merger().SavePresetToningVars())
        return;
    InitializePresetMenu();
    SelectPreset(fPresets.OfPreset(uint32_t(Merger().GetToningVars().presetIndex)));
}

void PDialog::DeleteCurrentPreset()
{
    if (const auto index = fPresets.PresetAt(fPresetStation)) {
        Merger().DeletePreset(int32_t(*index));
        RefreshPresetMenu();
    }
}

} // namespace Project
