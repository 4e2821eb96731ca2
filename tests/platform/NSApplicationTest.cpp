/*
 * Exercises the event loop: posted events, timers, observers, nested and modal runs, and wake-ups
 * from another thread. Tests typically start a loop, let a timer or an observer stop it from
 * inside, and then compare counts or the order of steps. StopRun() and Observer do the recurring
 * work, and many failures would show as a loop that doesn't return. Environment variables that
 * influence the start are set before the first call of App().
 */
#include "platform/Clock.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSScreen.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/Processes.h"
#include "platform/desktop/TestSeam.h"

#include <gmock/gmock.h>
#include <sanitizer/lsan_interface.h>

#include <clocale>
#include <stdexcept>
#include <thread>

using namespace platform;
using testing::ElementsAre;

namespace {

NSApplication& App()
{
    return *NSApplication::sharedApplication();
}

/// Posts an event with a number.
void Post(int number, bool atStart = false)
{
    // The queue holds its own reference, so the one from new can be released at once.
    auto* event = new NSEvent({ .data1 = number });
    App().postEvent(event, atStart);
    event->release();
}

// With the default of 0 seconds it takes what is there without waiting for more. If dequeue is
// false the event stays in the queue, and the next call finds it again.
NSEvent* NextEvent(double seconds = 0, bool dequeue = true)
{
    return App().nextEventMatchingMask(
        NSAnyEventMask, GetCurrentEventTime() + seconds, NSRunLoopMode::EventTracking, dequeue);
}

// Empties the queue, as each call removes one event until null ends the loop.
std::vector<int> PendingNumbers()
{
    std::vector<int> numbers;
    while (const NSEvent* event = NextEvent())
        numbers.push_back(int(event->data1()));
    return numbers;
}

// The caller owns the window and has to release it.
NSWindow& MakeWindow()
{
    return *new NSWindow({ { 100, 100 }, { 300, 200 } });
}

/// Observes the event loop for as long as it exists.
class Observer {
public:
    explicit Observer(std::function<void()> callback)
        : fObserver(CFRunLoopObserverCreate(std::move(callback)))
    {
        CFRunLoopAddObserver(fObserver);
    }
    ~Observer()
    {
        // Removed first, so the loop can't call back into a test whose local variables are gone.
        CFRunLoopRemoveObserver(fObserver);
        fObserver->release();
    }

private:
    CFRunLoopObserver* fObserver;
};

/// Ends the innermost run in the same way as the framework.
void StopRun()
{
    // As in AppKit, stop() takes effect once the run has handled an event. The one posted at the
    // front makes sure that this happens without delay.
    App().stop();
    Post(0, true);
}

} // namespace

TEST(NSApplication, KeepsTheDecimalPoint)
{
    // Represents the user's locale, whichever it is. This one is installed everywhere.
    setenv("LC_ALL", "C.UTF-8", 1);
    // Qt adopts the user's locale for the whole process when it starts. Numbers still have to be
    // read and written with a point, so this category must remain "C".
    App();
    EXPECT_STREQ(std::setlocale(LC_NUMERIC, nullptr), "C");
}

TEST(NSApplication, IsAsLargeAsOtherProgramsOnAScaledDesktop)
{
    // GNOME requests 125% like this.
    setenv("QT_FONT_DPI", "120", 1);
    // 120 is 1.25 times the usual 96, and 800 / 1.25 = 640.
    EXPECT_EQ(NSScreen::screens().front().frame.size, (NSSize{ 640, 640 })) << "800 pixels";
}

TEST(NSApplication, WorksWithoutADisplay)
{
    for (const char* name : { "QT_QPA_PLATFORM", "DISPLAY", "WAYLAND_DISPLAY" })
        unsetenv(name);
    {
        // Qt leaks a few bytes if it can't connect to the display.
        const __lsan::ScopedDisabler noLeakCheck;
        // The first call creates the application, so the leak check is off during its start only.
        App();
    }
    EXPECT_FALSE(App().isActive());
    EXPECT_TRUE(IsFrontProcess()) << "no other process can be in front";
}

TEST(NSApplication, NotifiesItsDelegateWhenItBecomesActive)
{
    struct Delegate : NSApplicationDelegate {
        void applicationDidBecomeActive() override
        {
            // Set before the exception, so the test can tell that the method was called even
            // though the exception must not get out of NextEvent().
            isActive = true;
            throw std::runtime_error("the delegate's");
        }
        bool isActive = false;
    } delegate;
    NSAutoreleasePool pool;
    NSWindow& window = MakeWindow();
    App().setDelegate(&delegate);
    window.makeKeyAndOrderFront();
    NextEvent();
    EXPECT_TRUE(delegate.isActive);
    EXPECT_EQ(App().keyWindow(), &window);
    // The delegate is a local variable, so the application has to forget it before the test ends.
    App().setDelegate(nullptr);
    window.release();
}

