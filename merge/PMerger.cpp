/*
 * Reads the host's layers as small copies, finds the response curve and merges a preview with it.
 * Both forms of InitializeResponseCurves begin with ReadSources, which creates fCurves and fills
 * fSources; merging depends on both. Curves, pixels and exposures are matched by index in the
 * order of the plug-in's pieces, so that order must not change once they have been read.
 * fCurveSource records where the curve came from, which decides whether a new choice of sources
 * computes it again.
 */
#include "merge/PMerger.h"

#include "foundation/CException.h"
#include "host/HostFiles.h"
#include "merge/MergeAlert.h"
#include "merge/PLumifuseUIPlugin.h"

#include <algorithm>
#include <string_view>

using Teskar::CMemoryPixmap;
using Teskar::CPointL;
using Teskar::CString;

namespace Project {

namespace {

constexpr double kSampleSize = 512;
constexpr double kPreviewSize = 1280;

constexpr int64_t kResultBytesPerPixel = 3 * sizeof(float);
constexpr int64_t kHeaderBytes = 30;
constexpr int64_t kSpareBytes = 10'000'000;

/// The host truncates layer names.
constexpr size_t kMaximumLayerNameLength = 63;

// Puts the file name in place of ^0. Since it never returns, GetLayerIndexFromPiece can end with
// this call.
[[noreturn]] void ThrowAbout(const QVPiece& piece, const char* text)
{
    CString error
        = CString(text).ConvertZString().ReplaceHatParam(0, CString().AssignUTF16(piece.fFileName.c_str()));
    throw Teskar::CError(error, false, true);
}

/// Shrinks a size until the side is at most `limit`. The result is never empty.
CPointL FitSize(CPointL size, double limit, PMerger::EMaxParameter side)
{
    const bool byWidth = side == PMerger::kWidth || (side == PMerger::kLongerSide && size.x > size.y);
    const int32_t longest = byWidth ? size.x : size.y;
    if (longest <= limit)
        return size;
    // For 6000 x 4000 and a limit of 1280, the factor is 0.2133 and the result 1280 x 853. A side
    // that would become 0 is set to 1.
    const double factor = limit / longest;
    const auto scaled = [&](int32_t length) { return std::max(1, int32_t(length * factor)); };
    return byWidth ? CPointL(int32_t(limit), scaled(size.y)) : CPointL(scaled(size.x), int32_t(limit));
}

} // namespace

PMerger::PMerger(PLumifuseUIPlugin& plugin)
    : fPlugin(plugin)
{
}

PMerger::~PMerger() = default;

bool PMerger::InitializeMerge()
{
    fCurves.reset();
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i)
        fPlugin.GetPiece(i)->fUsed = true;
    const CPointL size = fPlugin.GetPieceSize(0);
    int64_t needed;
    // Testing for overflow keeps a huge size from wrapping round to a small need. For 6000 x 4000
    // pixels, 288,000,000 bytes and the extra ones make 298,000,030.
    const bool overflows = __builtin_mul_overflow(int64_t(size.x) * size.y, kResultBytesPerPixel, &needed)
        || __builtin_add_overflow(needed, kHeaderBytes + kSpareBytes, &needed);
    if (!overflows && GetTempFileSpaceAvailable() >= needed)
        return true;
    ReportError("$$$/VarnelPlugin/Shared/Lumifuse/UI/NoSpace=There is not enough space on the default volume "
                "to complete this operation");
    return false;
}

void PMerger::ReadSources()
{
    // These smaller copies serve only the curve; the larger ones in fSources are merged for the
    // preview.
    Pixmaps samples;
    LoadLayers(samples, kSampleSize, kLongerSide);
    std::vector<float> logExposures;
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i)
        logExposures.push_back(fPlugin.GetPieceLogEV(i));
    fCurves = std::make_unique<PResponseCurves>(
        logExposures, fPlugin.GetBaseLogEV(), fPlugin.GetModeSamples(), samples);
    fCurveSource = ECurveSource::Estimated;
    LoadLayers(fSources, kPreviewSize, kLongerSide);
}

PResponseCurves::Progress PMerger::CurveProgress(PIncrementalProgress::EPlace place) const
{
    // The callback shares ownership, so the progress lives as long as any copy of the callback,
    // and its display is finished when the last one goes.
    const auto progress = std::make_shared<PIncrementalProgress>(fPlugin,
        "$$$/Project/Lumifuse/wait=Computing Camera Response Curves...", PIncrementalProgress::ECancel::No,
        place);
    return [progress] { progress->Increment(); };
}

