/*
 * Runs complete merges with the real plug-in on three small computed photographs. The tests look
 * at what a run leaves behind: memory, open files, threads, folders and windows, both after normal
 * runs and after interrupted ones. Signals are raised within the process, after CatchInterrupts
 * has been called.
 */
#include "editor/HostSuites.h"
#include "editor/MergeRun.h"
#include "editor/ProgressWindow.h"
#include "editor/Terminal.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSTimer.h"
#include "tests/editor/TestFiles.h"

#include <gtest/gtest.h>

#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

using namespace editor;

/// The number of bytes allocated on the heap, according to the address sanitizer.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

// For /proc/self/fd, the count includes the descriptor that the iteration itself opens. This
// cancels out when two counts are compared.
std::ptrdiff_t Count(const char* folder)
{
    return std::distance(std::filesystem::directory_iterator(folder), {});
}

// Each source's exposure is half of the one before, and the levels fall by the square root of 2,
// as from a camera whose levels are the root of the light. In column 48 they are 250 * 2^-1.5 = 88
// in the first photograph and 44 in the third. They stay below 250, so they fit into a byte.
MergeTask ThreePhotographs()
{
    MergeTask task;
    for (int i = 0; i < 3; ++i) {
        task.photographs.push_back(MakePhotograph(96, 64, 8));
        const std::string name = std::to_string(i) + ".png";
        task.sources.push_back({ name, "", { std::exp2(-i), 0, 100 }, { name.begin(), name.end() } });
        for (int plane = 0; plane < 3; ++plane) {
            for (int y = 0; y < 64; ++y) {
                for (int x = 0; x < 96; ++x)
                    task.photographs.back().Row(plane, y)[x]
                        = std::byte(250 * std::exp2((x / 96.0 - 1) * 3 - i / 2.0));
            }
        }
    }
    return task;
}

std::string Plugin()
{
    // Goes up from the executable's file to its folder and on to the parent, where the plug-in's
    // folder is expected.
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "Lumifuse.plugin";
}

} // namespace

TEST(MergeRun, DoesNotLeakWhenRepeated)
{
    const MergeTask task = ThreePhotographs();
    size_t memory = 0;
    std::ptrdiff_t files = 0;
    std::ptrdiff_t threads = 0;
    for (int round = 0; round < 30; ++round) {
        const TestFolder folder;
        const host::Descriptor result = RunMerge(task, folder.Path(""), Plugin());
        ASSERT_TRUE(result.Find('LxTp'));
        // What is allocated once and then kept is in place after ten rounds, so it doesn't count
        // as a leak. The 19 rounds after this one may add 10,000 bytes each.
        if (round == 10) {
            memory = __sanitizer_get_current_allocated_bytes();
            files = Count("/proc/self/fd");
            threads = Count("/proc/self/task");
        }
    }
    // Each time, the sanitizer registers the plug-in's static objects again, which takes about 6 KB.
    EXPECT_LT(__sanitizer_get_current_allocated_bytes(), memory + 19 * 10'000);
    EXPECT_EQ(Count("/proc/self/fd"), files);
    EXPECT_EQ(Count("/proc/self/task"), threads);
}

TEST(MergeRun, WorksWithoutAHomeFolder)
{
    const TestFolder folder;
    setenv("HOME", folder.Path("home").c_str(), true);
    RunMerge(ThreePhotographs(), folder.Path(""), Plugin());
    // A missing home folder must not be created by the run either.
    EXPECT_FALSE(std::filesystem::exists(folder.Path("home")));
}

TEST(MergeRun, CanBeInterruptedBetweenItsSteps)
{
    // Runs in a child process, so the pending interrupt can't disturb later tests. The status is 0
    // with or without the exception; the text on stderr makes the difference.
    const auto run = [] {
        const TestFolder folder;
        CatchInterrupts();
        raise(SIGINT);
        try {
            RunMerge(ThreePhotographs(), folder.Path(""), Plugin());
        } catch (const Cancelled&) {
            std::fputs("cancelled", stderr);
        }
        std::_Exit(0);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "cancelled");
}

TEST(MergeRun, ClosesItsWindowsWhenCancelled)
{
    const TestFolder folder;
    MergeTask task = ThreePhotographs();
    task.isSilent = false;
    CatchInterrupts();
    platform::NSTimer::scheduledTimerWithTimeInterval(0.01, true, [](platform::NSTimer* timer) {
        if (platform::NSApplication::sharedApplication()->modalWindow()) {
            // The timer repeats until a modal window is open. It stops itself first, so the signal
            // is raised once.
            timer->invalidate();
            raise(SIGTERM);
        }
    });
    EXPECT_THROW(RunMerge(task, folder.Path(""), Plugin()), Cancelled);
    // Another progress window must still work, which it couldn't if the cancelled run had left its
    // state behind.
    RunWithProgressWindow([] {});
}
