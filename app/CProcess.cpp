/*
 * Lets a process do its work inside an application loop that a host may be running. A run loop
 * observer calls LoopWillWait before the loop sleeps, and each call either dispatches the first
 * queued event or, if the queue is empty, turns to idle work. Posting an event wakes the loop, and
 * so does dispatching one, which keeps the turns coming until the queue is empty. Posting and
 * dispatching take the queue's lock, but events execute without it. Once the run is over, the same
 * call stops the application.
 */
#include "app/CProcess.h"

#include "app/AppHooks.h"
#include "app/CCursor.h"
#include "app/CIdler.h"
#include "app/CProcessDelegate.h"
#include "app/CTaskStack.h"
#include "app/CTimer.h"
#include "app/DisposeLater.h"
#include "foundation/CAtEnd.h"
#include "foundation/CReporter.h"
#include "foundation/Hooks.h"
#include "pixels/CPixBufPool.h"
#include "platform/Clock.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/Processes.h"
#include "platform/files/Bundle.h"

#include <mutex>
#include <utility>

namespace Teskar {

using platform::NSEventMaskFromType;
using platform::NSEventType;

namespace {

constexpr CSystemTime kIdlerPeriod(0.2);
// In seconds. With a check every 0.01 s, AwaitFront gives up after about 25 waits that bring no
// event.
constexpr double kMaximumWaitForFront = 0.25;
/// Coming to the front isn't an event that would end the wait.
constexpr double kFrontCheckPeriod = 0.01;

// A tick that falls into mouse tracking is skipped, not made up for; the idlers get their turn at
// the next tick after it.
void IdlerTimerProc(CTimer&, const CSystemTime&, const CSystemTime&, void*)
{
    if (!AppHooks().isTracking())
        CIdler::ProcessNext();
}

/// Ends the innermost run. The loop only checks after an event, so this sends an empty one.
void StopApplication()
{
    auto* application = platform::NSApplication::sharedApplication();
    application->stop();
    auto* event = new platform::NSEvent({ .type = platform::NSEventType::ApplicationDefined });
    // Goes to the start of the queue, so the loop reaches its check before it handles other
    // waiting events.
    application->postEvent(event, true);
    event->release();
}

/// Connects the foundation's hooks to the process, or disconnects them.
void FillHooks(bool on)
{
    CHooks& hooks = Hooks();
    // The unary plus turns the lambda into a function pointer, without which the conditional has
    // no common type with nullptr. The lambdas look the process up at each call, so they depend on
    // Get() being set while the hooks are filled.
    hooks.isSelfLocalized = on ? +[] { return CProcess::Get()->IsSelfLocalized(); } : nullptr;
    hooks.translateZString
        = on ? +[](CString& text) { return CProcess::Get()->TranslateZString(text); } : nullptr;
    hooks.languageCode = on ? +[] { return CProcess::Get()->GetLanguageCode(); } : nullptr;
    hooks.postDebugLine = on ? CDebugEvent::Post : nullptr;
    hooks.beep = on ? Beep : nullptr;
}

} // namespace

CProcess* CProcess::gThisProcess = nullptr;

CProcess::CProcess(bool createApplication)
    : CExecutable(nullptr, kID_NULL, true, true, false, false)
    , fIsFront(platform::IsFrontProcess())
    , fIdlerTimer(std::make_unique<CTimer>(kIdlerPeriod, IdlerTimerProc, nullptr, nullptr))
{
    if (createApplication)
        platform::NSApplication::sharedApplication();
    fIdlerTimer->StartTicking();
    fObserver = platform::CFRunLoopObserverCreate([this] { LoopWillWait(); });
    platform::CFRunLoopAddObserver(fObserver);
    // Must precede FillHooks, since the hooks reach the process through Get().
    gThisProcess = this;
    FillHooks(true);
    SetBullseye(true);
}

CProcess::~CProcess()
{
    // Anything still open may need the process in order to close.
    CloseForGood();
    RemoveEventHooks();
    // The observer's callback holds a plain pointer to this object, so it has to go before the
    // members it uses.
    platform::CFRunLoopRemoveObserver(fObserver);
    fObserver->release();
    fIdlerTimer.reset();
    // Each event is removed from the queue before it is destroyed, since destroying what it holds can call
    // the process.
    while (!fEvents.empty())
        fEvents.extract(fEvents.begin());
    // Only a bundle that GetBundleRef created is stored here; the main bundle is never kept, so it
    // isn't released.
    if (fBundle)
        fBundle->release();
    // The hooks go before the pointer, because their functions dereference Get().
    FillHooks(false);
    gThisProcess = nullptr;
}

bool CProcess::Execute(CFlags<uint32_t> flags)
{
    const CTemporaryExecuteFlags scope(flags);
    Guarded([] { platform::NSApplication::sharedApplication()->run(); });
    return true;
}

// Scopes nest: if AwaitFront is called in a run with flags 2, the flags become 7 and return to 2
// when it ends.
CTemporaryExecuteFlags::CTemporaryExecuteFlags(CFlags<uint32_t> flags)
    : fFormer(std::exchange(CProcess::Get()->fExecuteFlags, flags))
{
}

CTemporaryExecuteFlags::~CTemporaryExecuteFlags()
{
    CProcess::Get()->fExecuteFlags = fFormer;
}

void CProcess::LoopWillWait()
{
    const CEventScope scope;
    // Remembered before dispatching, which may empty the queue. With three events queued, three
    // turns dispatch one each and wake the loop again; the fourth finds nothing, does idle work
    // and lets the loop sleep.
    const bool hadEvents = NextProcessEvent();
    Guarded([&] {
        if (hadEvents)
            DispatchProcessEvent();
        else if (!fExecuteFlags.Has(kExecute_NoIdle))
            DoIdleWork();
    });
    // During a modal session, stopping would end that session instead of the run, so the check is
    // left to a turn after it.
    if (!platform::NSApplication::sharedApplication()->RunsModally() && CExecutable::IsRunOver()) {
        StopApplication();
        return;
    }
    if (hadEvents)
        platform::CFRunLoopWakeUp();
}

void CProcess::DoIdleWork()
{
    // Tracking takes precedence over hovering. When neither applies, the hover state is forgotten,
    // so the next one is reported even if the mouse hasn't moved.
    if (IsFrontProcess() && AppHooks().isTracking())
        AppHooks().trackerIdle();
    else if (IsFrontProcess() && AppHooks().canHover())
        UpdateHover();
    else
        fHover.reset();
}

void CProcess::UpdateHover()
{
    const platform::NSEvent* event = platform::NSApplication::sharedApplication()->currentEvent();
    const CMouseState state(CMouse::Location(), CKeyboardMod(event), CSystemTime(event));
    if (fHover && fHover->Equals(state))
        return;
    // Set before the call; otherwise a view that fails while the mouse rests on it would fail repeatedly.
    fHover = state;
    // A state that was turned down is forgotten, so the next idle turn offers it again.
    if (!AppHooks().hover(state))
        fHover.reset();
}

void CProcess::AwaitFront()
{
    // The value 7 includes the bit of kExecute_NoIdle, so LoopWillWait does no idle work during
    // the wait, though it still dispatches queued events.
    const CTemporaryExecuteFlags scope(kExecute_EventsOnly);
    auto* application = platform::NSApplication::sharedApplication();
    const double until = platform::GetCurrentEventTime() + kMaximumWaitForFront;
    while (!IsFrontProcess() && platform::GetCurrentEventTime() < until) {
        // One pool per pass, so that autoreleased objects don't pile up until the wait ends.
        const platform::NSAutoreleasePool pool;
        platform::NSEvent* event = application->nextEventMatchingMask(platform::NSAnyEventMask,
            platform::GetCurrentEventTime() + kFrontCheckPeriod, platform::NSRunLoopMode::Default, true);
        if (event)
            application->sendEvent(event);
    }
}

void CProcess::PostProcessEvent(std::unique_ptr<CProcessEvent> event)
{
    if (!event)
        return;
    {
        const std::lock_guard lock(fEventLock);
        // std::move is only a cast here, so Priority() still finds the event whichever argument is
        // evaluated first.
        fEvents.emplace(event->Priority(), std::move(event));
    }
    platform::CFRunLoopWakeUp();
}

CProcessEvent* CProcess::NextProcessEvent()
{
    const std::lock_guard lock(fEventLock);
    // The map sorts in descending order, so a debug event of priority 50 comes before messages of
    // priority 0 that were posted earlier. The queue keeps ownership; the pointer is good only
    // until the event is dispatched or dropped.
    return fEvents.empty() ? nullptr : fEvents.begin()->second.get();
}

void CProcess::DispatchProcessEvent()
{
    std::unique_ptr<CProcessEvent> event;
    {
        const std::lock_guard lock(fEventLock);
        // Checked again, since the lock was free after NextProcessEvent looked.
        if (fEvents.empty())
            return;
        event = std::move(fEvents.extract(fEvents.begin()).mapped());
        // The event must still be notified of messengers that are destroyed while it is running.
        fRunningEvents.push_back(event.get());
    }
    // Declared after the event, so the pointer leaves the list before the event is destroyed, even
    // if Execute throws. Nested dispatches end in reverse order, which is why removing the last
    // entry is right.
    const CAtEnd end([this] { fRunningEvents.pop_back(); });
    event->Execute();
}

void CProcess::VoidMessenger(const CMessenger* messenger)
{
    // Destroying what the events hold can call this function again.
    std::vector<std::unique_ptr<CProcessEvent>> invalid;
    // Declared after the list of invalid events, so the lock is released before they are
    // destroyed.
    const std::lock_guard lock(fEventLock);
    for (CProcessEvent* event : fRunningEvents)
        event->VoidMessenger(messenger);
    for (auto& [priority, event] : fEvents) {
        event->VoidMessenger(messenger);
        if (!event->IsValid())
            invalid.push_back(std::move(event));
    }
    // Events moved out above have left null pointers in the map, which must be gone before the
    // lock is released.
    std::erase_if(fEvents, [](const auto& queued) { return !queued.second; });
}

bool CProcess::Pending()
{
    // Only looks: the distant past means no waiting, and the final false leaves the event in the
    // platform's queue.
    return NextProcessEvent()
        || platform::NSApplication::sharedApplication()->nextEventMatchingMask(
            platform::NSAnyEventMask, platform::NSDistantPast, platform::NSRunLoopMode::EventTracking, false);
}

double CProcess::MaxEventLoopSleep(bool busy) const
{
    if (IsFrontProcess())
        return busy ? 0 : 1;
    return busy ? 0.5 : 2;
}

void CProcess::SetLastOSEvent(platform::NSEvent* event)
{
    // Retained before the old one is released, in case both are the same event and this is its
    // last reference.
    if (event)
        event->retain();
    if (fLastOSEvent)
        fLastOSEvent->release();
    fLastOSEvent = event;
}

CSystemTime CProcess::LastOSEventTime() const
{
    return CSystemTime(fLastOSEvent);
}

CKeyboardMod CProcess::LastOSEventMods() const
{
    return CKeyboardMod(fLastOSEvent);
}

float CProcess::GetCurrentEventPressure() const
{
    // One bit per event type, so a single test covers all six. Other types, such as a mouse up,
    // give a pressure of 0, as does having no event.
    constexpr uint32_t kPressed = NSEventMaskFromType(NSEventType::LeftMouseDown)
        | NSEventMaskFromType(NSEventType::RightMouseDown) | NSEventMaskFromType(NSEventType::OtherMouseDown)
        | NSEventMaskFromType(NSEventType::LeftMouseDragged)
        | NSEventMaskFromType(NSEventType::RightMouseDragged)
        | NSEventMaskFromType(NSEventType::OtherMouseDragged);
    const bool isPressed = fLastOSEvent && (NSEventMaskFromType(fLastOSEvent->type()) & kPressed) != 0;
    return isPressed ? fLastOSEvent->pressure() : 0;
}

} // namespace Teskar
