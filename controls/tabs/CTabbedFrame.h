#pragma once

#include "controls/tabs/TabStrip.h"
#include "layout/LayoutConstants.h"
#include "views/panes/CSwitchPane.h"

namespace Teskar {

class CMenu;
class CTabbedPane;

/// Pages with tabs. Clicking a tab shows its page and reports the change; a small arrow on the right opens
/// the page's menu. Pages are numbered from 1; 0 means none.
class CTabbedFrame : public CSwitchPane {
public:
    CTabbedFrame(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, ETabStyle style, const CFont& labelFont, const CFont& boldLabelFont, CObjID caseID);
    CTabbedFrame(CView& parent, CJorvane& layout);
    ~CTabbedFrame() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static CTabMetrics CalculateMetrics(ETabStyle style, const CFont& boldFont);

    virtual uint32_t TabCount() const { return GetCaseCount(); }
    virtual uint32_t VisibleTabCount() const;
    virtual CTabbedPane* GetTabPane(uint32_t index) const;
    virtual CTabbedPane* GetSelectedPane() const;
    virtual uint32_t GetSelectedIndex() const { return GetCaseIndex(); }

    // Show a page and report the change, unless the page is already shown.
    virtual void SelectID(CObjID id);
    virtual void SelectIndex(uint32_t index);
    virtual void SelectPane(CTabbedPane* page);

    // If the current page is hidden, the nearest one before it is shown instead, or else the one after it.
    virtual void SetTabVisibleID(CObjID id, bool visible);
    virtual void SetTabVisibleIndex(uint32_t index, bool visible);
    virtual void SetTabVisiblePane(CTabbedPane* page, bool visible);

    /// Call this when a title has changed.
    virtual void InvalidateTabGraphics() { fTabsBounds = {}; }
    virtual void UpdateTabGraphics();
    virtual CRectL GetInnerBounds() const;
    virtual CRectL GetFlyoutBox() const;
    virtual CTabbedPane* PointToTab(const CPointL& point);

    void GetInterior(CRectL& interior, uint32_t part) const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void InsertChild(uint32_t index, CPane* pane) override;
    void RemoveChild(CPane* pane) override;
    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override;
    void MouseMove(const CMouseState& state) override;
    void MouseMoveContextual(const CMouseState& state) override;
    void MouseLeave() override;
    void SetTip(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;

protected:
    virtual void DrawTab(const CTabbedPane& page, bool isSelected, bool hasFlyout);
    virtual void DrawTabHeader(const CRegion& region);
    virtual void DrawTabBody(const CRegion& region);

    virtual void SetTabRollover(uint32_t index, ERepaint when);
    virtual void SetPopupState(CFlags<uint32_t> state, ERepaint when);
    virtual void HandleTabClick(const CMouseClick& click, CTabbedPane& page);
    virtual void HandleFlyoutClick(const CMouseClick& click, CMenu& menu);

private:
    std::vector<CTabbedPane*> VisibleTabs() const;
    /// The pages whose tabs are visible, the front-most first
    std::vector<CTabbedPane*> TabsFromFront() const;
    bool IsIconBar() const { return fStyle == ETabStyle::IconBar; }
    /// The row of tabs, without the title below it in an icon bar
    CRectL HeaderRect() const;
    CMenu* ShownFlyoutMenu() const;
    void HandleRollover(const CMouseState& state);
    void DrawIconTab(const CTabbedPane& page, bool isSelected);
    void DrawTitleBand(const CTabbedPane* selected);

    ETabStyle fStyle;
    CFont fLabelFont;
    CFont fBoldLabelFont;
    CTabMetrics fMetrics;
    /// The bounds for which the tabs were laid out; empty if they have to be laid out again
    CRectL fTabsBounds;
    CTabbedPane* fPressedPage = nullptr;
    uint32_t fRolloverIndex = 0;
    /// `EPressState` bits for the arrow
    CFlags<uint32_t> fPopupState;
};

} // namespace Teskar