TEST(NSApplication, ReturnsPostedEventsInOrder)
{
    NSAutoreleasePool pool;
    Post(1);
    Post(2);
    // Overtakes the two events posted earlier, so the order is 0, 1, 2.
    Post(0, true);
    NSEvent* first = NextEvent(0, false);
    EXPECT_EQ(NextEvent(), first) << "peeking must not remove the event";
    // Taking the event has made it the current one.
    EXPECT_EQ(App().currentEvent(), first);
    EXPECT_THAT(PendingNumbers(), ElementsAre(1, 2));
    EXPECT_EQ(NextEvent(0.01), nullptr);
}

TEST(NSApplication, LeavesUnwantedEventsInTheQueue)
{
    NSAutoreleasePool pool;
    Post(1);
    // The mask admits key presses only, and a deadline in the past means not to wait. The posted
    // event doesn't match and has to stay available for the next call.
    EXPECT_EQ(App().nextEventMatchingMask(
                  NSEventMaskFromType(NSEventType::KeyDown), NSDistantPast, NSRunLoopMode::Default, true),
        nullptr);
    EXPECT_THAT(PendingNumbers(), ElementsAre(1));
}

TEST(NSApplication, EndsNestedRunsOneByOne)
{
    std::vector<std::string> steps;
    // The first timer fires in the outer run, schedules another and starts the inner run. That
    // one's StopRun() has to end the inner run alone; the outer run goes on until the second
    // StopRun().
    NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) {
        NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) { StopRun(); });
        App().run();
        steps.push_back("inner");
        StopRun();
    });
    App().run();
    steps.push_back("outer");
    EXPECT_THAT(steps, ElementsAre("inner", "outer"));
}

TEST(NSApplication, ServesTimersAndObserversInEveryLoop)
{
    NSWindow& window = MakeWindow();
    // Pairs each way to run the loop with the way to end it. The checks inside the functions cover
    // results that differ, such as the code 7 of the modal run.
    const struct {
        const char* what;
        std::function<void()> run;
        std::function<void()> stop;
    } loops[] = {
        { "plain", [] { App().run(); }, StopRun },
        { "modal", [&] { EXPECT_EQ(App().runModalForWindow(&window), 7); },
            [] { App().stopModalWithCode(7); } },
        { "session",
            [&] {
                ModalSession* session = App().beginModalSessionForWindow(&window);
                // The body is empty because each call serves the loop once, timers included, until
                // the response changes.
                while (App().runModalSession(session) == NSRunContinuesResponse) { }
                App().endModalSession(session);
            },
            [] { App().stopModalWithCode(1); } },
        { "tracking", [] { EXPECT_NE(NextEvent(60), nullptr); }, [] { Post(1); } },
    };
    for (const auto& loop : loops) {
        SCOPED_TRACE(loop.what);
        NSAutoreleasePool pool;
        int turns = 0;
        int ticks = 0;
        Observer observer([&] { ++turns; });
        auto* timer = NSTimer::scheduledTimerWithTimeInterval(0.001, true, [&](NSTimer*) {
            // Compared with ==, so later ticks don't stop a second time and leave an event for the
            // next loop.
            if (++ticks == 3)
                loop.stop();
        });
        loop.run();
        timer->invalidate();
        EXPECT_GE(ticks, 3);
        EXPECT_GT(turns, 0);
        EXPECT_EQ(App().modalWindow(), nullptr);
    }
    window.release();
}

TEST(NSApplication, LetsAnObserverEndAModalRun)
{
    NSWindow& window = MakeWindow();
    Observer observer([&] {
        EXPECT_EQ(App().modalWindow(), &window);
        // No event is posted here, unlike in StopRun(): ending a modal run from an observer has to
        // work without one.
        App().stopModalWithCode(1);
    });
    EXPECT_EQ(App().runModalForWindow(&window), 1);
    window.release();
}

TEST(CFRunLoop, CallsObserversDuringAnAnimationThatTakesAllTheTime)
{
    struct View : NSView {
        void drawRect(const NSRect&) override
        {
            // Longer than the timer's interval of 1 ms, so the timer is due again after each
            // drawing and the loop finds no idle time.
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            // The limit ends the animation at some point, so a loop that neglects its observers
            // makes the test fail instead of hang.
            if (++frames < 100 && changed)
                changed->setNeedsDisplay(true);
        }
        int frames = 0;
        NSView* changed = nullptr;
    };
    // Combines who causes the next drawing (the timer, or the view while it draws), which view is
    // changed, and whose loop is running.
    const struct {
        const char* what;
        bool changesItself;
        bool changesAnother;
        bool isDesktopLoop;
    } cases[] = {
        { "a timer", false, false, false },
        { "a timer, in the desktop's loop", false, false, true },
        { "its drawing", true, false, false },
        { "its drawing, in the desktop's loop", true, false, true },
        { "a timer, and changes another view", false, true, false },
        { "a timer, and changes another view, in the desktop's loop", false, true, true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string("animated by ") + c.what);
        NSWindow& window = MakeWindow();
        auto& view = *new View;
        auto& other = *new NSView({ { 0, 0 }, { 10, 10 } });
        view.addSubview(&other);
        if (c.changesItself || c.changesAnother)
            view.changed = c.changesItself ? &view : &other;
        window.setContentView(&view);
        window.orderFront();
        auto* timer = NSTimer::scheduledTimerWithTimeInterval(0.001, true, [&](NSTimer*) {
            if (!c.changesItself && view.frames < 100)
                view.setNeedsDisplay(true);
        });
        int turns = 0;
        Observer observer([&] {
            // Ends the loop at the twentieth call of the observer.
            if (++turns == 20)
                c.isDesktopLoop ? test::EndDesktopLoop() : StopRun();
        });
        c.isDesktopLoop ? test::RunDesktopLoop() : App().run();
        // At 100 frames the animation stops and the loop becomes idle, when observers would be
        // called in any case. Fewer frames show that they were called while it was still going on.
        EXPECT_LT(view.frames, 100);
        timer->invalidate();
        window.release();
        view.release();
        other.release();
    }
}

