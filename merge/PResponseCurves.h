#pragma once

#include "merge/MergeTables.h"
#include "pixels/CMemoryPixmap.h"

#include <functional>
#include <memory>

namespace Project {

/// Finds the camera's response curve from samples of the exposures, or uses the one from an earlier run, and
/// merges the exposures with it. Sources are numbered from the most to the least exposed; those used for the
/// curve and the merge are the active ones.
class PResponseCurves {
public:
    /// One for each source, without padding between rows
    using Pixmaps = std::vector<std::unique_ptr<Teskar::CMemoryPixmap>>;
    using Progress = std::function<void()>;

    enum : int32_t { kNoReference = -1, kAutomaticReference = -2 };

    /// Samples every source, and makes all of them active. Exposures are base 2 logarithms; those of the
    /// sources are relative to the base exposure.
    PResponseCurves(const std::vector<float>& logExposures, float baseLogExposure, int32_t colorPlanes,
        const Pixmaps& samplePixmaps);

    /// Sets which sources are active.
    void ResetLayerList(const std::vector<bool>& used);

    /// Fits the curve to the samples. A curve that was set before is blended in, or replaces a failed fit.
    void ComputeResponseCurves();
    void SetPreviousResponseCurves(const PCurve& curve);
    void SetPreviousResponseGamma(float gamma);
    /// Returns false if there is no curve.
    bool GetResponseCurves(PCurve& curve) const;
    /// The gamma closest to the curve, or -1 if there is none.
    float GetResponseGamma() const;
    /// Whether the curve is plausible for a camera.
    bool CheckResponseCurves() const;
    float GetWhiteLuminance() const;

    /// Takes the number of a source or one of the two constants, and returns the new reference. There is none
    /// with fewer than three active sources.
    int32_t SetDeghostingReference(int32_t source);
    int32_t GetDeghostingReference() const;
    /// The range of active sources that covers the scene.
    void RecommendExpRange(int32_t& first, int32_t& last) const;

    /// Used for the next merge that isn't passed a progress function.
    void CurveApplyProgressIndicator(Progress progress) { fProgress = std::move(progress); }
    /// Merges the active sources into 32-bit planes of the same size. `progress` is called after every tenth
    /// of the pixels, and can throw to stop the merge.
    void ApplyResponseCurves(
        const Pixmaps& sources, Teskar::CMemoryPixmap& out, const Progress& progress = {});

private:
    bool HasCurve() const { return fCurve.size() >= 2; }
    void PrepResponses(bool sixteenBit);

    std::vector<PSampledSource> fSources;
    std::vector<PSampledSource> fActive;
    /// An index into the active sources
    int32_t fReference = kNoReference;
    float fBaseLogExposure;
    int32_t fColorPlanes;

    PCurve fCurve;
    PCurve fPreviousCurve;
    /// Created by the first merge after the curve, sources or reference have changed; empty until then
    PMergeTables fTables;
    Progress fProgress;
};

} // namespace Project
