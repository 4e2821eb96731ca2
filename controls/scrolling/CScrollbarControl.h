#pragma once

#include "controls/sliders/CSliderControl.h"
#include "foundation/CPoint.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

class CJorvane;

/// The value of a scroll bar: that of a slider, plus the visible extent and the step sizes of arrows and
/// pages.
class CScrollbarControl : public CSliderControl {
public:
    CScrollbarControl(CNumber value, CNumber minimum, CNumber maximum, CNumber page, CNumber buttonIncrement,
        CNumber pageIncrement);
    explicit CScrollbarControl(const CJorvane& layout);

    virtual CNumber GetPage() const { return fPage; }
    virtual CNumber GetButtonInc() const { return fButtonIncrement; }
    virtual CNumber GetPageInc() const { return fPageIncrement; }
    virtual void SetPage(CNumber page) { SetParameters(fValue, fMinimum, fMaximum, page); }
    virtual void SetButtonInc(CNumber increment) { fButtonIncrement = increment; }
    virtual void SetPageInc(CNumber increment) { fPageIncrement = increment; }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override
    {
        SetParameters(value, minimum, maximum, fPage);
    }
    virtual void SetParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page) = 0;

protected:
    /// Returns whether any of them has changed.
    bool ChangeParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page);
    /// With `AutoOrient`, the longer side determines the orientation.
    static bool IsUpright(ESliderOrient orient, const CPointL& size);

    CNumber fPage;
    CNumber fButtonIncrement;
    CNumber fPageIncrement;
};

} // namespace Teskar
