/*
 * Carries out tab moves after the drag that asked for them. Post queues an event with the tab and
 * either a target dock or a screen position; Execute then calls MoveTo or TearOff. Both take the
 * tab out of its old dock, give its panel a new location and have the destination show it.
 */
#include "controls/tabs/CTabEvent.h"

#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "controls/tabs/CTabEnclosure.h"
#include "controls/tabs/CTabHub.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/CTabStack.h"

namespace Teskar {

namespace {

constexpr int8_t kPriority = 50;

enum class EPane { Keep, Delete };

/// Removes a tab from its dock, and an empty dock from its stack. Returns whether that affects the layout.
bool TakeOut(CTabPane& tab, EPane what)
{
    CTabDock& dock = *tab.GetDock();
    const bool wasSelected = dock.RemoveTab(tab.GetTabIndex(), what == EPane::Keep);
    // The only dock of a stack stays even when it is empty.
    if (dock.TabCount() > 0 || dock.IsOnlyDock())
        return wasSelected;
    dock.GetStack().RemoveDock(dock.GetDockIndex());
    return true;
}

} // namespace

CTabEvent::CTabEvent(CTabPane& tab, CTabDock* dock, ETabDrag mode, const CPointL& topLeft)
    : CProcessEvent(kPriority)
    , fTab(&tab)
    , fDock(dock)
    , fMode(mode)
    , fTopLeft(topLeft)
{
}

void CTabEvent::Post(CTabPane& tab, CTabDock& dock, ETabDrag mode)
{
    CProcess::Get()->PostProcessEvent(std::make_unique<CTabEvent>(tab, &dock, mode, CPointL()));
}

void CTabEvent::Post(CTabPane& tab, const CPointL& topLeft)
{
    CProcess::Get()->PostProcessEvent(std::make_unique<CTabEvent>(tab, nullptr, ETabDrag::None, topLeft));
}

void CTabEvent::VoidMessenger(const CMessenger* messenger)
{
    // Losing either end cancels the move, because IsValid looks at fTab alone.
    if (messenger == fTab || messenger == fDock)
        fTab = nullptr;
}

void CTabEvent::Execute()
{
    const CEventScope event;
    auto* const tab = dynamic_cast<CTabPane*>(std::exchange(fTab, nullptr));
    if (!tab || !tab->GetDock())
        return;
    // A dock without a parent is no longer in a stack, so it can't take the tab.
    if (fMode == ETabDrag::None)
        TearOff(*tab);
    else if (auto* const dock = dynamic_cast<CTabDock*>(fDock); dock && dock->GetParent())
        MoveTo(*tab, *dock);
}

void CTabEvent::TearOff(CTabPane& tab) const
{
    CTabStack& stack = tab.GetDock()->GetStack();
    // Opening a new enclosure would only leave an empty one behind, so the existing one moves.
    if (tab.IsOnlyTabInEnclosure()) {
        stack.GetEnclosure().StackMove(fTopLeft);
        return;
    }
    CTabHub& hub = stack.GetHub();
    // Fetched first, since TakeOut doesn't keep the tab's pane. The panel lives on and gets a new
    // pane.
    CTabPanel& panel = *tab.GetPanel();
    if (TakeOut(tab, EPane::Delete))
        stack.Rearrange();
    const uint32_t enclosure = hub.NewEnclosureIndex();
    panel.SetLocation(enclosure, 0, 0);
    panel.SetSelected(true);
    hub.OpenEnclosure(enclosure, fTopLeft);
}

void CTabEvent::MoveTo(CTabPane& tab, CTabDock& dock) const
{
    CTabStack& from = tab.GetDock()->GetStack();
    CTabStack& to = dock.GetStack();
    CTabEnclosure& enclosure = to.GetEnclosure();
    // This also protects the target: a dock's only tab dropped on that same dock stops here, so
    // TakeOut can't remove the dock that is used below.
    if (&from == &to && StaysInPlace(tab, dock)) {
        tab.Select();
        enclosure.UpdateStack();
        return;
    }
    CTabPanel& panel = *tab.GetPanel();
    // Has to be determined while the tab is still in its dock.
    const bool wasLast = tab.IsOnlyTabInEnclosure();
    const bool isSameWindow = enclosure.GetStackWindow() == from.GetEnclosure().GetStackWindow();
    const bool showed = TakeOut(tab, isSameWindow ? EPane::Keep : EPane::Delete);
    if (&from != &to && showed)
        from.Rearrange();
    if (wasLast)
        from.GetEnclosure().StackEmpty();

    if (fMode == ETabDrag::IntoDock) {
        // The tab count is one past the last index, so a dock with tabs 0 to 2 gets the new one at
        // 3.
        panel.SetLocation(enclosure.EnclosureIndex(), dock.GetDockIndex(), dock.TabCount());
        panel.SetSelected(false);
        dock.SetSelectedTab(dock.AppendTab(panel));
    } else {
        // Read after TakeOut, which may have removed a dock further up. If the only tab of dock 0
        // goes below dock 2, that dock is now 1 and the new one gets index 2.
        const uint32_t index = dock.GetDockIndex() + (fMode == ETabDrag::NewDockBelow ? 1 : 0);
        panel.SetLocation(enclosure.EnclosureIndex(), index, 0);
        panel.SetSelected(true);
        to.InsertDock(index);
    }
    to.Rearrange();
    if (fMode == ETabDrag::IntoDock)
        dock.Expand();
}

/// Within a stack, nothing moves if a tab is dropped on its own dock, or if its dock would end up where it
/// already is.
bool CTabEvent::StaysInPlace(const CTabPane& tab, const CTabDock& dock) const
{
    const CTabDock& own = *tab.GetDock();
    if (fMode == ETabDrag::IntoDock)
        return &own == &dock;
    // For a lone tab in dock 2, a new dock at index 2 or 3 ends up in the same place. A tab with
    // neighbours does move, since it leaves them.
    const uint32_t index = dock.GetDockIndex() + (fMode == ETabDrag::NewDockBelow ? 1 : 0);
    return tab.IsOnlyTabInDock() && (index == own.GetDockIndex() || index == own.GetDockIndex() + 1);
}

} // namespace Teskar
