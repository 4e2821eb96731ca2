#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <exception>
#include <system_error>
#include <thread>
#include <vector>

namespace platform {

/// Shares out the numbers from 0 to `count` among the processors: each calls `work` with a range of its own,
/// the calling thread with the first one. Passes on one of the failures.
template <class Work> void InParallel(int count, Work work)
{
    const int shares = std::clamp(int(std::thread::hardware_concurrency()), 1, std::max(count, 1));
    std::exception_ptr failure;
    std::atomic_flag hasFailed;
    const auto take = [&](int share) {
        try {
            work(int(int64_t(count) * share / shares), int(int64_t(count) * (share + 1) / shares));
        } catch (...) {
            if (!hasFailed.test_and_set())
                failure = std::current_exception();
        }
    };
    {
        std::vector<std::jthread> threads;
        int share = 1;
        try {
            for (; share < shares; ++share)
                threads.emplace_back(take, share);
        } catch (const std::system_error&) {
            // The computer has no more threads to give.
        }
        for (; share < shares; ++share)
            take(share);
        take(0);
    }
    if (failure)
        std::rethrow_exception(failure);
}

} // namespace platform
