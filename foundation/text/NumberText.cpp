/*
 * Converts numbers to text and back. Conversion itself uses a plain form with a full stop,
 * whatever the locale, and the localized functions only exchange the last decimal character after
 * writing or before reading. Integer parsing reports no errors, so callers that need to reject bad
 * input must check it beforehand.
 */
#include "foundation/text/NumberText.h"

#include "foundation/Numbers.h"
#include "foundation/text/Language.h"
#include "platform/text/CFString.h"

#include <charconv>
#include <cmath>
#include <locale.h>
#include <stdlib.h>

namespace Teskar {

namespace {

constexpr char32_t kFullStop = U'.';
constexpr int kDefaultDigits = 6;
constexpr int kSignificantDigits = 13;
// The largest double has 309 digits before the decimal point.
constexpr size_t kMaximumWholeDigits = 320;
constexpr int kMaximumDigits = 1100;

template <typename Number> CString IntegerText(Number value)
{
    // The longest 64-bit numbers take 20 characters, sign included. std::to_chars writes no
    // terminating null, so the length is passed on.
    char text[24];
    const auto end = std::to_chars(text, text + sizeof text, value).ptr;
    return CString(text, uint32_t(end - text));
}

CString FloatText(double value, std::chars_format format, int precision)
{
    std::string text(kMaximumWholeDigits + size_t(precision), '\0');
    // Adding 0 removes the sign of a negative zero.
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value + 0, format, precision).ptr;
    return CString(text.data(), uint32_t(end - text.data()));
}

/// Characters that aren't digits count as 0, and the number wraps around.
template <typename Unsigned> Unsigned DigitsToNumber(std::string_view text)
{
    Unsigned value = 0;
    // "1,234" gives 10234, since the comma takes up a decimal place.
    for (const char c : text)
        value = value * 10 + (c >= '1' && c <= '9' ? Unsigned(c - '0') : 0);
    return value;
}

template <typename Unsigned> Unsigned SignedTextToNumber(std::string_view text)
{
    const bool hasSign = text.starts_with('+') || text.starts_with('-');
    const Unsigned value = DigitsToNumber<Unsigned>(text.substr(hasSign ? 1 : 0));
    // Negating in unsigned arithmetic can't overflow: "-5" becomes 4294967291 in 32 bits, which
    // the caller's cast turns into -5.
    return text.starts_with('-') ? Unsigned(0) - value : value;
}

void ReplaceLast(CString& text, char32_t from, char32_t to)
{
    CStrPos pos = text.End();
    if (from != to && pos.SearchBackward(from))
        text.Replace(pos, 1, to, 1);
}

} // namespace

CString UInt32ToString(uint32_t value)
{
    return IntegerText(value);
}

CString Int32ToString(int32_t value)
{
    return IntegerText(value);
}

CString UInt64ToString(uint64_t value)
{
    return IntegerText(value);
}

CString Int64ToString(int64_t value)
{
    return IntegerText(value);
}

CString FloatToString(double value)
{
    // Thirteen digits hide binary rounding, so 0.1 + 0.2 gives "0.3". From 1e13 on, the text has
    // an exponent.
    return FloatText(value, std::chars_format::general, kSignificantDigits);
}

CString FloatToString(double value, int32_t digits, bool fixed)
{
    const double scale = std::pow(10.0, digits);
    // Numbers that large have no decimals to round.
    const double rounded = std::isfinite(value * scale) ? RoundF(value * scale) / scale : value;
    if (!fixed)
        return FloatToString(rounded);
    // The upper limit also bounds the buffer that FloatText() allocates.
    return FloatText(
        rounded, std::chars_format::fixed, digits < 0 ? kDefaultDigits : std::min(digits, kMaximumDigits));
}

CString FloatToLocalizedString(double value)
{
    CString text = FloatToString(value);
    LocalizeStringDecimal(text);
    return text;
}

CString FloatToLocalizedString(double value, int32_t digits, bool fixed)
{
    CString text = FloatToString(value, digits, fixed);
    LocalizeStringDecimal(text);
    return text;
}

int32_t StringToInt32(const CString& text)
{
    return int32_t(SignedTextToNumber<uint32_t>(text.View()));
}

uint32_t StringToUInt32(const CString& text)
{
    return DigitsToNumber<uint32_t>(text.View());
}

int64_t StringToInt64(const CString& text)
{
    return int64_t(SignedTextToNumber<uint64_t>(text.View()));
}

uint64_t StringToUInt64(const CString& text)
{
    return DigitsToNumber<uint64_t>(text.View());
}

int32_t DigitValue(char32_t character)
{
    return platform::CFCharacterDigitValue(character);
}

double StringToFloat(const CString& text)
{
    // A fixed "C" locale keeps the full stop as decimal character whatever the process has set. It
    // is created once and kept.
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    return strtod_l(std::string(text.View()).c_str(), nullptr, plain);
}

double LocalizedStringToFloat(const CString& text)
{
    CString plain;
    // strtod_l reads only ASCII digits, so those of other scripts are converted first. The loop
    // ends at the first null character.
    for (const char32_t* character = text.AsUTF32(); *character; ++character) {
        const int32_t digit = DigitValue(*character);
        plain.Append(digit < 0 ? *character : U'0' + char32_t(digit));
    }
    DelocalizeStringDecimal(plain);
    return StringToFloat(plain);
}

void LocalizeStringDecimal(CString& text)
{
    // Without a full stop, as in "12", the text stays unchanged.
    ReplaceLast(text, kFullStop, GetDecimalChar());
}

void DelocalizeStringDecimal(CString& text)
{
    ReplaceLast(text, GetDecimalChar(), kFullStop);
}

} // namespace Teskar
