/*
 * Keeps the state that windows share: the monitors, the menu bar, and the nested modal, dormant
 * and full screen states. Each of these states is a level, and work is done when the outermost
 * caller enters or leaves; the modal state also acts at its second level. Callers must pair each
 * enter with a leave. Drags arrive as a series of calls, which build a new CDrop each time and
 * remember the current target through CView.
 */
#include "views/CDesktop.h"

#include "app/CMenuMessage.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "foundation/CService.h"
#include "platform/controls/NSMenu.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSCursor.h"
#include "platform/desktop/NSWindow.h"
#include "views/CPane.h"
#include "views/tracking/CDrop.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <utility>

namespace Teskar {

namespace {

constexpr int32_t kDragAccepted = 0;
constexpr int32_t kDragNotAccepted = -1857;

using TMonitors = std::vector<std::unique_ptr<CMonitor>>;

TMonitors MakeMonitors()
{
    TMonitors monitors;
    const uint32_t main = platform::CGMainDisplayID();
    // The main monitor goes first, which also ensures that the list isn't empty and that
    // GetMainMonitor has something to fall back on.
    monitors.push_back(std::make_unique<CMonitor>(main));
    for (const uint32_t display : platform::CGGetActiveDisplayList()) {
        if (display != main)
            monitors.push_back(std::make_unique<CMonitor>(display));
    }
    return monitors;
}

// The result can cover places that are on no monitor. Side by side, 1000 × 800 and 1000 × 600 give
// 2000 × 800, while RegionOf leaves out the missing corner.
template <typename Rect> CRectL UnionOfMonitors(const TMonitors& monitors, Rect rect)
{
    CRectL all;
    for (const auto& monitor : monitors)
        CRectL::_Union(all, rect(*monitor), all);
    return all;
}

template <typename Rect> CRegion RegionOf(const TMonitors& monitors, Rect rect)
{
    CRegion all;
    for (const auto& monitor : monitors)
        all += CRegion(rect(*monitor));
    return all;
}

int64_t Area(const CRectL& rect)
{
    // The sides are widened before the subtraction, because in 32 bits both it and the product
    // could overflow: 65536 × 65536 is already 2^32.
    return rect.IsEmpty() ? 0 : (int64_t(rect.right) - rect.left) * (int64_t(rect.bottom) - rect.top);
}

/// The area that two rectangles have in common
int64_t CommonArea(const CRectL& a, const CRectL& b)
{
    CRectL common;
    CRectL::_Intersect(a, b, common);
    return Area(common);
}

/// The monitor with the highest rating by `rate`. The main monitor wins ties, and is also returned if all
/// ratings are 0.
template <typename Rate> const CMonitor& BestOf(const CDesktop& desktop, const TMonitors& monitors, Rate rate)
{
    const CMonitor* best = nullptr;
    int64_t most = 0;
    for (const auto& monitor : monitors) {
        const int64_t rating = rate(*monitor);
        // With ratings of 5 and 5, the first monitor stays unless the second is the main one. A
        // rating of 0 never gets in, as `most` starts there.
        if (rating > most || (best && rating == most && monitor->IsMain())) {
            best = monitor.get();
            most = rating;
        }
    }
    return best ? *best : desktop.GetMainMonitor();
}

/// The view that accepts the drop at the mouse position, or null.
CView* FindDragTarget(CWindow& window, CDrop& drop)
{
    CPointL where = drop.State().Where();
    window.GlobalToLocal(where);
    CView* const view = window.FindViewByLocation(where);
    return view ? view->DragTarget(drop) : nullptr;
}

/// Finds a view that may no longer exist.
CPane* FindBelow(const CView& parent, const CMessenger* wanted)
{
    for (CPane* child : parent.Children()) {
        // Only addresses are compared, so `wanted` may point to a view that has been deleted. Null
        // finds nothing.
        CPane* const found = child == wanted ? child : FindBelow(*child, wanted);
        if (found)
            return found;
    }
    return nullptr;
}

} // namespace

CDesktop::CDesktop()
    : fMonitors(MakeMonitors())
{
}

CDesktop::~CDesktop()
{
    if (fMenuBar)
        std::exchange(fMenuBar, nullptr)->SetShown(false);
}

CDesktop* CDesktop::Get(bool create)
{
    static CServiceT<CDesktop> service;
    return service.Get(create);
}

void CDesktop::UpdateMonitors()
{
    // This deletes the old monitors, so no reference to one may be kept across this call or a
    // switch to or from full screen.
    fMonitors = MakeMonitors();
}

const CMonitor& CDesktop::GetMainMonitor() const
{
    const auto main = std::find_if(
        fMonitors.begin(), fMonitors.end(), [](const auto& monitor) { return monitor->IsMain(); });
    return main == fMonitors.end() ? *fMonitors.front() : **main;
}

CRectL CDesktop::GetMonitorsBounds() const
{
    return UnionOfMonitors(fMonitors, [](const CMonitor& monitor) { return monitor.GetBounds(); });
}

CRectL CDesktop::GetWorkBounds() const
{
    return UnionOfMonitors(fMonitors, [](const CMonitor& monitor) { return monitor.GetWork(); });
}

CRectL CDesktop::GetDeskBounds() const
{
    return UnionOfMonitors(fMonitors, [](const CMonitor& monitor) { return monitor.GetDesk(); });
}

CRegion CDesktop::GetMonitorsRegion() const
{
    return RegionOf(fMonitors, [](const CMonitor& monitor) { return monitor.GetBounds(); });
}

CRegion CDesktop::GetWorkRegion() const
{
    return RegionOf(fMonitors, [](const CMonitor& monitor) { return monitor.GetWork(); });
}

CRegion CDesktop::GetDeskRegion() const
{
    return RegionOf(fMonitors, [](const CMonitor& monitor) { return monitor.GetDesk(); });
}

uint32_t CDesktop::CountIntersectingMonitors(const CRectL& rect) const
{
    return uint32_t(std::count_if(fMonitors.begin(), fMonitors.end(),
        [&](const auto& monitor) { return CommonArea(monitor->GetBounds(), rect) > 0; }));
}

const CMonitor& CDesktop::GetMaximumIntersectingMonitor(const CRectL& rect) const
{
    return BestOf(
        *this, fMonitors, [&](const CMonitor& monitor) { return CommonArea(monitor.GetBounds(), rect); });
}

const CMonitor& CDesktop::GetLargestIntersectingMonitor(const CRectL& rect) const
{
    return BestOf(*this, fMonitors, [&](const CMonitor& monitor) {
        // The monitor's whole area is the rating, however little of the rectangle is on it.
        return CommonArea(monitor.GetBounds(), rect) > 0 ? Area(monitor.GetBounds()) : 0;
    });
}

const CMonitor& CDesktop::GetDeepestIntersectingMonitor(const CRectL& rect) const
{
    return BestOf(*this, fMonitors, [&](const CMonitor& monitor) {
        return CommonArea(monitor.GetBounds(), rect) > 0 ? int64_t(monitor.GetDepth()) : 0;
    });
}

void CDesktop::EnterModalState()
{
    if (++fModalLevel == 1) {
        // Comes first, to note the focus before the steps below can move it.
        PauseTyping();
        BeginModalState();
        UpdateMenuBar(EMenuUpdate::Menus);
        CWindow::UpdatePalettes();
    } else if (fModalLevel == 2) {
        // A second modal state lifts the front window to the floating level, and a third changes
        // nothing. On the way back, leaving the second lowers it again.
        RaiseFrontWindow();
    }
}

void CDesktop::LeaveModalState()
{
    if (fModalLevel == 0)
        return;
    --fModalLevel;
    if (fModalLevel == 0) {
        EndModalState();
        UpdateMenuBar(EMenuUpdate::Menus);
        CWindow::UpdatePalettes();
        // Comes last, because it does nothing while the modal state lasts.
        GoOnTyping();
    } else if (fModalLevel == 1) {
        LowerRaisedWindow();
    }
    // The window that was on top may have kept another modal window's run from ending.
    CWindow::EndFinishedRun();
}

void CDesktop::PauseTyping()
{
    const CMessenger* const focus = CMessenger::Bullseye();
    platform::NSWindow* const native = focus ? focus->OSWindowTarget() : nullptr;
    const CWindow* const window = CWindow::OSWinToWindow(native);
    if (!window || !window->WantsSelectClicks())
        return;
    fTypedPalette = CRetained(native);
    fFrontDocument = CRetained(CWindow::FindMacWindow(kFind_Front | kFind_Plain));
    fTypedView = focus;
}

void CDesktop::GoOnTyping()
{
    CWindow* const palette = CWindow::OSWinToWindow(fTypedPalette.Get());
    // Returning here keeps what PauseTyping noted, so a later call can still go on. Past this
    // point, the palette and the document are forgotten.
    if (InModalState() || platform::NSApplication::sharedApplication()->modalWindow()
        || (palette && palette->IsHiddenBySuspend()))
        return;
    fTypedPalette = {};
    const CRetained<platform::NSWindow> document = std::exchange(fFrontDocument, {});
    // If the user has gone to another document, or opened one, typing goes on there.
    const bool isStillInFront = !document || !document->isVisible()
        || document.Get() == CWindow::FindMacWindow(kFind_Front | kFind_Plain);
    // A document that has since been closed or hidden doesn't count as the user's choice to go
    // elsewhere, so the palette can still get the typing back.
    if (!palette || !isStillInFront)
        return;
    // A dialog of the palette has replaced the field as its target.
    CMessenger* const field
        = dynamic_cast<CPane*>(palette->Target()) ? nullptr : FindBelow(*palette, fTypedView);
    // Without a field, because it has gone or the palette's target is a pane, the palette itself
    // becomes the target.
    HandleEvent([=] { field ? field->BecomeBullseye(kForce) : palette->BecomeTarget(kForce); });
}

void CDesktop::RaiseFrontWindow()
{
    fRaisedWindow = CWindow::GetTopNonFloater(true);
    if (!fRaisedWindow)
        return;
    platform::NSWindow& window = *fRaisedWindow->GetOSWindow();
    fSavedLevel = window.level();
    window.setLevel(platform::CGWindowLevelForKey(platform::kCGFloatingWindowLevelKey));
    window.orderFront();
}

void CDesktop::LowerRaisedWindow()
{
    const CWindow* const raised = std::exchange(fRaisedWindow, nullptr);
    if (!raised || !raised->GetOSWindow())
        return;
    raised->GetOSWindow()->setLevel(fSavedLevel);
    raised->GetOSWindow()->orderFront();
}

// Must be called before a raised window is deleted, or LowerRaisedWindow would use a dangling
// pointer.
void CDesktop::VoidWindow(const CWindow* window)
{
    if (fRaisedWindow == window)
        fRaisedWindow = nullptr;
}

void CDesktop::EnterDormantState()
{
    if (++fDormantLevel == 1)
        BeginDormantState();
}

void CDesktop::LeaveDormantState()
{
    if (fDormantLevel != 0 && --fDormantLevel == 0)
        EndDormantState();
}

void CDesktop::EnterFullScreenState(bool hideAll)
{
    // Only the outermost call decides `hideAll`; a nested one just raises the level.
    if (++fFullScreenLevel != 1)
        return;
    fHidesAll = hideAll;
    BeginFullScreenState();
}

void CDesktop::LeaveFullScreenState()
{
    if (fFullScreenLevel != 0 && --fFullScreenLevel == 0)
        EndFullScreenState();
}

void CDesktop::ToggleFullScreen(bool hideAll)
{
    if (InFullScreenState())
        LeaveFullScreenState();
    else
        EnterFullScreenState(hideAll);
}

void CDesktop::EnableFullScreen(bool enable)
{
    if (enable == fIsFullScreenEnabled)
        return;
    fIsFullScreenEnabled = enable;
    // The level counts on while full screen is disabled, so enabling it in the middle of the state
    // takes effect at once.
    ActivateFullScreen(enable && InFullScreenState());
}

void CDesktop::BeginFullScreenState()
{
    if (fIsFullScreenEnabled)
        ActivateFullScreen(true);
}

void CDesktop::EndFullScreenState()
{
    ActivateFullScreen(false);
}

void CDesktop::ActivateFullScreen(bool on)
{
    if (on == fIsFullScreenActive)
        return;
    fIsFullScreenActive = on;
    const int hidden = fHidesAll ? platform::kUIModeAllSuppressed : platform::kUIModeAllHidden;
    platform::SetSystemUIMode(on ? hidden : int(platform::kUIModeNormal), 0);
    // Without the menu bar and the Dock, the monitors' usable areas may differ, so they are read
    // again.
    UpdateMonitors();
}

void CDesktop::UpdateMenuBar(EMenuUpdate update)
{
    if (fMenuBar)
        fMenuBar->Update(update);
}

void CDesktop::InstallMenuBar(CMainMenuBar* menuBar)
{
    if (menuBar == fMenuBar)
        return;
    RemoveMenuBar();
    fMenuBar = menuBar;
    if (fMenuBar)
        fMenuBar->SetShown(true);
}

void CDesktop::RemoveMenuBar()
{
    // The member is cleared before the call, so code that runs inside SetShown finds no menu bar
    // installed. The menu bar itself isn't deleted.
    if (fMenuBar)
        std::exchange(fMenuBar, nullptr)->SetShown(false);
}

void CDesktop::RedrawMenuBar()
{
    if (platform::NSMenu* menu = platform::NSApplication::sharedApplication()->mainMenu()) {
        menu->sizeToFit();
        menu->update();
    }
}

int32_t CDesktop::GetMainMenuBarHeight() const
{
    const platform::NSMenu* const menu = platform::NSApplication::sharedApplication()->mainMenu();
    return menu ? int32_t(menu->menuBarHeight()) : 0;
}

uint32_t CDesktop::HandleDragEntered(CWindow* window, platform::NSDraggingInfo* info)
{
    if (!window)
        return 0;
    CDrop drop(*info);
    drop.SetDefaultAction(0);
    CView* const target = FindDragTarget(*window, drop);
    CView::SetDragView(target);
    drop.Pass(nullptr, target);
    return drop.GetDragOperation();
}

uint32_t CDesktop::HandleDragUpdated(CWindow* window, platform::NSDraggingInfo* info)
{
    if (!window)
        return 0;
    CDrop drop(*info);
    drop.SetDefaultAction(0);
    CView* target = FindDragTarget(*window, drop);
    CView* const former = CView::GetDragView();
    // When no view accepts the drop, the former one may refuse to let go. It then stays the
    // target, but only within the same window.
    if (!target && former && former->GetWindow() == window && !former->DragConfirmLeave(drop)) {
        // The search above may have changed the action, so it is reset before the former view is
        // asked again.
        drop.SetDefaultAction(0);
        target = former->DragTarget(drop);
    }
    CView::SetDragView(target);
    drop.Pass(former, target);
    if (!target)
        drop.SetDropAction(0);
    SetDragCursor(drop.GetDropAction());
    return drop.GetDragOperation();
}

void CDesktop::HandleDragExited(CWindow* window, platform::NSDraggingInfo* info)
{
    if (window)
        HandleConcludeDragOperation(info);
}

int32_t CDesktop::HandlePerformDragOperation(CWindow* window, platform::NSDraggingInfo* info)
{
    if (!window)
        return kDragNotAccepted;
    CDrop drop(*info);
    drop.SetDefaultAction(0);
    CView* const target = FindDragTarget(*window, drop);
    if (!target)
        return kDragNotAccepted;
    target->DragDrop(drop);
    // The two zeros have opposite meanings: action 0 is a refusal, while result 0 is success.
    return drop.GetDropAction() != 0 ? kDragAccepted : kDragNotAccepted;
}

void CDesktop::HandleConcludeDragOperation(platform::NSDraggingInfo* info)
{
    CView* const former = CView::GetDragView();
    // Cleared before DragLeave, so that the view is no longer the drag view while it handles that,
    // and a second call does nothing.
    CView::SetDragView(nullptr);
    if (!former)
        return;
    CDrop drop(*info);
    former->DragLeave(drop);
}

void CDesktop::SetDragCursor(int32_t action)
{
    using platform::NSCursor;
    // The order follows the action numbers: 0 is not allowed, 1 the arrow, 2 copy, 3 link and 4
    // disappearing.
    NSCursor* (*const cursors[])() = { NSCursor::operationNotAllowedCursor, NSCursor::arrowCursor,
        NSCursor::dragCopyCursor, NSCursor::dragLinkCursor, NSCursor::disappearingItemCursor };
    // A negative action turns into a huge index and so gets the arrow, like other numbers outside
    // the table: -1 and 5 both do.
    const size_t index = size_t(action);
    (index < std::size(cursors) ? cursors[index] : NSCursor::arrowCursor)()->set();
}

} // namespace Teskar
