#pragma once

#include "controls/scrolling/CZoomPane.h"
#include "pixels/CMemoryPixmap.h"

#include <cstdint>
#include <functional>

namespace Project {

class PDialog;
class PLumifuseUIPlugin;

/// Whether to show the wait cursor while the slow toning method is working.
enum class EWaitCursor { Hidden, Shown };

/// Shows what the result will look like, at the user's zoom. When notified of a change, it tones the merge's
/// preview again, and keeps a scaled copy, so that painting only has to copy pixels.
class PPreviewPane : public Teskar::CZoomPane {
public:
    PPreviewPane(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PPreviewPane() override { DestructPane(); }

    /// Merges and tones again after a change to the sources, the response curve or ghost removal.
    void SourceImageChanged();
    /// Tones again after a change to the toning, the depth or the white point.
    void RecomputePreviewImage(EWaitCursor cursor = EWaitCursor::Hidden);
    /// Makes several changes together, and updates the picture only once at the end.
    void ChangeTogether(const std::function<void()>& changes);

    /// Sets the white point of a 32-bit result, as a bin of the histogram.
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
    /// Each one includes those before it.
    enum class EWork { Nothing, Scaling, Toning, Merging };

    /// Null if the window is of another kind.
    PDialog* GetProjectDialog() const;

    /// Does the work now, or at the end of the current group of changes.
    void Update(EWork work, EWaitCursor cursor);
    void MergePreview();
    void TonePreview(EWaitCursor cursor);
    void ScalePreview();

    PLumifuseUIPlugin& fPlugin;
    /// The toned picture, in the merge's size
    Teskar::CMemoryPixmap fPreviewImage;
    /// The same picture at the current zoom
    Teskar::CMemoryPixmap fDisplayImage;
    float fMinimumLight = 0;
    float fMaximumLight = 0;
    int32_t fFPScale = 255;
    int32_t fOpenChanges = 0;
    EWork fPendingWork = EWork::Nothing;
    EWaitCursor fPendingCursor = EWaitCursor::Hidden;
};

} // namespace Project
