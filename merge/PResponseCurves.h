#pragma once

#include "merge/MergeTables.h"
#include "pixels/CMemoryPixmap.h"

#include <functional>
#include <memory>

namespace Project {

/// Finds the camera's response curve from samples of its exposures, or takes it from an earlier run,
/// and merges the exposures through it. Sources are numbered from the most to the least exposed; those
/// that take part in the curve and the merge are the active ones.
class PResponseCurves {
public:
    /// One for each source, with rows that follow one another without gaps.
    using Pixmaps = std::vector<std::unique_ptr<Teskar::CMemoryPixmap>>;
    using Progress = std::function<void()>;

    enum : int32_t { kNoReference = -1, kAutomaticReference = -2 };

    /// Samples every source, and makes all of them active. The exposures are logarithms to the base 2:
    /// those of the sources relative to the base exposure.
    PResponseCurves(const std::vector<float>& logExposures, float baseLogExposure, int32_t colourPlanes,
        const Pixmaps& samplePixmaps);

    /// Makes the used sources the active ones.
    void ResetLayerList(const std::vector<bool>& used);

    /// Fits the curve to the samples. A curve set before is blended in, or replaces a fit that failed.
    void ComputeResponseCurves();
    void SetPreviousResponseCurves(const PCurve& curve);
    void SetPreviousResponseGamma(float gamma);
    /// False when there is no curve.
    bool GetResponseCurves(PCurve& curve) const;
    /// The gamma that comes nearest to the curve, or -1 without one.
    float GetResponseGamma() const;
    /// Whether the curve can be a camera's.
    bool CheckResponseCurves() const;
    float GetWhiteLuminance() const;

    /// Takes the number of a source, or one of the two constants. Answers the reference now in force;
    /// fewer than three active sources have none.
    int32_t SetDeghostingReference(int32_t source);
    int32_t GetDeghostingReference() const;
    /// The active sources that cover the scene's range.
    void RecommendExpRange(int32_t& first, int32_t& last) const;

    /// Follows the next merge that is given no progress of its own.
    void CurveApplyProgressIndicator(Progress progress) { fProgress = std::move(progress); }
    /// Merges the active sources into 32-bit planes of the same size. The progress is called after every
    /// tenth of the pixels and may throw to end the merge.
    void ApplyResponseCurves(
        const Pixmaps& sources, Teskar::CMemoryPixmap& out, const Progress& progress = {});

private:
    bool HasCurve() const { return fCurve.size() >= 2; }
    void PrepResponses(bool sixteenBit);

    std::vector<PSampledSource> fSources;
    std::vector<PSampledSource> fActive;
    /// An index into the active sources.
    int32_t fReference = kNoReference;
    float fBaseLogExposure;
    int32_t fColourPlanes;

    PCurve fCurve;
    PCurve fPreviousCurve;
    /// Made by the first merge after a change of curve, sources or reference, and empty until then.
    PMergeTables fTables;
    Progress fProgress;
};

} // namespace Project
