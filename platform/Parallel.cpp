#include "platform/Parallel.h"

#include <condition_variable>
#include <mutex>
#include <system_error>
#include <vector>

namespace platform {

namespace {

/// A thread pool, since starting new threads takes longer than many of the tasks. The calling thread works on
/// its task, too, so the task gets done even if all threads are busy or there are none.
class ThreadPool {
public:
    ThreadPool()
    {
        try {
            for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
                std::thread([this] { Serve(); }).detach();
        } catch (const std::system_error&) {
            // The system can't create any more threads.
        }
    }

    void Run(int shares, const std::function<void(int)>& work)
    {
        Task task{ work, shares };
        std::unique_lock lock(fMutex);
        fTasks.push_back(&task);
        lock.unlock();
        fHasWork.notify_all();
        work(0);
        lock.lock();
        while (task.next < task.shares)
            TakeShare(task, lock);
        std::erase(fTasks, &task);
        fHasEnded.wait(lock, [&] { return task.running == 0; });
    }

private:
    struct Task {
        const std::function<void(int)>& work;
        int shares;
        int next = 1;
        int running = 0;
    };

    [[noreturn]] void Serve()
    {
        std::unique_lock lock(fMutex);
        for (;;) {
            const auto task = std::ranges::find_if(fTasks, [](const Task* t) { return t->next < t->shares; });
            if (task == fTasks.end())
                fHasWork.wait(lock);
            else
                TakeShare(**task, lock);
        }
    }

    void TakeShare(Task& task, std::unique_lock<std::mutex>& lock)
    {
        const int share = task.next++;
        ++task.running;
        lock.unlock();
        task.work(share);
        lock.lock();
        if (--task.running == 0)
            fHasEnded.notify_all();
    }

    std::mutex fMutex;
    std::condition_variable fHasWork;
    std::condition_variable fHasEnded;
    std::vector<Task*> fTasks;
};

} // namespace

void RunShares(int shares, const std::function<void(int)>& work)
{
    if (shares == 1)
        return work(0);
    // Never deleted, since its threads run until the process exits.
    static ThreadPool& pool = *new ThreadPool;
    pool.Run(shares, work);
}

} // namespace platform
