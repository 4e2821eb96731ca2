#pragma once

#include "controls/sheets/CCellSheet.h"
#include "foundation/text/CString.h"

namespace Teskar {

class CComboBox;
class CComboPopdown;

/// The open list of a combo box. It has no selection of its own: the entry that the mouse or the keys point
/// at immediately becomes the combo box's station.
class CComboSheet : public CCellSheet {
public:
    CComboSheet(CComboBox& comboBox, CComboPopdown& popdown, CView& parent, const CRectL& frame);
    ~CComboSheet() override { DestructPane(); }

    void InitializeView() override;
    void DrawSheetCell(
        int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions) override;
    bool TestCellRollover(int32_t, const CPointL&, int32_t&) override { return false; }
    void Click(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick&, uint32_t) override { return false; }
    bool TrackBegin(CViewTracker& tracker) override;
    bool TrackChange(CViewTracker& tracker, bool moved, bool modifiersChanged) override;
    void TrackEnd(CViewTracker& tracker, bool cancelled) override;
    bool IsAutoScrollLocation(const CPointL& point, const CTracker& tracker) const override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;

protected:
    int32_t BuildCells() override;

    /// Unlike the mouse, keys can go to rows that aren't visible, and can repeat faster than the supervisor
    /// can respond.
    enum class EPointer { Mouse, Keys };

    // Positions count from 1, as in the combo box.
    virtual void ChangeStation(uint32_t position, EPointer pointer);
    virtual void TrackList(const CMouseState& state);

private:
    bool NudgeStation(uint32_t target, bool backward);
    void ReportChoice();
    void RedrawRow(uint32_t position) { RedrawCell(int32_t(position) - 1, ERepaint::Now); }
    void ShowRow(uint32_t position) { ScrollCellIntoView(int32_t(position) - 1, false); }

    CComboBox& fComboBox;
    CComboPopdown& fPopdown;
    /// The station and text when the list was opened. The text needn't be that of an entry.
    uint32_t fOpeningStation;
    CString fOpeningText;
    /// The station when the mouse was last pressed
    uint32_t fTrackStation;
    uint32_t fStation;
    /// Whether the mouse has been in the list with its button held
    bool fWasEntered = false;
};

} // namespace Teskar
