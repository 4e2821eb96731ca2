/*
 * Takes the host's sources through a merge in two steps. DoPrepare checks sizes and exposures,
 * sorts the sources and leaves a merger with a curve and a preview in fMerger; DoStart gets the
 * result written, through the dialog or silently, and hands it over. Cancelling travels as false
 * or as an exception until these two methods turn it into the host's error code. The dialog can be
 * reached through fDialog only while it runs.
 */
#include "merge/PLumifuseUIPlugin.h"

#include "controls/alerts/CSystemAlert.h"
#include "foundation/CAtEnd.h"
#include "foundation/CReporter.h"
#include "foundation/Hooks.h"
#include "host/CTamrishError.h"
#include "host/QVActionDescriptor.h"
#include "merge/DialogHooks.h"
#include "merge/PHistogramData.h"
#include "merge/PTempFloatMap.h"
#include "views/CDesktop.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Project {

namespace {

constexpr uint32_t kReservedBytes = 60'000'000;
constexpr int16_t kReserveProcs = 6;
/// Monitors up to this height get the small dialog.
constexpr int32_t kLowMonitor = 800;

bool HasExposureData(const QVPiece& piece)
{
    return piece.fExposure > 0 && std::isfinite(piece.GetLogEV());
}

} // namespace

PLumifuseUIPlugin* PLumifuseUIPlugin::gThisPlugin = nullptr;

PLumifuseUIPlugin::PLumifuseUIPlugin()
{
    gThisPlugin = this;
}

PLumifuseUIPlugin::~PLumifuseUIPlugin()
{
    // The hook set by PrepareMerge is global, so it would stay in force after this object is gone.
    Teskar::Hooks().showAlert = nullptr;
    gThisPlugin = nullptr;
}

void PLumifuseUIPlugin::SetTempFile(std::unique_ptr<PTempFloatMap> file)
{
    fTempFile = std::move(file);
}

PPreferences& PLumifuseUIPlugin::GetPreferences()
{
    if (!fPreferences) {
        // Created before loading, so a failed load keeps what was read until then and isn't tried
        // again.
        fPreferences.emplace();
        try {
            fPreferences->Load();
        } catch (const Teskar::CException&) {
        }
    }
    return *fPreferences;
}

Teskar::CZoomPane* PLumifuseUIPlugin::GetPreviewPane() const
{
    return fDialog ? fDialog->GetPreviewPane() : nullptr;
}

Teskar::CProgressBar* PLumifuseUIPlugin::GetProgressBar() const
{
    return fDialog ? fDialog->GetProgressBar() : nullptr;
}

float PLumifuseUIPlugin::GetPieceLogEV(uint32_t index) const
{
    return float(GetPiece(index)->GetLogEV() - fBaseLogEV);
}

double PLumifuseUIPlugin::GetExposureRange() const
{
    // There must be at least one source, or both iterators are the end; PrepareMerge makes sure by
    // checking the sizes first.
    const auto [darkest, brightest] = std::ranges::minmax_element(fPieces, {}, &QVPiece::GetLogEV);
    return brightest->GetLogEV() - darkest->GetLogEV();
}

bool PLumifuseUIPlugin::LacksExposureData() const
{
    // The order matters: the range is computed only once every source is known to have a finite
    // exposure.
    return !std::ranges::all_of(fPieces, HasExposureData) || GetExposureRange() < host::kMinimumRange
        || GetExposureRange() > host::kMaximumRange;
}

bool PLumifuseUIPlugin::DoPrepare()
{
    // The host has its own message for running out of memory; for other errors, it only learns that the step
    // failed.
    try {
        return PrepareMerge();
    } catch (const PProgressCanceledException&) {
        throw Teskar::CTamrishError(host::kUserCanceled);
    } catch (...) {
        // Running out of memory may arrive here as any exception, so the state of memory is
        // checked instead of the type.
        if (Teskar::IsShortOfMemory())
            throw Teskar::CTamrishError(host::kMemoryFull);
        throw;
    }
}

bool PLumifuseUIPlugin::PrepareMerge()
{
    PPlugin::DoPrepare();
    Teskar::Hooks().showAlert = IsSilent() ? nullptr : Teskar::ShowFailureAlert;
    if (!HasUsableSizes())
        return false;
    ReserveBuffers();
    fTempPath.clear();
    fMerger = std::make_unique<PMerger>(*this);
    Open();
    if (!fMerger->InitializeMerge() || !HasExposures()) {
        Close();
        fMerger.reset();
        return false;
    }
    // Sorting must come after the user may have entered exposures, and before the curves, which
    // take exposures relative to fBaseLogEV and pixels in the order of fPieces.
    SortSources();
    if (!fMerger->InitializeResponseCurves(true))
        return false;
    // The merger ignores a ghost reference until it has curves, so the options are read last.
    ReadOptions();
    return true;
}

