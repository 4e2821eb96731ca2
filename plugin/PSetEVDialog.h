#pragma once

#include "host/HostProtocol.h"
#include "merge/PMerger.h"
#include "plugin/ExposureSettings.h"
#include "views/windows/CDialog.h"

#include <vector>

namespace Project {

class PLumifuseUIPlugin;

/// Asks the user for the exposure of each photograph in turn.
class PSetEVDialog : public Teskar::CDialog {
public:
    PSetEVDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin);
    ~PSetEVDialog() override { DestructWindow(); }

    bool WasOKed() const { return fIsOKed; }
    // The values for a source, in the form used in its record
    double GetExposureValue(uint32_t index) const { return fInfos[index].exposureTime; }
    double GetApertureValue(uint32_t index) const { return host::ApertureValue(fInfos[index].aperture); }
    double GetISOValue(uint32_t index) const { return fInfos[index].ISO; }

    void InitializeView() override;
    bool HandleValue(const Teskar::CValueMessage& message) override;
    bool HandleCommand(const Teskar::CCommandMessage& message) override;
    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;

private:
    enum class EEntry { ExposureTime, ExposureValue };

    void CheckControls() const;
    void InitializeThumbnails();
    void InitializeExpPopups();
    /// Starts with the exposures stored in the photographs.
    void InitializeExposures();
    void ShowCurrent();
    /// Updates everything that depends on the current source and on what has been entered.
    void EnableControls();
    void SetEntry(EEntry entry);
    /// Reads the controls that the user has chosen.
    void GetExpInfo(ExpInfo& info) const;
    void ShowSettings(const ExpInfo& info) const;
    void ShowExposureValue(const ExpInfo& info) const;
    /// Stores the exposure in the chosen controls, and shows it in the others.
    void EnterCurrent();
    bool AreAllEntered() const;
    void HandleNextPrev(bool isNext);
    /// Uses the first entry as the initial value for the photographs that haven't been shown yet.
    void PassOnFirstEntry();
    /// Moves the focus to the first field, which is the one that differs in most series.
    void FocusField();
    /// Passes the entries to the sources.
    void StoreExposures() const;
    void DoOK();
    void DoFinish();

    PLumifuseUIPlugin& fPlugin;
    Teskar::CString fCaption;
    PMerger::Pixmaps fPixmaps;
    /// One for each source
    std::vector<ExpInfo> fInfos;
    uint32_t fCurrent = 0;
    /// How many sources have been shown so far
    uint32_t fShownCount = 1;
    bool fIsFirstPassedOn = false;
    EEntry fEntry = EEntry::ExposureTime;
    bool fIsOKed = false;
};

} // namespace Project
