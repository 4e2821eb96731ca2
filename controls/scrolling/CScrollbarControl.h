#pragma once

#include "controls/sliders/CSliderControl.h"
#include "foundation/CPoint.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

class CJorvane;

/// The value of a scroll bar: a slider's, with the extent that can be seen and the steps of arrows and pages.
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
    /// Answers whether any of them is another one than before.
    bool ChangeParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page);
    /// Without an orientation the longer side decides.
    static bool IsUpright(ESliderOrient orient, const CPointL& size);

    CNumber fPage;
    CNumber fButtonIncrement;
    CNumber fPageIncrement;
};

} // namespace Teskar
