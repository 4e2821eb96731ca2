/*
 * Keeps the value, the drag state and the indicator's position of a slider in step, redraws what
 * has changed and sends the value messages. Dragging itself is left to a CSliderTracker, made for
 * each click on an active, enabled slider. Steps and hovering bypass the tracker and go through
 * StepTo and SetState.
 */
#include "controls/sliders/CDraggedSlider.h"

#include "app/CValueMessage.h"
#include "controls/sliders/CSliderTracker.h"
#include "layout/LayoutVariables.h"

#include <utility>

namespace Teskar {

CDraggedSlider::CDraggedSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CNumber value, CNumber minimum, CNumber maximum)
    : CHoverPane(parent, frame, options, binding, id)
    , CSliderControl(value, minimum, maximum)
{
}

CDraggedSlider::CDraggedSlider(CView& parent, CJorvane& layout)
    : CHoverPane(parent, layout)
    , CSliderControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0))
{
}

void CDraggedSlider::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    const CNumber oldValue = std::exchange(fValue, value);
    const CNumber oldMinimum = std::exchange(fMinimum, minimum);
    const CNumber oldMaximum = std::exchange(fMaximum, maximum);
    // The check can alter the new values, so the comparison with the old ones has to come after
    // it.
    CheckValues();
    if (fValue == oldValue && fMinimum == oldMinimum && fMaximum == oldMaximum)
        return;
    fPosition = ValueToPosition(fValue);
    if (IsVisible())
        InvalidateContent();
}

double CDraggedSlider::CurrentPosition() const
{
    return fDragState.Has(kSlider_Tracking) ? fPosition : ValueToPosition(fValue);
}

void CDraggedSlider::SetState(CFlags<uint32_t> state, CNumber value, double position, ERepaint when)
{
    const bool isSameState = state == fDragState;
    // This must be read before the fields change, because the result depends on the tracking bit
    // as well as on the value and position.
    const double from = CurrentPosition();
    fDragState = state;
    fValue = PinValue(value);
    fPosition = PinPosition(position);
    // A new state can change how the indicator looks even where it stands still, so everything is
    // redrawn. Otherwise only a move needs redrawing.
    if (!isSameState)
        RedrawContent(when);
    else if (const double to = CurrentPosition(); to != from)
        RedrawMoved(from, to, when);
}

void CDraggedSlider::StepTo(CNumber value, int32_t action)
{
    const CNumber old = GetValue();
    // Pinning comes before the comparison, so a step past a limit is silent once the limit is
    // reached: at a maximum of 100, adding 5 gives 100 again.
    const CNumber current = PinValue(value);
    if (current == old)
        return;
    SetValue(current);
    if (IsVisible())
        UpdateContent();
    Report(action, GetValue(), old, old);
}

void CDraggedSlider::Report(int32_t action, CNumber current, CNumber old, CNumber first)
{
    SendValue(CValMsg<CNumber>(this, ID(), action, current, old, first));
}

void CDraggedSlider::Report(
    const CMouseState& at, int32_t action, CNumber current, CNumber old, CNumber first)
{
    SendValue(CValMsg<CNumber>(this, at.Mods(), at.When(), ID(), action, current, old, first));
}

void CDraggedSlider::ShowHover(bool isOver)
{
    CFlags<uint32_t> state = fDragState;
    state.Set(kSlider_Rollover, isOver);
    if (state != fDragState)
        SetState(state, fValue, fPosition, ERepaint::Now);
}

void CDraggedSlider::Click(const CMouseClick& click)
{
    if (IsActive() && IsAble())
        CSliderTracker(*this).Track(click);
}

void CDraggedSlider::ClickContextual(const CMouseClick& click)
{
    Click(click);
}

} // namespace Teskar
