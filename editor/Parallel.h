#pragma once

#include <algorithm>
#include <cstdint>
#include <thread>
#include <vector>

namespace editor {

/// Shares out the numbers from 0 to `count` among the processors: each calls `work` with a range of its
/// own, which mustn't throw.
template <class Work> void InParallel(int count, Work work)
{
    const int shares = std::clamp(int(std::thread::hardware_concurrency()), 1, std::max(count, 1));
    std::vector<std::jthread> threads;
    for (int i = 1; i < shares; ++i)
        threads.emplace_back(
            [=] { work(int(int64_t(count) * i / shares), int(int64_t(count) * (i + 1) / shares)); });
    work(0, count / shares);
}

} // namespace editor
