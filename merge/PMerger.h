#pragma once

#include "host/PPlugin.h"
#include "merge/PIncrementalProgress.h"
#include "merge/PResponseCurves.h"

#include <memory>
#include <vector>

namespace Project {

class PLumifuseUIPlugin;
class QVActionDescriptor;

/// Connects the merge with the host's pixels and the settings of a run. It holds the sources and the merged
/// picture in preview size, and writes the full-size result at the end.
class PMerger {
public:
    using Pixmaps = PResponseCurves::Pixmaps;

    explicit PMerger(PLumifuseUIPlugin& plugin);
    ~PMerger();

    /// Includes all sources in the merge. Returns false if there isn't enough disk space for the result.
    bool InitializeMerge();
    /// Finds the response curve, from an earlier run's record or just from the sources, and merges the
    /// preview. Returns false if no suitable curve is found.
    bool InitializeResponseCurves(bool fromRecorded);
    /// The same with the curve from a file.
    bool InitializeResponseCurves(const Teskar::CFile& file);
    /// Call this when the user includes or excludes sources.
    void RecomputeResponseCurves();
    void ApplyResponseCurves(Teskar::CMemoryPixmap& out, PIncrementalProgress* progress = nullptr);

    enum EMaxParameter { kLongerSide = 0, kWidth = 1, kHeight = 2 };

    /// Reads every source from the host, scaled down until the side is at most `size`.
    void LoadLayers(Pixmaps& pixmaps, double size, EMaxParameter side);
    /// The host's layer with the name of the source's file. Throws if there is none.
    int32_t GetLayerIndexFromPiece(const QVPiece& piece) const;

    Teskar::CMemoryPixmap* GetHDRPixels() const { return fPreview.get(); }
    Teskar::CPointL GetCurrentLayerSize() const { return fSources[0]->Size(); }

    // Ghost removal. The reference is the number of a source, -1 for off, or -2 to choose it automatically.
    void SetDeghostingReference(int32_t source);
    int32_t EnableDeghosting(bool on);
    int32_t GetDeghostingReference() const;

    float GetResponseGamma() const { return fCurves->GetResponseGamma(); }
    void SetResponseGamma(float gamma);
    float GetWhiteLuminance() const { return fCurves->GetWhiteLuminance(); }

    // Toning for 16 and 8 bits
    host::ToningVars& GetToningVars();
    host::ToningVars& ResetDefaultToningVars();
    bool SavePresetToningVars();
    /// Null if the host refuses, in which case the settings are unchanged.
    host::ToningVars* GetPresetToningVars(int32_t index);
    bool DeletePreset(int32_t index);
    /// Tones the preview. The radius applies to the full size, so it is scaled by the factor for the preview.
    void TonemapHDRData(Teskar::CMemoryPixmap& out, float radiusFactor);

    // The range of radiance that a 32-bit preview shows
    int32_t GetFloatPointers(const Teskar::CMemoryPixmap& pixmap, std::vector<float*>& planes) const;
    void FinMinMax(float& min, float& max) const;
    /// The scale for a range from one radiance to another
    static float GetPixelScale(float black, float white);
    /// Sets the radiance of the white point.
    void SetPixelScaleValue(float white);
    double GetExposureSetting() const;
    void ScaleHDRData(Teskar::CMemoryPixmap& out, float offset, float scale);

    /// Merges at full size into a new temporary file, and passes it to the plug-in. Cancelling throws a
    /// PProgressCanceledException; no file is left behind after errors.
    void WriteTempExpFile();

    // The curve can be kept after the run: in the user's files, and in the host's record of the run.
    bool SaveResponseCurve(const Teskar::CDirectory& folder, const Teskar::CString& name, bool recompute);
    bool LoadResponseCurve(const Teskar::CFile& file);
    void SaveResponseCurveToPrefs(QVActionDescriptor& result) const;
    bool GetResponseCurveFromPrefs(bool recompute);

    void ReportError(const Teskar::CString& message) const;

private:
    enum class ECurveSource { Estimated, EstimatedFromRecorded, Recorded, File, Gamma };

    /// Reads the sources for the curve and the preview.
    void ReadSources();
    bool MergePreview();
    PResponseCurves::Progress CurveProgress(PIncrementalProgress::EPlace place) const;
    int32_t RowsPerStrip() const;
    /// Reads a strip from every source and merges them.
    void ProcessSection(Teskar::CMemoryPixmap& strip, Pixmaps& sections, PIncrementalProgress& progress);

    PLumifuseUIPlugin& fPlugin;
    std::unique_ptr<PResponseCurves> fCurves;
    Pixmaps fSources;
    /// 32 bits
    std::unique_ptr<Teskar::CMemoryPixmap> fPreview;
    ECurveSource fCurveSource = ECurveSource::Estimated;

    float fPixelScale = 1;
    host::ToningVars fToningVars{};
    bool fHasToningVars = false;
};

} // namespace Project
