/*
 * Places and sizes windows, and keeps their views and listeners informed. Callers work with
 * content rectangles whose y grows downwards; `Move` and `Position` turn them into native frames,
 * whose origin is at the bottom. The frame delta, the difference between frame and content at each
 * edge, converts one into the other. Changes of the native window come back through
 * `HandleWindowBoundsChanged`, which resizes the views before it sends tracking messages. `Move`
 * and `Position` leave full-screen mode first, so the full-screen flag has to be set last and
 * cleared first.
 */
#include "views/windows/CWindow.h"

#include "app/CValueMessage.h"
#include "foundation/CAxis.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "views/CDesktop.h"
#include "views/CMonitor.h"
#include "views/ViewIds.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

using platform::NSRect;
using platform::NSWindow;

namespace {

/// Windows that haven't been placed yet are far outside the screen.
constexpr int32_t kFarOutside = -16383;

// `FullScreen` removes these bits and `NormalScreen` sets them again.
constexpr uint32_t kSizeableStyle = platform::NSTitledWindowMask | platform::NSResizableWindowMask;

int32_t Sum(int64_t value)
{
    return Saturate<int32_t>(value);
}

/// `Plus` and `Minus` work edge by edge. Positions may come from outside the program, so results are limited
/// instead of overflowing.
CRectL Plus(const CRectL& rect, const CRectL& change)
{
    return { Sum(int64_t(rect.left) + change.left), Sum(int64_t(rect.top) + change.top),
        Sum(int64_t(rect.right) + change.right), Sum(int64_t(rect.bottom) + change.bottom) };
}

CRectL Minus(const CRectL& rect, const CRectL& change)
{
    return { Sum(int64_t(rect.left) - change.left), Sum(int64_t(rect.top) - change.top),
        Sum(int64_t(rect.right) - change.right), Sum(int64_t(rect.bottom) - change.bottom) };
}

int64_t WideWidth(const CRectL& rect)
{
    // From INT32_MIN to INT32_MAX the width is 4294967295, which doesn't fit in 32 bits.
    return int64_t(rect.right) - rect.left;
}

int64_t WideHeight(const CRectL& rect)
{
    return int64_t(rect.bottom) - rect.top;
}

CRectL MovedBy(const CRectL& rect, int64_t dx, int64_t dy)
{
    // Each edge is limited by itself, so a rectangle that is pushed against the end of the range
    // gets smaller.
    return { Sum(rect.left + dx), Sum(rect.top + dy), Sum(rect.right + dx), Sum(rect.bottom + dy) };
}

/// How far to move one axis of a rectangle so that it is inside the area. If it is too long, only its start
/// is.
int64_t DistanceInto(int64_t start, int64_t end, int64_t areaStart, int64_t areaEnd)
{
    // For an area from 0 to 1000, a rectangle from 900 to 1300 has to go back by 300 and starts at
    // 600. One from 100 to 1300 would start at -200, so the start of the area wins and the
    // distance is -100.
    const int64_t back = std::max<int64_t>(end - areaEnd, 0);
    return std::max(start - back, areaStart) - start;
}

CRectL MovedInto(const CRectL& rect, const CRectL& area)
{
    return MovedBy(rect, DistanceInto(rect.left, rect.right, area.left, area.right),
        DistanceInto(rect.top, rect.bottom, area.top, area.bottom));
}

CDesktop& Desktop()
{
    return *CDesktop::Get();
}

/// Corrects a frame that is larger than all screens or outside them, since saved positions may be damaged.
CRectL LimitedToScreens(const CRectL& frame, const platform::NSSize& least)
{
    Desktop().UpdateMonitors();
    const CRectL screens = Desktop().GetMonitorsBounds();
    const CPointL shortest = CPointD(least.width, least.height);
    CRectL limited;
    for (const CAxis& axis : kAxes) {
        const int64_t wanted = int64_t(frame.*axis.end) - frame.*axis.start;
        // The minimum wins over the screens. With screens 1920 wide and a minimum of 200, a width
        // of 5000 becomes 1920, and a negative width from damaged data becomes 200.
        const auto length = int32_t(
            std::max<int64_t>(std::min<int64_t>(wanted, axis.Of(screens).Length()), shortest.*axis.at));
        // Keeps `start + length` within 32 bits.
        const int32_t start = std::min(frame.*axis.start, INT32_MAX - length);
        axis.Set(limited, { start, start + length });
    }
    CRectL shown;
    // A frame whose size needed no correction stays where it is if any part of it is on the
    // screens. Otherwise it is moved completely inside, as far as it fits.
    const bool isSound = limited == frame && CRectL::_Intersect(frame, screens, shown);
    return isSound ? frame : MovedInto(limited, screens);
}

} // namespace

