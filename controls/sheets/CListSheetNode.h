#pragma once

#include "controls/sheets/CListSheetSlot.h"

#include <memory>
#include <vector>

namespace Teskar {

/// A row with rows of its own, which show while it is open. They are made when they are first needed.
class CListSheetNode : public CListSheetSlot {
public:
    using CRows = std::vector<std::unique_ptr<CListSheetSlot>>;

    using CListSheetSlot::CListSheetSlot;

    CListSheetNode* AsNode() override { return this; }
    /// Whether the rows are selected with their node.
    virtual bool AutoSelectChildren() const { return false; }
    void SetSelected(bool selected) override;

    virtual bool IsOpen() const { return fIsOpen; }
    /// The node may refuse. What the sheet shows follows with `CListSheet::UpdateSheet`.
    virtual void SetOpen(bool open);

    // Rows. Those that make or change them answer whether they did.
    virtual bool ChildrenAreValid() const { return fHasRows; }
    virtual void InvalidateChildren();
    /// Makes the rows unless they are there.
    virtual bool UpdateChildren();
    virtual bool RefreshChildren();
    virtual void ClearChildren();
    virtual bool UpdateAllChildren();
    virtual bool UpdateExposedChildren();

    virtual bool HasChildren() const { return !fRows.empty(); }
    virtual uint32_t GetChildCount() const { return uint32_t(fRows.size()); }
    /// Null beyond the end.
    virtual CListSheetSlot* GetChildByIndex(uint32_t index) const;
    /// Also 0 for a row that isn't the node's.
    virtual uint32_t GetIndexOfChild(const CListSheetSlot* row) const;
    // `ERepaint::Never` leaves the sheet as it is until `UpdateSheet`.
    virtual void InsertChild(std::unique_ptr<CListSheetSlot> row, uint32_t index, ERepaint when);
    virtual void AppendChild(std::unique_ptr<CListSheetSlot> row, ERepaint when);
    virtual void PrependChild(std::unique_ptr<CListSheetSlot> row, ERepaint when);
    virtual void MoveChild(const CListSheetSlot* row, uint32_t index, ERepaint when);
    virtual void RemoveChild(const CListSheetSlot* row, ERepaint when);
    virtual void RemoveIndex(uint32_t index, ERepaint when);
    virtual void RemoveAllChildren(ERepaint when);

    // Sizes and places
    /// Answers whether it is another size than before.
    virtual bool UpdateContentSize();
    CPointL GetContentSize() override;
    CPointL GetTotalSize() override;
    virtual std::optional<int32_t> GetContentOffset();
    virtual std::optional<int32_t> GetChildOffset(const CListSheetSlot& row);
    /// What the rows take. None while the node can't show them.
    virtual std::optional<CRectL> GetContentRect();
    virtual void InvalidateContentSize();
    virtual void RedrawTree(ERepaint when);

    void Draw(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth) override;
    virtual void DrawContents(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth);
    CListSheetSlot* FindLocation(int32_t at, int32_t& y) override;
    virtual CListSheetSlot* FindContents(int32_t at, int32_t& y);
    CListSheetSlot* GetNeighborBelow(CFlags<uint32_t> neighbors) override;
    /// The last row that is seen, of this node and those below it
    CListSheetSlot* LastSeen();

protected:
    /// Appends the rows, which have this node as their parent.
    virtual void BuildChildren(CRows&) { }
    // Around opening and closing. The first ones may refuse.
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

/// The node whose rows are the first ones of a sheet. It isn't seen itself.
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
    /// Also without rows, or those that come later would never be seen.
    bool PreOpen() override { return true; }
    void InvalidateParentSize() override;

private:
    CListSheet& fSheet;
};

} // namespace Teskar
