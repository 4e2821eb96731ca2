/*
 * Translates the native view's callbacks into calls on the framework's window. Clicks, keys and
 * the scroll wheel go through `Handle`, and fall back to the native view if the window doesn't
 * take them. Hovering, gestures and drags go to dedicated methods of the window or the desktop
 * instead. Callbacks may still arrive after `Detach`, so `fWindow` is tested before it is used
 * here. A press or key is first checked against an open modal window, and a press then against the
 * open popups.
 */
#include "views/windows/CContentView.h"

#include "app/CApplication.h"
#include "app/CCursor.h"
#include "app/CGesture.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSDragging.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "views/CDesktop.h"
#include "views/CTip.h"
#include "views/tracking/CDrag.h"
#include "views/windows/CPopup.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

using platform::NSEvent;

namespace {

constexpr uint16_t kSpaceBarAndArrows[] = { 49, 123, 124, 125, 126 };

constexpr uint32_t kMoveOperations
    = platform::NSDragOperationGeneric | platform::NSDragOperationMove | platform::NSDragOperationDelete;
constexpr uint32_t kDragOperations
    = kMoveOperations | platform::NSDragOperationCopy | platform::NSDragOperationLink;
// `HandlePerformDragOperation` returns a status rather than a truth value: zero means that the
// drop was taken.
constexpr int32_t kDragHandled = 0;

bool IsSpaceBarOrArrow(const NSEvent& event)
{
    const auto end = std::end(kSpaceBarAndArrows);
    return std::find(std::begin(kSpaceBarAndArrows), end, event.keyCode()) != end;
}

} // namespace

CContentView::CContentView(const platform::NSRect& frame, CWindow& window)
    : NSView(frame)
    , fWindow(&window)
{
    registerForDraggedTypes(
        { platform::NSFilenamesPboardType, platform::NSURLPboardType, platform::NSFilesPromisePboardType });
}

void CContentView::geometryChanged()
{
    HandleEvent([this] {
        if (fWindow)
            fWindow->UpdateSize();
        // Asked for even without a window, so that a detached view repaints itself too.
        setNeedsDisplay(true);
    });
}

bool CContentView::isOpaque() const
{
    return window() && window()->isOpaque();
}

void CContentView::drawRect(const platform::NSRect& rect)
{
    const CEventScope event;
    if (fWindow)
        fWindow->DrawOSRect(rect);
}

// A detached view accepts, since the answer starts as true. Otherwise the window must be visible
// and must take keys at the mouse's current position.
bool CContentView::acceptsFirstResponder() const
{
    bool accepts = true;
    HandleEvent([&] {
        if (fWindow)
            accepts = fWindow->GetOSWindow()->isVisible() && fWindow->TakesKeysAt(CMouse::Location());
    });
    return accepts;
}

// If the keyboard focus is in another native window, or nowhere, the whole window asks for it. If
// it is already in this window, only the target changes. A detached view refuses.
bool CContentView::becomeFirstResponder()
{
    bool becomes = false;
    HandleEvent([&] {
        if (!fWindow)
            return;
        const CMessenger* const bullseye = CMessenger::Bullseye();
        const bool isElsewhere = !bullseye || bullseye->OSWindowTarget() != fWindow->GetOSWindow();
        becomes = isElsewhere ? fWindow->BecomeBullseye(kForce) : fWindow->BecomeTarget(kForce);
    });
    return becomes;
}

/// Input to a window behind a modal one is ignored, unless there are open popups that it may close.
bool CContentView::IsBlocked() const
{
    const platform::NSWindow* const modal = platform::NSApplication::sharedApplication()->modalWindow();
    if (!modal || CPopup::PopupsAreOpen())
        return false;
    // Goes up through the parents, so a child window of the modal one, at whatever depth, still
    // gets input.
    for (const platform::NSWindow* own = window(); own; own = own->parentWindow()) {
        if (own == modal)
            return false;
    }
    return true;
}

// Returns false for a detached view too, so the callers then treat the event as unhandled.
bool CContentView::Handle(NSEvent* event)
{
    THandlerInfo info{ event };
    return fWindow && fWindow->HandleWindowEvent(info) != kEventNotHandled;
}

void CContentView::mouseDown(NSEvent* event)
{
    const CEventScope scope;
    if (IsBlocked())
        return;
    bool isTaken = false;
    Guarded([&] {
        CTip::ClearCurrentTip();
        // `PassWindowClick` returns false when the click was used up by closing the topmost popup.
        // The click then reaches neither the window nor the native view. Without open popups it
        // isn't asked, and the click goes on.
        isTaken = CPopup::PopupsAreOpen() && !CPopup::PassWindowClick(fWindow, CMouse::Location());
    });
    if (!isTaken && !Handle(event))
        NSView::mouseDown(event);
}

void CContentView::rightMouseDown(NSEvent* event)
{
    const CEventScope scope;
    auto* const application = platform::NSApplication::sharedApplication();
    // Skipped when there is no `CApplication`, as in a host, whose activation is not ours to
    // change.
    if (CApplication::Get() && !application->isActive())
        application->activateIgnoringOtherApps();
    mouseDown(event);
}

void CContentView::mouseUp(NSEvent* event)
{
    const CEventScope scope;
    if (!Handle(event))
        NSView::mouseUp(event);
}

void CContentView::mouseMoved(NSEvent* event)
{
    HandleEvent([&] {
        if (fWindow)
            fWindow->HoverMoved(CMouseState(event));
    });
    NSView::mouseMoved(event);
}

