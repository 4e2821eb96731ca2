#pragma once

#include "merge/PHistogramData.h"
#include "views/CPane.h"

namespace Project {

/// The light of the merged picture: a bar for each of 256 steps, and a tick at each whole stop.
class PHistogram : public Teskar::CPane {
public:
    enum class EDirection { DarkAtLeft, DarkAtRight };

    PHistogram(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PHistogram() override { DestructPane(); }

    /// Counts the merge's picture. Repaints nothing.
    void BuildHistogram();
    /// The light at a bin
    float GetPreviewScaleFactor(int32_t bin) const { return fData.GetPreviewScaleFactor(bin); }
    /// The bin below which nine tenths of the pixels lie
    int32_t GetPreviewMajorityScaleFactor() const { return fData.GetPreviewMajorityScaleFactor(); }

    void Draw(const Teskar::CViewState& state) override;
    /// Draws in gray onto what is there, as the backdrop of something else.
    void DrawBackdrop(const Teskar::CRectL& area, Teskar::CSystemPort& port, EDirection direction) const;

private:
    void DrawCore(const Teskar::CRectL& area, Teskar::CSystemPort& port, const Teskar::CBrush& bars,
        EDirection direction) const;

    PHistogramData fData;
};

} // namespace Project