bool PLumifuseUIPlugin::HasExposures()
{
    if (!LacksExposureData())
        return true;
    if (IsSilent() || !DialogHooks().askExposures)
        return false;
    if (!DialogHooks().askExposures(*this))
        throw Teskar::CTamrishError(host::kUserCanceled);
    return true;
}

void PLumifuseUIPlugin::ReserveBuffers()
{
    // The host may refuse, which leaves less memory for the merge.
    const host::BufferProcs* buffers = GetBufferProcs();
    if (buffers && buffers->count >= kReserveProcs && buffers->reserve)
        buffers->reserve(kReservedBytes);
}

bool PLumifuseUIPlugin::HasUsableSizes() const
{
    const auto isUsable
        = [](int64_t side) { return side > 0 && side <= std::numeric_limits<int32_t>::max(); };
    return !fPieces.empty() && std::ranges::all_of(fPieces, [&](const QVPiece& piece) {
        return isUsable(piece.fWidth) && isUsable(piece.fHeight);
    });
}

void PLumifuseUIPlugin::SortSources()
{
    // Highest exposure first, and equal ones keep their order. The base is index 2 for five
    // sources and also for four, but index 1, the last, for two.
    std::ranges::stable_sort(fPieces, std::ranges::greater(), &QVPiece::GetLogEV);
    const size_t count = fPieces.size();
    fBaseLogEV = fPieces[count > 2 ? count / 2 : count - 1].GetLogEV();
}

void PLumifuseUIPlugin::ReadOptions()
{
    const QVActionDescriptor options(GetDescriptorParameters()->descriptor);
    if (IsSilent() && options.HasKey(host::kGhostReferenceKey))
        fMerger->SetDeghostingReference(options.GetInteger(host::kGhostReferenceKey));
    if (options.HasKey(host::kOutputDepthKey))
        fOutputBitDepth = uint32_t(options.GetInteger(host::kOutputDepthKey));
}

bool PLumifuseUIPlugin::DoStart()
{
    PPlugin::DoStart();
    SuspendWaitCursor();
    SetBigDocuments(true);
    SetAutoMask(false);
    ResetHDRToning();
    const bool isMerged = fMerger && (IsSilent() ? MergeSilently() : DoProjectDialog());
    ResetHDRToning();
    Close();
    HandOverResult(isMerged);
    // With a merger, a missing result counts as cancelled; without one, the step just returns
    // false.
    if (fMerger && !isMerged)
        throw Teskar::CTamrishError(host::kUserCanceled);
    fMerger.reset();
    return isMerged;
}

bool PLumifuseUIPlugin::MergeSilently()
{
    std::vector<float*> planes;
    fMerger->GetFloatPointers(*fMerger->GetHDRPixels(), planes);
    PHistogramData histogram;
    histogram.BuildHistogram(planes, fMerger->GetHDRPixels()->Area());
    // The white point is the radiance at the bin that ends the darkest 90 % of the pixels, so a
    // few extreme highlights don't set it.
    fMerger->SetPixelScaleValue(histogram.GetPreviewScaleFactor(histogram.GetPreviewMajorityScaleFactor()));
    try {
        fMerger->WriteTempExpFile();
        return true;
    } catch (const PProgressCanceledException&) {
        return false;
    }
}

bool PLumifuseUIPlugin::DoProjectDialog()
{
    if (!DialogHooks().makeProjectDialog)
        return false;
    Open();
    const std::unique_ptr<PProjectDialog> dialog = DialogHooks().makeProjectDialog(*this);
    // Declared after the dialog and so destroyed before it: fDialog is cleared while the dialog
    // still exists, even if an exception leaves the method.
    const Teskar::CAtEnd end([this] {
        fDialog = nullptr;
        Close();
    });
    fDialog = dialog.get();

    Teskar::CWindow& window = dialog->Window();
    window.SetWindowState(GetPreferences().fWindowState);
    const Teskar::CDesktop& desktop = *Teskar::CDesktop::Get();
    // The lowest monitor decides, even if the dialog opens on another: work heights of 1080 and
    // 768 give the small dialog.
    int32_t lowest = std::numeric_limits<int32_t>::max();
    for (uint32_t i = 0; i < desktop.MonitorCount(); ++i)
        lowest = std::min(lowest, desktop.GetMonitor(i).GetWork().Height());
    window.OpenFromResourceName(lowest <= kLowMonitor ? "PDialogTiny.kiv" : "PDialog.kiv");
    window.ConfirmOnScreen(true);
    if (window.CanBullseye() && !window.IsBullseye())
        window.BecomeBullseye();
    window.Run();
    GetPreferences().fWindowState = window.GetWindowState();
    return dialog->WasOKed() && !dialog->OutputWasCanceled();
}

} // namespace Project

std::unique_ptr<Teskar::CTamrishFilter> Teskar::CTamrishFilter::Create()
{
    return std::make_unique<Project::PLumifuseUIPlugin>();
}
