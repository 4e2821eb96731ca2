#pragma once

#include "app/CTimer.h"
#include "foundation/text/CString.h"
#include "host/HostProtocol.h"
#include "merge/DialogHooks.h"
#include "plugin/PPresetControl.h"
#include "plugin/PPreviewPane.h"
#include "plugin/PResponseMenu.h"
#include "plugin/PZoomMenu.h"
#include "views/windows/CDialog.h"

#include <vector>

namespace Teskar {
class CCheckButton;
class CEditNumber;
class CEditSlider;
class CFlyoutPopup;
class CRadioPopup;
class CZoomPanel;
class CZoomProgressCombo;
} // namespace Teskar

namespace Project {

class CCurvePlot;
class PHistogram;
class PLumifuseUIPlugin;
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
    Teskar::CMenu& GetZoomMenu() { return fZoomMenu; }
    void UpdateTitle();
    void UpdateZoomPanel();

    Teskar::CPointL GetMinSize() const override { return fMinSize; }
    void SetMinDimensions(const Teskar::CPointL& size) { fMinSize = size; }

    void InitializeView() override;
    bool HandleValue(const Teskar::CValueMessage& message) override;
    bool HandleCommand(const Teskar::CCommandMessage& message) override;
    bool HandleMenu(const Teskar::CMenuMessage& message) override;
    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;

private:
    /// Where the response curve comes from
    enum class ECurveSource { Automatic, Loaded, Saved };

    // Controls. Those that a layout may lack are null then.
    template <typename Control> Control& Get(Teskar::CObjID id) const;
    void CheckControls() const;
    Teskar::CZoomProgressCombo* GetZoomCombo() const;
    Teskar::CZoomPanel* GetZoomPanel() const;
    Teskar::CCheckButton* GetToneCurveCorner() const;
    Teskar::CFlyoutPopup* GetResponseCurveMenu() const;
    Teskar::CFlyoutPopup* GetPresetControl() const;
    CCurvePlot& GetToneCurve() const;
    PThumbnails& GetThumbnails() const;

    void UpdateEnable();
    void ModsMonitor();
    void DoOK();
    void DoCancel();
    void DoReset();

    // Toning
    void InitializeDepthPopup();
    void InitializeToningMethodPopup();
    void InitializeToningSettings();
    /// Shows a whole record in the controls.
    void LoadToningVars(const host::ToningVars& vars);
    bool HandleDepthPopup(const Teskar::CValueMessage& message);
    bool HandleToningMethod(const Teskar::CValueMessage& message);
    bool HandleToneMappingSlider(const Teskar::CValueMessage& message);
    void HandleEdgeSmoothness();
    void HandleToningCurve();
    void HandleCurveField(const Teskar::CValueMessage& message);
    void ShowSelectedPoint();
    void UpdateToningCurve();
    void ReverseCurve();

    // Undo and presets
    void SaveUndoState();
    bool CanUndo() const { return fUndoStack.size() > 1; }
    void HandleUndo();

    // Sources, ghosts and the response curve
    void InitializeThumbnails();
    void SetDeghosting(bool on);
    uint32_t GetNumberUsedPieces() const;
    void DoCurveFile(ECurveSource operation);

    void HandleZoomMenu(Teskar::CObjID id);

    PLumifuseUIPlugin& fPlugin;
    Teskar::CString fTitleTemplate;
    PZoomMenu fZoomMenu;
    PResponseMenu fResponseMenu;
    PPresetControl fPresetControl;
    /// The last one is the present state.
    std::vector<host::ToningVars> fUndoStack;
    Teskar::CTimer fModifierMonitor;
    Teskar::CPointL fMinSize;
    int32_t fDefaultWhitePoint = 0;
    ECurveSource fCurveSource = ECurveSource::Automatic;
    bool fIsResetOffered = false;
    bool fIsOKed = false;
    bool fIsOutputCancelled = false;
};

} // namespace Project
