#pragma once

#include <cstdint>

namespace Teskar {

/// A task done in small steps while the application is idle. A higher priority comes first; tasks of one
/// priority take turns.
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
    /// At the front or at the back of the tasks of its priority.
    void StartRunning(bool atFront);
    void StopRunning();
    void SetRunning(bool run, bool atFront);
    int16_t Priority() const { return fPriority; }
    void SetPriority(int16_t priority, bool atFront);
    void MoveToBack();
    void MoveToFront();

    /// One step.
    void Process();
    void ProcessUntilDone();

    /// Gives a step to the first task and answers whether tasks are left.
    static bool ProcessNext();
    static bool NeedsTime();

protected:
    virtual void DoStartRunning() { }
    virtual void DoStopRunning() { }
    /// Answers false when the task is done.
    virtual bool DoProcess() { return true; }

private:
    void Insert(bool atFront);
    void Move(bool toFront);
    void Unlink();

    int16_t fPriority;
    bool fIsRunning = false;
};

} // namespace Teskar
