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

/// The process of a merge. Preparing makes sure that the photographs can be merged, orders them by exposure
/// and finds the response curve; starting merges them, in a dialog or silently, and tells the host how to
/// take over the result. It stands at the end of all chains, and does there what concerns the main dialog's
/// preview.
class PLumifuseUIPlugin : public PPlugin {
public:
    PLumifuseUIPlugin();
    ~PLumifuseUIPlugin() override;

    static PLumifuseUIPlugin* Get() { return gThisPlugin; }

    /// Null except from preparing to the end of the start.
    PMerger* GetMerger() const { return fMerger.get(); }

    // Null while the main dialog doesn't run
    PProjectDialog* GetProjectDialog() const { return fDialog; }
    Teskar::CZoomPane* GetPreviewPane() const;
    Teskar::CProgressBar* GetProgressBar() const;

    /// Read when first asked for. Of a damaged file counts what could be read.
    PPreferences& GetPreferences();

    uint32_t GetOutputBitDepth() const { return fOutputBitDepth; }
    void SetOutputBitDepth(uint32_t depth) { fOutputBitDepth = depth; }

    /// The exposure of the middle source, in stops, and that of each source relative to it.
    float GetBaseLogEV() const { return float(fBaseLogEV); }
    float GetPieceLogEV(uint32_t index) const;
    /// From the darkest source to the brightest, in stops
    double GetExposureRange() const;
    /// Whether the user must tell the exposures, since the sources' can't be merged.
    bool LacksExposureData() const;

    /// Where the host finds the merged picture; empty until it is written.
    const std::string& GetLXTempPath() const { return fTempPath; }
    void SetTempPath(const std::string& path) { fTempPath = path; }
    /// The finished file. It goes away with the plug-in unless the run succeeds.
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
    /// Runs the main dialog, which writes the result when the user wants it.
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