CRectL CWindow::GetGlobalFrame() const
{
    return fOSWindow ? TranslateScreenCGtoCRect(fOSWindow->frame()) : CRectL();
}

void CWindow::CalcFrameDelta()
{
    const CRectL content = GetGlobalBounds();
    // An empty window that is still far outside keeps its previous delta. For a content top of 122
    // and a frame top of 100, the delta's top is -22, so adding the delta to the content gives the
    // frame.
    if ((content.left >= kFarOutside && content.top >= kFarOutside) || !content.IsEmpty())
        fFrameDelta = Minus(GetGlobalFrame(), content);
}

CRectL CWindow::GetFrameDelta()
{
    CalcFrameDelta();
    return fFrameDelta;
}

CRectL CWindow::GetScreenBounds(EMonitor choice) const
{
    Desktop().UpdateMonitors();
    return Desktop().FindMonitor(choice).GetWork();
}

CRectL CWindow::GetMaxIntersectingScreenBounds() const
{
    Desktop().UpdateMonitors();
    return Desktop().GetMaximumIntersectingMonitor(GetGlobalBounds()).GetWork();
}

bool CWindow::GetZoomBounds(CRectL& zoomed)
{
    const CPointL size = GetZoomSize();
    const CRectL delta = GetFrameDelta();
    const CRectL current = GetGlobalBounds();
    CRectL area = GetZoomArea();
    area.Inset(GetZoomSlop());
    // From here on the area is meant for the content. With a delta top of -22, an area top of 0
    // becomes 22, which leaves room for the title bar.
    area = Minus(area, delta);
    zoomed = { current.left, current.top, Sum(current.left + std::min<int64_t>(size.x, WideWidth(area))),
        Sum(current.top + std::min<int64_t>(size.y, WideHeight(area))) };
    zoomed = MovedInto(zoomed, area);
    return zoomed == current;
}

NSRect CWindow::TranslateTeskarRectToCGRect(const CRectL& rect)
{
    return { { double(rect.left), double(rect.top) }, { double(WideWidth(rect)), double(WideHeight(rect)) } };
}

CWindow* CWindow::WindowFromPoint(const CPointL& global)
{
    for (const NSWindow* native : platform::NSWindowList()) {
        CWindow* const window = OSWinToWindow(native);
        if (window && window->GetGlobalFrame().Contains(global))
            return window;
    }
    return nullptr;
}

void CWindow::Move(const CPointL& contentTopLeft)
{
    // Has to come before the size is read, or the window would keep its full-screen size.
    NormalScreen();
    const CPointL size = GetView().Size();
    const CRectL content{ contentTopLeft.x, contentTopLeft.y, Sum(int64_t(contentTopLeft.x) + size.x),
        Sum(int64_t(contentTopLeft.y) + size.y) };
    if (fOSWindow)
        fOSWindow->setFrame(TranslateScreenCRecttoCG(Plus(content, GetFrameDelta())), true);
}

void CWindow::MoveFrame(const CPointL& frameTopLeft)
{
    const CRectL delta = GetFrameDelta();
    Move({ Sum(int64_t(frameTopLeft.x) - delta.left), Sum(int64_t(frameTopLeft.y) - delta.top) });
}

void CWindow::MoveOffset(const CPointL& distance)
{
    const CPointL origin = GetDesktopOrigin();
    Move({ Sum(int64_t(origin.x) + distance.x), Sum(int64_t(origin.y) + distance.y) });
}

void CWindow::Size(int32_t width, int32_t height)
{
    if (width <= 0 || height <= 0)
        return;
    const CRectL bounds = GetGlobalBounds();
    Position(
        { bounds.left, bounds.top, Sum(int64_t(bounds.left) + width), Sum(int64_t(bounds.top) + height) });
}

void CWindow::SizeDelta(int32_t dx, int32_t dy)
{
    PositionDelta({ 0, 0, dx, dy });
}

void CWindow::PositionDelta(const CRectL& change)
{
    // Without a change `Position` isn't called, as it would end full-screen mode.
    if (change != CRectL())
        Position(Plus(GetGlobalBounds(), change));
}

void CWindow::PositionFrame(const CRectL& frame)
{
    // Full-screen mode may have removed the title bar, so the delta is right for the normal window
    // only after leaving it.
    NormalScreen();
    Position(Minus(frame, GetFrameDelta()));
}

