#pragma once

#include "controls/sheets/CSheet.h"
#include "foundation/CAxis.h"
#include "layout/LayoutConstants.h"

#include <memory>
#include <optional>
#include <vector>

namespace Teskar {

class CCellSheetItem;

/// How many cells a sheet has, and how they lie. Of its options (`ECellSheetOptions`) only those count that
/// concern the geometry.
struct CCellInfo {
    int32_t count = 0;
    CPointL size;
    CPointL spacing;
    CRectL margin;
    CFlags<uint32_t> options;

    friend bool operator==(const CCellInfo&, const CCellInfo&) = default;
};

/// What remains to be painted of a sheet. A cell takes what it has painted out of `rest`, and adds to the
/// others what the sheet is to draw as frames and as selection.
struct CSheetRegions {
    CRegion rest;
    CRegion frames;
    CRegion selection;
};

struct CSelectedCells {
    int32_t first = 0;
    int32_t last = 0;
    int32_t count = 0;
};

/// How a cell joins the selection. Neither replaces it.
enum ESelectCell : uint32_t { kSelect_Only = 0, kSelect_Extend = 1, kSelect_Add = 2 };

/// A grid of cells, counted from 0 row by row, of which some may be selected. Cells are drawn by the sheet,
/// or by cell objects, which also get the clicks and keep the selection. Cells of one size cost nothing until
/// they are seen.
///
/// Changes of the selection are reported under the sheet's id, with the reason as the action; a reason of 0
/// reports nothing. No cell is -1.
class CCellSheet : public CSheet {
public:
    /// One entry for each cell
    using CSelection = std::vector<bool>;

    CCellSheet(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CCellInfo& info);
    CCellSheet(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CCellInfo& info);
    CCellSheet(CView& parent, CJorvane& layout);
    ~CCellSheet() override;

    // Cells
    int32_t GetCellCount() const { return fInfo.count; }
    const CPointL& GetCellSize() const { return fInfo.size; }
    const CRectL& GetCellMargin() const { return fInfo.margin; }
    /// Null for cells that have no object.
    virtual CCellSheetItem* GetCellItem(int32_t index) const;
    virtual int32_t CellItemIndex(const CCellSheetItem* item) const;
    /// Comes when an object leaves the sheet, just before it ends.
    virtual void VoidCell(CCellSheetItem&) { }

    /// Nothing happens where nothing changes, unless it is forced. `ERepaint::Never` leaves the painting to
    /// the caller.
    virtual void SetCellInfo(const CCellInfo& info, ERepaint when, bool force = false);
    void SetFlowRight(bool on, ERepaint when, bool force = false)
    {
        SetGeometryOption(kCellSheet_FlowRight, on, when, force);
    }
    void SetOneDimension(bool on, ERepaint when, bool force = false)
    {
        SetGeometryOption(kCellSheet_OneDimension, on, when, force);
    }
    void SetSizeVariable(bool on, ERepaint when, bool force = false)
    {
        SetGeometryOption(kCellSheet_SizeVariable, on, when, force);
    }
    void SetVariableResizes(bool on, ERepaint when, bool force = false)
    {
        SetGeometryOption(kCellSheet_VariableResizes, on, when, force);
    }
    void SetSheetMargin(const CRectL& margin, ERepaint when, bool force = false)
    {
        SetInfo(&CCellInfo::margin, margin, when, force);
    }
    void SetCellSpacing(const CPointL& spacing, ERepaint when, bool force = false)
    {
        SetInfo(&CCellInfo::spacing, spacing, when, force);
    }
    void SetCellSize(const CPointL& size, ERepaint when, bool force = false)
    {
        SetInfo(&CCellInfo::size, size, when, force);
    }
    /// Repaints only when a cell from the first changed one on can be seen.
    void SetCellCount(int32_t count, int32_t firstChanged, ERepaint when, bool force = false);
    virtual void CellsModified(int32_t count, int32_t firstChanged, ERepaint when);
    /// Ends all cell objects and asks `BuildCells` for new ones. Nothing is selected then.
    virtual void RebuildCells(ERepaint when);
    virtual void RemoveAllCells(ERepaint when);
    /// The objects work out their sizes anew.
    virtual void InvalidateCellSizes();
    /// An object's size isn't valid any more. The sheet's bounds follow with the next change.
    void CellSizeInvalidated() { fStarts.clear(); }

