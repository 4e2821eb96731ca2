#pragma once

#include "graphics/CBrush.h"
#include "graphics/CFont.h"
#include "views/CPane.h"

namespace Teskar {

class CMenu;
class CTabEnclosure;
class CTabHub;
class CTabPane;
class CTabPanel;
class CTabStack;

/// Where a dragged tab goes when it is dropped over a dock.
enum class ETabDrag : uint32_t { None, IntoDock, NewDockAbove, NewDockBelow };

/// The size of something in a stack, and its limits.
struct CTabSizes {
    CPointL size;
    CPointL minimum;
    CPointL maximum;
    bool isSizeable = false;
};

/// A group of tabs, one of which shows its panel. Dragging the bar below it resizes the docks. A collapsed
/// dock only shows its tabs and the bar.
class CTabDock : public CPane {
public:
    static constexpr int32_t kDefaultWidth = 206;
    static constexpr int32_t kHeaderHeight = 16;
    static constexpr int32_t kBarHeight = 7;

    CTabDock(CTabStack& stack, const CRectL& frame, CFlags<uint32_t> options, uint32_t index);
    ~CTabDock() override;

    CTabStack& GetStack() const { return fStack; }
    CTabEnclosure& GetEnclosure() const;
    uint32_t GetDockIndex() const { return fIndex; }
    virtual void SetDockIndex(uint32_t index);
    /// This dock's share of the stack's space for panels
    double GetProportion() const { return fProportion; }
    void SetProportion(double proportion) { fProportion = proportion; }

    bool IsTopDock() const { return fIndex == 0; }
    bool IsBottomDock() const;
    bool IsOnlyDock() const { return IsTopDock() && IsBottomDock(); }
    bool IsOnlyExpandedDock() const;
    /// Whether the dock's panel is visible and its height can change.
    bool CanGrow() const;
    /// Whether dragging the bar would resize any docks.
    bool CanDragBar() const;

    // Tabs
    virtual uint32_t TabCount() const { return uint32_t(fTabs.size()); }
    virtual CTabPane* GetTab(uint32_t index) const { return fTabs[index]; }
    virtual CTabPane* SelectedTab() const { return fSelectedTab; }
    virtual void SetSelectedTab(CTabPane* tab);
    /// Uses the pane that the panel has kept, or has the panel create one.
    virtual CTabPane* InsertTab(uint32_t index, CTabPanel& panel);
    virtual CTabPane* AppendTab(CTabPanel& panel) { return InsertTab(TabCount(), panel); }
    virtual CTabPane* PrependTab(CTabPanel& panel) { return InsertTab(0, panel); }
    /// Returns whether the tab was selected. If the pane is kept, its panel takes ownership of it.
    virtual bool RemoveTab(uint32_t index, bool keep);
    /// Call this when a title has changed.
    virtual void InvalidateTabGraphics() { fTabsBounds = {}; }
    virtual void UpdateTabGraphics();

    // Sizes
    /// The space needed around a panel
    virtual CRectL DockExtra() const { return { 0, kHeaderHeight, 0, kBarHeight }; }
    virtual CRectL PanelBounds(int32_t width, int32_t height) const;
    virtual CPointL GetPanelSize() const;
    virtual void SetPanelSize(int32_t width, int32_t height);
    virtual CTabSizes GetSizeInfo() const;

    virtual bool IsCollapsed() const { return fIsCollapsed; }
    virtual bool IsExpanding() const { return fIsExpanding; }
    virtual void Collapse();
    virtual void Expand();
    virtual void SetCollapsed(bool collapsed) { collapsed ? Collapse() : Expand(); }
    virtual void ToggleCollapsed() { SetCollapsed(!IsCollapsed()); }

    virtual CRectL GetPopupBox() const;

    void GetInterior(CRectL& interior, uint32_t part) const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    CFont LabelFont() const override;
    CFont BoldLabelFont() const override;
    CFont ControlFont() const override { return LabelFont(); }
    CFont PushButtonFont() const override { return LabelFont(); }
    void RemoveChild(CPane* pane) override;
    void PrepareDisposal() override;
    void DrawView(const CViewState& state) override;
    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override { HandlePopupRollover(state); }
    void MouseMove(const CMouseState& state) override { HandlePopupRollover(state); }
    void MouseMoveContextual(const CMouseState& state) override { HandlePopupRollover(state); }
    void MouseLeave() override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override { ClickDock(click, 1); }
    bool MultiClick(const CMouseClick& click, uint32_t count) override;
    CView* DragTarget(CDrop& drop) override;
    void DragMove(CDrop& drop) override;
    void DragLeave(CDrop& drop) override;
    void DragDrop(CDrop& drop) override;
    bool HandleCommand(const CCommandMessage& message) override;

protected:
    virtual void DrawTab(const CTabPane& tab, bool isSelected, bool hasFlyout);
    virtual void DrawTabHeader();
    virtual void DrawTabBody();
    virtual void DrawDragBar();

    virtual void SetPopupState(CFlags<uint32_t> state, ERepaint when);
    virtual void HandlePopupRollover(const CMouseState& state);
    virtual void HandleTabClick(const CMouseClick& click, CTabPane& tab);
    virtual void HandlePopupClick(const CMouseClick& click, CMenu& menu);
    virtual void ClickTabHeader(const CMouseClick& click, uint32_t count);
    virtual void ClickDragBar(const CMouseClick& click);
    virtual void ClickDock(const CMouseClick& click, uint32_t count);

private:
    CRectL HeaderRect() const;
    CRectL BodyRect() const;
    CRectL BarRect() const;
    CBrush BodyBrush() const;
    /// Null if there is none.
    CTabPane* PointToTab(const CPointL& point);
    CMenu* ShownFlyoutMenu() const;
    void ResetTabMultiClick();
    void ShowSelectedTab(CTabPane* former);
    void FollowPanelSize();
    void LeaveTabs();
    ETabDrag DropModeAt(const CPointL& point) const;
    CRegion DropFeedback() const;
    void SetDropMode(ETabDrag mode);

    CTabStack& fStack;
    uint32_t fIndex;
    double fProportion = 1;
    bool fIsCollapsed = false;
    bool fIsExpanding = false;
    std::vector<CTabPane*> fTabs;
    CTabPane* fSelectedTab = nullptr;
    CTabPane* fPressedTab = nullptr;
    /// To detect double clicks
    CTabPane* fLastClickedTab = nullptr;
    /// The bounds for which the tabs were laid out; empty if they have to be laid out again
    CRectL fTabsBounds;
    ETabDrag fDropMode = ETabDrag::None;
    /// `EPressState` bits for the arrow
    CFlags<uint32_t> fPopupState;
};

} // namespace Teskar
