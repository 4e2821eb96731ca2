#pragma once

#include "foundation/CNumber.h"
#include "foundation/CObjID.h"

namespace Teskar {

template <typename T> class CValMsg;

/// The value of everything that slides: a number between two limits. The view that shows it is the other half
/// of the same object. Setting the value tells nobody; only `ChangeValue` does.
class CSliderControl {
public:
    CSliderControl(CNumber value, CNumber minimum, CNumber maximum)
        : fValue(value)
        , fMinimum(minimum)
        , fMaximum(maximum)
    {
    }
    virtual ~CSliderControl() = default;

    virtual CObjID ID() const = 0;
    virtual void ID(CObjID id) = 0;

    virtual CNumber GetValue() const { return fValue; }
    virtual CNumber GetMinimum() const { return fMinimum; }
    virtual CNumber GetMaximum() const { return fMaximum; }
    virtual void SetValue(CNumber value) { SetValueAndLimits(value, fMinimum, fMaximum); }
    virtual void SetMinimum(CNumber minimum) { SetValueAndLimits(fValue, minimum, fMaximum); }
    virtual void SetMaximum(CNumber maximum) { SetValueAndLimits(fValue, fMinimum, maximum); }
    virtual void SetLimits(CNumber minimum, CNumber maximum) { SetValueAndLimits(fValue, minimum, maximum); }
    /// Where all changes come together, and subclasses refresh what they show.
    virtual void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) = 0;

    /// Sets the value as if the user had: a pane's supervisor hears of a change, or of any value when forced.
    virtual void ChangeValue(CNumber value, bool force);
    /// Raises a maximum below the minimum, and brings the value between them.
    virtual void CheckValues();

protected:
    /// Reports a number that a part of the control has reported, under the id of the whole.
    bool PassOn(const CValMsg<CNumber>& message);

    CNumber fValue;
    CNumber fMinimum;
    CNumber fMaximum;
};

} // namespace Teskar
