#pragma once

#include "controls/buttons/CCustomButton.h"
#include "graphics/CFont.h"
#include "layout/LayoutConstants.h"
#include "views/panes/CSwitchPane.h"

namespace Teskar {

class CMenu;
class CTabbedPane;

/// How the tabs of a frame lie in its header
struct CTabMetrics {
    int32_t headerHeight = 16;
    int32_t leftInset = 0;
    int32_t rightInset = 2;
    int32_t topInset = 1;
    /// At least so much of each tab shows when they are squeezed.
    int32_t leastStep = 8;
    int32_t titlePadding = 37;
    int32_t leastWidth = 43;
    int32_t overlap = 24;
};

/// Pages behind tabs. A click on a tab shows its page and reports that; the page's menu opens from a small
/// arrow at the right. Pages are counted from 1, and 0 is none.
class CTabbedFrame : public CSwitchPane {
public:
    CTabbedFrame(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, ETabStyle style, const CFont& labelFont, const CFont& boldLabelFont, CObjID caseID);
    CTabbedFrame(CView& parent, CJorvane& layout);
    ~CTabbedFrame() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static CTabMetrics CalculateMetrics(const CContext& context, ETabStyle style, const CFont& boldFont);

    virtual uint32_t TabCount() const { return GetCaseCount(); }
    virtual uint32_t VisibleTabCount() const;
    virtual CTabbedPane* GetTabPane(uint32_t index) const;
    virtual CTabbedPane* GetSelectedPane() const;
    virtual uint32_t GetSelectedIndex() const { return GetCaseIndex(); }

    // Show a page and report it, unless it is shown already.
    virtual void SelectID(CObjID id);
    virtual void SelectIndex(uint32_t index);
    virtual void SelectPane(CTabbedPane* page);

    // When the page that shows is hidden, the nearest one before it takes its place, or else one behind it.
    virtual void SetTabVisibleID(CObjID id, bool visible);
    virtual void SetTabVisibleIndex(uint32_t index, bool visible);
    virtual void SetTabVisiblePane(CTabbedPane* page, bool visible);

    /// To be called when a title has changed.
    virtual void InvalidateTabGraphics() { fTabsBounds = {}; }
    virtual void UpdateTabGraphics();
    virtual CRectL GetInnerBounds() const;
    virtual CRectL GetFlyoutBox() const;
    virtual CTabbedPane* PointToTab(const CPointL& point);

    void GetInterior(CRectL& interior, uint32_t part) const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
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
    virtual void HandleTabRollover(const CMouseState& state);
    virtual void SetPopupState(CFlags<uint32_t> state, ERepaint when);
    virtual void HandlePopupRollover(const CMouseState& state);
    virtual void HandleTabClick(const CMouseClick& click, CTabbedPane& page);
    virtual void HandleFlyoutClick(const CMouseClick& click, CMenu& menu);
    virtual void ClickTabHeader(const CMouseClick& click);

private:
    ETabStyle fStyle;
    CFont fLabelFont;
    CFont fBoldLabelFont;
    CTabMetrics fMetrics;
    /// The bounds for which the tabs lie where they are; empty when they have to be laid out
    CRectL fTabsBounds;
    CTabbedPane* fPressedPage = nullptr;
    uint32_t fRolloverIndex = 0;
    /// Of the arrow: bits of `EPressState`
    CFlags<uint32_t> fPopupState;
};

} // namespace Teskar
