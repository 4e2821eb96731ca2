#pragma once

#include "app/CTimer.h"
#include "foundation/CNumber.h"
#include "foundation/text/CString.h"
#include "host/HostProtocol.h"
#include "merge/DialogHooks.h"
#include "merge/PResponseCurves.h"
#include "plugin/PPresetControl.h"
#include "plugin/PPreviewPane.h"
#include "plugin/PResponseMenu.h"
#include "plugin/PZoomMenu.h"
#include "plugin/PresetStations.h"
#include "views/windows/CDialog.h"

#include <vector>

namespace Teskar {
class CZoomPanel;
}

namespace Project {

class CCurvePlot;
class PHistogram;
class PLumifuseUIPlugin;
class PMerger;
class PThumbnails;

/// The window in which the user views and tones the merged picture. It doesn't store any settings: its
/// controls edit the merge's record directly, and it only keeps previous states of that for undo. A layout
/// must contain all of its controls except the zoom strip, the cancel button, the two small menus and the
/// corner box. Controls are looked up by id whenever they are needed.
class PDialog : public Teskar::CDialog, public PProjectDialog {
public:
    PDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin);
    ~PDialog() override;

    // For the merge
    Teskar::CWindow& Window() override { return *this; }
    PPreviewPane* GetPreviewPane() override;
    Teskar::CProgressBar* GetProgressBar() override;
    void FitOnScreen(bool onlyShrink) override;
    bool WasOKed() const override { return fIsOKed; }
    bool OutputWasCanceled() const override { return fIsOutputCancelled; }

    // For the preview
    PHistogram& GetHistogram() const;
    void UpdateHistogram();
    Teskar::CMenu& GetZoomMenu() { return fZoomMenu; }
    void UpdateTitle();
    void UpdateZoomPanel();

    Teskar::CPointL GetMinSize() const override { return fMinSize; }
    /// Uses the size measured by the layout, or less if the screen is smaller.
    void SetMinDimensions(const Teskar::CPointL& size);

    void InitializeView() override;
    bool HandleValue(const Teskar::CValueMessage& message) override;
    bool HandleCommand(const Teskar::CCommandMessage& message) override;
    bool HandleMenu(const Teskar::CMenuMessage& message) override;
    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;

private:
    /// Where to get the response curve from, or what to do with it
    enum class ECurveSource { Automatic, Loaded, Saved };

    struct CUndoState {
        host::ToningVars toning;
        int32_t ghostReference = PResponseCurves::kNoReference;
    };

    PMerger& Merger() const;
    PPreviewPane& Preview() const;
    PThumbnails& GetThumbnails() const;
    CCurvePlot& GetToneCurve() const;
    /// Null if the layout has no zoom strip.
    Teskar::CZoomPanel* GetZoomPanel() const;

    /// Sliders and check boxes of the toning are checked when they are first shown.
    void CheckControls() const;
    /// Disables controls that can't be used, and shows the panel for the current method.
    void UpdateEnable();
    void ShowMethodPanel();
    /// Call this when other controls appear in the toning panel. On low screens, it scrolls if they need it.
    void ScrollToPanelTop();
    void OfferReset(bool isOffered);
    void DoOK();
    void DoReset();
    /// Takes the focus, which makes a field enter its text.
    void TakeFocus();
    void HandleZoomMenu(Teskar::CObjID id);

    // Toning
    void InitializeDepthPopup();
    void InitializeToningMethodPopup();
    void InitializeToningSettings();
    /// Shows a record in the controls, and limits its values to their ranges.
    void LoadToningVars(host::ToningVars& vars);
    /// Keeps track of typing and stepping until the value is entered. Returns whether this message enters a
    /// new value; fields also send it when they just lose the focus.
    bool FollowEntry(const Teskar::CValueMessage& message);
    bool HandleDepthPopup(const Teskar::CValueMessage& message);
    bool HandleWhitePoint(const Teskar::CValueMessage& message);
    bool HandleToningMethod(const Teskar::CValueMessage& message);
    bool HandleToningTab(const Teskar::CValueMessage& message);
    bool HandleToneMappingSlider(const Teskar::CValueMessage& message);
    bool HandleToningBox(const Teskar::CValueMessage& message);
    bool HandleToningCurve(const Teskar::CValueMessage& message);
    bool HandleCurveField(const Teskar::CValueMessage& message);
    bool HandleCurveCorner(const Teskar::CValueMessage& message);
    bool HandleCurveRamp(const Teskar::CValueMessage& message);
    void ShowSelectedPoint();
    void UpdateToningCurve();

    // Undo and presets
    /// Call this before handling a message that changes something. If the focus is in a field that didn't
    /// send it, that field enters its text; otherwise it could still undo the typing after this change.
    void BeginChange(const Teskar::CMessage& message);
    /// Combines all changes since the last state into one undo step.
    void SaveUndoState();
    /// Switching ghost removal on or off isn't an undo step, so the record and all states are updated to
    /// match.
    void RecordDeghosting();
    bool HasNewToning() const;
    bool CanUndo() const { return fUndoStack.size() > 1 || HasNewToning(); }
    void HandleUndo();
    void InitializePresetMenu();
    /// Presets can also be added and deleted outside this dialog. The current one stays selected if it still
    /// exists.
    void RefreshPresetMenu();
    void SelectPreset(uint32_t station);
    void SelectCustomPreset();
    bool HandlePresetMenu(const Teskar::CValueMessage& message);
    void LoadPreset();
    void SavePreset();
    void DeleteCurrentPreset();
    void ShowNewToning();

    // Sources, ghosts and the response curve
    void InitializeThumbnails();
    uint32_t GetNumberUsedPieces() const;
    bool CanDeghost() const;
    /// Switches ghost removal, if possible.
    void SetDeghosting(bool on, int32_t reference = PResponseCurves::kAutomaticReference);
    bool HandleThumbnails(const Teskar::CValueMessage& message);
    bool HandleDeghosting(const Teskar::CValueMessage& message);
    void InitializeFlyouts();
    void DoCurveFile(ECurveSource operation);
    bool LoadCurveFile();
    bool SaveCurveFile();

    PLumifuseUIPlugin& fPlugin;
    Teskar::CString fTitleTemplate;
    PZoomMenu fZoomMenu;
    PResponseMenu fResponseMenu;
    PPresetControl fPresetControl;
    /// The last one is the current state, except for a change in progress.
    std::vector<CUndoState> fUndoStack;
    PresetStations fPresets;
    uint32_t fPresetStation = PresetStations::kDefault;
    /// The control whose value the user has changed but not yet entered, and its value before
    Teskar::CObjID fEditedControl;
    Teskar::CNumber fUneditedValue;
    Teskar::CTimer fModifierMonitor;
    Teskar::CPointL fMinSize;
    int32_t fDefaultWhitePoint = 0;
    ECurveSource fCurveSource = ECurveSource::Automatic;
    bool fIsResetOffered = false;
    bool fIsOKed = false;
    bool fIsOutputCancelled = false;
};

} // namespace Project
