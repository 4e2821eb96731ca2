#include "TestProcess.h"

#include "app/AppHooks.h"
#include "app/CCommandMessage.h"
#include "app/CIdler.h"
#include "app/CTimer.h"
#include "app/CValueMessage.h"
#include "foundation/files/CFile.h"
#include "foundation/Framework.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

platform::NSApplication& App()
{
    return *platform::NSApplication::sharedApplication();
}

/// Observes the event loop for as long as it exists.
class Observer {
public:
    explicit Observer(std::function<void()> callback)
        : fObserver(platform::CFRunLoopObserverCreate(std::move(callback)))
    {
        platform::CFRunLoopAddObserver(fObserver);
    }
    ~Observer()
    {
        platform::CFRunLoopRemoveObserver(fObserver);
        fObserver->release();
    }

private:
    platform::CFRunLoopObserver* fObserver;
};

/// A child of the process that closes when asked to.
struct Document : CExecutable {
    Document()
        : CExecutable(CProcess::Get(), false, false)
    {
    }
};

} // namespace

TEST(CProcess, RestoresTheHostsApplicationDelegate)
{
    struct Delegate : platform::NSApplicationDelegate {
    } host;
    App().setDelegate(&host);
    {
        TestProcess process;
        EXPECT_EQ(App().delegate(), &host);
        for (int i = 0; i < 2; ++i) {
            process.InstallEventHooks();
            process.InstallEventHooks();
            EXPECT_NE(App().delegate(), &host);
            process.RemoveEventHooks();
            EXPECT_EQ(App().delegate(), &host);
        }
        process.InstallEventHooks();
        Post([] { FAIL() << "the process has ended"; });
        struct LeftOpen : CExecutable {
            LeftOpen()
                : CExecutable(CProcess::Get(), true, true)
            {
            }
            void DoClose() override { EXPECT_NE(CProcess::Get(), nullptr); }
        };
        new LeftOpen;
        process.Open();
    }
    EXPECT_EQ(App().delegate(), &host);
    EXPECT_EQ(CProcess::Get(), nullptr);
    EXPECT_EQ(CMessenger::Bullseye(), nullptr);
    CSystemTime wait(-1);
    CTimer::NextTimerWait(CSystemTime::Now(), wait);
    EXPECT_EQ(wait, CSystemTime(-1)) << "no timer is left";
    Turn();
    App().setDelegate(nullptr);
}

TEST(CProcess, RunsOneQueuedEventPerTurnByPriority)
{
    TestProcess process;
    std::vector<std::string> steps;
    const Observer observer([&] { steps.push_back("turn"); });
    Post([&] { steps.push_back("first"); });
    Post([&] { steps.push_back("urgent"); }, 50);
    Post([&] { steps.push_back("second"); });
    process.RunQueue();
    // Timers can cause extra turns.
    steps.erase(std::unique(steps.begin(), steps.end()), steps.end());
    EXPECT_THAT(steps, ElementsAre("urgent", "turn", "first", "turn", "second", "turn"));
}

TEST(CProcess, SleepsBetweenTicks)
{
    TestProcess process;
    int turns = 0;
    int ticks = 0;
    const Observer observer([&] { ++turns; });
    struct Ticker : CTimer {
        Ticker(CProcess& process, int& ticks)
            : CTimer(CSystemTime(0.2), nullptr)
            , process(process)
            , ticks(ticks)
        {
            StartTicking();
        }
        void DoFire(const CSystemTime&, const CSystemTime&) override
        {
            if (++ticks == 3)
                process.SetClosing(true);
        }
        CProcess& process;
        int& ticks;
    } ticker(process, ticks);
    process.Run();
    EXPECT_LT(turns, 20);
}

TEST(CProcess, WakesForWorkFromAnotherThread)
{
    TestProcess process;
    std::thread other;
    bool isDone = false;
    Post([&] {
        other = std::thread([&] {
            Post([&] {
                isDone = true;
                process.SetClosing(true);
            });
        });
    });
    process.Run();
    other.join();
    EXPECT_TRUE(isDone);
}

TEST(CProcess, EndsNestedRunsOneByOne)
{
    TestProcess process;
    std::vector<std::string> steps;
    Post([&] {
        Document document;
        Post([&] {
            EXPECT_EQ(CExecutable::GetRunning(), &document);
            document.SetClosing(true);
        });
        document.Run();
        steps.push_back("inner");
        EXPECT_EQ(CExecutable::GetRunning(), &process);
    });
    process.RunQueue();
    steps.push_back("outer");
    EXPECT_THAT(steps, ElementsAre("inner", "outer"));
    EXPECT_EQ(CExecutable::GetRunning(), nullptr);
}

TEST(CProcess, DoesNotInterruptAModalRun)
{
    TestProcess process;
    auto& window = *new platform::NSWindow({ { 100, 100 }, { 100, 100 } });
    Post([&] {
        process.SetClosing(true);
        Post([] { App().stopModalWithCode(7); });
        EXPECT_EQ(App().runModalForWindow(&window), 7);
        EXPECT_TRUE(process.IsOpen());
    });
    process.Run();
    EXPECT_FALSE(process.IsOpen());
    window.release();
}

