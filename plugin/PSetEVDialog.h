#pragma once

#include "host/HostProtocol.h"
#include "merge/PMerger.h"
#include "plugin/ExposureSettings.h"
#include "views/windows/CDialog.h"

#include <vector>

namespace Project {

class PLumifuseUIPlugin;

/// Asks the user how each photograph was exposed, one after the other.
class PSetEVDialog : public Teskar::CDialog {
public:
    PSetEVDialog(Teskar::CExecutable* owner, PLumifuseUIPlugin& plugin);
    ~PSetEVDialog() override { DestructWindow(); }

    bool WasOKed() const { return fIsOKed; }
    // Of a source, as its record takes them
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
    /// Begins with what the photographs tell.
    void InitializeExposures();
    void ShowCurrent();
    /// Brings all that depends on the shown source and on what has been entered up to date.
    void EnableControls();
    void SetEntry(EEntry entry);
    // Between the controls and a record
    void GetExpInfo(ExpInfo& info) const;
    void SetExpInfo(const ExpInfo& info) const;
    /// Takes over what the controls show.
    void EnterCurrent();
    bool AreAllEntered() const;
    void HandleNextPrev(bool isNext);
    /// The first entry is where those begin that tell nothing.
    void PassOnFirstEntry();
    /// Gives the keys to the field that was typed into last, or else to the first.
    void FocusField();
    /// Hands the entries to the sources.
    void TellExposures() const;
    void DoOK();
    void DoFinish();

    PLumifuseUIPlugin& fPlugin;
    Teskar::CString fCaption;
    PMerger::Pixmaps fPixmaps;
    /// One for each source
    std::vector<ExpInfo> fInfos;
    uint32_t fCurrent = 0;
    EEntry fEntry = EEntry::ExposureTime;
    Teskar::CObjID fTypedField;
    bool fIsOKed = false;
};

} // namespace Project
