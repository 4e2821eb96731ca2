#include "controls/buttons/CButtonTracker.h"

#include "controls/buttons/CCustomButton.h"

#include <utility>

namespace Teskar {

CButtonTracker::CButtonTracker(CCustomButton& button)
    : CTracker(&button, 0)
    , fButton(button)
{
}

bool CButtonTracker::TrackBegin()
{
    fIsInside = true;
    fButton.SetPressState(kPress_Tracking | kPress_Pressed, true);
    return true;
}

bool CButtonTracker::TrackChange(bool, bool)
{
    const bool isInside = fButton.IsPressLocation(CurrentState().Where());
    if (isInside != std::exchange(fIsInside, isInside))
        fButton.SetPressState(kPress_Pressed, isInside);
    return true;
}

void CButtonTracker::TrackEnd(bool)
{
    // A click paints the button when it has acted.
    fButton.SetPressState(
        kPress_Tracking | kPress_Pressed, false, fIsInside ? ERepaint::Later : ERepaint::Now);
    // Meanwhile the button may have gone, with its window or alone.
    if (fIsInside && fButton.GetWindow() && fButton.CanBePressed())
        fButton.ButtonClicked(OriginalClick().Mods(), OriginalClick().When());
}

} // namespace Teskar
