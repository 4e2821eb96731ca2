#pragma once

#include "merge/PHistogramData.h"
#include "views/CPane.h"

namespace Project {

/// The histogram of the merged picture: 256 bars, and a tick at each whole stop.
class PHistogram : public Teskar::CPane {
public:
    enum class EDirection { DarkAtLeft, DarkAtRight };

    PHistogram(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PHistogram() override { DestructPane(); }

    /// Calculates the histogram of the merge's picture. Doesn't repaint.
    void BuildHistogram();
    /// The radiance at a bin
    float GetPreviewScaleFactor(int32_t bin) const { return fData.GetPreviewScaleFactor(bin); }
    /// The bin below which 90 % of the pixels are
    int32_t GetPreviewMajorityScaleFactor() const { return fData.GetPreviewMajorityScaleFactor(); }

    void Draw(const Teskar::CViewState& state) override;
    /// Draws the histogram in grey, as the backdrop for something else.
    void DrawBackdrop(const Teskar::CRectL& area, Teskar::CSystemPort& port, EDirection direction) const;

private:
    void DrawCore(const Teskar::CRectL& area, Teskar::CSystemPort& port, const Teskar::CBrush& bars,
        EDirection direction) const;

    PHistogramData fData;
};

} // namespace Project
