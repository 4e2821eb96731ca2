/*
 * Keeps a dock's tabs, selection and collapsed state in step with the panes, their panels and the
 * stack. Inserting and removing tabs renumbers them, while a change of selection notifies the
 * panels, hides the tabs and then fits the dock to the chosen one. Panel sizes leave out the
 * header and the bar, which SetPanelSize adds and GetInterior takes off again. Collapsing reduces
 * the panel height to zero while the selected pane keeps its own, from which Expand restores the
 * dock.
 */
#include "controls/tabs/CTabDock.h"

#include "app/CCommandMessage.h"
#include "app/DisposeLater.h"
#include "controls/tabs/CTabEnclosure.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/CTabStack.h"
#include "foundation/CFirstFailure.h"
#include "foundation/CTemporaryValue.h"
#include "foundation/Numbers.h"
#include "views/ViewIds.h"

#include <algorithm>

namespace Teskar {

CTabDock::CTabDock(CTabStack& stack, const CRectL& frame, CFlags<uint32_t> options, uint32_t index)
    : CPane(stack, index, frame, options.Bits() | kView_InvalidOnActivate | kView_DrawBuffer,
        kBind_XSizeable | kBind_Top, frame.Width(), frame.Height(), CObjID(kID_TabDock.Value() + index))
    , fStack(stack)
    , fIndex(index)
{
}

CTabDock::~CTabDock()
{
    LeaveTabs();
    DestructPane();
}

void CTabDock::PrepareDisposal()
{
    LeaveTabs();
    CPane::PrepareDisposal();
}

/// Detaches the panes, which are destroyed together with the dock, so that nothing refers to them any more.
void CTabDock::LeaveTabs()
{
    fSelectedTab = fPressedTab = fLastClickedTab = nullptr;
    // The list is emptied first, so that a call coming back to the dock during the loop finds no
    // tabs.
    for (CTabPane* tab : std::exchange(fTabs, {})) {
        tab->SetDock(nullptr);
        tab->LeavePanel();
    }
}

CTabEnclosure& CTabDock::GetEnclosure() const
{
    return fStack.GetEnclosure();
}

void CTabDock::SetDockIndex(uint32_t index)
{
    fIndex = index;
    for (CTabPane* tab : fTabs)
        tab->GetPanel()->SetDockIndex(index);
}

bool CTabDock::IsBottomDock() const
{
    return fIndex + 1 == fStack.DockCount();
}

bool CTabDock::IsOnlyExpandedDock() const
{
    if (fIsCollapsed)
        return false;
    for (uint32_t index = 0; index < fStack.DockCount(); ++index) {
        if (index != fIndex && !fStack.GetDock(index)->IsCollapsed())
            return false;
    }
    return true;
}

bool CTabDock::CanGrow() const
{
    if (fIsCollapsed || !fSelectedTab)
        return false;
    const CTabPanel& panel = *fSelectedTab->GetPanel();
    return panel.GetMaximumSize().y > panel.GetMinimumSize().y;
}

bool CTabDock::CanDragBar() const
{
    // Something above the bar must be able to change its height, and something below it as well
    // unless the enclosure snaps.
    return fStack.SizeableAboveBar(fIndex) && (GetEnclosure().DoesSnap() || fStack.SizeableBelowBar(fIndex));
}

// Tabs

CTabPane* CTabDock::InsertTab(uint32_t index, CTabPanel& panel)
{
    // Reserved before the pane is attached, so that the insertion below can't run out of memory
    // and leave a child pane that isn't in the list.
    fTabs.reserve(fTabs.size() + 1);
    CTabPane* tab = panel.GetTabPane();
    if (tab) {
        AppendChild(tab);
        tab->SetDock(this);
        panel.SetDetachedPane(nullptr);
    } else {
        tab = panel.MakeTabPane(*this);
    }
    // An index past the end appends the tab. The tabs behind it move up by one, so all from here
    // on are renumbered.
    const uint32_t at = std::min(index, TabCount());
    fTabs.insert(fTabs.begin() + at, tab);
    for (uint32_t each = at; each < TabCount(); ++each)
        fTabs[each]->SetTabIndex(each);
    if (IsInitialized() && !tab->IsInitialized())
        tab->InitializeHierarchy();
    InvalidateTabGraphics();
    InvalidateView();
    return tab;
}

bool CTabDock::RemoveTab(uint32_t index, bool keep)
{
    if (index >= TabCount())
        return false;
    const CEventScope event;
    CTabPane* const tab = fTabs[index];
    const bool wasSelected = tab == fSelectedTab;
    if (wasSelected) {
        // Selects the right neighbour, or the left one if the last tab goes. For a sole tab, 0 - 1
        // wraps to the largest uint32_t, which fails the test below, so nothing is selected.
        const uint32_t next = index + 1 < TabCount() ? index + 1 : index - 1;
        SetSelectedTab(next < TabCount() ? fTabs[next] : nullptr);
    }
    // The panels notified by the selection change may have removed this tab already, in which case
    // RemoveChild has cleared its dock.
    if (!tab->GetDock())
        return wasSelected;
    if (keep) {
        RemoveChild(tab);
        tab->GetPanel()->SetDetachedPane(tab);
    } else {
        DisposeLater(tab);
    }
    return wasSelected;
}

void CTabDock::RemoveChild(CPane* pane)
{
    CPane::RemoveChild(pane);
    const auto found = std::find(fTabs.begin(), fTabs.end(), pane);
    if (found == fTabs.end())
        return;
    CTabPane* const tab = *found;
    const auto index = uint32_t(found - fTabs.begin());
    fTabs.erase(found);
    if (fSelectedTab == tab)
        fSelectedTab = nullptr;
    if (fPressedTab == tab)
        fPressedTab = nullptr;
    tab->SetDock(nullptr);
    for (uint32_t each = index; each < TabCount(); ++each)
        fTabs[each]->SetTabIndex(each);
    InvalidateTabGraphics();
    InvalidateView();
    ResetTabMultiClick();
}

void CTabDock::SetSelectedTab(CTabPane* tab)
{
    if (tab == fSelectedTab)
        return;
    const CEventScope event;
    // Set before the panels are notified, so that SelectedTab already returns the new tab if they
    // ask.
    CTabPane* const former = std::exchange(fSelectedTab, tab);
    CFirstFailure failure;
    // Panels may remove tabs when they are notified.
    for (CTabPane* each : std::vector(fTabs)) {
        if (CTabPanel* const panel = each->GetPanel())
            failure.Try([&] { panel->SetSelected(each == tab); });
        each->Hide();
        each->SetBinding(kBind_FixedTopLeft);
    }
    InvalidateView();
    if (fSelectedTab == tab)
        failure.Try([&] { ShowSelectedTab(former); });
    failure.PassOn();
}

/// Fits the tab into the space of the one shown before, if there was one.
void CTabDock::ShowSelectedTab(CTabPane* former)
{
    CTabPane* const tab = fSelectedTab;
    if (!tab) {
        // With the default extra space, a dock without a selection is 206 wide and 23 high: 16 for
        // the header and 7 for the bar.
        SetPanelSize(kDefaultWidth, 0);
        return;
    }
    CTabPanel& panel = *tab->GetPanel();
    if (former && former->GetPanel() && !GetEnclosure().DoesSnap()) {
        // Keep the size of the previous panel, as far as this one's limits allow.
        former->RecordPanelSize();
        const CPointL formerSize = former->GetPanel()->GetPanelSize();
        const CPointL minimum = panel.GetMinimumSize();
        const CPointL maximum = panel.GetMaximumSize();
        panel.SetPanelSize({ std::max(minimum.x, std::min(maximum.x, formerSize.x)),
            std::max(minimum.y, std::min(maximum.y, formerSize.y)) });
    }
    const CPointL size = panel.GetPanelSize();
    // The pane gets its full height even in a collapsed dock, because Expand reads the height from
    // it. The binding is set only after the dock has its size, so that this resize doesn't stretch
    // the pane.
    tab->SetEnclosureView(PanelBounds(size.x, size.y));
    SetPanelSize(size.x, fIsCollapsed ? 0 : size.y);
    tab->SetBinding(fIsCollapsed ? kBind_XSizeable | kBind_Top : kBind_Sizeable);
    tab->SetVisible(!fIsCollapsed);
}

// Sizes

void CTabDock::GetInterior(CRectL& interior, uint32_t) const
{
    interior = GetView();
    interior.Inset(DockExtra());
}

CRectL CTabDock::PanelBounds(int32_t width, int32_t height) const
{
    const CPointL at = Interior(0).TopLeft();
    return { at.x, at.y, at.x + width, at.y + height };
}

CPointL CTabDock::GetPanelSize() const
{
    return Interior(0).Size();
}

void CTabDock::SetPanelSize(int32_t width, int32_t height)
{
    const CRectL extra = DockExtra();
    SetViewSize(width + extra.left + extra.right, height + extra.top + extra.bottom);
}

CTabSizes CTabDock::GetSizeInfo() const
{
    const CRectL extra = DockExtra();
    const CPointL around(extra.left + extra.right, extra.top + extra.bottom);
    const CPointL most = GetMaxSize();
    if (!fSelectedTab) {
        // Without a selection the height is fixed at the header and the bar, except that a sole
        // dock with no tabs may grow up to the maximum.
        const bool isEmpty = IsOnlyDock() && fTabs.empty();
        return { around, around, { most.x, isEmpty ? most.y : around.y }, isEmpty };
    }
    // Added as double and saturated, since a panel's maximum may be so close to the int32_t limit
    // that the extra space would overflow it. In a collapsed dock all the heights are equal, so
    // dragging a bar leaves it as it is.
    const auto withExtra = [&](const CPointL& panel) {
        return CPointL(Saturate<int32_t>(double(panel.x) + around.x),
            fIsCollapsed ? around.y : Saturate<int32_t>(double(panel.y) + around.y));
    };
    const CTabPanel& panel = *fSelectedTab->GetPanel();
    return { withExtra(panel.GetPanelSize()), withExtra(panel.GetMinimumSize()),
        withExtra(panel.GetMaximumSize()), true };
}

void CTabDock::Collapse()
{
    if (fIsCollapsed)
        return;
    const CEventScope event;
    if (fSelectedTab) {
        // The size is recorded and the binding changed before the dock shrinks, so that the pane
        // keeps its height.
        fSelectedTab->RecordPanelSize();
        fSelectedTab->SetBinding(kBind_XSizeable | kBind_Top);
        fSelectedTab->Hide();
    }
    SetPanelSize(GetPanelSize().x, 0);
    fIsCollapsed = true;
    FollowPanelSize();
}

void CTabDock::Expand()
{
    if (!fIsCollapsed)
        return;
    const CEventScope event;
    // IsExpanding returns true until this method ends, and so also while the stack is rearranged.
    const CTemporaryValue expanding(fIsExpanding, true);
    fIsCollapsed = false;
    SetPanelSize(GetPanelSize().x, fSelectedTab ? fSelectedTab->GetView().Height() : 0);
    if (fSelectedTab) {
        fSelectedTab->SetBinding(kBind_Sizeable);
        fSelectedTab->Show();
    }
    FollowPanelSize();
}

// Collapse and Expand call this last, so that the stack is rearranged with the final flag and
// size.
void CTabDock::FollowPanelSize()
{
    InvalidateView();
    fStack.Rearrange();
    ResetTabMultiClick();
}

bool CTabDock::HandleCommand(const CCommandMessage& message)
{
    // The stack uses bindings chosen for this dock while its size box is in use, and the default
    // ones afterwards.
    if (message.ID() == kMsg_SizeBoxBegin)
        fStack.SetSizeBindings(fIndex);
    else if (message.ID() == kMsg_SizeBoxEnd)
        fStack.SetDefaultBindings();
    else
        return CPane::HandleCommand(message);
    return true;
}

} // namespace Teskar
