/*
 * Runs the main dialog, connecting the controls of a layout to the merger and the preview. A hook
 * set at start-up creates the dialog; InitializeView then checks the controls, gives them their
 * first values and starts the timer that watches the Option key. Controls that the dialog can't
 * work without are fetched with RequireControl, which throws, while optional ones are looked up
 * with FindChild and skipped if absent. The histogram's factor is kept in fDefaultWhitePoint, as
 * both the starting value of the slider and the one DoReset returns to.
 */
#include "plugin/PDialog.h"

#include "app/CKeyboard.h"
#include "controls/CSystemProgress.h"
#include "controls/buttons/CCheckButton.h"
#include "controls/buttons/CIconButton.h"
#include "controls/buttons/CPushButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CFlyoutPopup.h"
#include "controls/popups/CRadioPopup.h"
#include "controls/scrolling/CZoomPanel.h"
#include "controls/scrolling/CZoomProgressCombo.h"
#include "controls/sliders/CVarnelSlider.h"
#include "foundation/text/NumberText.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "merge/PLumifuseUIPlugin.h"
#include "plugin/CCurvePlot.h"
#include "plugin/CGrayRamp.h"
#include "plugin/DialogIds.h"
#include "plugin/LayoutControls.h"
#include "plugin/PHistogram.h"
#include "plugin/PThumbnails.h"
#include "views/CDesktop.h"
#include "views/panes/CFramePane.h"
#include "views/panes/CSwitchPane.h"

#include <algorithm>

namespace Project {

using Teskar::CCheckButton;
using Teskar::CFlyoutPopup;
using Teskar::CRadioPopup;
using Teskar::CWindow;

namespace {

constexpr uint32_t kDialogFeatures = Teskar::kWin_CanMove | Teskar::kWin_CanSize | Teskar::kWin_HasSizeBox
    | Teskar::kWin_CanTarget | Teskar::kWin_CanBullseye;
constexpr Teskar::CSystemTime kModifierPeriod(1.0 / 30);
/// The margin around a window that fills the screen
constexpr int32_t kScreenMargin = 2;

/// Layouts only fill the dialog.
class PDialogBuilder : public Teskar::CWindowBuilderBase {
public:
    using CWindowBuilderBase::CWindowBuilderBase;

    // Takes the layout's size as the smallest one for the dialog. The cast leaves windows of other
    // classes alone.
    void Finish(CWindow& window, Teskar::CJorvane& layout) const override
    {
        CWindowBuilderBase::Finish(window, layout);
        if (auto* dialog = dynamic_cast<PDialog*>(&window))
            dialog->SetMinDimensions({ layout.fWidth, layout.fHeight });
    }
};

const PDialogBuilder gDialogBuilder("PDialog");

// What matters is that this initializer runs: it stores the factory in the hooks while the globals
// are being set up. The flag itself isn't read, hence maybe_unused. The plug-in is passed twice,
// as the dialog's owner and for access to the merger.
[[maybe_unused]] const bool gIsDialogHooked = [] {
    DialogHooks().makeProjectDialog = [](PLumifuseUIPlugin& plugin) -> std::unique_ptr<PProjectDialog> {
        return std::make_unique<PDialog>(&plugin, plugin);
    };
    return true;
}();

} // namespace

PDialog::PDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin)
    : CDialog(owner, kDialogFeatures, Teskar::CWindowState(0, {}, Teskar::kUpperMiddle), kDialog_Project)
    , fPlugin(plugin)
    , fTitleTemplate("$$$/Project/LumifuseUI/Dialog/Title=Lumifuse (^0%)")
    , fModifierMonitor(kModifierPeriod, nullptr)
{
    fTitleTemplate.ConvertZString();
    // The lambda captures nothing; the dialog reaches it as a void pointer, the last argument. The
    // cast back is only right because `this` is passed as a PDialog*, not as a pointer to a base
    // class.
    fModifierMonitor.SetCallback(
        [](Teskar::CTimer&, const Teskar::CSystemTime&, const Teskar::CSystemTime&, void* dialog) {
            static_cast<PDialog*>(dialog)->OfferReset(Teskar::CKeyboard::Modifiers().Option());
        },
        this);
}

PDialog::~PDialog()
{
    // The timer's callback uses this dialog, so the timer has to stop before the window is taken
    // apart.
    fModifierMonitor.StopTicking();
    DestructWindow();
}

// The controls

PMerger& PDialog::Merger() const
{
    return *fPlugin.GetMerger();
}

// Returns null if there is no such pane, whereas Preview throws. The zoom methods use this one and
// cope with null.
PPreviewPane* PDialog::GetPreviewPane()
{
    return FindChild<PPreviewPane>(kProject_PreviewPane);
}

PPreviewPane& PDialog::Preview() const
{
    return RequireControl<PPreviewPane>(*this, kProject_PreviewPane);
}

