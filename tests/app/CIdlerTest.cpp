/*
 * Checks the order in which idle tasks get their turns, and that a running process gives them
 * time. Letter adds its character to gIdleSteps at each turn, so a string such as "abca" shows the
 * schedule. Tasks are shared by the whole test program, so each one must stop or be destroyed
 * before the next test.
 */
#include "TestProcess.h"

#include "app/CIdler.h"
#include "platform/desktop/CFRunLoop.h"

#include <gtest/gtest.h>

using namespace Teskar;
using namespace Teskar::test;

namespace {

std::string gIdleSteps;

/// Records its letter at each step.
struct Letter : CIdler {
    explicit Letter(char letter, int16_t priority = 0, int stepsLeft = 100)
        : CIdler(priority)
        , letter(letter)
        , stepsLeft(stepsLeft)
    {
        StartRunning(false);
    }

    bool DoProcess() override
    {
        gIdleSteps += letter;
        // The task stops when its count reaches 0: with stepsLeft 2, the first turn returns true
        // and the second returns false.
        return --stepsLeft > 0;
    }

    char letter;
    int stepsLeft;
};

std::string Steps(int count)
{
    gIdleSteps.clear();
    while (count-- > 0)
        CIdler::ProcessNext();
    return gIdleSteps;
}

} // namespace

TEST(CIdler, TasksTakeTurnsByPriority)
{
    EXPECT_FALSE(CIdler::ProcessNext());
    Letter a('a');
    Letter b('b');
    {
        Letter c('c');
        EXPECT_EQ(Steps(4), "abca");
        Letter urgent('!', 1, 2);
        // The higher priority goes first until its two steps are used up. Then the others go on
        // where they were, with b after the a of the last round.
        EXPECT_EQ(Steps(4), "!!bc");
        EXPECT_FALSE(urgent.IsRunning());
    }
    EXPECT_EQ(Steps(2), "ab");
    b.SetPriority(0, false);
    EXPECT_EQ(Steps(1), "a");
    // It would be b's turn now, but moving a to the front gives it a second turn in a row.
    a.MoveToFront();
    EXPECT_EQ(Steps(1), "a");
    // With the lower priority, a gets no turn while b is running.
    a.SetPriority(-1, true);
    EXPECT_EQ(Steps(3), "bbb");
    b.StopRunning();
    a.ProcessUntilDone();
    EXPECT_FALSE(CIdler::NeedsTime());
}

TEST(CIdler, WorksWhileTheProcessIsIdle)
{
    TestProcess process;
    struct Worker : CIdler {
        bool DoProcess() override
        {
            // The first step fails, which must give one alert and leave the task running. The
            // second step ends the process, so Run returns.
            if (++steps == 1)
                throw CError("step", "", false, true);
            CProcess::Get()->SetClosing(true);
            return false;
        }
        int steps = 0;
    } worker;
    int turns = 0;
    // The observer counts the turns of the run loop, to show that the loop doesn't spin while it
    // waits.
    auto* const observer = platform::CFRunLoopObserverCreate([&] { ++turns; });
    platform::CFRunLoopAddObserver(observer);
    worker.StartRunning(false);
    process.Run();
    platform::CFRunLoopRemoveObserver(observer);
    observer->release();
    EXPECT_EQ(worker.steps, 2);
    EXPECT_LT(turns, 50) << "the loop should sleep between the steps";
    EXPECT_EQ(Alerts().size(), 1u);
}
