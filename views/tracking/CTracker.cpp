/*
 * Follows the mouse from a click to its release in an event loop of its own. `Track` runs the
 * hooks in a fixed order, and `ExecuteTracker` fetches one event at a time and passes it on
 * through `TakeEvent`, or does quiet work if there is none. Running trackers form a list from the
 * innermost outwards, linked by `fOuter`, so they can be nested and cancelled from outside. The
 * flags in `fState` record which steps have begun, and `EndTracking` undoes just those.
 */
#include "views/tracking/CTracker.h"

#include "app/CIdler.h"
#include "app/CKeyboardMessage.h"
#include "app/CProcess.h"
#include "app/MessageIds.h"
#include "foundation/CFirstFailure.h"
#include "foundation/CTemporaryValue.h"
#include "graphics/CSaveGraphicsPort.h"
#include "platform/Clock.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/NSObject.h"
#include "views/CContext.h"
#include "views/CPane.h"
#include "views/CViewState.h"
#include "views/tracking/CPreserveMouseSmoothing.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <optional>
#include <thread>

namespace Teskar {

using platform::NSEvent;
using platform::NSEventMaskFromType;
using platform::NSEventType;

namespace {

/// The innermost active tracker
CTracker* gTracker = nullptr;

/// How long to wait without events before doing idle work.
constexpr CSystemTime kQuietTime(0.03);
/// The pause between checks for events while there is work that can't wait for them.
constexpr auto kPollPause = std::chrono::milliseconds(4);

// Events of other types are not fetched by the loop and stay in the queue.
constexpr NSEventType kTrackedTypes[] = {
    NSEventType::LeftMouseDown,
    NSEventType::LeftMouseUp,
    NSEventType::RightMouseDown,
    NSEventType::RightMouseUp,
    NSEventType::MouseMoved,
    NSEventType::LeftMouseDragged,
    NSEventType::RightMouseDragged,
    NSEventType::KeyDown,
    NSEventType::KeyUp,
    NSEventType::FlagsChanged,
    NSEventType::OtherMouseDown,
    NSEventType::OtherMouseUp,
    NSEventType::OtherMouseDragged,
};

uint32_t TrackedMask()
{
    uint32_t mask = 0;
    for (const NSEventType type : kTrackedTypes)
        mask |= NSEventMaskFromType(type);
    return mask;
}

void PinTo(const CRectL& rect, CPointL& point)
{
    // The right and bottom edges are exclusive: between 0 and 100, 150 becomes 99. In an empty
    // rectangle, the left and top edges win.
    point.x = std::max(std::min(point.x, rect.right - 1), rect.left);
    point.y = std::max(std::min(point.y, rect.bottom - 1), rect.top);
}

/// How far to scroll along one axis if the mouse is outside the view.
int32_t StepOut(int32_t at, int32_t start, int32_t end, int32_t least)
{
    // For a view from 0 to 100 and a least step of 5, -2 gives -5, 100 gives 5 and 120 gives 21.
    if (at < start)
        return -std::max(start - at, least);
    return at >= end ? std::max(at - end + 1, least) : 0;
}

/// Whether `view` is `whole` or one of its descendants.
bool IsWithin(const CView* view, const CView& whole)
{
    while (view && view != &whole)
        view = view->GetParent();
    return view != nullptr;
}

} // namespace

CTracker::CTracker(CFlags<uint32_t> options, CContext* context)
    : fContext(context)
{
    InitOptions(options);
}

CTracker::CTracker(CView* view, CFlags<uint32_t> options, const CPointL& minimumScroll)
    : fView(view)
    , fContext(view ? view->GetContext() : nullptr)
    , fMinimumScroll(minimumScroll)
{
    InitOptions(options);
}

CTracker::~CTracker()
{
    // Does nothing if the tracker has already left the list, but otherwise keeps the list from
    // pointing to a destroyed object.
    Leave();
}

CTracker* CTracker::Get()
{
    return gTracker;
}

void CTracker::Enter()
{
    fOuter = std::exchange(gTracker, this);
    UpdateWindowTracker();
}

void CTracker::Leave()
{
    // Walks over the links rather than the trackers, so a tracker can be removed from the middle
    // of the list as well as from its head.
    CTracker** link = &gTracker;
    while (*link && *link != this)
        link = &(*link)->fOuter;
    if (!*link)
        return;
    *link = fOuter;
    UpdateWindowTracker();
}

void CTracker::UpdateWindowTracker() const
{
    auto* const window = dynamic_cast<CWindow*>(fContext);
    if (!window)
        return;
    // A nested tracker may belong to another window, so this window gets the innermost one with
    // its own context, or null.
    CTracker* tracker = gTracker;
    while (tracker && tracker->fContext != fContext)
        tracker = tracker->fOuter;
    window->SetTracker(tracker);
}

void CTracker::CancelIn(const CView& view)
{
    // A failing tracker doesn't keep the others from being cancelled; the failure is passed on at
    // the end. Cancelling takes a tracker off the list, so starting again from the head comes to
    // an end.
    CFirstFailure failure;
    CTracker* tracker = gTracker;
    while (tracker) {
        const CView* const context = tracker->fContext;
        if (context == &view || (tracker->fView && IsWithin(tracker->fView, view))) {
            failure.Try([=] { tracker->Cancel(); });
            // The hooks may have ended other trackers.
            tracker = gTracker;
        } else {
            tracker = tracker->fOuter;
        }
    }
    failure.PassOn();
}

void CTracker::InitOptions(CFlags<uint32_t> options)
{
    SetAutoScroll(options.Has(kTrack_AutoScrollX), options.Has(kTrack_AutoScrollY));
    SetKeyEvents(options.Has(kTrack_KeyEvents));
    SetClickEvents(options.Has(kTrack_ClickEvents));
    SetIdleEvents(options.Has(kTrack_IdleEvents));
    SetPinMouseToBounds(options.Has(kTrack_PinToBounds));
    SetSmoothMouse(options.Has(kTrack_SmoothMouse));
}

void CTracker::SetAutoScroll(bool x, bool y)
{
    // Whether the view can scroll is checked here, once, not while tracking.
    fState.Set(kScrollsX, x && fView && fView->XScrollable());
    fState.Set(kScrollsY, y && fView && fView->YScrollable());
}

void CTracker::SetPinMouseToBounds(bool pin)
{
    fState.Set(kPinsToBounds, pin && fView);
}

bool CTracker::WantsKeyEvents() const
{
    // With a view, keys are reported only while it is the bullseye, so this can change during the
    // tracking.
    return fState.Has(kWantsKeys) && (!fView || fView->IsBullseye());
}

void CTracker::Refocus()
{
    if (fView && fContext)
        fContext->SetOriginAndClip(fOrigin, fClip);
}

void CTracker::RepaintView(const CRectL& rect)
{
    CRegion area;
    // Nothing is painted outside the visible part, and the caller's origin and clip are restored
    // afterwards.
    if (!CRegion::IntersectF(CRegion(rect), fVisible, area))
        return;
    const CSaveGraphicsPort saved(*fContext);
    fContext->SetOriginAndClip(fOrigin, area);
    fView->PaintView(CViewState(fContext, area));
}

void CTracker::Track(const CMouseClick& click)
{
    // With the smooth option, movements aren't merged until `Track` returns.
    const CPreserveMouseSmoothing smoothing(fState.Has(kIsSmooth));
    // Otherwise `HandleQuiet` could report the position of an event from before the click.
    CProcess::Get()->ClearLastOSEvent();
    fState.Set(kRunning);
    fState.Clear(kInitialized | kBegun | kCaptured | kCancelled);
    Enter();
    // Declared outside the block so that the graphics state is restored only after the closing
    // hooks have run.
    std::optional<CSaveGraphicsPort> saved;
    CFirstFailure failure;
    failure.Try([&] {
        if (fContext)
            saved.emplace(*fContext);
        TakePlace(click);
        Refocus();
        TrackInitialize();
        // Set only after the hook has returned: if `TrackInitialize` fails, `TrackDispose` isn't
        // called.
        fState.Set(kInitialized);
        Refocus();
        // If `TrackBegin` refuses, the loop and `TrackEnd` are skipped, but `TrackDispose` still
        // runs.
        if (!TrackBegin() || fState.Has(kCancelled))
            return;
        fState.Set(kBegun);
        if (fContext)
            fContext->CaptureMouse();
        fState.Set(kCaptured);
        do {
            // A pool for each pass frees the platform's temporary objects during a long drag, not
            // just at its end.
            const platform::NSAutoreleasePool pool;
            ExecuteTracker(*this);
        } while (IsRunning());
        // The position and modifiers stay those of the last report; only the time becomes that of
        // the end.
        fCurrent = CMouseState(fCurrent.Where(), fCurrent.Mods(), CSystemTime::Now());
    });
    // A failure in a hook ends the tracking like a cancellation, so `TrackEnd` can undo its work.
    if (failure)
        fState.Set(kCancelled);
    failure.Try([this] { EndTracking(IsCancelled()); });
    failure.PassOn();
}

/// Remembers where the click was, and which part of the view is visible.
void CTracker::TakePlace(const CMouseClick& click)
{
    fClick = click;
    if (fView && fContext) {
        fContext->GetOriginAndClip(fOrigin, fClip);
        // `fVisible` includes the area of child views, while `fClip` leaves it out. Without
        // children they are the same.
        fVisible = fView->HasChildren() ? fView->GetVisibleView() : fClip;
        if (fState.Has(kPinsToBounds)) {
            CPointL where = click.Where();
            PinTo(fView->GetBounds(), where);
            // The click is pinned like later positions are, so that a resting mouse isn't taken
            // for a movement.
            fClick = click.At(where);
        }
    }
    fCurrent = fPrevious = fClick;
}

/// Ends each step that has begun, once only and even if another one fails.
void CTracker::EndTracking(bool cancelled)
{
    // Leaves the list before the hooks run, so `CancelIn` can't find this tracker again from
    // within them.
    Leave();
    fState.Clear(kRunning);
    CFirstFailure failure;
    failure.Try([this] { ReleaseMouseCapture(); });
    if (fState.Has(kBegun)) {
        // Cleared before the hook is called, so a nested call, or the one in `Track` after
        // `Cancel`, doesn't repeat it.
        fState.Clear(kBegun);
        failure.Try([=, this] {
            Refocus();
            TrackEnd(cancelled);
        });
    }
    if (fState.Has(kInitialized)) {
        fState.Clear(kInitialized);
        failure.Try([this] {
            Refocus();
            TrackDispose();
        });
    }
    failure.PassOn();
}

void CTracker::Cancel()
{
    // The closing hooks run before this returns, even if the call comes from inside another hook.
    fState.Set(kCancelled);
    EndTracking(true);
}

void CTracker::ReleaseMouseCapture()
{
    if (!fState.Has(kCaptured))
        return;
    fState.Clear(kCaptured);
    if (fContext)
        fContext->ReleaseMouse();
}

bool CTracker::IsAutoScrollLocation(const CPointL& point) const
{
    return fView && fView->IsAutoScrollLocation(point, *this);
}

/// How far the view would scroll if the mouse were at the given point.
CPointL CTracker::AutoScrollStep(const CPointL& point) const
{
    if (!fState.Has(kScrollsX | kScrollsY) || !IsAutoScrollLocation(point))
        return {};
    const CRectL& view = fView->GetView();
    const CPointL old = fView->GetScrollPosition();
    CPointL position = old;
    if (fState.Has(kScrollsX))
        position.x += StepOut(point.x, view.left, view.right, fMinimumScroll.x);
    if (fState.Has(kScrollsY))
        position.y += StepOut(point.y, view.top, view.bottom, fMinimumScroll.y);
    // Pinning limits the step to what the view can really scroll. At the end of its range the step
    // is zero, and auto-scrolling stops.
    fView->PinScrollPosition(position);
    return position - old;
}

bool CTracker::WouldAutoScroll(const CPointL& global) const
{
    // Lets the event loop poll while the mouse rests outside the view, since then no events would
    // arrive to keep it scrolling.
    if (!fView)
        return false;
    CPointL local = global;
    fView->GlobalToLocal(local);
    return AutoScrollStep(local) != CPointL();
}

void CTracker::ScrollView(const CPointL& step)
{
    const CSaveGraphicsPort saved(*fContext);
    // The children move, too.
    fContext->SetOriginAndClip(fOrigin, fVisible);
    fView->ScrollView(step.x, step.y, EScrollBars::Update, EScrollArea::Clip);
    // Scrolling may have changed both the origin and the visible area, so they are read again and
    // the children are cut out anew.
    fContext->GetOriginAndClip(fOrigin, fVisible);
    fClip = fVisible;
    fView->SubtractChildRegions(fClip);
}

/// Scrolls the view if the mouse has left it. Returns whether it scrolled.
bool CTracker::AutoScroll(const CPointL& point)
{
    const CPointL step = AutoScrollStep(point);
    if (step == CPointL())
        return false;
    PreAutoScroll(step.x, step.y);
    ScrollView(step);
    if (!fView->ScrollingMovesView()) {
        // Positions are moved along with the content. After a step of (0, 10), a click at y = 50
        // is at y = 40, still on the same content.
        fClick = fClick.At(fClick.Where() - step);
        fPrevious = fPrevious.At(fPrevious.Where() - step);
        OffsetLocalCoordinates(-step.x, -step.y);
    }
    Refocus();
    PostAutoScroll(step.x, step.y);
    return true;
}

bool CTracker::HandleMouse(const CMouseState& state)
{
    // Without a view, the position stays global.
    fCurrent = state;
    bool hasScrolled = false;
    if (fView && fContext) {
        const CSaveGraphicsPort saved(*fContext);
        Refocus();
        CPointL where = state.Where();
        fContext->GlobalToDraw(where);
        hasScrolled = AutoScroll(where);
        if (hasScrolled) {
            // The mouse is now over another part of the content.
            Refocus();
            where = state.Where();
            fContext->GlobalToDraw(where);
        }
        if (fState.Has(kPinsToBounds))
            PinTo(fView->GetBounds(), where);
        fCurrent = state.At(where);
    }
    // Scrolling counts as movement even if the mouse rests, because other content is now under it.
    const bool moved = hasScrolled || fCurrent.Where() != fPrevious.Where();
    const bool modifiersChanged = fCurrent.Mods() != fPrevious.Mods();
    if (!moved && !modifiersChanged)
        return false;
    Ask([=, this] { return TrackChange(moved, modifiersChanged); });
    // Updated after the hook, which can therefore still compare both states.
    fPrevious = fCurrent;
    return true;
}

void CTracker::Ask(const std::function<bool()>& hook)
{
    // Nothing is reported before `TrackBegin` has agreed or once the end has started.
    if (!fState.Has(kBegun))
        return;
    Refocus();
    // Lets `HandleIdle` see that a hook is still running and stay out of it.
    const CTemporaryValue deeper(fHookDepth, fHookDepth + 1);
    if (!hook())
        MouseUp();
}

void CTracker::HandleKeyboard(const CKeyboardMessage& message)
{
    Ask([&] { return TrackKeyboard(message); });
}

void CTracker::HandleClick(const CMouseClick& click)
{
    Ask([&] { return TrackClick(click); });
}

void CTracker::HandleIdle(CSystemTime now)
{
    // If a hook has opened an alert, this is also called by the alert's event loop.
    if (fHookDepth > 0 || !IsRunning())
        return;
    // The tracking is cancelled before the failure goes on, so the closing hooks have run by the
    // time the caller sees it.
    try {
        Ask([=, this] { return TrackIdle(now); });
    } catch (...) {
        Cancel();
        throw;
    }
}

bool CTracker::ExecuteTracker(CTracker& tracker)
{
    const bool polls
        = tracker.WantsIdleEvents() || tracker.WouldAutoScroll(CMouse::Location()) || CIdler::NeedsTime();
    // A time in the past makes the call return at once. Otherwise it waits for up to 0.03 seconds,
    // which costs no processor time.
    const double until
        = polls ? platform::NSDistantPast : platform::GetCurrentEventTime() + kQuietTime.Seconds();
    auto* const application = platform::NSApplication::sharedApplication();
    NSEvent* const event = application->nextEventMatchingMask(
        TrackedMask(), until, platform::NSRunLoopMode::EventTracking, true);
    if (event) {
        // Kept so that `HandleQuiet` can report the same position again.
        CProcess::Get()->SetLastOSEvent(event);
        tracker.TakeEvent(*event);
        return true;
    }
    const bool hasWorked = tracker.HandleQuiet();
    // Without polling, the wait for an event already paces the loop.
    if (polls && !hasWorked)
        std::this_thread::sleep_for(kPollPause);
    return false;
}

void CTracker::TakeEvent(NSEvent& event)
{
    switch (event.type()) {
    case NSEventType::LeftMouseDown:
    case NSEventType::RightMouseDown:
    case NSEventType::OtherMouseDown:
        if (WantsClickEvents())
            HandleClick(CMouseClick(&event, kMsg_MouseDown));
        break;
    case NSEventType::LeftMouseUp:
    case NSEventType::RightMouseUp:
    case NSEventType::OtherMouseUp:
        // Releasing another button doesn't end the tracking. The click is built just to learn the
        // button.
        if (CMouseClick(&event, kMsg_MouseDown).Button() == fClick.Button()) {
            MouseUp();
            // The view must receive the release, too.
            platform::NSApplication::sharedApplication()->postEvent(&event, true);
        }
        break;
    case NSEventType::MouseMoved:
        if (HasLostRelease())
            MouseUp();
        else
            HandleMouse(CMouseState(&event));
        break;
    case NSEventType::LeftMouseDragged:
    case NSEventType::RightMouseDragged:
    case NSEventType::OtherMouseDragged:
    // A changed modifier key takes the same way as a movement; `HandleMouse` tells them apart by
    // comparing states.
    case NSEventType::FlagsChanged:
        HandleMouse(CMouseState(&event));
        break;
    case NSEventType::KeyDown:
    case NSEventType::KeyUp:
        if (WantsKeyEvents())
            TakeKey(event);
        break;
    default:
        platform::NSApplication::sharedApplication()->sendEvent(&event);
    }
}

/// Key presses are reported first as a key, then as a character.
void CTracker::TakeKey(NSEvent& event)
{
    CKeyboardMessage message(&event);
    HandleKeyboard(message);
    // Asked again, as the first report may have moved the focus or ended the wish for keys.
    if (event.type() != NSEventType::KeyDown || !WantsKeyEvents())
        return;
    message.ID(kMsg_KeyChar);
    HandleKeyboard(message);
}

/// The event loop of an alert may have swallowed the release.
bool CTracker::HasLostRelease() const
{
    // Applies only to tracking that began with a press; otherwise no button needs to be down.
    return fClick.Message() == kMsg_MouseDown && !CMouse::ButtonDown();
}

/// Does idle work if it is time for it, and returns whether it was.
bool CTracker::HandleQuiet()
{
    // Shared by all trackers, so nested loops don't do quiet work more often than a single one.
    static CSystemTime last;
    const CSystemTime now = CSystemTime::Now();
    if (now - last <= kQuietTime)
        return false;
    last = now;
    if (HasLostRelease()) {
        MouseUp();
        return true;
    }
    // Reporting the last event again keeps auto-scrolling going while the mouse is still.
    const NSEvent* const event = CProcess::Get()->GetLastOSEvent();
    bool wasTold = false;
    if (event && CMouseState::HasValidMousePosition(*event)) {
        const CMouseState state(event);
        if (fView) {
            CPointL local = state.Where();
            fView->GlobalToLocal(local);
            fView->SetCursor(state.At(local));
        }
        wasTold = HandleMouse(state);
    }
    // Idle time is reported only if the mouse report changed nothing, and not after its hook has
    // ended the tracking.
    if (!wasTold && WantsIdleEvents() && IsRunning())
        HandleIdle(now);
    CIdler::ProcessNext();
    // Set again so that the next quiet period is counted from the end of this work, however long
    // it took.
    last = CSystemTime::Now();
    return true;
}

void CTracker::DrawPane(const CViewState& state)
{
    // Views that aren't panes have no such part, so nothing is drawn for them.
    if (auto* const pane = dynamic_cast<CPane*>(fView))
        pane->DrawPane(state);
}

void CTracker::DrawFrame(const CViewState& state)
{
    if (auto* const pane = dynamic_cast<CPane*>(fView))
        pane->DrawFrame(state);
}

void CTracker::DrawView(const CViewState& state)
{
    // This and the methods below hand the drawing to the view; a tracker without one draws
    // nothing.
    if (fView)
        fView->DrawView(state);
}

void CTracker::DrawContent(const CViewState& state)
{
    if (fView)
        fView->DrawContent(state);
}

void CTracker::Draw(const CViewState& state)
{
    if (fView)
        fView->Draw(state);
}

void CTracker::DrawBounds(const CViewState& state)
{
    if (fView)
        fView->DrawBounds(state);
}

void CTracker::DrawBackground(const CViewState& state)
{
    if (fView)
        fView->DrawBackground(state);
}

} // namespace Teskar