    // Geometry. A cell's place is its column and row; its frame includes the spacing around it.
    virtual CPointL ActualCellSize() const;
    virtual CRectL GetSheetRect() const;
    virtual CRectL GetSheetFrame() const { return GetBounds(); }
    virtual CRectL GetCellRect(const CPointL& cell) const;
    virtual CRectL GetCellFrame(const CPointL& cell) const;
    virtual CPointL IndexToCell(int32_t index) const;
    virtual int32_t CellToIndex(const CPointL& cell) const;
    virtual std::optional<int32_t> GetCellByLocation(const CPointL& point) const;
    /// The first and last column and row whose frames a rectangle meets. The last ones belong to it.
    virtual std::optional<CRectL> DrawRectToCellRange(const CRectL& rect) const;
    virtual void ScrollCellIntoView(int32_t index, bool onlyExpose);

    // The selection. Those that change it answer whether they did.
    virtual bool HasSelected() const;
    virtual CSelectedCells GetSelected() const;
    virtual CSelection GetSelection() const;
    virtual bool SetSelection(const CSelection& selection, int32_t reason, ERepaint when);
    virtual void SelectionChanged(int32_t reason);
    virtual bool SelectNone(int32_t reason, ERepaint when);
    virtual bool SelectAll(int32_t reason, ERepaint when);
    virtual bool SelectRange(int32_t first, int32_t last, ERepaint when);
    /// `how` is a set of `ESelectCell`.
    virtual bool SelectCell(int32_t index, CFlags<uint32_t> how, int32_t reason, ERepaint when);

    // What the arrow keys do
    virtual void SelectItemToRight(bool extend);
    virtual void SelectItemToLeft(bool extend);
    virtual void SelectItemAbove(bool extend);
    virtual void SelectItemBelow(bool extend);
    virtual void SelectFirstItem();
    virtual void SelectLastItem();

    // Drawing
    virtual void RedrawCell(int32_t index, ERepaint when);
    virtual void DrawSheetCell(
        int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions);
    virtual void DrawSheetFrame(const CRegion& region);
    virtual void DrawSheetSelection(const CRegion& region);
    virtual void DrawSheetBackground(const CRegion& region);
    virtual void EraseSheetCell(int32_t index, const CRegion& region, const CRectL& rect);
    virtual void RenderBandSelection(const CRectL& band, const CRegion& region);

    // The mouse. Points beside an index are counted from the cell's top left corner.
    int32_t GetRolloverCell() const { return fRolloverCell; }
    int32_t GetRolloverPart() const { return fRolloverPart; }
    /// The one whose menu is open
    int32_t GetContextCell() const { return fContextCell; }
    virtual void SetRolloverCell(int32_t index, int32_t part, ERepaint when);
    /// Answers whether the mouse counts as being over the cell, and over which part of it.
    virtual bool TestCellRollover(int32_t index, const CPointL& at, int32_t& part);
    void HandleRollover(const CMouseState& state) override;
    virtual void SetSheetCellCursor(const CMouseState& state, int32_t index, const CPointL& at);
    virtual void SetSheetCellContextCursor(const CMouseState& state, int32_t index, const CPointL& at);
    void ClickNothing(const CMouseClick& click) override;
    virtual void ClickSheetCell(const CMouseClick& click, int32_t index, const CPointL& at);
    virtual void ClickSheetCellContext(const CMouseClick& click, int32_t index, const CPointL& at);
    /// Answers whether that was all; otherwise the click counts as a plain one.
    virtual bool MultiClickSheetCell(const CMouseClick&, uint32_t /*count*/, int32_t, const CPointL&)
    {
        return false;
    }
    /// May ask for the cell to be selected before the menu opens.
    virtual CMenu* GetSheetCellContextMenu(int32_t index, const CPointL& at, bool& selectsFirst);
    virtual void ClickContextMenu(const CMouseClick& click, CMenu& menu, int32_t index);

