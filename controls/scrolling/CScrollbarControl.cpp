#include "controls/scrolling/CScrollbarControl.h"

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

} // namespace Teskar
