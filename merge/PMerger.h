#pragma once

#include "host/PPlugin.h"
#include "merge/PIncrementalProgress.h"
#include "merge/PResponseCurves.h"

#include <memory>
#include <vector>

namespace Project {

class PLumifuseUIPlugin;
class QVActionDescriptor;

/// Brings the merge, the host's pixels and the settings of a run together. It holds the sources and the
/// merged picture at the size of the preview, and writes the full size at the end.
class PMerger {
public:
    using Pixmaps = PResponseCurves::Pixmaps;

    explicit PMerger(PLumifuseUIPlugin& plugin);
    ~PMerger();

    /// Takes all sources into the merge. Answers false when the disk has no room for the result.
    bool InitializeMerge();
    /// Finds the response curve, from what an earlier run recorded or from the sources alone, and merges the
    /// preview. Answers false when no curve will do.
    bool InitializeResponseCurves(bool fromRecorded);
    /// The same with the curve of a file.
    bool InitializeResponseCurves(const Teskar::CFile& file);
    /// To be called when the user takes sources in or out.
    void RecomputeResponseCurves();
    void ApplyResponseCurves(Teskar::CMemoryPixmap& out, PIncrementalProgress* progress = nullptr);

    enum EMaxParameter { kLongerSide = 0, kWidth = 1, kHeight = 2 };

    /// Reads every source from the host, shrunk until the side isn't longer than `size`.
    void LoadLayers(Pixmaps& pixmaps, double size, EMaxParameter side);
    /// The host's layer with the name of the source's file. Throws when there is none.
    int32_t GetLayerIndexFromPiece(const QVPiece& piece) const;

    Teskar::CMemoryPixmap* GetHDRPixels() const { return fPreview.get(); }
    Teskar::CPointL GetCurrentLayerSize() const { return fSources[0]->Size(); }

    // Ghosts. A reference is the number of a source, -1 for off, -2 for an automatic choice.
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
    /// Null when the host refuses; the settings are as before then.
    host::ToningVars* GetPresetToningVars(int32_t index);
    bool DeletePreset(int32_t index);
    /// Tones the preview. The radius is meant for the full size, of which the preview is a part.
    void TonemapHDRData(Teskar::CMemoryPixmap& out, float radiusFactor);

    // The window of radiance that a 32-bit preview shows
    int32_t GetFloatPointers(const Teskar::CMemoryPixmap& pixmap, std::vector<float*>& planes) const;
    void FinMinMax(float& min, float& max) const;
    /// The scale at which the window reaches from one radiance to another
    static float GetPixelScale(float black, float white);
    /// Makes a radiance the white point.
    void SetPixelScaleValue(float white);
    double GetExposureSetting() const;
    void ScaleHDRData(Teskar::CMemoryPixmap& out, float offset, float scale);

    /// Merges at full size into a new temporary file and leaves it to the plug-in. A cancel comes out as a
    /// PProgressCanceledException; no file is left after any failure.
    void WriteTempExpFile();

    // The curve outlives the run in files of the user's, and in the host's record of the run.
    bool SaveResponseCurve(const Teskar::CDirectory& folder, const Teskar::CString& name, bool recompute);
    bool LoadResponseCurve(const Teskar::CFile& file);
    void SaveResponseCurveToPrefs(QVActionDescriptor& result) const;
    bool GetResponseCurveFromPrefs(bool recompute);

    void ReportError(const Teskar::CString& message) const;

private:
    enum class ECurveSource { Estimated, EstimatedFromRecorded, Recorded, File, Gamma };

    /// Reads the sources for the curve and for the preview.
    void ReadSources();
    bool MergePreview();
    PResponseCurves::Progress CurveProgress(PIncrementalProgress::EPlace place) const;
    int32_t RowsPerStrip() const;
    /// Reads the strip's part of every source and merges it.
    void ProcessSection(Teskar::CMemoryPixmap& strip, Pixmaps& sections, PIncrementalProgress& progress);

    PLumifuseUIPlugin& fPlugin;
    std::unique_ptr<PResponseCurves> fCurves;
    Pixmaps fSources;
    /// 32 bits.
    std::unique_ptr<Teskar::CMemoryPixmap> fPreview;
    ECurveSource fCurveSource = ECurveSource::Estimated;

    float fPixelScale = 1;
    host::ToningVars fToningVars{};
    bool fHasToningVars = false;
};

} // namespace Project
