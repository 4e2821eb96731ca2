#pragma once

#include "foundation/CNumber.h"
#include "foundation/CObjID.h"

namespace Teskar {

template <typename T> class CValMsg;

/// The value of any kind of slider: a number between two limits. Subclasses also derive from the view that
/// shows it. Setting the value doesn't notify anyone; only `ChangeValue` does.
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
    /// All changes go through this function, in which subclasses refresh their display.
    virtual void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) = 0;

    /// Sets the value as if the user had done it: notifies the supervisor of a pane if the value has changed,
    /// or in any case with `force`.
    virtual void ChangeValue(CNumber value, bool force);
    /// Raises the maximum if it is below the minimum, and brings the value within the limits.
    virtual void CheckValues();

protected:
    /// Forwards a message from a part of the control under the control's own id.
    bool PassOn(const CValMsg<CNumber>& message);

    CNumber fValue;
    CNumber fMinimum;
    CNumber fMaximum;
};

} // namespace Teskar