PHistogram& PDialog::GetHistogram() const
{
    return RequireControl<PHistogram>(*this, kProject_Histogram);
}

PThumbnails& PDialog::GetThumbnails() const
{
    return RequireControl<PThumbnails>(*this, kProject_Thumbnails);
}

CCurvePlot& PDialog::GetToneCurve() const
{
    return RequireControl<CCurvePlot>(*this, kProject_ToneCurve);
}

Teskar::CZoomPanel* PDialog::GetZoomPanel() const
{
    const auto* strip = FindChild<Teskar::CZoomProgressCombo>(kProject_ZoomCombo);
    return strip ? strip->GetZoomPanel() : nullptr;
}

Teskar::CProgressBar* PDialog::GetProgressBar()
{
    const auto* strip = FindChild<Teskar::CZoomProgressCombo>(kProject_ZoomCombo);
    return strip ? strip->GetProgressBar() : nullptr;
}

// The controls are fetched only for the exception that a missing or wrong one causes.
// InitializeView calls this first, so that an unsuitable layout is noticed before any setting has
// been changed. A control that other methods require belongs in this list too.
void PDialog::CheckControls() const
{
    Preview();
    GetHistogram();
    GetThumbnails();
    GetToneCurve();
    RequireControl<Teskar::CVarnelSlider>(*this, kProject_FPScale);
    RequireControl<Teskar::CSwitchPane>(*this, kProject_ToneSwitchPane);
    RequireControl<Teskar::CIconButton>(*this, kProject_ToneCurveReset);
    for (const Teskar::CObjID id : { kProject_FPSettings, kProject_ToningSettings })
        RequireControl<Teskar::CFramePane>(*this, id);
    for (const Teskar::CObjID id : { kProject_DepthPopup, kProject_ToningMethod, kProject_PresetMenu })
        RequireControl<CRadioPopup>(*this, id);
    RequireControl<CCheckButton>(*this, kProject_Deghost);
    for (const Teskar::CObjID id : { kProject_ToneCurveInput, kProject_ToneCurveOutput })
        RequireControl<Teskar::CEditNumber>(*this, id);
    for (const Teskar::CObjID id : { kProject_ToneCurveHRamp, kProject_ToneCurveVRamp })
        RequireControl<CGrayRamp>(*this, id);
}

void PDialog::InitializeView()
{
    CheckControls();
    CDialog::InitializeView();
    Preview().ChangeTogether([this] {
        Preview().ScaleToFitInView(true);
        if (Teskar::CZoomPanel* panel = GetZoomPanel())
            panel->SetZoomPopup(&fZoomMenu);
        UpdateTitle();

        // The factor on the next line is read from the histogram, so that has to be built first.
        UpdateHistogram();
        fDefaultWhitePoint = GetHistogram().GetPreviewMajorityScaleFactor();
        auto& whitePoint = RequireControl<Teskar::CVarnelSlider>(*this, kProject_FPScale);
        whitePoint.ChangeValue(fDefaultWhitePoint, true);
        whitePoint.SetDoubleClickDefault(fDefaultWhitePoint);

        RequireControl<CCheckButton>(*this, kProject_Deghost).SetOff();
        Merger().EnableDeghosting(false);
        InitializeDepthPopup();
        InitializeToningMethodPopup();
        InitializeThumbnails();
        InitializeToningSettings();
        InitializePresetMenu();
        InitializeFlyouts();
        UpdateEnable();
    });
    // The timer starts last, when the controls have been set up.
    fModifierMonitor.StartTicking();
    // Changes up to this point weren't made by the user.
    fUndoStack = { { Merger().GetToningVars() } };
}

void PDialog::InitializeFlyouts()
{
    if (auto* flyout = FindChild<CFlyoutPopup>(kProject_ResponseCurveMenu))
        flyout->SetMenu(&fResponseMenu);
    if (auto* flyout = FindChild<CFlyoutPopup>(kProject_PresetControl))
        flyout->SetMenu(&fPresetControl);
}

void PDialog::OfferReset(bool isOffered)
{
    // The timer calls this about 30 times a second. Without this test, the button would get its
    // title anew each time.
    if (isOffered == fIsResetOffered)
        return;
    fIsResetOffered = isOffered;
    if (auto* button = FindChild<Teskar::CPushButton>(kProject_CancelButton)) {
        button->SetTitle(isOffered ? "$$$/Project/Lumifuse/Dialog/ResetButton=Reset"
                                   : "$$$/Project/Lumifuse/Dialog/CancelButton=Cancel");
        button->UpdateContent();
    }
}

