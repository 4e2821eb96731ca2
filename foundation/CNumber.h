#pragma once

#include "foundation/CStream.h"
#include "foundation/Numbers.h"

#include <compare>

namespace Teskar {

/// The value of a control.
class CNumber {
public:
    constexpr CNumber() = default;
    constexpr CNumber(double value)
        : fValue(value)
    {
    }

    constexpr double Float() const { return fValue; }
    int32_t Int() const { return Saturate<int32_t>(RoundF(fValue)); }

    /// If the limits are in the wrong order, the result is the minimum. Not-a-number is left unchanged.
    constexpr CNumber& Pin(CNumber minimum, CNumber maximum)
    {
        if (minimum > *this)
            *this = minimum;
        else if (*this > maximum)
            *this = maximum;
        return *this;
    }

    void GetStream(CStream& stream) { fValue = stream.Get_float64(); }
    void PutStream(CStream& stream) const { stream.Put_float64(fValue); }

    friend constexpr auto operator<=>(CNumber, CNumber) = default;

private:
    double fValue = 0;
};

} // namespace Teskar
