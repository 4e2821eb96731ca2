#pragma once

#include "controls/sheets/CCellSheet.h"
#include "merge/PMerger.h"

#include <vector>

namespace Project {

class PThumbCell;

/// The photographs, each with its exposure and a box to include it in the merge. While ghosts are being
/// removed, clicking a photograph makes it the reference. Changes are merged immediately, and then reported.
class PThumbnails : public Teskar::CCellSheet {
public:
    /// Under each photograph
    static constexpr int32_t kCaptionHeight = 20;

    PThumbnails(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PThumbnails() override { DestructPane(); }

    // One for each source. They appear after the next `RebuildCells`.
    void SetPixmaps(PMerger::Pixmaps pixmaps) { fPixmaps = std::move(pixmaps); }
    void SetEVs(std::vector<float> values) { fEVs = std::move(values); }

    /// Passes the checked photographs on to the merge. Merges again if they have changed, or if `force` is
    /// set.
    void UpdateCheckStates(bool force);
    /// Scrolls to the reference photograph, if there is one.
    void ShowDeghostRef();
    /// Checks all boxes, without reporting it yet.
    void SelectAllThumbnails();
    PThumbCell& GetThumbCell(int32_t index) const;

    /// The photographs are in a single row, so scrolling in either direction moves along it.
    void GetWheelScroll(Teskar::CPointL& amount, Teskar::EScrollWheelAxis& axis, int32_t delta,
        const Teskar::CKeyboardMod& modifiers) const override;

protected:
    int32_t BuildCells() override;

private:
    PMerger::Pixmaps fPixmaps;
    std::vector<float> fEVs;
};

} // namespace Project
