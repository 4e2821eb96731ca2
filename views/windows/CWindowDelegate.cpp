/*
 * Passes the callbacks of a native window on to the CWindow behind it and turns the window's
 * replies into native answers. Most callbacks run through `Notify`, which does nothing once the
 * window is detached; the two zoom callbacks test `fWindow` themselves. Closing popups may run
 * code that detaches the window, so `fWindow` is tested again afterwards. A move or resize is a
 * pair of callbacks: the first sets a flag in the window, the second clears it and adopts the
 * monitor's colour space.
 */
#include "views/windows/CWindowDelegate.h"

#include "app/DisposeLater.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "views/CDesktop.h"
#include "views/CTip.h"
#include "views/tracking/CTracker.h"
#include "views/windows/CPopup.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <optional>

namespace Teskar {

namespace {

THandlerInfo CurrentEvent()
{
    return { platform::NSApplication::sharedApplication()->currentEvent() };
}

platform::NSRect ShrunkInItsCenter(const platform::NSRect& rect)
{
    return { { rect.origin.x + 0.1 * rect.size.width, rect.origin.y + 0.1 * rect.size.height },
        { 0.8 * rect.size.width, 0.8 * rect.size.height } };
}

/// Uses the colour space of the monitor that shows most of the window.
void FollowMonitor(const CWindow& window)
{
    const CDesktop& desktop = *CDesktop::Get();
    const CRectL frame = window.GetGlobalFrame();
    if (window.GetOSWindow() && desktop.CountIntersectingMonitors(frame) > 0)
        window.GetOSWindow()->setColorSpace(desktop.GetMaximumIntersectingMonitor(frame).GetColorSpace());
}

/// Whether an executable that is running looks for requests to close the window. It asks everyone concerned.
bool IsClosedByLoop(const CWindow& window)
{
    if (platform::NSApplication::sharedApplication()->RunsModally())
        return false;
    const CExecutable* executable = &window;
    // Climbs from the window through its owners. It stops at the running executable, which gives
    // true, or runs out at null, which gives false; the latter also happens if nothing is running.
    while (executable && executable != CExecutable::GetRunning())
        executable = executable->Owner();
    return executable;
}

} // namespace

/// Calls a function with the window, if it still exists. Errors are reported.
template <typename Function> void CWindowDelegate::Notify(Function&& function)
{
    HandleEvent([&] {
        if (fWindow)
            function(*fWindow);
    });
}

bool CWindowDelegate::windowShouldClose()
{
    // If the window is gone, the function below isn't called and this value lets the native window
    // close. If the window exists but its code fails, the value stays false and the native window
    // remains open.
    bool mayClose = !fWindow;
    Notify([&](CWindow& window) {
        // Until it has been asked, and its document as well, it stays on the screen.
        if (IsClosedByLoop(window))
            window.HandleWindowClose(CurrentEvent());
        else
            mayClose = window.ConfirmClose();
    });
    return mayClose;
}

void CWindowDelegate::windowWantsCancel()
{
    Notify([this](CWindow& window) {
        if (!window.IsModal())
            return;
        CPopup::CloseAllPopups(true);
        if (fWindow)
            CTracker::CancelIn(*fWindow);
        if (fWindow)
            fWindow->Cancel();
    });
}

void CWindowDelegate::windowWillClose()
{
    Notify([](CWindow& window) {
        THandlerInfo info = CurrentEvent();
        window.HandleWindowClose(info);
    });
}

void CWindowDelegate::windowDidMiniaturize()
{
    Notify([](CWindow& window) {
        THandlerInfo info = CurrentEvent();
        window.HandleWindowCollapsed(info);
    });
}

void CWindowDelegate::windowDidDeminiaturize()
{
    Notify([](CWindow& window) {
        THandlerInfo info = CurrentEvent();
        window.HandleWindowExpanded(info);
    });
}

void CWindowDelegate::windowWillMove()
{
    Notify([this](CWindow&) {
        CPopup::CloseAllPopups(true);
        CTip::ClearCurrentTip();
        if (fWindow)
            fWindow->SetMoving(true);
    });
}

void CWindowDelegate::windowDidMove()
{
    Notify([](CWindow& window) {
        window.SetMoving(false);
        FollowMonitor(window);
    });
}

platform::NSSize CWindowDelegate::windowWillResize(const platform::NSSize& frameSize)
{
    platform::NSSize size = frameSize;
    Notify([&](CWindow&) {
        CPopup::CloseAllPopups(true);
        CTip::ClearCurrentTip();
        if (!fWindow)
            return;
        // The limited size is stored before `SetResizing` sends its message, so a failure there
        // doesn't lose it. Repeated calls during one resize send no further message, because the
        // flag is already set.
        size = fWindow->LimitFrameSize(frameSize);
        fWindow->SetResizing(true);
    });
    return size;
}

void CWindowDelegate::windowDidResize()
{
    Notify([](CWindow& window) {
        window.SetResizing(false);
        FollowMonitor(window);
    });
}

void CWindowDelegate::windowDidBecomeKey()
{
    Notify([this](CWindow& window) {
        window.ActivateAndFocus();
        if (!fWindow || !fWindow->GetOSWindow())
            return;
        const platform::NSWindow& native = *fWindow->GetOSWindow();
        // The window may become key beneath a mouse that doesn't move, so the hover is reported
        // here. The mouse position and the native frame are both in native screen coordinates and
        // need no conversion.
        const platform::NSPoint mouse = platform::NSEvent::mouseLocation();
        if (platform::NSPointInRect(mouse, native.frame()))
            fWindow->HoverEntered({ CMouse::Location(), {}, CSystemTime::Now() });
    });
}

void CWindowDelegate::windowDidResignKey()
{
    Notify([this](CWindow&) {
        CPopup::CloseAllPopups(true);
        // A window that can be the main window stays active until it loses that role.
        if (fWindow && fWindow->GetOSWindow() && !fWindow->GetOSWindow()->canBecomeMainWindow())
            fWindow->ShareActivation(fWindow->WantsSelectClicks() && fWindow->ShouldBeActive());
    });
}

void CWindowDelegate::windowDidResignMain()
{
    Notify([this](CWindow&) {
        CPopup::CloseAllPopups(true);
        if (fWindow)
            fWindow->Deactivate();
    });
}

/// Switches between the standard frame and the previous one, which is shared by all windows.
platform::NSRect CWindowDelegate::windowWillUseStandardFrame(const platform::NSRect& defaultFrame)
{
    // The first call gives it a value, so that a window that starts at the standard size has a
    // frame to go back to. A default frame of 1000 by 800 at (0, 0) gives 800 by 640 at (100, 80).
    static std::optional<platform::NSRect> remembered;
    if (!remembered)
        remembered = ShrunkInItsCenter(defaultFrame);
    if (!fWindow || !fWindow->GetOSWindow())
        return defaultFrame;
    const platform::NSRect current = fWindow->GetOSWindow()->frame();
    // Only the sizes are compared, so a window of standard size that was moved still goes back.
    // `remembered` then takes the standard frame.
    if (current.size == defaultFrame.size)
        return *std::exchange(remembered, defaultFrame);
    remembered = current;
    return defaultFrame;
}

bool CWindowDelegate::windowShouldZoom(const platform::NSRect& newFrame)
{
    if (!fWindow || !fWindow->GetOSWindow())
        return true;
    // The zoom is allowed or refused as a whole, not trimmed. With a maximum of 800 by 600 on a
    // larger screen, a new frame of 900 by 500 is refused for its width.
    CPointD most = fWindow->GetMaxSize();
    if (const auto screen = fWindow->GetOSWindow()->screen()) {
        most.x = std::min(most.x, std::trunc(screen->visibleFrame.size.width));
        most.y = std::min(most.y, std::trunc(screen->visibleFrame.size.height));
    }
    return most.x >= newFrame.size.width && most.y >= newFrame.size.height;
}

} // namespace Teskar
