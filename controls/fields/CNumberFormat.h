#pragma once

#include "foundation/CFlags.h"
#include "foundation/CNumber.h"
#include "foundation/text/CString.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

/// How a number field writes its number, which ones it takes, and how it steps them. Options are
/// `ENumberFormat`. Of two limits the smaller one is the minimum, whichever is given first.
struct CNumberFormat {
    CString ToText(CNumber value) const;
    /// Judged as exactly as the number is written.
    bool IsInRange(CNumber value, CNumber minimum, CNumber maximum) const;
    static CNumber Pin(CNumber value, CNumber minimum, CNumber maximum);
    /// Stops at the limits, or goes on from the other one.
    CNumber Step(CNumber value, CNumber step, CNumber minimum, CNumber maximum) const;

    CFlags<uint32_t> options;
    int32_t digits = 2;
};

} // namespace Teskar
