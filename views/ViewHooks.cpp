#include "app/AppHooks.h"
#include "app/CGesture.h"
#include "app/CProcess.h"
#include "foundation/Hooks.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/CTip.h"
#include "views/CView.h"
#include "views/tracking/CTracker.h"
#include "views/windows/CPopup.h"
#include "views/windows/CWindow.h"

namespace Teskar {

namespace {

bool CanHover()
{
    const CView* const view = CView::GetMouseView();
    return view && view->GetWindow() && gOpenMenuCount <= 0;
}

bool Hover(const CMouseState& state)
{
    CWindow* const window = CView::GetMouseView()->GetWindow();
    const platform::NSWindow* const native = window->GetOSWindow();
    if (!native || !platform::NSPointInRect(platform::NSEvent::mouseLocation(), native->frame()))
        return false;
    window->HoverMoved(state);
    return true;
}

void GiveIdleTimeToTracker()
{
    CTracker* const tracker = CTracker::Get();
    if (tracker && tracker->WantsIdleEvents())
        tracker->HandleIdle(CSystemTime::Now());
}

void RaiseFrontWindow()
{
    CWindow* const window = CWindow::GetFrontWindow();
    if (window && window->IsCollapsed())
        window->Zoom();
}

/// Gives the focus back from a floating window to the window that owns it.
bool LeaveFloater()
{
    const auto* const view = dynamic_cast<const CView*>(CMessenger::Bullseye());
    CWindow* const window = view ? view->GetWindow() : nullptr;
    if (!window || !window->IsFloating())
        return false;
    CWindow* const owner = window->GetOwnerWindow();
    window->RetireTarget();
    if (owner)
        owner->Select();
    return true;
}

bool DeliverGesture(const CGesture& gesture)
{
    CWindow* const window = CWindow::WindowFromPoint(gesture.Where());
    if (!window || !window->TakesMouse())
        return false;
    if (const auto* swipe = dynamic_cast<const CSwipeGesture*>(&gesture))
        window->GestureSwipe(*swipe);
    else if (const auto* rotate = dynamic_cast<const CRotateGesture*>(&gesture))
        window->GestureRotate(*rotate);
    else if (const auto* magnify = dynamic_cast<const CMagnifyGesture*>(&gesture))
        window->GestureMagnify(*magnify);
    return true;
}

void ChangeHelpText(const CString& text, CView* view)
{
    if (CWindow* const window = view->GetWindow())
        window->ChangeHelpText(text, view);
}

/// Implements the hooks through which other folders use the views.
const bool gHooksAreFilled = [] {
    CAppHooks& app = AppHooks();
    app.canHover = CanHover;
    app.hover = Hover;
    app.forgetMouseView = CView::ClearMouseView;
    app.isTracking = [] { return CTracker::Get() != nullptr; };
    app.trackerIdle = GiveIdleTimeToTracker;
    app.closeAllPopups = [] { CPopup::CloseAllPopups(true); };
    app.isInModalState = [] { return CDesktop::Get()->InModalState(); };
    app.raiseFrontWindow = RaiseFrontWindow;
    app.leaveFloater = LeaveFloater;
    app.deliverGesture = DeliverGesture;
    app.changeHelpText = ChangeHelpText;
    app.setTipsEnabled = CTip::SetTipsEnabled;
    app.osWindow = [](const CWindow& window) { return window.GetOSWindow(); };
    app.selectWindow = [](CWindow& window) { window.Select(); };
    app.expandWindow = [](CWindow& window) {
        if (window.IsCollapsed())
            window.Normalize();
    };
    app.installMenuBar = [](CMainMenuBar& menuBar) { CDesktop::Get()->InstallMenuBar(&menuBar); };
    app.removeMenuBar = [](CMainMenuBar& menuBar) {
        if (CDesktop::Get()->GetMenuBar() == &menuBar)
            CDesktop::Get()->RemoveMenuBar();
    };
    Hooks().enterModalState = [] { CDesktop::Get()->EnterModalState(); };
    Hooks().leaveModalState = [] { CDesktop::Get()->LeaveModalState(); };
    return true;
}();

} // namespace

} // namespace Teskar