bool PMerger::InitializeResponseCurves(bool fromRecorded)
{
    ReadSources();
    if (fromRecorded)
        GetResponseCurveFromPrefs(true);
    else
        fCurves->ComputeResponseCurves();
    return MergePreview();
}

bool PMerger::InitializeResponseCurves(const Teskar::CFile& file)
{
    // This replaces fCurves, so a curve loaded before it would be lost.
    ReadSources();
    return LoadResponseCurve(file) && MergePreview();
}

bool PMerger::MergePreview()
{
    if (!fCurves->CheckResponseCurves())
        return false;
    const CPointL size = GetCurrentLayerSize();
    fPreview = std::make_unique<CMemoryPixmap>(32, size.x, size.y, fPlugin.GetModeSamples() + 1, 1, 0);
    fCurves->CurveApplyProgressIndicator(CurveProgress(PIncrementalProgress::EPlace::OwnWindow));
    ApplyResponseCurves(*fPreview);
    return true;
}

void PMerger::RecomputeResponseCurves()
{
    std::vector<bool> used;
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i)
        used.push_back(fPlugin.GetPiece(i)->fUsed);
    fCurves->ResetLayerList(used);
    // A curve that was recorded, loaded or set by a gamma stays as it is; just the choice of
    // sources changes. The preview isn't merged here, so that is left to the caller.
    if (fCurveSource != ECurveSource::Estimated && fCurveSource != ECurveSource::EstimatedFromRecorded)
        return;
    fCurves->CurveApplyProgressIndicator(CurveProgress(PIncrementalProgress::EPlace::MainDialog));
    fCurves->ComputeResponseCurves();
}

void PMerger::ApplyResponseCurves(CMemoryPixmap& out, PIncrementalProgress* progress)
{
    PResponseCurves::Progress step;
    // The pointer isn't owned, so the progress has to outlive the merge. Without one, the step
    // stays empty.
    if (progress)
        step = [progress] { progress->Increment(); };
    fCurves->ApplyResponseCurves(fSources, out, step);
}

void PMerger::LoadLayers(Pixmaps& pixmaps, double size, EMaxParameter side)
{
    // The size of the first source is used for all of them.
    const CPointL fitted = FitSize(fPlugin.GetPieceSize(0), size, side);
    pixmaps.clear();
    for (uint32_t i = 0; i < fPlugin.GetNumberOfPieces(); ++i) {
        pixmaps.push_back(fPlugin.CreateCompatiblePixmap(uint32_t(fitted.x), uint32_t(fitted.y), 8));
        fPlugin.GetScaledLayerPixmap(*pixmaps.back(), GetLayerIndexFromPiece(*fPlugin.GetPiece(i)));
    }
}

int32_t PMerger::GetLayerIndexFromPiece(const QVPiece& piece) const
{
    // A file name of 70 UTF-16 units is compared by its first 63, since its layer carries no more
    // than these.
    const auto name = std::u16string_view(piece.fFileName).substr(0, kMaximumLayerNameLength);
    for (int32_t i = 0; i < fPlugin.LayerCount(); ++i) {
        const host::ReadLayerDesc* layer = fPlugin.GetLayer(i);
        if (!layer || layer->version < 1 || !layer->unicodeName || layer->unicodeName != name)
            continue;
        // A group has a layer name, but no pixels.
        if (!layer->composite)
            ThrowAbout(piece, "$$$/Project/Lumifuse/Error/NoPixels=The layer of ^0 has no colours to merge.");
        return i;
    }
    ThrowAbout(piece, "$$$/Project/Lumifuse/Error/NoLayer=The document has no layer for ^0.");
}

void PMerger::SetDeghostingReference(int32_t source)
{
    // Without curves the choice is dropped, so ReadSources must have run before.
    if (fCurves)
        fCurves->SetDeghostingReference(source);
}

int32_t PMerger::EnableDeghosting(bool on)
{
    if (!fCurves)
        return PResponseCurves::kNoReference;
    return fCurves->SetDeghostingReference(
        on ? PResponseCurves::kAutomaticReference : PResponseCurves::kNoReference);
}

int32_t PMerger::GetDeghostingReference() const
{
    // Reads as off until there are curves.
    return fCurves ? fCurves->GetDeghostingReference() : int32_t(PResponseCurves::kNoReference);
}

void PMerger::ReportError(const CString& message) const
{
    ShowMergeAlert(message);
}

} // namespace Project