void CWindow::Position(const CRectL& content)
{
    NormalScreen();
    if (!fOSWindow)
        return;
    const NSRect old = fOSWindow->frame();
    NSRect frame = fOSWindow->frameRectForContentRect(TranslateScreenCRecttoCG(content));
    const platform::NSSize least = MinimumFrameSize();
    frame.size.width = std::max(frame.size.width, least.width);
    // The origin is at the bottom, but the top should stay in place.
    const double growth = std::max(least.height - frame.size.height, 0.0);
    // With a minimum of 222, a frame 200 high at y 300 grows by 22 and moves to 278. Its top edge
    // stays at 500.
    frame.origin.y -= growth;
    frame.size.height += growth;
    fOSWindow->setFrame(frame, true);
    // Without a change of size, there is no notification, so views that are waiting to be placed are updated
    // here.
    if (frame.size == old.size)
        AdjustView({});
    if (IsFillOnlyMode())
        PaintNow();
}

/// The minimum height applies to the content, without the title bar.
platform::NSSize CWindow::MinimumFrameSize() const
{
    const CPointL least = GetMinSize();
    // Needs a native window. If the frame is 422 high and its content view 400, a minimum height
    // of 200 becomes 222 for the frame. The minimum width is used as it is.
    const double aroundContent
        = fOSWindow->frame().size.height - fOSWindow->contentView()->frame().size.height;
    return { double(least.x), least.y + std::trunc(aroundContent) };
}

platform::NSSize CWindow::LimitFrameSize(const platform::NSSize& proposed) const
{
    const platform::NSSize least = MinimumFrameSize();
    const CPointL most = GetMaxSize();
    const auto limit
        = [](double value, double low, double high) { return value < low ? low : std::min(value, high); };
    return { limit(proposed.width, least.width, most.x), limit(proposed.height, least.height, most.y) };
}

/// Resizes the views to the port's current size. Returns whether that was necessary.
bool CWindow::FollowPortSize()
{
    CRectL port;
    GetPortBounds(port);
    const CPointL change = port.Size() - GetView().Size();
    if (port.IsEmpty() || change == CPointL())
        return false;
    AdjustView({ 0, 0, change.x, change.y });
    InvalidateAll();
    return true;
}

void CWindow::UpdateSize()
{
    if (FollowPortSize() && IsFillOnlyMode())
        PaintNow();
}

THandlerStatus CWindow::HandleWindowBoundsChanged(const THandlerInfo&)
{
    // The views get their new size first, so that listeners to the tracking messages find it in
    // place. If both flags are set, only the resize is reported.
    FollowPortSize();
    if (IsVisible() && IsResizing())
        ResizeTracking();
    else if (IsVisible() && IsMoving())
        MoveTracking();
    return kEventNotHandled;
}

void CWindow::ConfirmDimensions()
{
    if (!IsNormalized())
        return;
    const CPointL size = GetView().Size();
    const CPointL least = GetMinSize();
    const CPointL most = GetMaxSize();
    const auto change = [](int32_t value, int32_t low, int32_t high) {
        // `std::clamp` requires ordered limits, so the minimum wins if the maximum is smaller. A
        // size of 150 with a minimum of 200 and a maximum of 100 gives a change of 50; a size
        // within the limits gives 0.
        return std::clamp(value, low, std::max(low, high)) - value;
    };
    SizeDelta(change(size.x, least.x, most.x), change(size.y, least.y, most.y));
}

void CWindow::ConfirmOnScreen(bool shrink)
{
    if (!IsNormalized())
        return;
    const CRectL area = GetMaxIntersectingScreenBounds();
    CRectL frame = GetGlobalFrame();
    // The work region is tested rather than `area`, which belongs to a single monitor and may be
    // smaller.
    if (Desktop().GetWorkRegion().Contains(frame))
        return;
    if (shrink) {
        const CPointL least = GetMinSize();
        const CRectL delta = GetFrameDelta();
        // The frame may be as wide as the work area, or as wide as its minimum content and borders
        // need if that is more. With an area of 1000 and a need of 1200, a frame of 1500 shrinks
        // to 1200, and `MovedInto` then aligns its left edge with the area.
        const int64_t width = std::max(WideWidth(area), WideWidth(delta) + least.x);
        const int64_t height = std::max(WideHeight(area), WideHeight(delta) + least.y);
        frame.right = Sum(frame.left + std::min(WideWidth(frame), width));
        frame.bottom = Sum(frame.top + std::min(WideHeight(frame), height));
    }
    PositionFrame(MovedInto(frame, area));
}

