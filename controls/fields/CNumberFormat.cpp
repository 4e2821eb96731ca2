/*
 * Turns numbers into text for a number field, checks them against limits and steps them. The
 * limits may come in either order, since they are sorted before use. With digits below 1, numbers
 * are compared as they are.
 */
#include "controls/fields/CNumberFormat.h"

#include "foundation/text/NumberText.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

CString CNumberFormat::ToText(CNumber value) const
{
    CString text;
    if (options.Has(kNumber_Decimal)) {
        text = FloatToLocalizedString(value.Float(), digits, options.Has(kNumber_FixedDecimal));
    } else {
        const int32_t number = value.Int();
        text = Int32ToString(number);
        // The minus sign counts as a digit: with four digits, -5 has two missing and becomes -005.
        const int32_t missing = digits - int32_t(text.Count());
        if (options.Has(kNumber_PadInteger) && missing > 0)
            text.Insert(text.At(number < 0 ? 1 : 0), U'0', uint32_t(missing));
    }
    // No plus sign if the number has been rounded to 0.
    if (options.Has(kNumber_ShowPlus) && LocalizedStringToFloat(text) > 0)
        text.Prepend(U'+');
    return text;
}

bool CNumberFormat::IsInRange(CNumber value, CNumber minimum, CNumber maximum) const
{
    // With two digits and a maximum of 1, 1.004 becomes 100 and is accepted, while 1.006 becomes
    // 101 and isn't.
    const auto rounded = [scale = std::pow(10, digits), this](CNumber number) {
        return digits < 1 ? number.Float() : std::trunc(number.Float() * scale + 0.5);
    };
    const auto [low, high] = std::minmax({ rounded(minimum), rounded(maximum) });
    return rounded(value) >= low && rounded(value) <= high;
}

CNumber CNumberFormat::Pin(CNumber value, CNumber minimum, CNumber maximum)
{
    return value.Pin(std::min(minimum, maximum), std::max(minimum, maximum));
}

CNumber CNumberFormat::Step(CNumber value, CNumber step, CNumber minimum, CNumber maximum) const
{
    const double sum = value.Float() + step.Float();
    const double low = std::min(minimum, maximum).Float();
    const double high = std::max(minimum, maximum).Float();
    const double range = high - low;
    // A range of 0 can't be wrapped, as fmod() would return NaN.
    if (!options.Has(kNumber_WrapAround) || range == 0)
        return Pin(sum, minimum, maximum);
    // From 0 to 360, 350 plus 20 gives 10, while 10 minus 20 gives a rest of -10 and so 350.
    const double rest = std::fmod(sum - low, range);
    const double wrapped = low + (rest < 0 ? rest + range : rest);
    // A sum slightly below the minimum can be rounded to the maximum, which is equivalent to the minimum.
    return wrapped < high ? wrapped : low;
}

} // namespace Teskar
