/*
 * Turns mouse input and dragged tabs into changes of the dock. A click goes by its position to the
 * tabs, the flyout button or the drag bar; a click on a tab runs a drag first and selects the tab
 * afterwards if nothing accepted the drag. While a tab is dragged over the dock, fDropMode holds
 * what a drop would do, and the drawing code shows it. A drop that moves the tab is posted as a
 * CTabEvent, while one on the tab's own dock just selects it.
 */
#include "app/CCursor.h"
#include "app/DisposeLater.h"
#include "controls/buttons/CCustomButton.h"
#include "controls/tabs/CTabBarTracker.h"
#include "controls/tabs/CTabDock.h"
#include "controls/tabs/CTabDrag.h"
#include "controls/tabs/CTabEnclosure.h"
#include "controls/tabs/CTabEvent.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/CTabStack.h"
#include "controls/tabs/TabStrip.h"
#include "foundation/CTemporaryValue.h"

namespace Teskar {

namespace {

/// The dragged tab, or null if the hub's docks can't accept it
CTabPane* DraggedTab(const CDrop& drop, const CTabHub& hub)
{
    const auto* const drag = dynamic_cast<const CTabDrag*>(drop.Drag());
    // A tab without a dock gives null as well, so the stack is never looked up through a null
    // dock.
    const CTabDock* const dock = drag ? drag->GetTab().GetDock() : nullptr;
    return dock && &dock->GetStack().GetHub() == &hub ? &drag->GetTab() : nullptr;
}

} // namespace

// Geometry

CRectL CTabDock::HeaderRect() const
{
    const CRectL& view = GetView();
    return { view.left, view.top, view.right, view.top + kHeaderHeight };
}

CRectL CTabDock::BodyRect() const
{
    const CRectL& view = GetView();
    return { view.left, view.top + kHeaderHeight, view.right, view.bottom - kBarHeight };
}

CRectL CTabDock::BarRect() const
{
    const CRectL& view = GetView();
    return { view.left, view.bottom - kBarHeight, view.right, view.bottom };
}

CRectL CTabDock::GetPopupBox() const
{
    return TabFlyoutBox(HeaderRect());
}

CTabPane* CTabDock::PointToTab(const CPointL& point)
{
    // Tab rectangles are calculated on demand, so they have to be brought up to date before they
    // are tested.
    UpdateTabGraphics();
    // This is the reverse of the order in which DrawTabHeader draws, so where tabs overlap, the
    // one on top gets the click.
    for (CTabPane* tab : TabsFromFront<CTabPane>(fTabs, fSelectedTab, fPressedTab)) {
        if (TextTabHitRect(tab->GetTabRect()).ContainsPixel(point))
            return tab;
    }
    return nullptr;
}

CMenu* CTabDock::ShownFlyoutMenu() const
{
    return fSelectedTab ? fSelectedTab->GetPanel()->GetFlyoutMenu() : nullptr;
}

// The mouse

void CTabDock::MouseLeave()
{
    CFlags<uint32_t> state = fPopupState;
    // Only the rollover flag is cleared; a pressed flag survives the mouse leaving.
    state.Clear(kPress_Rollover);
    SetPopupState(state, ERepaint::Now);
}

void CTabDock::HandlePopupRollover(const CMouseState& state)
{
    CFlags<uint32_t> popup = fPopupState;
    popup.Set(kPress_Rollover, ShownFlyoutMenu() && GetPopupBox().ContainsPixel(state.Where()));
    SetPopupState(popup, ERepaint::Now);
}

void CTabDock::SetPopupState(CFlags<uint32_t> state, ERepaint when)
{
    // The exchange returns the old state, so an unchanged state causes no redraw while the mouse
    // moves.
    if (std::exchange(fPopupState, state) != state)
        RedrawContent(CRegion(GetPopupBox()), when);
}

void CTabDock::SetCursor(const CMouseState& state)
{
    if (!BarRect().ContainsPixel(state.Where()) || !CanDragBar())
        ArrowCursor()->Set();
    else
        (state.Mods().Option() ? OpenTtoBCursor() : BarTtoBCursor())->Set();
}

// Clicks

void CTabDock::ResetTabMultiClick()
{
    fLastClickedTab = nullptr;
    ResetMultiClick();
}

bool CTabDock::MultiClick(const CMouseClick& click, uint32_t count)
{
    ClickDock(click, count);
    return true;
}

void CTabDock::ClickDock(const CMouseClick& click, uint32_t count)
{
    const bool isUsable = IsAble() && IsActive();
    if (isUsable && HeaderRect().ContainsPixel(click.Where()))
        ClickTabHeader(click, count);
    else if (isUsable && BarRect().ContainsPixel(click.Where()))
        ClickDragBar(click);
    else
        ResetTabMultiClick();
}

void CTabDock::ClickTabHeader(const CMouseClick& click, uint32_t count)
{
    const CEventScope event;
    if (CTabPane* const tab = PointToTab(click.Where())) {
        SetFirstClick(click);
        // A repeated click on a different tab counts as a first click on that tab. In an enclosure
        // that doesn't snap, the only expanded dock isn't collapsed either, and the click goes on
        // as a single one.
        if (count >= 2 && tab == fLastClickedTab && (GetEnclosure().DoesSnap() || !IsOnlyExpandedDock())) {
            ToggleCollapsed();
            return;
        }
        fLastClickedTab = tab;
        HandleTabClick(click, *tab);
        return;
    }
    CMenu* const menu = ShownFlyoutMenu();
    if (menu && GetPopupBox().ContainsPixel(click.Where()))
        HandlePopupClick(click, *menu);
    ResetTabMultiClick();
}

void CTabDock::HandleTabClick(const CMouseClick& click, CTabPane& tab)
{
    // Copied, since the tab's own rectangle may be different once the drag has ended.
    const CRectL place = tab.GetTabRect();
    CTabDrag drag(tab, click.Where() - GetView().TopLeft());
    {
        // fPressedTab is set just for this block, so the invalidation after it shows the tab in
        // its normal state again.
        const CTemporaryValue pressed(fPressedTab, &tab);
        RedrawContent(CRegion(place), ERepaint::Now);
        CPointL where = click.Where();
        LocalToGlobal(where);
        drag.ClearAndPrepareFirstItem();
        drag.Drag(click.At(where), { 4, 4 });
    }
    InvalidateContent(CRegion(place));
    // After an accepted drag, the drop has already selected the tab or posted its move.
    if (drag.WasDragAccepted() || tab.GetDock() != this)
        return;
    tab.Select();
    GetEnclosure().UpdateStack();
}

void CTabDock::HandlePopupClick(const CMouseClick& click, CMenu& menu)
{
    // The menu comes from the selected tab's panel, so fSelectedTab can't be null here.
    OpenTabFlyout(menu, *fSelectedTab, *this, GetPopupBox(), click, [this](bool isPressed) {
        CFlags<uint32_t> popup = fPopupState;
        popup.Set(kPress_Pressed, isPressed);
        popup.Clear(kPress_Rollover);
        SetPopupState(popup, ERepaint::Now);
    });
}

void CTabDock::ClickDragBar(const CMouseClick& click)
{
    const CEventScope event;
    if (CanDragBar()) {
        // An enclosure that doesn't snap has a fixed height to share, so the total has to be kept.
        // One that snaps may grow or shrink, unless Option is held.
        const bool keepsTotal = !GetEnclosure().DoesSnap() || click.Mods().Option();
        CPointL where = click.Where();
        LocalToGlobal(where);
        CTabBarTracker(*this, keepsTotal ? CTabBarTracker::ETotal::Keep : CTabBarTracker::ETotal::Free)
            .Track(click.At(where));
    }
    ResetTabMultiClick();
}

// Tabs dragged to this dock

CView* CTabDock::DragTarget(CDrop& drop)
{
    return DraggedTab(drop, fStack.GetHub()) ? this : nullptr;
}

void CTabDock::SetDropMode(ETabDrag mode)
{
    if (std::exchange(fDropMode, mode) != mode)
        RedrawView(ERepaint::Now);
}

void CTabDock::DragMove(CDrop& drop)
{
    CPointL where = drop.State().Where();
    GlobalToLocal(where);
    SetDropMode(DropModeAt(where));
}

void CTabDock::DragLeave(CDrop&)
{
    SetDropMode(ETabDrag::None);
}

void CTabDock::DragDrop(CDrop& drop)
{
    const CEventScope event;
    // Has to be read before SetDropMode clears it along with the feedback.
    const ETabDrag mode = fDropMode;
    SetDropMode(ETabDrag::None);
    CTabPane* const tab = DraggedTab(drop, fStack.GetHub());
    if (!tab || mode == ETabDrag::None)
        return;
    // A new dock next to the tab's own dock is posted too; CTabEvent finds out whether that would
    // move anything.
    if (mode != ETabDrag::IntoDock || tab->GetDock() != this) {
        CTabEvent::Post(*tab, *this, mode);
        return;
    }
    tab->Select();
    GetEnclosure().UpdateStack();
}

} // namespace Teskar
