#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

/// The language of the user interface, such as "en_US".
CString GetDefaultLanguageCode();
/// The running process's answer, or the default without a process.
CString GetProcessLanguageCode();

int32_t AdjustMinFontSize(int32_t size);
CString DefaultUIFontName();

/// The characters with which the user writes numbers.
void InitializeCharacters();
char16_t GetDecimalChar();
char16_t GetThousandsChar();
char16_t GetPercentChar();
char16_t GetNegativeChar();
char16_t GetPositiveChar();

uint32_t GetSystemEncoding();
uint32_t ScriptCodeToEncoding(int16_t script);
/// The encoding in which a character, or a whole text, is written best.
uint32_t CharToEncoding(char32_t character);
uint32_t BestStringEncoding(const CString& text);

} // namespace Teskar
