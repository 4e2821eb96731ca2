#pragma once

#include "controls/sheets/CCellSheet.h"
#include "merge/PMerger.h"

#include <vector>

namespace Project {

class PThumbCell;

/// The photographs, each with a box that takes it into the merge or out, and its exposure. While ghosts are
/// removed, a click on a photograph makes it the one whose moving things stay.
///
/// A change is merged at once, and then reported.
class PThumbnails : public Teskar::CCellSheet {
public:
    /// Under each photograph
    static constexpr int32_t kCaptionHeight = 20;

    PThumbnails(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~PThumbnails() override { DestructPane(); }

    // One of each for every source. They show with the next `RebuildCells`.
    void SetPixmaps(PMerger::Pixmaps pixmaps) { fPixmaps = std::move(pixmaps); }
    void SetEVs(std::vector<float> values) { fEVs = std::move(values); }

    /// Tells the merge which photographs are checked. Merges anew when that matters, or when `force`.
    void UpdateCheckStates(bool force);
    /// Scrolls to the photograph whose moving things stay, if there is one.
    void ShowDeghostRef();
    /// Checks all boxes, which tells nobody yet.
    void SelectAllThumbnails();
    PThumbCell& GetThumbCell(int32_t index) const;

    /// The photographs stand in one row, so every wheel moves along it.
    void GetWheelScroll(Teskar::CPointL& amount, Teskar::EScrollWheelAxis& axis, int32_t delta,
        const Teskar::CKeyboardMod& modifiers) const override;

protected:
    int32_t BuildCells() override;

private:
    PMerger::Pixmaps fPixmaps;
    std::vector<float> fEVs;
};

} // namespace Project
