#include "controls/scrolling/CSizeBarTracker.h"

#include "views/windows/CWindow.h"

#include <cstdlib>

namespace Teskar {

namespace {

/// A pane this close to its least length snaps to it, and one this close to 0 closes.
constexpr int32_t kNear = 10;

/// The length that a pane gets while it is being dragged to this one
int32_t SoftLength(int32_t length, int32_t minimum)
{
    if (std::abs(length - minimum) <= kNear)
        return minimum;
    return length >= 1 && length <= kNear ? 0 : length;
}

/// The final length of a pane, which may have been left shorter than its minimum
int32_t SettledLength(int32_t length, int32_t minimum)
{
    if (length <= 0 || length >= minimum)
        return length;
    return length >= minimum / 2 ? minimum : 0;
}

} // namespace

CSizeBarTracker::CSizeBarTracker(CSizeBar& bar)
    : CTracker(0, bar.GetContext())
    , fBar(bar)
{
}

bool CSizeBarTracker::TrackBegin()
{
    fStart = fBar.Places();
    if (CWindow* const window = fBar.GetWindow())
        window->SetResizing(true);
    return true;
}

bool CSizeBarTracker::TrackChange(bool, bool)
{
    const CPointL way = CurrentState().Where() - OriginalClick().Where();
    const int32_t wanted = way.*CSizeBar::AxisOf(fBar.fOrientation).at;
    const int32_t distance = fBar.LimitDistance(fStart, AdjustOffset(fBar.LimitDistance(fStart, wanted)));
    if (distance == fDistance)
        return true;
    fDistance = distance;
    fBar.MoveFrom(fStart, distance);
    if (CWindow* const window = fBar.GetWindow())
        window->UpdateAll(ERepaint::Now);
    return true;
}

int32_t CSizeBarTracker::AdjustOffset(int32_t distance) const
{
    const bool isHard = fBar.fSettings.limit == CSizeBar::ELimit::Hard;
    const int32_t first = fBar.LengthOf(fStart.first);
    const int32_t last = fBar.LengthOf(fStart.last);
    if (const int32_t minimum = fBar.FirstMinimum(); minimum >= 1) {
        const int32_t length = first + distance;
        if (isHard)
            distance = std::max(length, minimum) - first;
        else if (const int32_t soft = SoftLength(length, minimum); soft != length || soft == minimum)
            return soft - first;
    }
    const int32_t minimum = fBar.LastMinimum();
    if (minimum < 1)
        return distance;
    const int32_t length = last - distance;
    return last - (isHard ? std::max(length, minimum) : SoftLength(length, minimum));
}

void CSizeBarTracker::TrackEnd(bool cancelled)
{
    if (const int32_t distance = cancelled ? 0 : DistanceToSettle())
        fBar.MoveFrom(fBar.Places(), distance);
    if (CWindow* const window = fBar.GetWindow())
        window->SetResizing(false);
}

/// The first pane takes precedence over the last one.
int32_t CSizeBarTracker::DistanceToSettle() const
{
    const CSizeBar::CPlaces places = fBar.Places();
    const int32_t first = fBar.LengthOf(places.first);
    const int32_t last = fBar.LengthOf(places.last);
    if (const int32_t distance = SettledLength(first, fBar.FirstMinimum()) - first)
        return distance;
    return last - SettledLength(last, fBar.LastMinimum());
}

} // namespace Teskar
