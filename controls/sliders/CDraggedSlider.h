#pragma once

#include "controls/CHoverPane.h"
#include "controls/sliders/CSliderControl.h"

namespace Teskar {

class CMouseState;

enum ESliderState : uint32_t {
    kSlider_InTrack = 1,
    /// The mouse is near enough to move the indicator, which is drawn as pressed.
    kSlider_InDrag = 2,
    kSlider_Rollover = 4,
    /// The position, not the value, says where the indicator is.
    kSlider_Tracking = 8,
};

/// The base of the drawn sliders: an indicator that the mouse drags, and the report of it. A position tells
/// where the indicator is, in whatever measure suits the slider.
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

    /// The bits of `ESliderState`
    CFlags<uint32_t> GetState() const { return fDragState; }
    virtual void SetState(CFlags<uint32_t> state, CNumber value, double position, ERepaint when);
    double CurrentPosition() const;
    virtual double ValueToPosition(CNumber value) const = 0;
    virtual CNumber PositionToValue(double position) const = 0;
    virtual double PinPosition(double position) const = 0;
    /// Brings a value between the limits.
    virtual CNumber PinValue(CNumber value) const { return value.Pin(fMinimum, fMaximum); }

    /// Whether a press there begins to drag, or a drag that comes there
    virtual bool InTrack(const CPointL& point) const = 0;
    /// Whether the mouse is near enough to go on
    virtual bool InDrag(const CPointL& point) const = 0;
    /// Where a point would put the indicator
    virtual double PositionAt(const CPointL& point) const = 0;
    /// From the point of a press to the one that stands for the indicator as it is
    virtual CPointL GrabOffset(const CPointL&) const { return {}; }

    void Report(int32_t action, CNumber current, CNumber old, CNumber first);
    void Report(const CMouseState& at, int32_t action, CNumber current, CNumber old, CNumber first);

    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

protected:
    void ShowHover(bool isOver) override;
    /// Sets and reports what is no drag. Nothing happens when the value stays.
    void StepTo(CNumber value, int32_t action = 3);
    /// The indicator has moved.
    virtual void RedrawMoved(double /*from*/, double /*to*/, ERepaint when) { RedrawContent(when); }
    /// The look of the indicator: its icon for the present state
    template <typename IconSet> auto StateIcon(const IconSet& icons) const
    {
        return icons.State(IsAble(), IsActive(), fDragState.Has(kSlider_InDrag), fDragState.Has(kSlider_Rollover));
    }

private:
    CFlags<uint32_t> fDragState;
    double fPosition = 0;
};

} // namespace Teskar