TEST(CProcess, QuitClosesTheRunningDocumentUnlessItRefuses)
{
    struct Unsaved : Document {
        bool ConfirmClose() override { return ++questions > 1; }
        int questions = 0;
    };
    TestProcess process;
    Post([&] {
        Unsaved document;
        const auto quit = [&] {
            EXPECT_TRUE(CMessenger::Bullseye()->ReceiveCommand(CCommandMessage("teskar/command/quit")));
            EXPECT_TRUE(process.IsClosing());
        };
        Post(quit);
        Post([&] {
            EXPECT_EQ(document.questions, 1);
            EXPECT_FALSE(document.IsClosing());
            EXPECT_FALSE(process.IsClosing()) << "a refusal also keeps everything above it open";
            quit();
        });
        document.Run();
        EXPECT_EQ(document.questions, 2);
    });
    process.Run();
    EXPECT_THAT(Alerts(), IsEmpty());
}

TEST(CProcess, ReportsErrorsInEventsAndContinues)
{
    TestProcess process;
    int runs = 0;
    Post([&] {
        ++runs;
        throw CError("task", "reason", false, true);
    });
    Post([&] { throw 1; });
    Post([&] { ++runs; });
    process.RunQueue();
    EXPECT_EQ(runs, 2);
    EXPECT_THAT(Alerts(), ElementsAre("task", testing::HasSubstr("could not be completed")));
}

TEST(CProcess, StaysOpenIfSavingFails)
{
    struct Unsaved : Document {
        bool ConfirmClose() override
        {
            if (++attempts == 1)
                throw CError("save", "disk full", false, true);
            return true;
        }
        int attempts = 0;
    };
    TestProcess process;
    Unsaved document;
    Post([&] {
        Post([&] { document.SetClosing(true); });
        Post([&] {
            EXPECT_TRUE(document.IsOpen());
            document.SetClosing(true);
        });
        document.Run();
    });
    process.RunQueue();
    EXPECT_EQ(document.attempts, 2);
    EXPECT_THAT(Alerts(), ElementsAre("save"));
}

TEST(CProcess, AsksEveryDocumentEvenIfClosingOthersFails)
{
    struct Program : TestProcess {
        void JustClosed(CExecutable*) override { throw CError("forget", "", false, true); }
    };
    struct Unsaved : Document {
        bool ConfirmClose() override { return ++questions > 1; }
        int questions = 0;
    };
    struct Failing : Document {
        void DoClose() override { throw CError("close", "", false, true); }
    };
    Program process;
    Unsaved unsaved;
    Failing failing[2];
    unsaved.Open();
    failing[0].Open();
    failing[1].Open();
    Post([&] { process.SetClosing(true); });
    Post([&] {
        EXPECT_TRUE(unsaved.IsOpen());
        process.SetClosing(true);
    });
    process.Run();
    EXPECT_EQ(unsaved.questions, 2);
    EXPECT_THAT(Alerts(), ElementsAre("close", "forget", "close", "forget", "forget"));
}

TEST(CProcess, AsksOnlyOnceWhetherToClose)
{
    struct Asking : Document {
        bool ConfirmClose() override
        {
            ++questions;
            for (int i = 0; i < 3; ++i)
                Turn();
            return true;
        }
        int questions = 0;
    };
    TestProcess process;
    Post([&] {
        Asking document;
        Post([&] { document.SetClosing(true); });
        document.Run();
        EXPECT_EQ(document.questions, 1);
    });
    process.RunQueue();
}

TEST(CProcess, ReportsCloseErrorsOnceWhenDestroyed)
{
    struct Failing : Document {
        void DoClose() override { throw CError("close", "", false, true); }
    };
    static std::vector<CProcess*> processes;
    processes.clear();
    {
        const platform::NSAutoreleasePool pool;
        CProcess process(false);
        Hooks().showAlert
            = [](const CString&, const CString&, const CString&) { processes.push_back(CProcess::Get()); };
        auto* failing = new Failing;
        failing->SetAutoDelete(true);
        process.Open();
        failing->Open();
    }
    Hooks().showAlert = nullptr;
    EXPECT_THAT(processes, ElementsAre(nullptr));
}

TEST(CProcess, ShowsOneAlertAtATime)
{
    TestProcess process;
    AppHooks().hover = [](const CMouseState&) -> bool { throw CError("hover", "", false, true); };
    static int alerts;
    alerts = 0;
    Hooks().showAlert = [](const CString&, const CString&, const CString&) {
        ++alerts;
        // The alert is modal, but the event loop continues behind it.
        for (int i = 0; i < 3; ++i)
            Turn();
    };
    Turn();
    EXPECT_EQ(alerts, 1);
    AppHooks() = {};
}

