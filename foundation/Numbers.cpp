/*
 * Rounds, and converts angles and 16.16 fixed-point numbers, where 1.5 is 0x18000.
 */
#include "foundation/Numbers.h"

#include <numbers>

namespace Teskar {

double CeilF(double value)
{
    return std::ceil(value);
}

double FloorF(double value)
{
    return std::floor(value);
}

double TruncF(double value)
{
    return std::trunc(value);
}

int32_t TIntToFix(int32_t value)
{
    // The upper 16 bits are lost: 32768 turns into -32768.0.
    return int32_t(uint32_t(value) << 16);
}

double TFixToFloat(int32_t fixed)
{
    return fixed / 65536.0;
}

int32_t TFloatToFix(double value)
{
    // Saturates instead of wrapping: 40000 gives 0x7FFFFFFF.
    return Saturate<int32_t>(RoundF(value * 65536));
}

double PI()
{
    return std::numbers::pi;
}

double DegreesToRadians(double degrees)
{
    return degrees / 180 * PI();
}

double RadiansToDegrees(double radians)
{
    return radians * 180 / PI();
}

} // namespace Teskar
