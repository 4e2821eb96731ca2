#include "app/CIdler.h"

#include "foundation/CReporter.h"

#include <algorithm>
#include <vector>

namespace Teskar {

namespace {

/// The running tasks, highest priority first.
std::vector<CIdler*>& RunningIdlers()
{
    static std::vector<CIdler*> idlers;
    return idlers;
}

} // namespace

CIdler::~CIdler()
{
    Unlink();
}

void CIdler::StartRunning(bool atFront)
{
    if (fIsRunning)
        return;
    Insert(atFront);
    fIsRunning = true;
    DoStartRunning();
}

void CIdler::StopRunning()
{
    if (!fIsRunning)
        return;
    Unlink();
    fIsRunning = false;
    DoStopRunning();
}

void CIdler::SetRunning(bool run, bool atFront)
{
    if (run)
        StartRunning(atFront);
    else
        StopRunning();
}

void CIdler::SetPriority(int16_t priority, bool atFront)
{
    if (priority == fPriority && !atFront)
        return;
    fPriority = priority;
    if (fIsRunning)
        Move(atFront);
}

void CIdler::MoveToBack()
{
    if (fIsRunning)
        Move(false);
}

void CIdler::MoveToFront()
{
    if (fIsRunning)
        Move(true);
}

void CIdler::Process()
{
    if (!fIsRunning)
        return;
    MoveToBack();
    Guarded([this] {
        if (!DoProcess())
            StopRunning();
    });
}

void CIdler::ProcessUntilDone()
{
    MoveToBack();
    while (fIsRunning) {
        if (!DoProcess())
            StopRunning();
    }
}

bool CIdler::ProcessNext()
{
    if (!NeedsTime())
        return false;
    RunningIdlers().front()->Process();
    return NeedsTime();
}

bool CIdler::NeedsTime()
{
    return !RunningIdlers().empty();
}

void CIdler::Insert(bool atFront)
{
    auto& idlers = RunningIdlers();
    const auto place = std::find_if(idlers.begin(), idlers.end(), [=, this](const CIdler* other) {
        return atFront ? other->fPriority <= fPriority : other->fPriority < fPriority;
    });
    idlers.insert(place, this);
}

void CIdler::Move(bool toFront)
{
    Unlink();
    Insert(toFront);
}

void CIdler::Unlink()
{
    std::erase(RunningIdlers(), this);
}

} // namespace Teskar
