/*
 * Runs a dialog that steps through the photographs of a merge and collects an exposure for each,
 * either from three popups or from a single number. fInfos holds the working copy, one entry per
 * photograph, and fCurrent selects the one on screen. Value changes arrive in HandleValue, which
 * calls EnterCurrent to read the chosen controls and refresh the others; Next and Previous do the
 * same before moving on. The plugin's pieces are written in StoreExposures, when OK is pressed. At
 * least one photograph has to be loaded, since ShowCurrent indexes fInfos without a check.
 */
#include "plugin/PSetEVDialog.h"

#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "controls/CStaticText.h"
#include "controls/buttons/CGroupPane.h"
#include "controls/buttons/CPushButton.h"
#include "controls/buttons/CRadioButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CComboBox.h"
#include "foundation/Numbers.h"
#include "foundation/text/NumberText.h"
#include "layout/CViewBuilder.h"
#include "merge/DialogHooks.h"
#include "merge/MergeAlert.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/DialogIds.h"
#include "plugin/LayoutControls.h"
#include "plugin/PEVThumbnail.h"

#include <algorithm>
#include <utility>

namespace Project {

using Teskar::CComboBox;
using Teskar::CObjID;
using Teskar::CPushButton;
using Teskar::CRadioButton;
using Teskar::CStaticText;
using Teskar::CString;
using Teskar::ERepaint;

namespace {

constexpr uint32_t kExposureDialogFeatures
    = Teskar::kWin_CanMove | Teskar::kWin_CanTarget | Teskar::kWin_CanBullseye;
constexpr int32_t kMaximumEV = 1000;

/// One of the dialog's lists and its initial value.
struct Choice {
    const CObjID& id;
    std::span<const char* const> texts;
    uint32_t station;
};

/// Layouts only fill the dialog.
const Teskar::CWindowBuilderBase gSetEVDialogBuilder("PSetEVDialog");

bool AskExposures(PLumifuseUIPlugin& plugin)
{
    PSetEVDialog dialog(&plugin, plugin);
    dialog.OpenFromResourceName("PSetEVDialog.kiv");
    dialog.Run();
    return dialog.WasOKed();
}

// The initializer runs with the other globals of this file and puts AskExposures in the hook,
// which is how code that knows only DialogHooks gets to this dialog.
[[maybe_unused]] const bool gIsExposureDialogHooked = [] {
    DialogHooks().askExposures = AskExposures;
    return true;
}();

} // namespace

PSetEVDialog::PSetEVDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin)
    : CDialog(
        owner, kExposureDialogFeatures, Teskar::CWindowState(0, {}, Teskar::kUpperMiddle), kDialog_SetEV)
    , fPlugin(plugin)
{
}

void PSetEVDialog::CheckControls() const
{
    RequireControl<PEVThumbnail>(*this, kProject_EVThumbnail);
    RequireControl<Teskar::CGroupPane>(*this, kProject_EVMode);
    RequireControl<Teskar::CEditNumber>(*this, kProject_RawEV);
    for (const CObjID id : { kProject_Caption, kProject_SrcFilename })
        RequireControl<CStaticText>(*this, id);
    for (const CObjID id :
        { kProject_PrevButton, kProject_NextButton, kProject_EVOKButton, kProject_EVCancelButton })
        RequireControl<CPushButton>(*this, id);
    for (const CObjID id : { kProject_UseExpTime, kProject_UseEV })
        RequireControl<CRadioButton>(*this, id);
    for (const CObjID id : { kProject_ExpTimeControls, kProject_EVControls })
        RequireControl<Teskar::CFramePane>(*this, id);
    for (const CObjID id : { kProject_ExpTime, kProject_FStop, kProject_ISO })
        RequireControl<CComboBox>(*this, id);
}