void CWindow::Place(double fx, double fy)
{
    const CRectL area = Desktop().GetMainMonitor().GetWork();
    const CRectL frame = GetGlobalFrame();
    // The factors divide the free space: 0 is left or top, 1 is right or bottom. A frame 400 wide
    // in an area of 1000 that starts at 0 goes to 300 for a factor of 0.5.
    MoveFrame({ Saturate<int32_t>(RoundF(double(WideWidth(area) - WideWidth(frame)) * fx) + area.left),
        Saturate<int32_t>(RoundF(double(WideHeight(area) - WideHeight(frame)) * fy) + area.top) });
}

void CWindow::AutoPosition(EWindowPosition position)
{
    if (!fOSWindow)
        return;
    const NSRect frame = fOSWindow->frame();
    if (position == EWindowPosition::CenterOnOwner) {
        const NSRect around
            = fOSOwner ? fOSOwner->frame() : TranslateScreenCRecttoCG(Desktop().GetMainMonitor().GetWork());
        fOSWindow->setFrameOrigin({ around.origin.x + (around.size.width - frame.size.width) / 2,
            around.origin.y + (around.size.height - frame.size.height) / 2 });
    } else if (position == EWindowPosition::CenterOnScreen) {
        const auto screens = platform::NSScreen::screens();
        if (!screens.empty())
            fOSWindow->setFrame(fOSWindow->constrainFrameRect(frame, screens[0]), false);
        fOSWindow->center();
    }
}

void CWindow::ApplyWindowState()
{
    if (!fOSWindow)
        return;
    const CRectL bounds = fPlacement.fState == kWinState_Default ? fPlacement.GetDefaultBounds(*this)
        : fPlacement.fState == kWinState_FullScreen              ? fPlacement.fUser
                                                                 : fPlacement.fLast;
    const CRectL delta = GetFrameDelta();
    // The bounds describe the content, but the limits are for the frame, so the delta is added
    // before the check and taken off again for `Position`.
    Position(Minus(LimitedToScreens(Plus(bounds, delta), MinimumFrameSize()), delta));
}

void CWindow::SaveDisplay()
{
    if (!fOSWindow)
        return;
    if (IsFullScreen())
        fPlacement.SetState(kWinState_FullScreen, GetGlobalBounds(), fNormalScreen);
    else
        fPlacement.SetState(kWinState_Normal, GetGlobalBounds(), GetGlobalFrame());
}

bool CWindow::IsZoomed() const
{
    return fOSWindow && fOSWindow->isZoomed();
}

bool CWindow::IsCollapsed() const
{
    return fOSWindow && fOSWindow->isMiniaturized();
}

void CWindow::Zoom()
{
    NormalScreen();
    if (IsCollapsed()) {
        fOSWindow->deminiaturize();
        SetNormalized();
    }
    // The native `zoom` toggles, so a window that is already zoomed would shrink back without this
    // test.
    if (fOSWindow && !IsZoomed())
        fOSWindow->zoom();
}

void CWindow::Collapse()
{
    NormalScreen();
    if (fOSWindow)
        fOSWindow->miniaturize();
}

void CWindow::Normalize()
{
    NormalScreen();
    // Each call undoes one state: a window that was zoomed before it was minimized comes back
    // zoomed.
    if (IsCollapsed()) {
        fOSWindow->deminiaturize();
        SetNormalized();
    } else if (IsZoomed()) {
        fOSWindow->zoom();
        // Must come before the two checks below, which do nothing unless the window is normalized.
        SetNormalized();
        ConfirmDimensions();
        ConfirmOnScreen(false);
    }
}

THandlerStatus CWindow::HandleWindowCollapsed(const THandlerInfo&)
{
    SetMinimized();
    ReportNewPlace();
    return kEventNotHandled;
}

THandlerStatus CWindow::HandleWindowExpanded(const THandlerInfo&)
{
    SetNormalized();
    // A dialog may have opened or closed in the meantime.
    if (WantsSelectClicks())
        ShareActivation(ShouldBeActive());
    ReportNewPlace();
    return kEventNotHandled;
}

void CWindow::ReportNewPlace()
{
    // Sends the full sequence of a resize and then of a move, as if the user had dragged the
    // window, so listeners need no separate case for collapsing and expanding. The moving and
    // resizing flags aren't touched.
    ResizeBegin();
    ResizeTracking();
    ResizeEnd();
    MoveBegin();
    MoveTracking();
    MoveEnd();
}

