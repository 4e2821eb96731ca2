#pragma once

#include "app/CMouse.h"
#include "foundation/CFlags.h"
#include "graphics/CRegion.h"
#include "views/ViewOptions.h"

#include <optional>

namespace Teskar {

class CCommandMessage;
class CKeyboardMessage;
class CListSheet;
class CListSheetNode;
class CListSheetRoot;
class CMenu;
class CMenuMessage;
class CValueMessage;

/// Which rows count as neighbours, besides those of the same node
enum ERowNeighbors : uint32_t {
    kNeighbor_Sibling = 0,
    /// The rows of open nodes
    kNeighbor_Inner = 0x1,
    /// The row's parent node above it, and whatever follows that node below it
    kNeighbor_Outer = 0x2,
    /// Whatever is visible next to the row
    kNeighbor_Seen = 0x3,
};

/// A row of a list sheet, owned by its parent node. Subclasses set its size and draw it; everything that they
/// don't override is left to the sheet. Points are relative to the row's top left corner.
class CListSheetSlot {
public:
    explicit CListSheetSlot(CListSheetNode* parent)
        : fParent(parent)
    {
    }
    CListSheetSlot(const CListSheetSlot&) = delete;
    CListSheetSlot& operator=(const CListSheetSlot&) = delete;
    virtual ~CListSheetSlot() = default;

    // The tree. The root isn't a row, and has no parent.
    CListSheetNode* GetParent() const { return fParent; }
    virtual CListSheetNode* AsNode() { return nullptr; }
    virtual CListSheetRoot* AsRoot() { return nullptr; }
    virtual CListSheet* GetSheet() const;
    virtual CListSheetRoot* GetRoot();
    /// 0 for top-level rows
    int32_t GetDepth() const;
    /// Whether the row is somewhere below the node.
    bool PathContains(const CListSheetNode& node) const;
    /// The outer neighbour above the first row is the root. Null if there is no neighbour.
    virtual CListSheetSlot* GetNeighborAbove(CFlags<uint32_t> neighbors);
    virtual CListSheetSlot* GetNeighborBelow(CFlags<uint32_t> neighbors);

    virtual bool IsSelected() const { return fIsSelected; }
    virtual void SetSelected(bool selected) { fIsSelected = selected; }

    // Sizes are cached until they are invalidated. The total size includes the rows of open nodes.
    virtual void InvalidateSlotSize();
    /// Returns whether the size changed.
    virtual bool UpdateSlotSize();
    virtual CPointL GetSlotSize();
    /// The size of the rows below this one
    virtual CPointL GetContentSize() { return {}; }
    virtual CPointL GetTotalSize() { return GetSlotSize(); }
    /// Where the row starts in the sheet. None if one of the nodes that contain it is closed.
    virtual std::optional<int32_t> GetSlotOffset();
    virtual std::optional<CRectL> GetSlotRect();
    virtual std::optional<CRectL> GetTotalRect();

    /// Whether all nodes that contain the row are open.
    virtual bool IsExposed() const;
    virtual void Expose();
    virtual void Redraw(ERepaint when);

    /// Draws the rows between `top` and `bottom`, and subtracts them from the region.
    virtual void Draw(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth);
    virtual void DrawSlot(const CRegion& region, const CRectL& rect, int32_t depth);
    /// Finds the row at the vertical position `at`, among this row, which starts at `y`, and those below it.
    /// `y` is set to the start of the row found.
    virtual CListSheetSlot* FindLocation(int32_t at, int32_t& y);

    virtual bool RolloverTest(const CPointL& at, int32_t& part);
    /// Can set `selectsFirst` to have the row selected before the menu opens.
    virtual CMenu* GetSlotContextMenu(bool& selectsFirst);
    virtual void PositionSlotContextMenu(CPointL& at);
    virtual void SetSlotCursor(const CMouseState& state, const CPointL& at);
    virtual void SetSlotContextCursor(const CMouseState& state, const CPointL& at);
    virtual void ClickSlot(const CMouseClick& click, const CPointL& at);
    virtual void ClickSlotContext(const CMouseClick& click, const CPointL& at);
    virtual bool MultiClickSlot(const CMouseClick& click, uint32_t count, const CPointL& at);

    // Called while the row is selected or its menu is open
    virtual bool HandleMenu(const CMenuMessage&) { return false; }
    virtual bool HandleCommand(const CCommandMessage&) { return false; }
    virtual bool HandleValue(const CValueMessage&) { return false; }
    virtual bool HandleKeyboard(const CKeyboardMessage&) { return false; }

protected:
    virtual CPointL CalculateSlotSize() = 0;

    /// Spans the full width of the sheet.
    CRectL RectAt(int32_t y, int32_t height) const;

private:
    CListSheetNode* const fParent;
    CPointL fSize;
    bool fHasSize = false;
    bool fIsSelected = false;
};

} // namespace Teskar
