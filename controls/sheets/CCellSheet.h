#pragma once

#include "controls/sheets/CSheet.h"
#include "foundation/CAxis.h"
#include "layout/LayoutConstants.h"

#include <memory>
#include <optional>
#include <vector>

namespace Teskar {

class CCellSheetItem;

/// The number of cells in a sheet, and their layout. `SetCellInfo` only uses the options
/// (`ECellSheetOptions`) that affect the geometry.
struct CCellInfo {
    int32_t count = 0;
    CPointL size;
    CPointL spacing;
    CRectL margin;
    CFlags<uint32_t> options;

    friend bool operator==(const CCellInfo&, const CCellInfo&) = default;
};

/// The areas of a sheet that still need to be painted. A cell subtracts what it has painted from `rest`, and
/// adds the areas that the sheet should draw as frames and as selection to the others.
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

/// How a cell is added to the selection. `kSelect_Only` replaces it.
enum ESelectCell : uint32_t { kSelect_Only = 0, kSelect_Extend = 1, kSelect_Add = 2 };

/// A grid of cells that can be selected. Cells are numbered row by row, starting at 0; -1 means no cell. They
/// are drawn by the sheet, or by cell objects, which also handle clicks and store the selection; without
/// objects, nothing can be selected. Cells of equal size cost nothing until they are visible. Selection
/// changes are reported with the sheet's id, and the reason as the action. If the reason is 0, they aren't
/// reported.
class CCellSheet : public CSheet {
public:
    /// One entry per cell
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
    /// Null if the cell has no object.
    virtual CCellSheetItem* GetCellItem(int32_t index) const;
    virtual int32_t CellItemIndex(const CCellSheetItem* item) const;
    /// Called when an object is removed from the sheet, just before it is destroyed.
    virtual void VoidCell(CCellSheetItem&) { }

    /// Does nothing if nothing changes, unless forced. With `ERepaint::Never`, the caller has to repaint the
    /// sheet.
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
    /// Only repaints if the first changed cell or a later one is visible.
    void SetCellCount(int32_t count, int32_t firstChanged, ERepaint when, bool force = false);
    virtual void CellsModified(int32_t count, int32_t firstChanged, ERepaint when);
    /// Destroys all cell objects and calls `BuildCells` to create new ones. Clears the selection.
    virtual void RebuildCells(ERepaint when);
    virtual void RemoveAllCells(ERepaint when);
    /// Makes the objects recalculate their sizes.
    virtual void InvalidateCellSizes();
    /// Called when an object's size is no longer valid. The sheet's bounds are updated with the next change.
    void CellSizeInvalidated() { fStarts.clear(); }

    // Geometry. The position of a cell is its column and row; its frame includes the spacing around it.
    virtual CPointL ActualCellSize() const;
    virtual CRectL GetSheetRect() const;
    virtual CRectL GetSheetFrame() const { return GetBounds(); }
    virtual CRectL GetCellRect(const CPointL& cell) const;
    virtual CRectL GetCellFrame(const CPointL& cell) const;
    virtual CPointL IndexToCell(int32_t index) const;
    virtual int32_t CellToIndex(const CPointL& cell) const;
    virtual std::optional<int32_t> GetCellByLocation(const CPointL& point) const;
    /// The range of columns and rows whose frames intersect a rectangle, including the last ones.
    virtual std::optional<CRectL> DrawRectToCellRange(const CRectL& rect) const;
    virtual void ScrollCellIntoView(int32_t index, bool onlyExpose);

    // The selection. Functions that change it return whether anything changed. Cells that don't exist are
    // ignored.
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

    // The mouse. Points that are passed with an index are relative to the cell's top left corner.
    int32_t GetRolloverCell() const { return fRolloverCell; }
    int32_t GetRolloverPart() const { return fRolloverPart; }
    /// The cell whose menu is open
    int32_t GetContextCell() const { return fContextCell; }
    virtual void SetRolloverCell(int32_t index, int32_t part, ERepaint when);
    /// Returns whether the mouse counts as being over the cell, and sets the part that it is over.
    virtual bool TestCellRollover(int32_t index, const CPointL& at, int32_t& part);
    void HandleRollover(const CMouseState& state) override;
    virtual void SetSheetCellCursor(const CMouseState& state, int32_t index, const CPointL& at);
    virtual void SetSheetCellContextCursor(const CMouseState& state, int32_t index, const CPointL& at);
    void ClickNothing(const CMouseClick& click) override;
    virtual void ClickSheetCell(const CMouseClick& click, int32_t index, const CPointL& at);
    virtual void ClickSheetCellContext(const CMouseClick& click, int32_t index, const CPointL& at);
    /// Returns whether the click was handled; otherwise it is treated as a single click.
    virtual bool MultiClickSheetCell(const CMouseClick&, uint32_t /*count*/, int32_t, const CPointL&)
    {
        return false;
    }
    /// Can set `selectsFirst` to have the cell selected before the menu opens.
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
    /// Adds the cell objects, if there are any, with `AppendCell`, and returns the number of cells.
    virtual int32_t BuildCells() { return fInfo.count; }
    void AppendCell(std::unique_ptr<CCellSheetItem> item);
    /// Doesn't change the number of cells, which has to be set separately.
    void InsertCell(int32_t index, std::unique_ptr<CCellSheetItem> item);
    void RemoveCell(int32_t index);
    int32_t CellItemCount() const { return int32_t(fCells.size()); }
    /// Resets the cells that the mouse was last over and clicked, because their indices may have changed.
    void ForgetMouse();
    virtual void DisposeCells();
    virtual void UpdateSheetBounds(bool resetScroll, ERepaint when);

private:
    /// The axis along which the sheet grows as cells are added, and the other one
    const CAxis& Along() const;
    const CAxis& Across() const;
    bool HasOneLine() const { return fInfo.options.Has(kCellSheet_OneDimension); }
    /// Whether each cell has its own length on this axis
    bool HasOwnLengths(const CAxis& axis) const;
    int32_t SpaceFor(const CAxis& axis) const;
    CPointL CalculateMatrix() const;
    CRectL CalculateBounds() const;
    int32_t ActualLength(const CAxis& axis) const;
    /// Where each cell starts on the growing axis, relative to the bounds, and where one after the last would
    /// start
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
    /// The number of columns and rows; 0 if there is nothing to show
    CPointL fMatrix;
    /// Calculated when needed
    mutable std::vector<int32_t> fStarts;
    int32_t fAnchorCell = -1;
    int32_t fRolloverCell = -1;
    int32_t fRolloverPart = 0;
    int32_t fContextCell = -1;
    int32_t fLastClickedCell = -1;
};

} // namespace Teskar
