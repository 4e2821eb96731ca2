#include "TestProcess.h"

#include "app/CTimer.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

/// Counts its calls, and runs the test's callback in each.
struct Ticker : CTimer {
    explicit Ticker(double period, std::function<void()> onFire = {})
        : CTimer(CSystemTime(period), nullptr)
        , onFire(std::move(onFire))
    {
        StartTicking();
    }

    void DoFire(const CSystemTime&, const CSystemTime& since) override
    {
        ++count;
        elapsed = since.Seconds();
        if (onFire)
            onFire();
    }

    std::function<void()> onFire;
    int count = 0;
    double elapsed = 0;
};

CSystemTime In(double seconds)
{
    return CSystemTime::Now() + CSystemTime(seconds);
}

} // namespace

TEST(CTimer, FiresAfterItsPeriod)
{
    Ticker timer(10);
    CTimer::PollTimers(In(9));
    EXPECT_EQ(timer.count, 0);
    CTimer::PollTimers(In(11));
    EXPECT_EQ(timer.count, 1);
    EXPECT_NEAR(timer.elapsed, 11, 1);

    timer.ResetTime();
    CSystemTime wait(-1);
    CTimer::NextTimerWait(In(4), wait);
    EXPECT_NEAR(wait.Seconds(), 6, 1);
    CTimer::NextTimerWait(In(20), wait);
    EXPECT_EQ(wait, CSystemTime());

    timer.SetSkippedWhenPolling(true);
    CTimer::PollTimers(In(100));
    timer.StopTicking();
    timer.Fire();
    EXPECT_EQ(timer.count, 1);
    wait = CSystemTime(-1);
    CTimer::NextTimerWait(In(100), wait);
    EXPECT_EQ(wait, CSystemTime(-1));
}

TEST(CTimer, CanStopOthersInItsCallback)
{
    std::unique_ptr<Ticker> last;
    Ticker first(1, [&] { last.reset(); });
    Ticker second(1, [&] { first.StopTicking(); });
    last = std::make_unique<Ticker>(1, [] { ADD_FAILURE(); });
    CTimer::PollTimers(In(2));
    CTimer::PollTimers(In(4));
    EXPECT_EQ(first.count, 1);
    EXPECT_EQ(second.count, 2);
}

TEST(CTimer, ContinuesAfterAnError)
{
    TestProcess process;
    Ticker timer(0.001, [&] {
        if (timer.count == 2) {
            timer.StopTicking();
            process.SetClosing(true);
        }
        throw CError("tick", "", false, true);
    });
    process.Run();
    EXPECT_THAT(Alerts(), ElementsAre("tick", "tick"));
}

TEST(CTimer, CanBeDeletedInItsOwnCallback)
{
    TestProcess process;
    std::unique_ptr<Ticker> timer;
    timer = std::make_unique<Ticker>(0.001, [&] {
        process.SetClosing(true);
        timer.reset();
    });
    process.Run();
}