    void InitializeView() override;
    void AdjustView(const CRectL& change) override;
    void GetScrollIncrements(CPointL& line, CPointL& page) const override;
    void GetScrollEnd(CPointL& end) const override;
    void Draw(const CViewState& state) override;
    void MouseLeave() override;
    void SetCursor(const CMouseState& state) override;
    void SetContextualCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick& click, uint32_t count) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleMenu(const CMenuMessage& message) override;
    bool HandleCommand(const CCommandMessage& message) override;
    bool HandleValue(const CValueMessage& message) override;
    bool HandleSheetKeyboard(const CKeyboardMessage& message) override;

protected:
    /// Gives the sheet its cell objects by `AppendCell`, if it has any, and answers the number of cells.
    virtual int32_t BuildCells() { return fInfo.count; }
    void AppendCell(std::unique_ptr<CCellSheetItem> item);
    /// The number of cells stays as it is until it is set.
    void InsertCell(int32_t index, std::unique_ptr<CCellSheetItem> item);
    void RemoveCell(int32_t index);
    int32_t CellItemCount() const { return int32_t(fCells.size()); }
    /// What the mouse did last concerns other cells from now on.
    void ForgetMouse();
    virtual void DisposeCells();
    virtual void UpdateSheetBounds(bool resetScroll, ERepaint when);

private:
    /// The axis on which the sheet grows with its cells, and the other one
    const CAxis& Along() const;
    const CAxis& Across() const;
    bool HasOneLine() const { return fInfo.options.Has(kCellSheet_OneDimension); }
    /// Whether the cells on that axis have lengths of their own
    bool HasOwnLengths(const CAxis& axis) const;
    int32_t RoomFor(const CAxis& axis) const;
    CPointL CalculateMatrix() const;
    CRectL CalculateBounds() const;
    int32_t ActualLength(const CAxis& axis) const;
    /// Where each cell begins on the growing axis, and where one behind the last would, from the bounds on
    const std::vector<int32_t>& CellStarts() const;
    CSpan CellSpan(const CAxis& axis, int32_t position) const;
    int32_t FindCell(const CAxis& axis, int32_t at) const;
    bool FindCells(const CAxis& axis, const CRectL& rect, CRectL& range) const;
    bool ShowsCellsFrom(int32_t index) const;

    template <typename T> void SetInfo(T CCellInfo::*part, const T& value, ERepaint when, bool force)
    {
        CCellInfo info = fInfo;
        info.*part = value;
        SetCellInfo(info, when, force);
    }
    void SetGeometryOption(ECellSheetOptions option, bool on, ERepaint when, bool force);
    void ForgetCells();
    CCellSheetItem* ContextItem() const { return GetCellItem(fContextCell); }
    CPointL InCell(const CPointL& point, int32_t index) const;
    size_t SelectionSize() const;
    void SelectByKey(int32_t target, int32_t movedEnd, bool extend);
    void SelectOnly(int32_t index);

    CCellInfo fInfo;
    std::vector<std::unique_ptr<CCellSheetItem>> fCells;
    /// Columns and rows; none while there is nothing to show
    CPointL fMatrix;
    /// Worked out when they are needed
    mutable std::vector<int32_t> fStarts;
    int32_t fAnchorCell = -1;
    int32_t fRolloverCell = -1;
    int32_t fRolloverPart = 0;
    int32_t fContextCell = -1;
    int32_t fLastClickedCell = -1;
};

} // namespace Teskar
