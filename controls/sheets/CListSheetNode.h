#pragma once

#include "controls/sheets/CListSheetSlot.h"

#include <memory>
#include <vector>

namespace Teskar {

/// A row with child rows, which are visible while it is open. They are created when they are first needed.
class CListSheetNode : public CListSheetSlot {
public:
    using CRows = std::vector<std::unique_ptr<CListSheetSlot>>;

    using CListSheetSlot::CListSheetSlot;

    CListSheetNode* AsNode() override { return this; }
    /// Whether selecting the node also selects its rows.
    virtual bool AutoSelectChildren() const { return false; }
    void SetSelected(bool selected) override;

    virtual bool IsOpen() const { return fIsOpen; }
    /// The node can refuse. Call `CListSheet::UpdateSheet` afterwards to update the sheet.
    virtual void SetOpen(bool open);

    // Rows. The update functions return whether they changed anything.
    virtual bool ChildrenAreValid() const { return fHasRows; }
    virtual void InvalidateChildren();
    /// Creates the rows if they don't exist yet.
    virtual bool UpdateChildren();
    virtual bool RefreshChildren();
    virtual void ClearChildren();
    virtual bool UpdateAllChildren();
    virtual bool UpdateExposedChildren();

    virtual bool HasChildren() const { return !fRows.empty(); }
    virtual uint32_t GetChildCount() const { return uint32_t(fRows.size()); }
    /// Null if there is no such row.
    virtual CListSheetSlot* GetChildByIndex(uint32_t index) const;
    /// Also 0 if the row isn't a child of this node.
    virtual uint32_t GetIndexOfChild(const CListSheetSlot* row) const;
    // With `ERepaint::Never`, the sheet stays as it is until `UpdateSheet` is called.
    virtual void InsertChild(std::unique_ptr<CListSheetSlot> row, uint32_t index, ERepaint when);
    virtual void AppendChild(std::unique_ptr<CListSheetSlot> row, ERepaint when);
    virtual void PrependChild(std::unique_ptr<CListSheetSlot> row, ERepaint when);
    virtual void MoveChild(const CListSheetSlot* row, uint32_t index, ERepaint when);
    virtual void RemoveChild(const CListSheetSlot* row, ERepaint when);
    virtual void RemoveIndex(uint32_t index, ERepaint when);
    virtual void RemoveAllChildren(ERepaint when);

    // Sizes and positions
    /// Returns whether the size changed.
    virtual bool UpdateContentSize();
    CPointL GetContentSize() override;
    CPointL GetTotalSize() override;
    virtual std::optional<int32_t> GetContentOffset();
    virtual std::optional<int32_t> GetChildOffset(const CListSheetSlot& row);
    /// The area that the rows cover. None if they are hidden.
    virtual std::optional<CRectL> GetContentRect();
    virtual void InvalidateContentSize();
    virtual void RedrawTree(ERepaint when);

    void Draw(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth) override;
    virtual void DrawContents(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth);
    CListSheetSlot* FindLocation(int32_t at, int32_t& y) override;
    virtual CListSheetSlot* FindContents(int32_t at, int32_t& y);
    CListSheetSlot* GetNeighborBelow(CFlags<uint32_t> neighbors) override;
    /// The last visible row of this node and those below it
    CListSheetSlot* LastSeen();

protected:
    /// Appends the rows, whose parent is this node.
    virtual void BuildChildren(CRows&) { }
    // Called before and after opening and closing. `PreOpen` and `PreClose` can refuse.
    virtual bool PreOpen() { return HasChildren(); }
    virtual void PostOpen() { }
    virtual bool PreClose() { return true; }
    virtual void PostClose() { }
    virtual void InvalidateParentSize();
    virtual CPointL CalculateContentSize();
    virtual void DisposeChildren();

private:
    CRows::const_iterator Find(const CListSheetSlot* row) const;
    void UpdateSheet(ERepaint when);

    CRows fRows;
    CPointL fContentSize;
    bool fHasContentSize = false;
    bool fHasRows = false;
    bool fIsOpen = false;
};

/// The parent of a sheet's top-level rows. It isn't visible itself.
class CListSheetRoot : public CListSheetNode {
public:
    explicit CListSheetRoot(CListSheet& sheet)
        : CListSheetNode(nullptr)
        , fSheet(sheet)
    {
    }

    CListSheetRoot* AsRoot() override { return this; }
    CListSheet* GetSheet() const override { return &fSheet; }
    bool IsExposed() const override { return true; }
    std::optional<int32_t> GetContentOffset() override;
    std::optional<int32_t> GetSlotOffset() override { return GetContentOffset(); }

protected:
    CPointL CalculateSlotSize() override { return {}; }
    void BuildChildren(CRows& rows) override;
    /// Opens even if there are no rows, since any added later would never be visible otherwise.
    bool PreOpen() override { return true; }
    void InvalidateParentSize() override;

private:
    CListSheet& fSheet;
};

} // namespace Teskar
