#pragma once

#include "layout/CJorvane.h"

namespace Teskar {

/// Sets a measure if the layout text doesn't specify it. `calculate` is only called in that case.
template <typename Calculate> void SetOpenMeasure(int32_t& measure, Calculate calculate)
{
    if (measure == kUndefinedMetric)
        measure = calculate();
}

} // namespace Teskar