// Takes the smallest width and height over the layout and all monitors. With a layout of 1000 by
// 800, and room for 1900 by 1000 on one monitor and 1200 by 700 on another, the minimum is 1000 by
// 700.
void PDialog::SetMinDimensions(const Teskar::CPointL& size)
{
    Teskar::CDesktop& desktop = *Teskar::CDesktop::Get();
    desktop.UpdateMonitors();
    fMinSize = size;
    // On the smallest screen, the preview shrinks; otherwise the buttons would be out of reach there.
    for (uint32_t i = 0; i < desktop.MonitorCount(); ++i) {
        const Teskar::CPointL available = desktop.GetMonitor(i).GetWork().Size() - GetFrameDelta().Size();
        fMinSize = { std::min(fMinSize.x, available.x), std::min(fMinSize.y, available.y) };
    }
}

// The end

void PDialog::TakeFocus()
{
    Activate();
    if (CanBullseye() && !IsBullseye())
        BecomeBullseye(Teskar::kForce);
}

// Cancelling the output still closes the dialog as OKed; fIsOutputCancelled tells the difference.
// Any other exception passes through, and the dialog is then marked neither as OKed nor as
// closing.
void PDialog::DoOK()
{
    try {
        Merger().WriteTempExpFile();
    } catch (const PProgressCanceledException&) {
        fIsOutputCancelled = true;
    }
    fIsOKed = true;
    SetClosing(true);
}

void PDialog::DoReset()
{
    Preview().ChangeTogether([this] {
        GetThumbnails().SelectAllThumbnails();
        GetThumbnails().UpdateCheckStates(true);
        // The depth is set before its popup is initialized, just as the merger's toning is reset
        // before the toning settings are, so that the controls can start from the new values.
        fPlugin.SetOutputBitDepth(16);
        InitializeDepthPopup();
        InitializeToningMethodPopup();
        Merger().ResetDefaultToningVars();
        InitializeToningSettings();
        SelectPreset(PresetStations::kDefault);
        RequireControl<Teskar::CVarnelSlider>(*this, kProject_FPScale).ChangeValue(fDefaultWhitePoint, true);
        ShowNewToning();
    });
}

void PDialog::UpdateHistogram()
{
    GetHistogram().BuildHistogram();
    GetHistogram().InvalidateContent();
    // The histogram is also drawn behind the curve.
    GetToneCurve().InvalidateContent();
}

// Zoom

void PDialog::UpdateTitle()
{
    const double zoom = GetPreviewPane() ? GetPreviewPane()->GetZoom() : 1;
    // Works on a copy, as filling in ^0 in the template itself would leave nothing to replace the
    // next time. The template already has the percent sign, so a zoom of 0.5 is passed as 50.
    Teskar::CString title = fTitleTemplate;
    title.ReplaceHatParam(0, Teskar::FloatToLocalizedString(100 * zoom, 1, false));
    SetTitle(title);
}

void PDialog::UpdateZoomPanel()
{
    Teskar::CZoomPanel* const panel = GetZoomPanel();
    const PPreviewPane* const preview = GetPreviewPane();
    if (!panel || !preview)
        return;
    if (Teskar::CIconButton* button = panel->GetIncButton())
        button->SetAble(preview->CanZoomIn());
    if (Teskar::CIconButton* button = panel->GetDecButton())
        button->SetAble(preview->CanZoomOut());
    panel->SetZoom(preview->GetZoom());
}

void PDialog::FitOnScreen(bool onlyShrink)
{
    Teskar::CDesktop& desktop = *Teskar::CDesktop::Get();
    desktop.UpdateMonitors();
    Teskar::CRectL frame = desktop.GetMainMonitor().GetWork();
    frame.Inset({ kScreenMargin, kScreenMargin, kScreenMargin, kScreenMargin });
    // The frame comes first, because the preview is then fitted to the new size.
    PositionFrame(frame);
    if (PPreviewPane* preview = GetPreviewPane())
        preview->ScaleToFitInView(onlyShrink);
}

// The id must be a zoom command from kZoomMenu_First to kZoomMenu_Last, since the table index
// isn't checked.
void PDialog::HandleZoomMenu(Teskar::CObjID id)
{
    // In the order of the commands
    static constexpr double kZooms[]
        = { 0.0625, 0.125, 0.25, 1.0 / 3, 0.5, 2.0 / 3, 1, 2, 3, 4, 6, 8, 10, 12, 16, 1 };
    PPreviewPane* const preview = GetPreviewPane();
    if (!preview)
        return;
    // The two fitting commands have offsets 16 and 17, past the table's 16 entries, so they have
    // to be sorted out before the lookup. An ordinary command such as kZoomMenu_200 has offset 7,
    // which gives a zoom of 2.
    if (id == kZoomMenu_FitView)
        preview->ScaleToFitInView(true);
    else if (id == kZoomMenu_FitScreen)
        FitOnScreen(false);
    else
        preview->SetZoom(kZooms[id.GetOffset(kZoomMenu_First)]);
}

} // namespace Project
