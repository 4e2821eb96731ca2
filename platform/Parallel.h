#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <thread>

namespace platform {

/// Calls `work` with each number from 0 to `shares` - 1: with 0 on the calling thread, with the others on any
/// processor that is free. `work` mustn't throw.
void RunShares(int shares, const std::function<void(int share)>& work);

/// Divides the numbers from 0 to `count` - 1 among the processors: each calls `work` with a range of its own,
/// the calling thread with the first one. If calls throw, rethrows one of the exceptions.
template <class Work> void InParallel(int count, Work work)
{
    const int shares = std::clamp(int(std::thread::hardware_concurrency()), 1, std::max(count, 1));
    std::exception_ptr failure;
    std::atomic_flag hasFailed;
    RunShares(shares, [&](int share) {
        try {
            work(int(int64_t(count) * share / shares), int(int64_t(count) * (share + 1) / shares));
        } catch (...) {
            if (!hasFailed.test_and_set())
                failure = std::current_exception();
        }
    });
    if (failure)
        std::rethrow_exception(failure);
}

} // namespace platform
