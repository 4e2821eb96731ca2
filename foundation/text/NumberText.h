#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

// Numbers are written and read with a decimal point, regardless of the process's locale. The localised
// versions use the user's decimal separator.

CString UInt32ToString(uint32_t value);
CString Int32ToString(int32_t value);
CString UInt64ToString(uint64_t value);
CString Int64ToString(int64_t value);

CString FloatToString(double value);
CString FloatToString(double value, int32_t digits, bool fixed);
CString FloatToLocalizedString(double value);
CString FloatToLocalizedString(double value, int32_t digits, bool fixed);

// Any character that isn't a digit counts as 0.
int32_t StringToInt32(const CString& text);
uint32_t StringToUInt32(const CString& text);
int64_t StringToInt64(const CString& text);
uint64_t StringToUInt64(const CString& text);

/// The value of a decimal digit in any script, or -1 for other characters.
int32_t DigitValue(char32_t character);

double StringToFloat(const CString& text);
/// Also accepts digits in other scripts.
double LocalizedStringToFloat(const CString& text);

/// Replace the last decimal separator in the text.
void LocalizeStringDecimal(CString& text);
void DelocalizeStringDecimal(CString& text);

} // namespace Teskar
