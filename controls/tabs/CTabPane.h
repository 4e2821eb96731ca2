#pragma once

#include "views/CPane.h"

namespace Teskar {

class CTabDock;
class CTabPanel;

// Each is the first of a hundred ids, one for each position.
extern const CObjID kID_TabPane;
extern const CObjID kID_TabStack;
extern const CObjID kID_TabDock;

/// Shows a panel in a dock of tabs. It is hidden while another tab is selected.
class CTabPane : public CPane {
public:
    CTabPane(CTabPanel& panel, CTabDock& dock, CFlags<uint32_t> options);
    /// The panel is the layout's client data, if any.
    CTabPane(CView& parent, CJorvane& layout);
    CTabPane(CView& parent, CJorvane& layout, CTabPanel& panel);
    ~CTabPane() override;

    /// Null once the pane has been detached from its panel.
    CTabPanel* GetPanel() const { return fPanel; }
    /// Null while the pane isn't in a dock.
    CTabDock* GetDock() const { return fDock; }
    virtual void SetDock(CTabDock* dock);
    uint32_t GetTabIndex() const { return fIndex; }
    virtual void SetTabIndex(uint32_t index);
    /// In the dock's coordinates
    const CRectL& GetTabRect() const { return fTabRect; }
    void PlaceTab(const CRectL& rect) { fTabRect = rect; }

    bool IsFirstTab() const { return fIndex == 0; }
    bool IsLastTab() const;
    bool IsOnlyTabInDock() const;
    bool IsOnlyTabInEnclosure() const;

    virtual void Select();
    /// Stores the current size in the panel.
    virtual void RecordPanelSize();
    /// Detaches the pane from its panel.
    void LeavePanel();

    void AdjustView(const CRectL& change) override;
    void PrepareDisposal() override;

private:
    CTabPane(CView& parent, CJorvane& layout, CTabPanel* panel);

    CTabPanel* fPanel;
    CTabDock* fDock;
    uint32_t fIndex = 0;
    CRectL fTabRect;
};

} // namespace Teskar