// The order matters. InitializeThumbnails gives fInfos its size, InitializeExpPopups fills the
// lists that InitializeExposures then reads as defaults, and ShowCurrent needs all three.
void PSetEVDialog::InitializeView()
{
    CheckControls();
    CDialog::InitializeView();
    InitializeThumbnails();
    InitializeExpPopups();
    InitializeExposures();
    auto& rawEV = RequireControl<Teskar::CEditNumber>(*this, kProject_RawEV);
    rawEV.SetLimits(-kMaximumEV, kMaximumEV);
    rawEV.SetDecimalFormat(true);
    // The text is kept as a template. Parameter 1, the number of photographs, is filled in once
    // here, while parameter 0 stays open for EnableControls to replace in a copy each time.
    fCaption = RequireControl<CStaticText>(*this, kProject_Caption).GetText();
    fCaption.ReplaceHatParam(1, Teskar::UInt32ToString(uint32_t(fInfos.size())));
    RequireControl<CStaticText>(*this, kProject_SrcFilename)
        .SetTrim(Teskar::ETextTrim::Middle, ERepaint::Never);
    ShowCurrent();
}

void PSetEVDialog::InitializeThumbnails()
{
    const int32_t side = RequireControl<PEVThumbnail>(*this, kProject_EVThumbnail).GetView().Width();
    fPlugin.GetMerger()->LoadLayers(fPixmaps, side, PMerger::kLongerSide);
    // The indexes of fPixmaps, fInfos and the plugin's pieces have to agree, because the other
    // methods use fCurrent for all three.
    fInfos.resize(fPixmaps.size());
}

void PSetEVDialog::InitializeExpPopups()
{
    const Choice choices[] = {
        { kProject_ExpTime, ExposureTimeTexts(), 6 },
        { kProject_FStop, FStopTexts(), 5 },
        { kProject_ISO, ISOTexts(), 3 },
    };
    for (const Choice& choice : choices) {
        auto& box = RequireControl<CComboBox>(*this, choice.id);
        for (const char* const text : choice.texts) {
            CString item(text);
            Teskar::LocalizeStringDecimal(item);
            box.AppendTextItem(item, ERepaint::Never);
        }
        // This choice is more than a first display: InitializeExposures reads it back as the
        // fallback for settings that no photograph has stored.
        box.SetStation(choice.station, ERepaint::Never);
        box.UpdateItems();
    }
}

// Going backwards, each photograph's stored settings replace those gathered so far, so the first
// one that has a setting wins. If only the second and third have an aperture, say f/8 and f/11,
// the third sets f/11, the second changes it to f/8, and the first leaves that alone. The exposure
// time is then set back to the popup's, so that no photograph inherits another's.
void PSetEVDialog::InitializeExposures()
{
    ExpInfo usual;
    GetExpInfo(usual);
    const double time = usual.exposureTime;
    // Most series only differ in exposure time. The other settings come from the first photograph that has
    // them.
    for (uint32_t i = uint32_t(fInfos.size()); i > 0; --i)
        usual = StoredExposure(*fPlugin.GetPiece(i - 1), usual);
    usual.exposureTime = time;
    for (uint32_t i = 0; i < fInfos.size(); ++i)
        fInfos[i] = StoredExposure(*fPlugin.GetPiece(i), usual);
}

void PSetEVDialog::ShowCurrent()
{
    auto& thumbnail = RequireControl<PEVThumbnail>(*this, kProject_EVThumbnail);
    thumbnail.SetPixmap(fPixmaps[fCurrent].get());
    thumbnail.InvalidatePane();
    ShowSettings(fInfos[fCurrent]);
    ShowExposureValue(fInfos[fCurrent]);
    // The last one can't be left by clicking Next, so it is entered right away if it has an exposure.
    if (fCurrent + 1 == fInfos.size() && fPlugin.GetPiece(fCurrent)->fExposure > 0)
        EnterCurrent();
    EnableControls();
}