TEST(CFRunLoop, DrawsChangesBeforeItCallsObserversEvenInAnAnimation)
{
    struct View : NSView {
        void drawRect(const NSRect&) override
        {
            // Notes which value has been drawn, then asks for the next drawing at once, so the
            // view is always in need of one.
            drawn = value;
            setNeedsDisplay(true);
        }
        int value = 0;
        int drawn = 0;
    };
    NSWindow& window = MakeWindow();
    auto& view = *new View;
    window.setContentView(&view);
    window.orderFront();
    NextEvent(0.01);
    {
        // Whenever the observer is called, the latest value must already be on display. Its scope
        // ends before the view is released.
        const Observer observer([&] { EXPECT_EQ(view.drawn, view.value); });
        for (view.value = 1; view.value < 5; ++view.value) {
            view.setNeedsDisplay(true);
            NextEvent(0.01);
        }
    }
    window.release();
    view.release();
}

TEST(CFRunLoop, CanBeWokenByAnotherThread)
{
    std::atomic<bool> isWoken = false;
    std::thread other;
    Observer observer([&] {
        if (isWoken)
            StopRun();
        else if (!other.joinable()) {
            // Started from the observer, so the loop is certainly running by then. joinable()
            // prevents a second thread if the observer is called again before the wake-up.
            other = std::thread([&] {
                // Set before the wake-up, so the turn that it causes finds the flag set.
                isWoken = true;
                CFRunLoopWakeUp();
            });
        }
    });
    App().run();
    other.join();
}

TEST(CFRunLoop, KeepsWakeUpsThatArriveDuringAnObserver)
{
    int turns = 0;
    Observer observer([&] {
        if (++turns == 1) {
            // Requested while the observer is still busy, and followed by a call that serves the
            // loop itself. If the wake-up got lost there, nothing would cause the second turn.
            CFRunLoopWakeUp();
            NextEvent();
        } else
            StopRun();
    });
    App().run();
    EXPECT_EQ(turns, 2);
}

TEST(CFRunLoop, CallsObserversRecursively)
{
    int depth = 0;
    int deepest = 0;
    Observer observer([&] {
        // The outer run calls the observer at depth 1, which starts another run and so gets called
        // at depth 2. That call ends the inner run, and the first one then ends the outer.
        deepest = std::max(deepest, ++depth);
        if (depth == 1)
            App().run();
        StopRun();
        --depth;
    });
    App().run();
    EXPECT_EQ(deepest, 2);
}

TEST(CFRunLoop, SurvivesThrowingCallbacks)
{
    int turns = 0;
    int ticks = 0;
    Observer observer([&] {
        ++turns;
        // Not derived from std::exception, so catching that type alone wouldn't be enough.
        throw 1;
    });
    auto* timer = NSTimer::scheduledTimerWithTimeInterval(0.001, true, [&](NSTimer*) {
        if (++ticks == 3)
            StopRun();
        // Thrown on the third tick too, after StopRun(), which still has to take effect.
        throw std::runtime_error("tick");
    });
    App().run();
    timer->invalidate();
    EXPECT_EQ(ticks, 3);
    EXPECT_GE(turns, 3);
}

TEST(NSTimer, CanBeInvalidatedInItsOwnCallback)
{
    auto held = std::make_shared<int>(0);
    std::weak_ptr<int> watch = held;
    // The callback owns the number, so the weak pointer tells when the callback has been
    // destroyed. It has to outlive invalidate(), as the captured number is still used after that.
    // A negative interval is accepted.
    NSTimer::scheduledTimerWithTimeInterval(-1, true, [held = std::move(held)](NSTimer* timer) {
        timer->invalidate();
        ++*held;
        StopRun();
    });
    App().run();
    EXPECT_TRUE(watch.expired());
    NSAutoreleasePool pool;
    EXPECT_EQ(NextEvent(0.01), nullptr);
}

TEST(NSTimer, MergesLateTicks)
{
    NSAutoreleasePool pool;
    int ticks = 0;
    auto* timer = NSTimer::scheduledTimerWithTimeInterval(0.01, true, [&](NSTimer*) { ++ticks; });
    // Blocks the thread for 55 ms, in which five ticks of 10 ms fall due. They have to be made up
    // for by a single one.
    MPDelayUntil(AddDurationToAbsolute(55, UpTime()));
    NextEvent();
    EXPECT_EQ(ticks, 1);
    timer->invalidate();
}
