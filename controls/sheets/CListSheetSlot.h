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

/// What counts as a row's neighbour besides the rows of the same node
enum ERowNeighbors : uint32_t {
    kNeighbor_Sibling = 0,
    /// The rows of open nodes
    kNeighbor_Inner = 0x1,
    /// The row's own node above it, and what follows that node below it
    kNeighbor_Outer = 0x2,
    /// Whatever is seen next to the row
    kNeighbor_Seen = 0x3,
};

/// A row of a list sheet. Its node owns it. Subclasses give it a size and draw it; all that they don't do
/// themselves is left to the sheet. Points are counted from the row's top left corner.
class CListSheetSlot {
public:
    explicit CListSheetSlot(CListSheetNode* parent)
        : fParent(parent)
    {
    }
    CListSheetSlot(const CListSheetSlot&) = delete;
    CListSheetSlot& operator=(const CListSheetSlot&) = delete;
    virtual ~CListSheetSlot() = default;

    // The tree. The root is no row, and has no parent.
    CListSheetNode* GetParent() const { return fParent; }
    virtual CListSheetNode* AsNode() { return nullptr; }
    virtual CListSheetRoot* AsRoot() { return nullptr; }
    virtual CListSheet* GetSheet() const;
    virtual CListSheetRoot* GetRoot();
    /// 0 for the rows of the root
    int32_t GetDepth() const;
    /// Whether the row is somewhere below the node.
    bool PathContains(const CListSheetNode& node) const;
    /// Above the first row is the root. Null at the end.
    virtual CListSheetSlot* GetNeighborAbove(CFlags<uint32_t> neighbors);
    virtual CListSheetSlot* GetNeighborBelow(CFlags<uint32_t> neighbors);

    virtual bool IsSelected() const { return fIsSelected; }
    virtual void SetSelected(bool selected) { fIsSelected = selected; }

    // Sizes are kept until they are invalidated. The total size includes open rows below.
    virtual void InvalidateSlotSize();
    /// Answers whether it is another size than before.
    virtual bool UpdateSlotSize();
    virtual CPointL GetSlotSize();
    /// Of the rows below
    virtual CPointL GetContentSize() { return {}; }
    virtual CPointL GetTotalSize() { return GetSlotSize(); }
    /// Where the row begins in the sheet. None while a node above it is closed.
    virtual std::optional<int32_t> GetSlotOffset();
    virtual std::optional<CRectL> GetSlotRect();
    virtual std::optional<CRectL> GetTotalRect();

    /// Whether all nodes above are open.
    virtual bool IsExposed() const;
    virtual void Expose();
    virtual void Redraw(ERepaint when);

    /// Draws what lies between `top` and `bottom`, and takes that out of the region.
    virtual void Draw(CRegion& region, int32_t top, int32_t bottom, int32_t y, int32_t depth);
    virtual void DrawSlot(const CRegion& region, const CRectL& rect, int32_t depth);
    /// The row at a height of the sheet, of this one at `y` and those below it. `y` becomes its own.
    virtual CListSheetSlot* FindLocation(int32_t at, int32_t& y);

    virtual bool RolloverTest(const CPointL& at, int32_t& part);
    /// May ask for the row to be selected before the menu opens.
    virtual CMenu* GetSlotContextMenu(bool& selectsFirst);
    virtual void PositionSlotContextMenu(CPointL& at);
    virtual void SetSlotCursor(const CMouseState& state, const CPointL& at);
    virtual void SetSlotContextCursor(const CMouseState& state, const CPointL& at);
    virtual void ClickSlot(const CMouseClick& click, const CPointL& at);
    virtual void ClickSlotContext(const CMouseClick& click, const CPointL& at);
    virtual bool MultiClickSlot(const CMouseClick& click, uint32_t count, const CPointL& at);

    // While the row is selected, or its menu open
    virtual bool HandleMenu(const CMenuMessage&) { return false; }
    virtual bool HandleCommand(const CCommandMessage&) { return false; }
    virtual bool HandleValue(const CValueMessage&) { return false; }
    virtual bool HandleKeyboard(const CKeyboardMessage&) { return false; }

protected:
    virtual CPointL CalculateSlotSize() = 0;

    /// Across the whole sheet
    CRectL RectAt(int32_t y, int32_t height) const;

private:
    CListSheetNode* const fParent;
    CPointL fSize;
    bool fHasSize = false;
    bool fIsSelected = false;
};

} // namespace Teskar