void PSetEVDialog::EnableControls()
{
    const auto enable
        = [this](CObjID id, bool able) { RequireControl<Teskar::CPane>(*this, id).SetAble(able); };
    enable(kProject_EVOKButton, AreAllEntered());
    enable(kProject_NextButton, fCurrent + 1 < fInfos.size());
    enable(kProject_PrevButton, fCurrent > 0);
    enable(kProject_ExpTimeControls, fEntry == EEntry::ExposureTime);
    enable(kProject_EVControls, fEntry == EEntry::ExposureValue);

    CString caption(fCaption);
    caption.ReplaceHatParam(0, Teskar::UInt32ToString(fCurrent + 1));
    RequireControl<CStaticText>(*this, kProject_Caption).SetText(caption, ERepaint::Later);
    CString name;
    name.AssignUTF16(fPlugin.GetPiece(fCurrent)->fFileName.c_str());
    RequireControl<CStaticText>(*this, kProject_SrcFilename).SetText(name, ERepaint::Later);
}

// fEntry is set first, since EnableControls enables a group by it and GetExpInfo reads that group.
// The focus moves last, once the chosen group has been enabled.
void PSetEVDialog::SetEntry(EEntry entry)
{
    fEntry = entry;
    RequireControl<CRadioButton>(*this, kProject_UseExpTime).Set(entry == EEntry::ExposureTime);
    RequireControl<CRadioButton>(*this, kProject_UseEV).Set(entry == EEntry::ExposureValue);
    EnableControls();
    FocusField();
}

// The argument is both input and output. With an exposure value, it is rewritten only if the
// number differs or a setting is missing, so reading an unchanged field can't swap the settings
// for others of equal value. With the popups, an incomplete choice leaves the previous
// exposureValue as it was.
void PSetEVDialog::GetExpInfo(ExpInfo& info) const
{
    if (fEntry == EEntry::ExposureValue) {
        const double value = RequireControl<Teskar::CEditNumber>(*this, kProject_RawEV).GetValue().Float();
        // Settings that already have this value are kept.
        if (value != info.exposureValue || !IsComplete(info))
            EVToExpInfo(value, info);
        return;
    }
    info.exposureTime = GetComboBoxValue(RequireControl<CComboBox>(*this, kProject_ExpTime));
    info.aperture = GetComboBoxValue(RequireControl<CComboBox>(*this, kProject_FStop));
    info.ISO = Teskar::Saturate<uint32_t>(GetComboBoxValue(RequireControl<CComboBox>(*this, kProject_ISO)));
    if (IsComplete(info))
        ExpInfoToEV(info);
}

void PSetEVDialog::ShowSettings(const ExpInfo& info) const
{
    SetComboBoxValue(RequireControl<CComboBox>(*this, kProject_ExpTime), info.exposureTime);
    SetComboBoxValue(RequireControl<CComboBox>(*this, kProject_FStop), info.aperture);
    SetComboBoxValue(RequireControl<CComboBox>(*this, kProject_ISO), info.ISO);
}

void PSetEVDialog::ShowExposureValue(const ExpInfo& info) const
{
    RequireControl<Teskar::CEditNumber>(*this, kProject_RawEV).SetValue(info.exposureValue);
}

// The isEntered flag follows the latest reading, so making a setting incomplete again takes it
// back, and the next EnableControls disables OK. Only the controls not in use are refreshed, which
// leaves the ones the user is working in alone.
void PSetEVDialog::EnterCurrent()
{
    ExpInfo& info = fInfos[fCurrent];
    GetExpInfo(info);
    info.isEntered = IsComplete(info);
    if (fEntry == EEntry::ExposureTime)
        ShowExposureValue(info);
    else
        ShowSettings(info);
}

bool PSetEVDialog::AreAllEntered() const
{
    return std::ranges::all_of(fInfos, &ExpInfo::isEntered);
}

void PSetEVDialog::HandleNextPrev(bool isNext)
{
    // When a field loses the focus, it enters its value, which belongs to this photograph, not to the next.
    BecomeBullseye();
    EnterCurrent();
    // The exchange is reached only if the first photograph is left with a complete entry, so an
    // incomplete one doesn't use up the single chance. This has to happen before fShownCount
    // grows: with four photographs and a first click on Next, fShownCount is still 1, and the
    // second to fourth get the values.
    if (fCurrent == 0 && fInfos[0].isEntered && !std::exchange(fIsFirstPassedOn, true))
        PassOnFirstEntry();
    // fCurrent is unsigned, so stepping back from 0 would wrap around. EnableControls rules this
    // out by disabling Previous on the first photograph, and Next on the last.
    fCurrent += isNext ? 1 : -1;
    fShownCount = std::max(fShownCount, fCurrent + 1);
    ShowCurrent();
    FocusField();
}

