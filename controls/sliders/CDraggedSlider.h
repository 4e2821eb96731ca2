#pragma once

#include "controls/CHoverPane.h"
#include "controls/sliders/CSliderControl.h"

namespace Teskar {

class CMouseState;

enum ESliderState : uint32_t {
    kSlider_InTrack = 1,
    /// The mouse is close enough to move the indicator, which looks pressed.
    kSlider_InDrag = 2,
    kSlider_Rollover = 4,
    /// The indicator's position comes from dragging, not from the value.
    kSlider_Tracking = 8,
};

/// The base class of custom-drawn sliders. It lets the user drag the indicator, and reports the changes.
/// Positions say where the indicator is, in any unit that suits the slider.
class CDraggedSlider : public CHoverPane, public CSliderControl {
public:
    CDraggedSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CNumber value, CNumber minimum, CNumber maximum);
    CDraggedSlider(CView& parent, CJorvane& layout);
    ~CDraggedSlider() override { DestructPane(); }

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;

    virtual void Increment(CNumber step) { StepTo(GetValue().Float() + step.Float()); }
    virtual void Decrement(CNumber step) { StepTo(GetValue().Float() - step.Float()); }

    /// `ESliderState` bits
    CFlags<uint32_t> GetState() const { return fDragState; }
    virtual void SetState(CFlags<uint32_t> state, CNumber value, double position, ERepaint when);
    double CurrentPosition() const;
    virtual double ValueToPosition(CNumber value) const = 0;
    virtual CNumber PositionToValue(double position) const = 0;
    virtual double PinPosition(double position) const = 0;
    /// Brings a value within the limits.
    virtual CNumber PinValue(CNumber value) const { return value.Pin(fMinimum, fMaximum); }

    /// Whether dragging starts when the mouse is pressed at this point, or reaches it
    virtual bool InTrack(const CPointL& point) const = 0;
    /// Whether this point is close enough to continue dragging
    virtual bool InDrag(const CPointL& point) const = 0;
    /// Whether a press at this point grabs the indicator, rather than moving it to the mouse
    virtual bool InIndicator(const CPointL&) const { return false; }
    /// The position nearest to a point
    virtual double PositionAt(const CPointL& point) const = 0;

    void Report(int32_t action, CNumber current, CNumber old, CNumber first);
    void Report(const CMouseState& at, int32_t action, CNumber current, CNumber old, CNumber first);

    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

protected:
    void ShowHover(bool isOver) override;
    /// Sets and reports a value without dragging. Does nothing if the value stays the same.
    void StepTo(CNumber value, int32_t action = 3);
    /// Called when the indicator has moved.
    virtual void RedrawMoved(double /*from*/, double /*to*/, ERepaint when) { RedrawContent(when); }
    /// The indicator's icon for the current state
    template <typename IconSet> auto StateIcon(const IconSet& icons) const
    {
        return icons.State(
            IsAble(), IsActive(), fDragState.Has(kSlider_InDrag), fDragState.Has(kSlider_Rollover));
    }

private:
    CFlags<uint32_t> fDragState;
    double fPosition = 0;
};

} // namespace Teskar
