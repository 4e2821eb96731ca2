#pragma once

#include "app/CTimer.h"
#include "foundation/text/CString.h"
#include "host/HostProtocol.h"
#include "merge/DialogHooks.h"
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

/// The window in which the user judges and tones the merged picture. It keeps no settings: its controls edit
/// the merge's own record in place, and it only remembers former states of that for undo.
///
/// A layout must hold all of its controls but the zoom strip, the cancel button, the two small menus and the
/// corner box. Controls are looked up by their ids whenever they are needed.
class PDialog : public Teskar::CDialog, public PProjectDialog {
public:
    PDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin);
    ~PDialog() override;

    // What the merge asks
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
    /// Takes the size that the layout measures. Less will do on a screen that has less.
    void SetMinDimensions(const Teskar::CPointL& size);

    void InitializeView() override;
    bool HandleValue(const Teskar::CValueMessage& message) override;
    bool HandleCommand(const Teskar::CCommandMessage& message) override;
    bool HandleMenu(const Teskar::CMenuMessage& message) override;
    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;

private:
    /// Where the response curve comes from, or what is to be done with it
    enum class ECurveSource { Automatic, Loaded, Saved };

    PMerger& Merger() const;
    PPreviewPane& Preview() const;
    PThumbnails& GetThumbnails() const;
    CCurvePlot& GetToneCurve() const;
    /// Null in a layout without the zoom strip.
    Teskar::CZoomPanel* GetZoomPanel() const;

    void CheckControls() const;
    /// Grey is what can't be used, and only the panel of the present method shows.
    void UpdateEnable();
    void ShowMethodPanel();
    void OfferReset(bool isOffered);
    void DoOK();
    void DoReset();
    /// Takes the focus, so that a field enters what was typed.
    void TakeFocus();
    void HandleZoomMenu(Teskar::CObjID id);

    // Toning
    void InitializeDepthPopup();
    void InitializeToningMethodPopup();
    void InitializeToningSettings();
    /// Shows a record in the controls, and limits it to what they can show.
    void LoadToningVars(host::ToningVars& vars);
    /// Follows what is typed and stepped until it is entered. Answers whether this message enters something
    /// new; fields also enter when they only lose the focus.
    bool FollowEntry(const Teskar::CValueMessage& message);
    bool HandleDepthPopup(const Teskar::CValueMessage& message);
    bool HandleWhitePoint(const Teskar::CValueMessage& message);
    bool HandleToningMethod(const Teskar::CValueMessage& message);
    bool HandleToneMappingSlider(const Teskar::CValueMessage& message);
    bool HandleEdgeSmoothness(const Teskar::CValueMessage& message);
    bool HandleToningCurve(const Teskar::CValueMessage& message);
    bool HandleCurveField(const Teskar::CValueMessage& message);
    bool HandleCurveCorner(const Teskar::CValueMessage& message);
    bool HandleCurveRamp(const Teskar::CValueMessage& message);
    void ShowSelectedPoint();
    void UpdateToningCurve();

    // Undo and presets
    /// Makes what has changed since the last state one step of undo. To be called before the next change.
    void SaveUndoState();
    /// Switching ghost removal is no step of its own, so the record and all states follow it.
    void RecordDeghosting();
    bool HasNewToning() const;
    bool CanUndo() const { return fUndoStack.size() > 1 || HasNewToning(); }
    void HandleUndo();
    void InitializePresetMenu();
    /// Presets come and go also without this dialog. The chosen one stays chosen, if it is still there.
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
    void SetDeghosting(bool on);
    /// Removes ghosts as a record says, where that can be done.
    void FollowDeghosting(bool on);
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
    /// The last one is the present state, but for the change that is going on.
    std::vector<host::ToningVars> fUndoStack;
    PresetStations fPresets;
    uint32_t fPresetStation = PresetStations::kDefault;
    /// The controls whose value the user has changed without entering it yet
    std::vector<Teskar::CObjID> fEditedControls;
    Teskar::CTimer fModifierMonitor;
    Teskar::CPointL fMinSize;
    int32_t fDefaultWhitePoint = 0;
    ECurveSource fCurveSource = ECurveSource::Automatic;
    bool fIsResetOffered = false;
    bool fIsOKed = false;
    bool fIsOutputCancelled = false;
};

} // namespace Project
