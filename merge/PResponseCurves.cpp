#include "merge/PResponseCurves.h"

#include "merge/RadianceMerge.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

using namespace Teskar;

namespace Project {

namespace {

template <typename Sample = uint8_t>
std::vector<const Sample*> PlanesOf(const CMemoryPixmap& pixmap, int32_t count)
{
    std::vector<const Sample*> planes(count);
    for (int32_t c = 0; c < count; ++c)
        planes[c] = pixmap.Plane<Sample>(c);
    return planes;
}

std::vector<uint8_t> LuminanceOf(const CMemoryPixmap& pixmap, int32_t colorPlanes)
{
    if (pixmap.GetPixBits() == 16)
        return GetLuminance<uint16_t>(PlanesOf<uint16_t>(pixmap, colorPlanes), pixmap.Area());
    return GetLuminance<uint8_t>(PlanesOf(pixmap, colorPlanes), pixmap.Area());
}

} // namespace

PResponseCurves::PResponseCurves(const std::vector<float>& logExposures, float baseLogExposure,
    int32_t colorPlanes, const Pixmaps& samplePixmaps)
    : fSources(logExposures.size())
    , fBaseLogExposure(baseLogExposure)
    , fColorPlanes(colorPlanes)
{
    int32_t stride = 0;
    for (size_t i = 0; i < fSources.size(); ++i) {
        const CMemoryPixmap& pixmap = *samplePixmaps[i];
        if (i == 0)
            stride = ChooseSampleStride(pixmap.GetWidth(), pixmap.GetHeight());
        PSampledSource& source = fSources[i];
        source.number = int32_t(i);
        source.logExposure = logExposures[i];
        const auto luminance = LuminanceOf(pixmap, colorPlanes);
        FindExtrema(luminance, source);
        CreateLuminanceSamples(
            luminance, pixmap.GetWidth(), stride, i > 0 ? &fSources[i - 1] : nullptr, source);
    }
    fActive = fSources;
}

void PResponseCurves::ResetLayerList(const std::vector<bool>& used)
{
    const int32_t reference = GetDeghostingReference();
    fTables = {};
    fActive.clear();
    fReference = kNoReference;
    for (const PSampledSource& source : fSources) {
        if (!used[source.number])
            continue;
        if (source.number == reference)
            fReference = int32_t(fActive.size());
        fActive.push_back(source);
    }
    if (reference != kNoReference && (fReference == kNoReference || fActive.size() == 2))
        SetDeghostingReference(kAutomaticReference);
}

void PResponseCurves::ComputeResponseCurves()
{
    fTables = {};
    fCurve = MitsunagaResponseCurve(fActive);
    const bool hasPrevious = fPreviousCurve.size() >= 2;
    if (!CheckResponseCurves())
        fCurve = hasPrevious ? fPreviousCurve : PCurve{ 0, 0, 1 };
    else if (hasPrevious)
        fCurve = AverageCurves(fPreviousCurve, fCurve);
}

void PResponseCurves::SetPreviousResponseCurves(const PCurve& curve)
{
    fTables = {};
    fPreviousCurve = curve;
    fCurve = curve;
}

void PResponseCurves::SetPreviousResponseGamma(float gamma)
{
    if (!(gamma > 1))
        return SetPreviousResponseCurves({ 0, 1 });
    const auto degree = size_t(std::ceil(gamma));
    const float part = gamma - float(degree - 1);
    PCurve curve(degree + 1);
    curve[degree] = 1.5f - 3 / ((part + 1) * (part + 2));
    curve[degree - 1] = 1 - curve[degree];
    SetPreviousResponseCurves(curve);
}

bool PResponseCurves::GetResponseCurves(PCurve& curve) const
{
    curve = fCurve;
    return HasCurve();
}

float PResponseCurves::GetResponseGamma() const
{
    if (!HasCurve())
        return -1;
    if (fCurve.size() == 2)
        return 1;
    // Fits a line through the logarithms and takes its slope.
    double sumX = 0;
    double sumY = 0;
    double sumXX = 0;
    double sumXY = 0;
    int32_t count = 0;
    for (int32_t i = 0; i < 30; ++i) {
        const double level = (i + 0.5) / 30;
        const float response = EvalResponse(float(level), fCurve);
        if (level < 0.076171875 || !(response > 0))
            continue;
        const double x = std::log(level);
        const double y = std::log(double(response));
        sumX += x;
        sumY += y;
        sumXX += x * x;
        sumXY += x * y;
        ++count;
    }
    return float((sumXY - sumX * sumY / count) / (sumXX - sumX * sumX / count));
}

bool PResponseCurves::CheckResponseCurves() const
{
    if (!HasCurve())
        return false;
    // Written so that a curve that contains not-a-number fails.
    const float white = std::accumulate(fCurve.begin(), fCurve.end(), 0.0f);
    if (!(white >= 0.0001f && white <= 1000))
        return false;
    if (fCurve.size() == 2)
        return true;
    for (int32_t level = 256; level >= 20; --level) {
        const float x = (float(level) + 0.5f) / 256;
        const float response = EvalResponse(x, fCurve);
        if (response <= 0)
            return level <= 25;
        if (!(response <= 1.01f * white && response <= 1.01f * white * x))
            return false;
    }
    return true;
}

float PResponseCurves::GetWhiteLuminance() const
{
    return float(std::exp2(-double(fBaseLogExposure))) * 713000;
}

int32_t PResponseCurves::SetDeghostingReference(int32_t source)
{
    fTables = {};
    fReference = kNoReference;
    if (source == kNoReference || fActive.size() < 3)
        return kNoReference;
    const bool isSource = source >= 0 && source < int32_t(fSources.size());
    const auto found = isSource ? std::ranges::find(fActive, source, &PSampledSource::number)
                                : std::ranges::max_element(fActive, {}, &PSampledSource::clearPixels);
    if (found != fActive.end())
        fReference = int32_t(found - fActive.begin());
    return GetDeghostingReference();
}

int32_t PResponseCurves::GetDeghostingReference() const
{
    return fReference == kNoReference ? kNoReference : fActive[fReference].number;
}

void PResponseCurves::RecommendExpRange(int32_t& first, int32_t& last) const
{
    const auto count = int32_t(fActive.size());
    first = 0;
    last = count - 1;
    if (count <= 2)
        return;
    while (first < count - 1 && fActive[first + 1].lowBound > 24)
        ++first;
    while (last > 0 && fActive[last - 1].highBound <= 232)
        --last;
    last = std::max(first, last);
}

void PResponseCurves::PrepResponses(bool sixteenBit)
{
    if (fTables.radiance.size() != size_t(sixteenBit ? kLevels16 : kLevels8))
        fTables = MakeMergeTables(fCurve, fActive, fReference, sixteenBit);
}

void PResponseCurves::ApplyResponseCurves(
    const Pixmaps& sources, CMemoryPixmap& out, const Progress& progress)
{
    // Ends with this merge, even if that fails.
    const Progress held = std::exchange(fProgress, {});
    const bool sixteenBit = sources[0]->GetPixBits() == 16;
    PrepResponses(sixteenBit);
    PMerge merge{ fTables, fActive, fReference, sixteenBit, {}, {}, out.Area() };
    for (const PSampledSource& source : fActive)
        merge.planes.push_back(PlanesOf(*sources[source.number], fColorPlanes));
    for (int32_t c = 0; c < fColorPlanes; ++c)
        merge.result.push_back(out.Plane<float>(c));
    MergeRadiance(merge, progress ? progress : held);
}

} // namespace Project
