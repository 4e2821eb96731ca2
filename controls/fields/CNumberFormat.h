#pragma once

#include "foundation/CFlags.h"
#include "foundation/CNumber.h"
#include "foundation/text/CString.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

/// How a number field displays its number, which numbers it accepts, and how it steps them. Options are
/// `ENumberFormat`. The smaller of the two limits is the minimum, whichever is given first.
struct CNumberFormat {
    CString ToText(CNumber value) const;
    /// Compares the numbers with the precision of their display.
    bool IsInRange(CNumber value, CNumber minimum, CNumber maximum) const;
    static CNumber Pin(CNumber value, CNumber minimum, CNumber maximum);
    /// Stops at the limits, or with `kNumber_WrapAround`, continues from the other one.
    CNumber Step(CNumber value, CNumber step, CNumber minimum, CNumber maximum) const;

    CFlags<uint32_t> options;
    int32_t digits = 2;
};

} // namespace Teskar
