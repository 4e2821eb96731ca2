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
    // A click needn't be painted here, since `ButtonClicked` repaints the button with its new value.
    fButton.SetPressState(
        kPress_Tracking | kPress_Pressed, false, fIsInside ? ERepaint::Later : ERepaint::Now);
    // The button may have been removed in the meantime, with or without its window.
    if (fIsInside && fButton.GetWindow() && fButton.CanBePressed())
        fButton.ButtonClicked(OriginalClick().Mods(), OriginalClick().When());
}

} // namespace Teskar
