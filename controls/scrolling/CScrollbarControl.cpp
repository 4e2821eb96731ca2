/*
 * Holds a scroll bar's page and step sizes on top of a slider's value, and checks new parameters
 * together before telling the caller whether anything really changed.
 */
#include "controls/scrolling/CScrollbarControl.h"

#include "layout/LayoutVariables.h"

#include <algorithm>

namespace Teskar {

CScrollbarControl::CScrollbarControl(CNumber value, CNumber minimum, CNumber maximum, CNumber page,
    CNumber buttonIncrement, CNumber pageIncrement)
    : CSliderControl(value, minimum, maximum)
    , fPage(page)
    , fButtonIncrement(buttonIncrement)
    , fPageIncrement(pageIncrement)
{
    CSliderControl::CheckValues();
}

CScrollbarControl::CScrollbarControl(const CJorvane& layout)
    : CScrollbarControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0),
        KivScrollPage(layout, 0), KivScrollButtonInc(layout, 1), KivScrollPageInc(layout, 10))
{
}

bool CScrollbarControl::ChangeParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page)
{
    // Compared only after CheckValues, so a request that is corrected back to the old values
    // counts as unchanged.
    const CNumber before[] = { fValue, fMinimum, fMaximum, fPage };
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    fPage = page;
    CheckValues();
    const CNumber after[] = { fValue, fMinimum, fMaximum, fPage };
    return !std::equal(before, std::end(before), after);
}

bool CScrollbarControl::IsUpright(ESliderOrient orient, const CPointL& size)
{
    // With AutoOrient, a square counts as horizontal, since the height must be strictly larger.
    return orient == ESliderOrient::Vertical || (orient != ESliderOrient::Horizontal && size.y > size.x);
}

} // namespace Teskar
