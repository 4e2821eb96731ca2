#pragma once

#include "views/CPane.h"

namespace Teskar {

class CSystemProgress;
class CZoomPanel;

extern const CObjID kZoomCombo_Zoom;
extern const CObjID kZoomCombo_Progress;

/// A zoom panel with a progress bar next to it, which is only visible while work is in progress.
class CZoomProgressCombo : public CPane {
public:
    CZoomProgressCombo(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, bool isInScrollGap);
    CZoomProgressCombo(CView& parent, CJorvane& layout);
    ~CZoomProgressCombo() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    /// Sets the width of the part with the progress bar.
    static void SetDefaultWidth(int32_t width) { gDefaultWidth = width; }
    static int32_t DefaultWidth(bool isInScrollGap);
    static int32_t DefaultHeight(bool isInScrollGap);

    // Null if there is none
    CZoomPanel* GetZoomPanel() const;
    CSystemProgress* GetProgressBar() const;

    virtual CRectL GetComboFrame() const;

    CPointL GetMinSize() const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;

private:
    void BuildChildren();

    inline static int32_t gDefaultWidth = 120;

    bool fIsInScrollGap;
};

} // namespace Teskar