TEST(CProcess, ForgetsDeletedMessengers)
{
    struct Listener : CMessenger {
        bool HandleValue(const CValueMessage& message) override
        {
            senders.push_back(message.Sender());
            if (onValue)
                onValue();
            senders.push_back(message.Sender());
            return true;
        }
        std::vector<CMessenger*> senders;
        std::function<void()> onValue;
    };
    TestProcess process;
    Listener listener;
    auto sender = std::make_unique<Listener>();
    const CValueMessage message(sender.get(), kID_NULL, kValue_Changed);
    EXPECT_FALSE(CMessageEvent::Post(message, nullptr, CMessageEvent::kMessenger, 0));
    EXPECT_TRUE(CMessageEvent::Post(message, &listener, CMessageEvent::kMessenger, 0));
    EXPECT_TRUE(CMessageEvent::Post(message, sender.get(), CMessageEvent::kMessenger, 0));
    EXPECT_TRUE(CMessageEvent::Post(message, &listener, CMessageEvent::kMessenger, 0));
    CMessenger* const former = sender.get();
    listener.onValue = [&] { sender.reset(); };
    process.RunQueue();
    EXPECT_THAT(listener.senders, ElementsAre(former, nullptr, nullptr, nullptr));
}

TEST(CProcess, DropsMessagesWithoutAReceiver)
{
    struct Listener : CMessenger {
        bool HandleValue(const CValueMessage&) override
        {
            ADD_FAILURE();
            return true;
        }
    } listener;
    CMessageEvent(CValueMessage(), nullptr, CMessageEvent::kMessenger, 0).Execute();
    CMessageEvent(CValueMessage(), nullptr, CMessageEvent::kProcess, 0).Execute();
    CMessageEvent(CValueMessage(), &listener, CMessageEvent::EReceiver(3), 0).Execute();
}

TEST(CProcess, ReportsMessagesFromOtherThreads)
{
    TeskarInitialize();
    TestProcess process;
    std::thread([] {
        const std::string text = "late news";
        DebugMessage(text.c_str(), "file", 1, true);
    }).join();
    process.RunQueue();
    EXPECT_THAT(Alerts(), ElementsAre("late news"));
    TeskarDispose();
}

TEST(CProcess, FindsItsModule)
{
    TestProcess process;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    CFile file;
    process.GetExecutableFile(file);
    EXPECT_EQ(file.Path().View(), program.parent_path().string());
    CDirectory directory;
    process.GetExecutableDirectory(directory);
    EXPECT_EQ(directory.Path().View(), program.parent_path().parent_path().string());
}

TEST(CProcess, PausesTimersWhileItOnlyHandlesEvents)
{
    TestProcess process;
    int ticks = 0;
    CTimer timer(
        CSystemTime(0.001),
        [](CTimer&, const CSystemTime&, const CSystemTime&, void* data) { ++*static_cast<int*>(data); },
        &ticks, nullptr);
    timer.StartTicking();
    process.Suspend();
    Post([&] {
        EXPECT_EQ(process.ExecuteFlags(), kExecute_EventsOnly);
        for (int i = 0; i < 5; ++i)
            Turn();
        process.Resume(false);
    });
    process.AwaitFront();
    EXPECT_EQ(ticks, 0);
    EXPECT_EQ(process.ExecuteFlags(), 0u);
}

TEST(CProcess, NotifiesTheViewUnderTheMouseOnlyOfChanges)
{
    TestProcess process;
    auto& window = *new platform::NSWindow({ { 100, 100 }, { 300, 200 } });
    window.makeKeyAndOrderFront();
    static std::vector<CPointL> places;
    AppHooks().hover = [](const CMouseState& state) {
        places.push_back(state.Where());
        return true;
    };
    const auto serve = [] {
        while (Turn()) { }
    };
    platform::test::MoveMouse({ 110, 120 });
    // The first call only comes when the loop has nothing else to do.
    while (places.empty())
        serve();
    places.clear();
    serve();
    EXPECT_THAT(places, IsEmpty());
    platform::test::MoveMouse({ 111, 120 });
    while (places.empty())
        serve();
    EXPECT_THAT(places, ElementsAre(CMouse::Location()));

    // A view that opens or reappears under a resting mouse doesn't know about the mouse yet.
    AppHooks().canHover = [] { return false; };
    serve();
    AppHooks().canHover = [] { return true; };
    places.clear();
    while (places.empty())
        serve();
    AppHooks() = {};
    window.release();
}

TEST(CProcess, ReportsPressureOnlyWhileAButtonIsDown)
{
    using platform::NSEventType;
    const std::pair<NSEventType, float> cases[]
        = { { NSEventType::LeftMouseDown, 0.5F }, { NSEventType::OtherMouseDragged, 0.5F },
              { NSEventType::LeftMouseUp, 0 }, { NSEventType::MouseMoved, 0 } };
    TestProcess process;
    for (const auto& [type, pressure] : cases) {
        auto* const event = new platform::NSEvent({ .type = type, .pressure = 0.5F });
        process.SetLastOSEvent(event);
        event->release();
        EXPECT_EQ(process.GetCurrentEventPressure(), pressure) << int(type);
    }
    process.ClearLastOSEvent();
    EXPECT_EQ(process.GetCurrentEventPressure(), 0);
}