void CContentView::mouseEntered(NSEvent* event)
{
    HandleEvent([&] {
        if (fWindow)
            fWindow->HoverEntered(CMouseState(event));
    });
    NSView::mouseEntered(event);
}

void CContentView::mouseExited(NSEvent* event)
{
    HandleEvent([] {
        // A tip that appears under the mouse also makes it leave this view. The cursor and the
        // current mouse view are then kept, as the mouse hasn't really gone elsewhere.
        if (platform::NSPointInRect(NSEvent::mouseLocation(), CTip::GetFrame()))
            return;
        ArrowCursor()->Set();
        CView::ClearMouseView();
    });
    NSView::mouseExited(event);
}

void CContentView::flagsChanged(NSEvent* event)
{
    HandleEvent([&] {
        // The mouse may be over another window than the one that gets the keys, such as a palette.
        const CMouseState state(event);
        if (CWindow* const window = CWindow::WindowFromPoint(state.Where()))
            window->HoverEntered(state);
    });
}

void CContentView::scrollWheel(NSEvent* event)
{
    const CEventScope scope;
    if (!Handle(event))
        NSView::scrollWheel(event);
}

// Like the other gestures, a swipe is dropped if the window doesn't take the mouse at present. It
// isn't passed on to the native view.
void CContentView::swipeWithEvent(NSEvent* event)
{
    HandleEvent([&] {
        if (fWindow && fWindow->TakesMouse())
            fWindow->GestureSwipe(
                CSwipeGesture(float(event->deltaX()), float(event->deltaY()), CMouseState(event)));
    });
}

void CContentView::rotateWithEvent(NSEvent* event)
{
    HandleEvent([&] {
        if (fWindow && fWindow->TakesMouse())
            fWindow->GestureRotate(CRotateGesture(float(event->rotation()), CMouseState(event)));
    });
}

void CContentView::magnifyWithEvent(NSEvent* event)
{
    HandleEvent([&] {
        if (fWindow && fWindow->TakesMouse())
            fWindow->GestureMagnify(CMagnifyGesture(float(event->magnification()), CMouseState(event)));
    });
}

void CContentView::keyDown(NSEvent* event)
{
    const CEventScope scope;
    if (IsBlocked())
        return;
    // The cursor may depend on the modifier keys.
    flagsChanged(event);
    // An unhandled space bar or arrow key ends here, whereas other unhandled keys go on to the
    // native view.
    if (!Handle(event) && !IsSpaceBarOrArrow(*event))
        NSView::keyDown(event);
}

void CContentView::keyUp(NSEvent* event)
{
    const CEventScope scope;
    if (!Handle(event))
        NSView::keyUp(event);
}

uint32_t CContentView::draggingEntered(platform::NSDraggingInfo* info)
{
    // Zero means that no operation is possible, so a drag is refused unless the desktop answers
    // otherwise.
    uint32_t operation = 0;
    HandleEvent([&] { operation = CDesktop::Get()->HandleDragEntered(fWindow, info); });
    return operation;
}

uint32_t CContentView::draggingUpdated(platform::NSDraggingInfo* info)
{
    uint32_t operation = 0;
    HandleEvent([&] { operation = CDesktop::Get()->HandleDragUpdated(fWindow, info); });
    return operation;
}

void CContentView::draggingExited(platform::NSDraggingInfo* info)
{
    HandleEvent([&] { CDesktop::Get()->HandleDragExited(fWindow, info); });
}

bool CContentView::performDragOperation(platform::NSDraggingInfo* info)
{
    bool isTaken = false;
    HandleEvent([&] {
        CDesktop* const desktop = CDesktop::Get();
        isTaken = fWindow && desktop->HandlePerformDragOperation(fWindow, info) == kDragHandled;
        // The platform calls `concludeDragOperation` only after a drop that was accepted. A
        // refused drop is therefore concluded here, or the desktop would never hear of its end.
        if (fWindow && !isTaken)
            desktop->HandleConcludeDragOperation(info);
    });
    return isTaken;
}

void CContentView::concludeDragOperation(platform::NSDraggingInfo* info)
{
    HandleEvent([&] { CDesktop::Get()->HandleConcludeDragOperation(info); });
}

/// Our own views follow the drag's options anyway. Other programs might move files that should only be
/// copied.
uint32_t CContentView::draggingSourceOperationMaskForLocal(bool local)
{
    // For a local drag, or if the active tracker isn't a `CDrag`, all operations are offered.
    // Otherwise the mask is built from the drag's options: if it can only copy, other programs are
    // offered just `NSDragOperationCopy`, without any of the move operations.
    const auto* const drag = local ? nullptr : dynamic_cast<const CDrag*>(CTracker::Get());
    if (!drag)
        return kDragOperations;
    return (drag->CanMove() ? kMoveOperations : 0u) | (drag->CanCopy() ? platform::NSDragOperationCopy : 0u)
        | (drag->CanLink() ? platform::NSDragOperationLink : 0u);
}

void CContentView::draggedImage(platform::NSImage*, const platform::NSPoint& endedAt, uint32_t operation)
{
    // The active tracker is looked up again, because it may be null or of another kind by now; the
    // end is then ignored. The position loses its fraction towards zero, so 10.7 becomes 10 and
    // -0.5 becomes 0.
    HandleEvent([&] {
        if (auto* const drag = dynamic_cast<CDrag*>(CTracker::Get()))
            drag->DoDragEnded({ int32_t(endedAt.x), int32_t(endedAt.y) }, operation);
    });
}

} // namespace Teskar
