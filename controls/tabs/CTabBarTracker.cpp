/*
 * Resizes the docks of a stack while the bar below one of them is dragged. The start records the
 * height and limits of each dock. Later changes compute a full set of heights from those and the
 * distance from the click, place the docks and pass a changed total on to the enclosure. During
 * the drag the stack has free bindings and the window is marked as resizing; the end reverts both
 * and records the new proportions.
 */
#include "controls/tabs/CTabBarTracker.h"

#include "controls/tabs/CTabEnclosure.h"
#include "controls/tabs/CTabStack.h"
#include "foundation/Numbers.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <numeric>

namespace Teskar {

CTabBarTracker::CTabBarTracker(CTabDock& dock, ETotal total)
    : CTracker(0, dock.GetContext())
    , fStack(dock.GetStack())
    , fDockIndex(dock.GetDockIndex())
    , fTotal(total)
{
}

bool CTabBarTracker::TrackBegin()
{
    for (uint32_t index = 0; index < fStack.DockCount(); ++index) {
        const CTabDock& dock = *fStack.GetDock(index);
        const int32_t height = dock.GetView().Height();
        const CTabSizes sizes = dock.GetSizeInfo();
        fHeights.push_back(height);
        // A dock that can't be resized gets its height as both limits, so HeightsFor needs no
        // special case for it.
        fDocks.push_back(sizes.isSizeable ? CDockHeights{ height, sizes.minimum.y, sizes.maximum.y }
                                          : CDockHeights{ height, height, height });
    }
    fStack.SetFreeBindings();
    if (CWindow* const window = fStack.GetWindow())
        window->SetResizing(true);
    return true;
}

bool CTabBarTracker::TrackChange(bool, bool)
{
    // Docks may have been added or removed in response to an earlier size change.
    if (fStack.DockCount() != fDocks.size())
        return false;
    const int32_t distance = CurrentState().Where().y - OriginalClick().Where().y;
    if (std::exchange(fDistance, distance) == distance)
        return true;
    std::vector<int32_t> heights = HeightsFor(distance);
    if (heights == fHeights)
        return true;
    fHeights.swap(heights);
    fStack.PlaceDocks(fStack.GetView().Width(), fHeights);
    // After the swap, `heights` holds the former values, so this is the growth of the whole stack,
    // negative if it shrank.
    const int32_t change = std::accumulate(fHeights.begin(), fHeights.end(), 0)
        - std::accumulate(heights.begin(), heights.end(), 0);
    CTabEnclosure& enclosure = fStack.GetEnclosure();
    if (change != 0)
        enclosure.DeltaStack(0, change);
    enclosure.UpdateStack();
    if (change != 0)
        CWindow::UpdateAllWindows();
    return true;
}

void CTabBarTracker::TrackEnd(bool)
{
    fStack.SetDefaultBindings();
    fStack.RecordDockProportions();
    if (CWindow* const window = fStack.GetWindow())
        window->SetResizing(false);
}

int32_t CTabBarTracker::SpaceBelow(bool isGrowing) const
{
    double space = 0;
    for (size_t index = fDockIndex + 1; index < fDocks.size(); ++index) {
        const CDockHeights& dock = fDocks[index];
        // Summed as double because the maximums of several docks together can exceed the range of
        // int32_t.
        space += isGrowing ? double(dock.maximum) - dock.start : double(dock.start) - dock.minimum;
    }
    return Saturate<int32_t>(std::max(0.0, space));
}

/// Always starts from the heights before the drag, so that only the current distance matters.
std::vector<int32_t> CTabBarTracker::HeightsFor(int32_t distance) const
{
    // A downward drag is limited to what the docks below can give up, an upward one to what they
    // can take in.
    if (fTotal == ETotal::Keep)
        distance = std::clamp(distance, -SpaceBelow(true), SpaceBelow(false));
    std::vector<int32_t> heights(fDocks.size());
    const auto resize = [&](size_t index, int32_t& change) {
        const CDockHeights& dock = fDocks[index];
        heights[index] = std::max(dock.minimum, std::min(dock.maximum, dock.start + change));
        change -= heights[index] - dock.start;
    };
    int32_t left = distance;
    for (size_t index = fDockIndex + 1; index-- > 0;)
        resize(index, left);
    // With a distance of 50 and docks above that can only grow by 30, `left` is 20 and `below` is
    // -30, so the docks below are asked to give up just what was gained above.
    int32_t below = left - distance;
    for (size_t index = fDockIndex + 1; index < fDocks.size(); ++index)
        resize(index, below);
    return heights;
}

} // namespace Teskar