void CWindow::Maximize()
{
    Zoom();
}

void CWindow::Minimize()
{
    Collapse();
}

void CWindow::FullScreen(bool hideAll)
{
    if (!fOSWindow || IsFullScreen())
        return;
    fNormalScreen = GetGlobalBounds();
    Desktop().UpdateMonitors();
    const CMonitor& monitor = Desktop().GetMaximumIntersectingMonitor(fNormalScreen);
    const CRectL bounds = monitor.GetBounds();
    // `NormalScreen` needs this later, because only a window on the main monitor makes the desktop
    // enter its full-screen state and has to make it leave again.
    fStateBits.Set(kIsFullScreenOnMain, monitor.IsMain());
    // This recreates all monitors, so `monitor` can't be used afterwards.
    if (monitor.IsMain())
        Desktop().EnterFullScreenState(hideAll);
    if (fStateBits.Has(kHasSizeBoxPane)) {
        fOSWindow->setStyleMask(fOSWindow->styleMask() & ~kSizeableStyle);
        fOSWindow->makeFirstResponder(fOSWindow->contentView());
        Size(bounds.Width(), bounds.Height());
    }
    Position(bounds);
    // Set last, because `Size` and `Position` call `NormalScreen`, which would undo the change at
    // once if the flag were already set.
    fStateBits.Set(kIsFullScreen);
}

void CWindow::NormalScreen()
{
    if (!IsFullScreen())
        return;
    // Cleared first, because `Size` and `Position` below call this method again and would
    // otherwise recurse without end.
    fStateBits.Clear(kIsFullScreen);
    if (fOSWindow && fStateBits.Has(kHasSizeBoxPane)) {
        fOSWindow->setStyleMask(fOSWindow->styleMask() | kSizeableStyle);
        fOSWindow->makeFirstResponder(fOSWindow->contentView());
        Size(fNormalScreen.Width(), fNormalScreen.Height());
        SetTitle(fTitle);
    }
    Position(fNormalScreen);
    if (fStateBits.Has(kIsFullScreenOnMain)) {
        fStateBits.Clear(kIsFullScreenOnMain);
        Desktop().LeaveFullScreenState();
    }
}

void CWindow::ToggleScreen(bool hideAll)
{
    if (IsFullScreen())
        NormalScreen();
    else
        FullScreen(hideAll);
}

void CWindow::SetMoving(bool moving)
{
    // Repeated calls are ignored, so begin and end messages from here come in pairs. A
    // `windowDidMove` without an earlier `windowWillMove` sends nothing.
    if (moving == IsMoving())
        return;
    // The flag changes before the hook runs. `MoveEnd` calls `HandleWindowBoundsChanged`, which
    // therefore sends no more tracking messages for this move.
    fStateBits.Set(kIsMoving, moving);
    if (moving)
        MoveBegin();
    else
        MoveEnd();
}

void CWindow::SetResizing(bool resizing)
{
    if (resizing == IsResizing())
        return;
    fStateBits.Set(kIsResizing, resizing);
    if (resizing)
        ResizeBegin();
    else
        ResizeEnd();
}

void CWindow::MoveBegin()
{
    ReceiveValue(CValueMessage(this, kMsg_WindowMove, kValue_TrackBegin));
}

void CWindow::MoveTracking()
{
    ReceiveValue(CValueMessage(this, kMsg_WindowMove, kValue_Tracking));
}

void CWindow::MoveEnd()
{
    // Brings the views to the final size before listeners hear that the move has ended and, after
    // that, that the value has changed.
    HandleWindowBoundsChanged({});
    ReceiveValue(CValueMessage(this, kMsg_WindowMove, kValue_TrackEnd));
    ReceiveValue(CValueMessage(this, kMsg_WindowMove, kValue_Changed));
}

void CWindow::ResizeBegin()
{
    ReceiveValue(CValueMessage(this, kMsg_WindowResize, kValue_TrackBegin));
}

void CWindow::ResizeTracking()
{
    ReceiveValue(CValueMessage(this, kMsg_WindowResize, kValue_Tracking));
}

void CWindow::ResizeEnd()
{
    // `SetResizing` has already cleared its flag, so this applies the last size without another
    // tracking message for the resize.
    HandleWindowBoundsChanged({});
    ReceiveValue(CValueMessage(this, kMsg_WindowResize, kValue_TrackEnd));
    ReceiveValue(CValueMessage(this, kMsg_WindowResize, kValue_Changed));
}

} // namespace Teskar
