#pragma once

#include "controls/scrolling/CZoomPane.h"
#include "pixels/CMemoryPixmap.h"

#include <cstdint>
#include <functional>

namespace Project {

class PDialog;
class PLumifuseUIPlugin;

/// Whether the cursor shows a wait while the slow toning method works.
enum class EWaitCursor { Hidden, Shown };

/// The merged picture as the result will look, at a zoom of the user's. It tones the merge's preview anew
/// when it is told that something has changed, and keeps the picture scaled, so that painting only copies.
class PPreviewPane : public Teskar::CZoomPane {
public:
    PPreviewPane(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PPreviewPane() override { DestructPane(); }

    /// The sources, their curve or their ghosts have changed: merges them again, and tones the result.
    void SourceImageChanged();
    /// The toning, the depth or the white point has changed.
    void RecomputePreviewImage(EWaitCursor cursor = EWaitCursor::Hidden);
    /// Does several changes in a row. Whatever they make necessary is computed once, at their end.
    void ChangeTogether(const std::function<void()>& changes);

    /// Takes the white point of a 32-bit result, as a bin of the histogram.
    bool HandleFPScale(const Teskar::CValueMessage& message);
    int32_t GetFPScale() const { return fFPScale; }

    void ScaleToFitInView(bool onlyShrink) override;
    void ZoomChanged() override;
    void DrawBounds(const Teskar::CViewState& state) override;
    void SetCursor(const Teskar::CMouseState& state) override;
    void SetContextualCursor(const Teskar::CMouseState& state) override;
    void ClickContextual(const Teskar::CMouseClick& click) override;

protected:
    void PostSetScale() override { }

private:
    /// Each needs those before it, too.
    enum class EWork { Nothing, Scaling, Toning, Merging };

    /// Null in a window of another kind.
    PDialog* GetProjectDialog() const;

    /// Does the work now, or at the end of the changes that are going on.
    void Update(EWork work, EWaitCursor cursor);
    void MergePreview();
    void TonePreview(EWaitCursor cursor);
    void ScalePreview();

    PLumifuseUIPlugin& fPlugin;
    /// Toned, at the merge's own size
    Teskar::CMemoryPixmap fPreviewImage;
    /// The same at the zoom
    Teskar::CMemoryPixmap fDisplayImage;
    float fMinimumLight = 0;
    float fMaximumLight = 0;
    int32_t fFPScale = 255;
    int32_t fOpenChanges = 0;
    EWork fPendingWork = EWork::Nothing;
    EWaitCursor fPendingCursor = EWaitCursor::Hidden;
};

} // namespace Project
