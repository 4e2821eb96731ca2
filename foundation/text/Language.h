#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

/// The language of the user interface, such as "en_US".
CString GetDefaultLanguageCode();
/// The running process's language, or the default if there is no process.
CString GetProcessLanguageCode();

int32_t AdjustMinFontSize(int32_t size);
CString DefaultUIFontName();

/// The characters used to write numbers in the user's locale.
void InitializeCharacters();
char16_t GetDecimalChar();
char16_t GetThousandsChar();
char16_t GetPercentChar();
char16_t GetNegativeChar();
char16_t GetPositiveChar();

uint32_t GetSystemEncoding();
uint32_t ScriptCodeToEncoding(int16_t script);
/// The best encoding for a character or an entire text.
uint32_t CharToEncoding(char32_t character);
uint32_t BestStringEncoding(const CString& text);

} // namespace Teskar
