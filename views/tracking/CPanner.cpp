/*
 * Scrolls a view so that its content follows the mouse. `Track` records the origin and scroll
 * position at the start, and `HandleMouse` replaces the base class's handling: it computes the new
 * position from those fixed values, then scrolls by the difference from the last one.
 */
#include "views/tracking/CPanner.h"

#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"

#include <cstdlib>

namespace Teskar {

namespace {

/// If both constraints are set, Shift restricts the movement to one axis: horizontal with Option, vertical
/// with Command, otherwise the one with the longer distance.
CPointL ByModifiers(const CPointL& distance, const CKeyboardMod& modifiers)
{
    if (!modifiers.Shift())
        return distance;
    // A distance of (30, -40) with Shift becomes (0, -40), and equal distances also count as
    // vertical.
    const bool isHorizontal
        = modifiers.Option() || (!modifiers.Command() && std::abs(distance.x) > std::abs(distance.y));
    return isHorizontal ? CPointL(distance.x, 0) : CPointL(0, distance.y);
}

} // namespace

// The auto-scroll bits are withheld from the base class, since here they choose the axes.
CPanner::CPanner(CView* view, CFlags<uint32_t> options)
    : CTracker(view, options.Bits() & (kTrack_KeyEvents | kTrack_ClickEvents | kTrack_IdleEvents))
{
    SetConstraints(options.Has(kTrack_AutoScrollX), options.Has(kTrack_AutoScrollY));
}

void CPanner::SetConstraints(bool horizontal, bool vertical)
{
    fIsHorizontal = horizontal;
    fIsVertical = vertical;
}

void CPanner::Track(const CMouseClick& click)
{
    fStartOrigin = fContext->GetOrigin();
    fStart = fLast = fView->GetScrollPosition();
    CTracker::Track(click);
}

bool CPanner::HandleMouse(const CMouseState& state)
{
    CPointL where = state.Where();
    {
        const CSaveGraphicsPort saved(*fContext);
        // Scrolling may change the origin, so the mouse is measured against the one from the
        // start.
        fContext->SetOrigin(fStartOrigin);
        fContext->GlobalToDraw(where);
    }
    fCurrent = state.At(where);
    // Moving the mouse right by 10 lowers the horizontal scroll position by 10.
    CPointL distance = fClick.Where() - where;
    if (fIsHorizontal && fIsVertical)
        distance = ByModifiers(distance, state.Mods());
    else if (fIsHorizontal)
        distance.y = 0;
    else if (fIsVertical)
        distance.x = 0;
    CPointL position = fStart + distance;
    fView->PinScrollPosition(position);
    const CPointL step = position - fLast;
    if (step == CPointL())
        return false;

    fLast = position;
    ScrollView(step);
    Ask([this] { return TrackPan(); });
    return true;
}

} // namespace Teskar
