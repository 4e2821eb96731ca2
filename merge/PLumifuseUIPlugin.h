#pragma once

#include "host/PPlugin.h"
#include "merge/PMerger.h"
#include "merge/PPreferences.h"

#include <memory>
#include <optional>
#include <string>

namespace Teskar {
class CProgressBar;
class CZoomPane;
} // namespace Teskar

namespace Project {

class PProjectDialog;
class PTempFloatMap;

/// The process of a merge. The prepare step makes sure that the photographs can be merged, sorts them by
/// exposure and finds the response curve; the start step merges them, in a dialog or silently, and tells the
/// host where to find the result. Being the last in every chain of command, it also handles the commands for
/// the main dialog's preview.
class PLumifuseUIPlugin : public PPlugin {
public:
    PLumifuseUIPlugin();
    ~PLumifuseUIPlugin() override;

    static PLumifuseUIPlugin* Get() { return gThisPlugin; }

    /// Null except between the prepare step and the end of the start step.
    PMerger* GetMerger() const { return fMerger.get(); }

    // Null unless the main dialog is running
    PProjectDialog* GetProjectDialog() const { return fDialog; }
    Teskar::CZoomPane* GetPreviewPane() const;
    Teskar::CProgressBar* GetProgressBar() const;

    /// Read on first use. If the file is damaged, the readable part is used.
    PPreferences& GetPreferences();

    uint32_t GetOutputBitDepth() const { return fOutputBitDepth; }
    void SetOutputBitDepth(uint32_t depth) { fOutputBitDepth = depth; }

    /// The exposure of the middle source in stops, and that of each source relative to it.
    float GetBaseLogEV() const { return float(fBaseLogEV); }
    float GetPieceLogEV(uint32_t index) const;
    /// From the darkest source to the brightest, in stops
    double GetExposureRange() const;
    /// Whether the user has to enter the exposures, since the sources can't be merged with those they have.
    bool LacksExposureData() const;

    /// The path of the merged picture for the host; empty until it has been written.
    const std::string& GetLXTempPath() const { return fTempPath; }
    void SetTempPath(const std::string& path) { fTempPath = path; }
    /// Takes the finished file, which is deleted along with the plug-in object unless the run succeeds.
    void SetTempFile(std::unique_ptr<PTempFloatMap> file);

    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;
    bool HandleCommand(const Teskar::CCommandMessage& message) override;
    bool HandleMenu(const Teskar::CMenuMessage& message) override;
    Teskar::CExecutable* DefaultWindowOwner() override;
    platform::NSWindow* OSWindowOwner() const override;

protected:
    std::unique_ptr<Teskar::CMainMenuBar> MakeMainMenuBar() override;
    bool DoPrepare() override;
    bool DoStart() override;

private:
    void ReserveBuffers();
    bool HasUsableSizes() const;
    void SortSources();
    void ReadOptions();
    bool PrepareMerge();
    /// Whether the sources can be merged now.
    bool HasExposures();
    bool MergeSilently();
    /// Runs the main dialog, which writes the result if the user clicks OK.
    bool DoProjectDialog();
    void HandOverResult(bool isMerged);

    static PLumifuseUIPlugin* gThisPlugin;

    std::unique_ptr<PMerger> fMerger;
    PProjectDialog* fDialog = nullptr;
    std::optional<PPreferences> fPreferences;
    uint32_t fOutputBitDepth = 16;
    double fBaseLogEV = 0;
    std::string fTempPath;
    std::unique_ptr<PTempFloatMap> fTempFile;
};

} // namespace Project
