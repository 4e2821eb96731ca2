/*
 * Checks that InParallel hands out a range completely and without overlap, also when calls nest
 * and two threads start them at once, and that the calling thread takes part.
 */
#include "platform/Parallel.h"

#include <gtest/gtest.h>

#include <atomic>
#include <stdexcept>
#include <thread>
#include <vector>

namespace platform {

TEST(InParallel, HandlesEachNumberOnceEvenIfNested)
{
    std::vector<std::atomic<int>> calls(100 * 100);
    const auto count = [&] {
        InParallel(100, [&](int first, int last) {
            for (int outer = first; outer < last; ++outer) {
                InParallel(100, [&](int from, int to) {
                    for (int inner = from; inner < to; ++inner)
                        ++calls[size_t(outer * 100 + inner)];
                });
            }
        });
    };
    {
        // The jthread joins at the end of this block, so both runs have finished before the
        // counters are read.
        const std::jthread other(count);
        count();
    }
    for (const auto& made : calls)
        ASSERT_EQ(made, 2);
}

TEST(InParallel, RunsTheFirstRangeOnTheCallingThread)
{
    const auto caller = std::this_thread::get_id();
    const auto fail = [&](int first, int) {
        // Throws only if the range starting at 0 runs on the caller, so the expected exception
        // proves where it ran.
        if (first == 0 && std::this_thread::get_id() == caller)
            throw std::runtime_error("first");
    };
    EXPECT_THROW(InParallel(1000, fail), std::runtime_error);
}

} // namespace platform
