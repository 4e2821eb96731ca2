/*
 * Connects a panel to the dock that shows it. The panel points back to its pane, so the
 * constructors set that link and LeavePanel has to clear it before the pane goes away. The tab
 * index is kept here, in the panel and usually in the view's id, and SetTabIndex changes them
 * together. Selecting a tab goes through its dock and stack, and resizing a visible pane can store
 * the new size in the panel.
 */
#include "controls/tabs/CTabPane.h"

#include "app/DisposeLater.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/CTabStack.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

namespace {

constexpr uint32_t kIDCount = 100;

class CTabPaneBuilder : public CPaneBuilder<CTabPane> {
public:
    using CPaneBuilder::CPaneBuilder;

    void SetGlobals(CJorvane& layout) const override
    {
        layout.SetGlobal_num32("kTab_DefaultPanelWidth", CTabDock::kDefaultWidth);
        layout.SetGlobal_num32("kTab_DefaultPanelHeight", 96);
    }
};

const CTabPaneBuilder gTabPaneBuilder("CTabPane");

CRectL KivDockFrame(const CView& parent, const CJorvane& layout)
{
    // In a dock, the layout supplies only the width and height; the dock decides on the position.
    if (const auto* const dock = dynamic_cast<const CTabDock*>(&parent))
        return dock->PanelBounds(KivWidth(layout, &parent), KivHeight(layout, &parent));
    return KivFrame(layout, &parent);
}

} // namespace

const CObjID kID_TabPane("teskar/tab/pane", kIDCount, 0);
const CObjID kID_TabStack("teskar/tab/stack", kIDCount, 0);
const CObjID kID_TabDock("teskar/tab/dock", kIDCount, 0);

CTabPane::CTabPane(CTabPanel& panel, CTabDock& dock, CFlags<uint32_t> options)
    : CPane(dock, dock.PanelBounds(panel.GetPanelSize().x, panel.GetPanelSize().y),
        options.Bits() | kView_Invisible | kView_Target, kBind_FixedTopLeft,
        CObjID(kID_TabPane.Value() + panel.GetTabIndex()))
    , fPanel(&panel)
    , fDock(&dock)
    , fIndex(panel.GetTabIndex())
{
    panel.SetTabPane(this);
}

CTabPane::CTabPane(CView& parent, CJorvane& layout)
    : CTabPane(parent, layout, static_cast<CTabPanel*>(layout.ClientData()))
{
}

CTabPane::CTabPane(CView& parent, CJorvane& layout, CTabPanel& panel)
    : CTabPane(parent, layout, &panel)
{
}

CTabPane::CTabPane(CView& parent, CJorvane& layout, CTabPanel* panel)
    : CPane(parent, layout, KivDockFrame(parent, layout),
        KivViewOptions(layout, kView_NoOptions).Bits() | kView_Invisible | kView_Target, kBind_FixedTopLeft,
        KivViewID(layout, kID_NULL))
    , fPanel(panel)
    , fDock(dynamic_cast<CTabDock*>(&parent))
{
    if (panel) {
        fIndex = panel->GetTabIndex();
        const CPointL size = GetView().Size();
        // A limit that the layout leaves out defaults to the initial size, so a panel without
        // limits has a fixed size.
        panel->SetPanelLimits(size,
            { layout.Get_num32("panel_min_x", size.x), layout.Get_num32("panel_min_y", size.y) },
            { layout.Get_num32("panel_max_x", size.x), layout.Get_num32("panel_max_y", size.y) });
    }
    // An id from the layout takes precedence over the one made from the tab index.
    if (!ID())
        ID(CObjID(kID_TabPane.Value() + fIndex));
    if (panel)
        panel->SetTabPane(this);
}

CTabPane::~CTabPane()
{
    LeavePanel();
    DestructPane();
}

void CTabPane::PrepareDisposal()
{
    LeavePanel();
    CPane::PrepareDisposal();
}

void CTabPane::LeavePanel()
{
    // Both PrepareDisposal and the destructor come here. The exchange makes the second call do
    // nothing, so it can't clear a pane that the panel has been given since.
    if (CTabPanel* const panel = std::exchange(fPanel, nullptr))
        panel->SetTabPane(nullptr);
}

void CTabPane::SetDock(CTabDock* dock)
{
    fDock = dock;
    // The old rectangle means nothing outside the dock.
    if (!dock)
        fTabRect = {};
}

void CTabPane::SetTabIndex(uint32_t index)
{
    fIndex = index;
    // Keep ids that the application has set.
    if (ID().InRange(kID_TabPane, CObjID(kID_TabPane.Value() + kIDCount - 1)))
        ID(CObjID(kID_TabPane.Value() + index));
    if (fPanel)
        fPanel->SetTabIndex(index);
}

bool CTabPane::IsLastTab() const
{
    // False without a dock, which is why IsOnlyTabInEnclosure can use fDock once IsOnlyTabInDock
    // has returned true.
    return fDock && fIndex + 1 == fDock->TabCount();
}

bool CTabPane::IsOnlyTabInDock() const
{
    return IsFirstTab() && IsLastTab();
}

bool CTabPane::IsOnlyTabInEnclosure() const
{
    return IsOnlyTabInDock() && fDock->IsOnlyDock();
}

void CTabPane::Select()
{
    // A tab that is already selected changes nothing, so this doesn't expand its dock if that is
    // collapsed.
    if (!fDock || fDock->SelectedTab() == this)
        return;
    const CEventScope event;
    CTabDock& dock = *fDock;
    dock.SetSelectedTab(this);
    dock.GetStack().Rearrange();
    dock.Expand();
}

void CTabPane::RecordPanelSize()
{
    if (!fPanel)
        return;
    const bool isExpanded = fDock && !fDock->IsCollapsed();
    // The height of a collapsed dock's pane isn't worth keeping, so the earlier one stays. A panel
    // of 200 by 96 that is widened to 220 while collapsed is recorded as 220 by 96.
    fPanel->SetPanelSize({ GetView().Width(), isExpanded ? GetView().Height() : fPanel->GetPanelSize().y });
}

void CTabPane::AdjustView(const CRectL& change)
{
    CPane::AdjustView(change);
    // Hidden panes and resizes that the stack doesn't want recorded leave the panel's size alone.
    if (IsVisible() && fDock && fDock->GetStack().RecordPanelResizes())
        RecordPanelSize();
}

} // namespace Teskar
