#pragma once

#include "layout/CJorvane.h"

namespace Teskar {

/// Sets a measure that the layout text leaves open. `calculate` is only asked then.
template <typename Calculate> void SetOpenMeasure(int32_t& measure, Calculate calculate)
{
    if (measure == kUndefinedMetric)
        measure = calculate();
}

} // namespace Teskar
