#pragma once

#include "controls/sheets/CCellSheet.h"

namespace Teskar {

/// A cell of a sheet, which owns it. It knows whether it is selected, and leaves everything that subclasses
/// don't override to the sheet. Points are relative to the cell's top left corner.
class CCellSheetItem {
public:
    explicit CCellSheetItem(CCellSheet& sheet)
        : fSheet(sheet)
    {
    }
    CCellSheetItem(const CCellSheetItem&) = delete;
    CCellSheetItem& operator=(const CCellSheetItem&) = delete;
    virtual ~CCellSheetItem() = default;

    CCellSheet& GetSheet() const { return fSheet; }
    int32_t GetIndex() const { return fSheet.CellItemIndex(this); }

    virtual bool IsSelected() const { return fIsSelected; }
    virtual void SetSelected(bool selected) { fIsSelected = selected; }

    // The cell's own size, for sheets whose cells can have different sizes
    virtual CPointL GetSize();
    virtual void InvalidateSize();
    virtual void UpdateSize();
    virtual void RecalculateSize();

    virtual void RedrawCell(ERepaint when) { fSheet.RedrawCell(GetIndex(), when); }
    virtual void DrawCell(int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions);

    virtual bool TestRollover(int32_t index, const CPointL& at, int32_t& part);
    virtual CMenu* GetCellContextMenu(int32_t index, const CPointL& at, bool& selectsFirst);
    virtual void SetCellCursor(const CMouseState& state, int32_t index, const CPointL& at);
    virtual void SetCellContextCursor(const CMouseState& state, int32_t index, const CPointL& at);
    virtual void ClickCell(const CMouseClick& click, int32_t index, const CPointL& at);
    virtual void ClickCellContext(const CMouseClick& click, int32_t index, const CPointL& at);
    virtual bool MultiClickCell(const CMouseClick& click, uint32_t count, int32_t index, const CPointL& at);

    // Called while the cell's menu is open
    virtual bool HandleMenu(const CMenuMessage&) { return false; }
    virtual bool HandleCommand(const CCommandMessage&) { return false; }
    virtual bool HandleValue(const CValueMessage&) { return false; }
    virtual bool HandleKeyboard(const CKeyboardMessage&) { return false; }

protected:
    /// `available` is the size of the view without its margins.
    virtual CPointL CalculateSize(const CPointL& /*available*/) { return fSheet.GetCellSize(); }

private:
    CCellSheet& fSheet;
    CPointL fSize;
    bool fIsSelected = false;
    bool fHasSize = false;
};

} // namespace Teskar
