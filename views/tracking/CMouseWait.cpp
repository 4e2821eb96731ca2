/*
 * Runs a tracker whose hooks only decide whether to go on waiting; `fHappened` carries the reason
 * for the end back to `Wait`.
 */
#include "views/tracking/CMouseWait.h"

#include "views/CView.h"

#include <cstdlib>

namespace Teskar {

CMouseWait::CMouseWait(CView* view)
    : CTracker(0, view ? view->GetContext() : nullptr)
    , fClickView(view)
{
}

bool CMouseWait::Wait(
    const CMouseClick& click, std::optional<CPointL> distance, std::optional<CSystemTime> timeout)
{
    // The base tracker gets no view, so it reports global positions; the click must be global as
    // well.
    CPointL where = click.Where();
    if (fClickView)
        fClickView->LocalToGlobal(where);
    fDistance = distance;
    fTimeout = timeout;
    fHappened = false;
    // A mouse held still sends no events, so a timeout needs idle calls.
    SetIdleEvents(timeout.has_value());
    Track(click.At(where));
    return fHappened;
}

bool CMouseWait::TrackBegin()
{
    // A distance below 1 on either axis is already reached, so nothing is tracked.
    fHappened = fDistance && (fDistance->x < 1 || fDistance->y < 1);
    return !fHappened;
}

bool CMouseWait::TrackChange(bool, bool)
{
    const CPointL way = CurrentState().Where() - OriginalClick().Where();
    fHappened = fDistance && (std::abs(way.x) >= fDistance->x || std::abs(way.y) >= fDistance->y);
    return !fHappened;
}

bool CMouseWait::TrackIdle(CSystemTime now)
{
    fHappened = fTimeout && now - OriginalClick().When() >= *fTimeout;
    return !fHappened;
}

void CMouseWait::TrackEnd(bool cancelled)
{
    if (cancelled)
        fHappened = false;
}

} // namespace Teskar
