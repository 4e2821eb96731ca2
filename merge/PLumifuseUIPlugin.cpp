#include "merge/PLumifuseUIPlugin.h"

#include "foundation/CException.h"
#include "host/QVActionDescriptor.h"
#include "merge/PHistogramData.h"
#include "merge/PTempFloatMap.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Project {

namespace {

constexpr uint32_t kReservedBytes = 60'000'000;
constexpr int16_t kReserveProcs = 6;

bool HasExposureData(const QVPiece& piece)
{
    const bool isGiven = piece.fExposure != 0 || piece.fAperture != 0 || piece.fISOValue != 0;
    return isGiven && std::isfinite(piece.GetLogEV());
}

} // namespace

PLumifuseUIPlugin* PLumifuseUIPlugin::gThisPlugin = nullptr;

PLumifuseUIPlugin::PLumifuseUIPlugin()
{
    gThisPlugin = this;
}

PLumifuseUIPlugin::~PLumifuseUIPlugin()
{
    gThisPlugin = nullptr;
}

void PLumifuseUIPlugin::SetTempFile(std::unique_ptr<PTempFloatMap> file)
{
    fTempFile = std::move(file);
}

PPreferences& PLumifuseUIPlugin::GetPreferences()
{
    if (!fPreferences) {
        fPreferences.emplace();
        try {
            fPreferences->Load();
        } catch (const Teskar::CException&) {
        }
    }
    return *fPreferences;
}

float PLumifuseUIPlugin::GetPieceLogEV(uint32_t index) const
{
    return float(GetPiece(index)->GetLogEV() - fBaseLogEV);
}

bool PLumifuseUIPlugin::DoPrepare()
{
    PPlugin::DoPrepare();
    if (!HasUsableSizes())
        return false;
    ReserveBuffers();
    fTempPath.clear();
    fMerger = std::make_unique<PMerger>(*this);
    Open();
    if (!fMerger->InitializeMerge() || LacksExposureData()) {
        Close();
        fMerger.reset();
        return false;
    }
    SortSources();
    if (!fMerger->InitializeResponseCurves(true))
        return false;
    ReadOptions();
    return true;
}

void PLumifuseUIPlugin::ReserveBuffers()
{
    // The host may refuse: the merge then has less room for its own.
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

bool PLumifuseUIPlugin::LacksExposureData() const
{
    const double first = fPieces[0].GetLogEV();
    return !std::ranges::all_of(fPieces, HasExposureData)
        || std::ranges::all_of(fPieces, [=](const QVPiece& piece) { return piece.GetLogEV() == first; });
}

void PLumifuseUIPlugin::SortSources()
{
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
    GetPreferences();
    SuspendWaitCursor();
    SetBigDocuments(true);
    SetAutoMask(false);
    ResetHDRToning();
    const bool isMerged = fMerger && IsSilent() && MergeSilently();
    ResetHDRToning();
    Close();
    HandOverResult(isMerged);
    fMerger.reset();
    return isMerged;
}

bool PLumifuseUIPlugin::MergeSilently()
{
    std::vector<float*> planes;
    fMerger->GetFloatPointers(*fMerger->GetHDRPixels(), planes);
    PHistogramData histogram;
    histogram.BuildHistogram(planes, fMerger->GetHDRPixels()->Area());
    fMerger->SetPixelScaleValue(histogram.GetPreviewScaleFactor(histogram.GetPreviewMajorityScaleFactor()));
    try {
        fMerger->WriteTempExpFile();
        return true;
    } catch (const PProgressCanceledException&) {
        return false;
    }
}

} // namespace Project

std::unique_ptr<Teskar::CTamrishFilter> Teskar::CTamrishFilter::Create()
{
    return std::make_unique<Project::PLumifuseUIPlugin>();
}
