#pragma once

#include "controls/sheets/CListSheetNode.h"
#include "controls/sheets/CSheet.h"

namespace Teskar {

/// What else to do when revealing a row
enum ERevealOptions : uint32_t {
    kReveal_Scroll = 0x1,
    kReveal_Select = 0x2,
    /// Also opens the row itself.
    kReveal_Open = 0x4,
    /// Repaints the sheet before scrolling.
    kReveal_Update = 0x8,
};

/// A list of rows that can be opened to show others below them. One row can be selected. The sheet doesn't
/// send any messages itself: what rows show and do is up to their classes.
class CListSheet : public CSheet {
public:
    CListSheet(
        CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id);
    CListSheet(CView& parent, CJorvane& layout);
    ~CListSheet() override;

    virtual CListSheetRoot& GetRoot();
    /// Appends the top-level rows, whose parent is the root.
    virtual void BuildRoot(CListSheetNode::CRows&) { }
    /// Called when a row is removed from the tree, just before it is destroyed.
    virtual void VoidSlot(CListSheetSlot& row);

    // Call `UpdateSheet` after changing the tree. The functions below it do so automatically.
    void InvalidateSheetSize() { fHasSize = false; }
    virtual void UpdateSheet(ERepaint when);
    virtual bool UpdateNodeChildren(CListSheetNode& node, ERepaint when);
    virtual bool RefreshNodeChildren(CListSheetNode& node, ERepaint when);
    virtual void SetNodeOpen(CListSheetNode& node, bool open, ERepaint when);
    void ToggleNode(CListSheetNode& node, ERepaint when) { SetNodeOpen(node, !node.IsOpen(), when); }
    virtual void SetChildrenOpen(CListSheetNode& node, bool open, ERepaint when);

    // The selection
    CListSheetSlot* GetSelectedSlot() const { return fSelected; }
    /// Returns whether the selection changed.
    virtual bool SetSelectedSlot(CListSheetSlot* row, ERepaint when);
    bool SelectNone(ERepaint when) { return SetSelectedSlot(nullptr, when); }
    virtual void SelectionChanged(ERepaint) { }

    /// Opens the nodes that contain the row. See `ERevealOptions` for the rest.
    virtual void RevealSlot(CListSheetSlot& row, CFlags<uint32_t> how);
    virtual void ScrollSlotIntoView(CListSheetSlot& row, bool onlyExpose);
    virtual void ScrollTreeIntoView(CListSheetNode& node, bool onlyExpose);
    /// `top` is set to the top of the row.
    virtual CListSheetSlot* GetSlotByLocation(const CPointL& point, int32_t* top = nullptr);

    // Drawing
    virtual void RedrawSlot(CListSheetSlot& row, ERepaint when);
    virtual void RedrawTree(CListSheetNode& node, ERepaint when);
    virtual void EraseSlot(CListSheetSlot& row, const CRegion& region, const CRectL& rect, int32_t depth);
    virtual void DrawSheetBackground(const CRegion& region);

    // The mouse
    int32_t GetRolloverPart() const { return fRolloverPart; }
    /// The row whose menu is open
    CListSheetSlot* GetContextSlot() const { return fContext; }
    virtual void SetRolloverSlot(CListSheetSlot* row, int32_t part, ERepaint when);
    void HandleRollover(const CMouseState& state) override;
    virtual void SetSheetSlotCursor(CListSheetSlot& row, const CMouseState& state, const CPointL& at);
    virtual void SetSheetSlotContextCursor(CListSheetSlot& row, const CMouseState& state, const CPointL& at);
    void ClickNothing(const CMouseClick& click) override;
    virtual void ClickSheetSlot(CListSheetSlot& row, const CMouseClick& click, const CPointL& at);
    virtual void ClickSheetSlotContext(CListSheetSlot& row, const CMouseClick& click, const CPointL& at);
    /// Opens or closes a node.
    virtual bool MultiClickSheetSlot(
        CListSheetSlot& row, const CMouseClick& click, uint32_t count, const CPointL& at);
    virtual CMenu* GetSheetSlotContextMenu(CListSheetSlot&, bool& /*selectsFirst*/)
    {
        return GetSheetContextMenu();
    }
    virtual void PositionSheetSlotContextMenu(CListSheetSlot& row, CPointL& at);
    virtual void ClickContextMenu(const CMouseClick& click, CMenu& menu, CListSheetSlot& row);

    // Keys
    virtual bool HandleKeyNavigation(const CKeyboardMessage& message);
    void NavigateToTop();
    void NavigateDown();
    void NavigateToBottom();
    void NavigateUp();

    void InitializeView() override;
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
    virtual std::unique_ptr<CListSheetRoot> MakeRoot();

private:
    struct CHit;

    /// The row at a point, if the sheet is enabled and active
    CHit FindUsable(const CPointL& point);
    void RedrawRect(const std::optional<CRectL>& rect, ERepaint when);
    void ScrollToPart(const std::optional<CRectL>& rect, bool onlyExpose);
    /// Selects a row and scrolls to it. Ignores the root, which counts as the neighbour above the first row.
    void GoTo(CListSheetSlot* row);
    template <typename Message>
    bool OfferToRows(const Message& message, bool (CListSheetSlot::*handle)(const Message&));

    std::unique_ptr<CListSheetRoot> fRoot;
    CListSheetSlot* fSelected = nullptr;
    CListSheetSlot* fRollover = nullptr;
    CListSheetSlot* fContext = nullptr;
    CListSheetSlot* fClicked = nullptr;
    int32_t fRolloverPart = 0;
    bool fHasSize = false;
};

} // namespace Teskar