void PSetEVDialog::PassOnFirstEntry()
{
    for (uint32_t i = fShownCount; i < fInfos.size(); ++i)
        fInfos[i] = StoredExposure(*fPlugin.GetPiece(i), fInfos[0]);
}

void PSetEVDialog::FocusField()
{
    // The field may already have the focus. If it gets it anew, typing replaces its value, and undo doesn't
    // bring back another photograph's.
    BecomeBullseye();
    if (Teskar::CView* const field = InitTabStop())
        field->BecomeBullseye();
}

void PSetEVDialog::StoreExposures() const
{
    for (uint32_t i = 0; i < fInfos.size(); ++i) {
        QVPiece& piece = *fPlugin.GetPiece(i);
        piece.fExposure = GetExposureValue(i);
        piece.fAperture = GetApertureValue(i);
        piece.fISOValue = GetISOValue(i);
    }
}

void PSetEVDialog::DoOK()
{
    // The plugin knows the entries only through its pieces, so they are stored before it is asked
    // about them. A single photograph skips the test, having nothing to differ from. If the test
    // fails, the dialog stays open for corrections.
    StoreExposures();
    if (fInfos.size() > 1 && fPlugin.LacksExposureData()) {
        ShowMergeAlert(fPlugin.GetExposureRange() > host::kMaximumRange
                ? "$$$/Project/Lumifuse/SetEV/TooFarApart=These exposures are impossibly far apart."
                : "$$$/Project/Lumifuse/SetEV/Alike=The photographs can't all have the same exposure.",
            this);
        FocusField();
        return;
    }
    fIsOKed = true;
    DoFinish();
}

// OK and Cancel both end here; fIsOKed, which DoOK sets beforehand, is what tells them apart.
void PSetEVDialog::DoFinish()
{
    ConfirmBullseyeSurrender(true);
    SetClosing(true);
}

bool PSetEVDialog::HandleValue(const Teskar::CValueMessage& message)
{
    const CObjID id = message.ID();
    const bool isField
        = id == kProject_ExpTime || id == kProject_FStop || id == kProject_ISO || id == kProject_RawEV;
    // Getting the focus enters nothing yet, and neither does losing it to another program.
    const bool isEntry = message.Entered() ? IsActive() : message.Action() != Teskar::kValue_EditBegin;
    if (!isField || !isEntry)
        return CDialog::HandleValue(message);
    EnterCurrent();
    EnableControls();
    return true;
}

bool PSetEVDialog::HandleCommand(const Teskar::CCommandMessage& message)
{
    const CObjID id = message.ID();
    if (id == kProject_EVOKButton)
        DoOK();
    else if (id == kProject_EVCancelButton)
        DoFinish();
    else if (id == kProject_UseExpTime)
        SetEntry(EEntry::ExposureTime);
    else if (id == kProject_UseEV)
        SetEntry(EEntry::ExposureValue);
    else if (id == kProject_NextButton || id == kProject_PrevButton)
        HandleNextPrev(id == kProject_NextButton);
    else
        return CDialog::HandleCommand(message);
    return true;
}

/// The first Return enters what is in a field, even if it hasn't been changed; only the next one presses OK.
bool PSetEVDialog::HandleKeyboard(const Teskar::CKeyboardMessage& message)
{
    if (!IsVisible() || !IsActive() || !IsAble() || !message.IsOK()
        || !dynamic_cast<Teskar::CEditString*>(Bullseye()))
        return CDialog::HandleKeyboard(message);
    // Taking the focus from the field makes it report its value, which HandleValue enters. No edit
    // field has the focus then, so the next Return goes to CDialog.
    BecomeBullseye();
    return true;
}

} // namespace Project
