#pragma once

#include "merge/PHistogramData.h"
#include "views/CPane.h"

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

/// The light of the merged picture: a bar for each of 256 steps, and a tick at each whole stop.
class PHistogram : public Teskar::CPane {
public:
    /// How the bars look. A backdrop is pale, and leaves what it stands on.
    enum class ELook { Plain, Backdrop };
    enum class EDirection { DarkAtLeft, DarkAtRight };

    PHistogram(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PHistogram() override { DestructPane(); }

    /// Counts the pixels of a picture of 32 bits. Repaints nothing.
    void BuildHistogram(const Teskar::CMemoryPixmap& picture);
    /// The light at a bin
    float GetPreviewScaleFactor(int32_t bin) const { return fData.GetPreviewScaleFactor(bin); }
    /// The bin below which nine tenths of the pixels lie
    int32_t GetPreviewMajorityScaleFactor() const { return fData.GetPreviewMajorityScaleFactor(); }

    void Draw(const Teskar::CViewState& state) override;
    /// Draws from the left edge, with the bars standing on the lower edge of the area.
    void DrawCore(
        const Teskar::CRectL& area, Teskar::CSystemPort& port, ELook look, EDirection direction) const;

private:
    PHistogramData fData;
};

} // namespace Project
