#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

// Numbers are written and read with a full stop, whatever the process's locale. The localized forms
// use the user's decimal character.

CString UInt32ToString(uint32_t value);
CString Int32ToString(int32_t value);
CString UInt64ToString(uint64_t value);
CString Int64ToString(int64_t value);

CString FloatToString(double value);
CString FloatToString(double value, int32_t digits, bool fixed);
CString FloatToLocalizedString(double value);
CString FloatToLocalizedString(double value, int32_t digits, bool fixed);

// Whatever isn't a digit counts as the digit 0.
int32_t StringToInt32(const CString& text);
uint32_t StringToUInt32(const CString& text);
int64_t StringToInt64(const CString& text);
uint64_t StringToUInt64(const CString& text);

/// Of a decimal digit in any script; -1 for every other character.
int32_t DigitValue(char32_t character);

double StringToFloat(const CString& text);
/// Also reads the digits of other scripts.
double LocalizedStringToFloat(const CString& text);

/// Exchange the last decimal character of the text.
void LocalizeStringDecimal(CString& text);
void DelocalizeStringDecimal(CString& text);

} // namespace Teskar
