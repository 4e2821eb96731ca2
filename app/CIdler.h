#pragma once

#include <cstdint>

namespace Teskar {

/// A task performed in small steps while the application is idle: five steps a second, or more while the
/// mouse is being tracked. For anything faster, use a `CTimer`. Higher priorities come first; tasks with the
/// same priority take turns.
class CIdler {
public:
    explicit CIdler(int16_t priority = 0)
        : fPriority(priority)
    {
    }
    CIdler(const CIdler&) = delete;
    CIdler& operator=(const CIdler&) = delete;
    virtual ~CIdler();

    bool IsRunning() const { return fIsRunning; }
    /// Queues the task before or after the others with the same priority.
    void StartRunning(bool atFront);
    void StopRunning();
    void SetRunning(bool run, bool atFront);
    int16_t Priority() const { return fPriority; }
    void SetPriority(int16_t priority, bool atFront);
    void MoveToBack();
    void MoveToFront();

    /// Performs one step.
    void Process();
    void ProcessUntilDone();

    /// Lets the first task perform a step, and returns whether there are any tasks left.
    static bool ProcessNext();
    static bool NeedsTime();

protected:
    virtual void DoStartRunning() { }
    virtual void DoStopRunning() { }
    /// Returns false when the task is finished.
    virtual bool DoProcess() { return true; }

private:
    void Insert(bool atFront);
    void Move(bool toFront);
    void Unlink();

    int16_t fPriority;
    bool fIsRunning = false;
};

} // namespace Teskar
