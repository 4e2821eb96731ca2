#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

/// The number of an 8-bit encoding: 0 for Roman, 1 for Japanese, 3 for Korean, and so on. 2 means UTF-8.
using TextEncoding = uint32_t;

constexpr TextEncoding kCFStringEncodingUTF8 = 0x08000100;
constexpr int16_t kSystemScript = -1;

/// Convert between UTF-16 and an 8-bit encoding. Characters that the result can't represent are replaced with
/// similar ones if possible, otherwise with "?" or U+FFFD. Returns an empty text if the encoding is unknown.
std::string ConvertFromUnicodeToText(std::u16string_view text, TextEncoding encoding);
std::u16string ConvertFromTextToUnicode(std::string_view text, TextEncoding encoding);

/// The encoding of file names and of the host's texts: UTF-8.
TextEncoding CFStringGetSystemEncoding();
/// The encoding for the application's language: Roman.
TextEncoding GetApplicationTextEncoding();
/// The encoding without its variant and format.
TextEncoding GetTextEncodingBase(TextEncoding encoding);
TextEncoding UpgradeScriptInfoToTextEncoding(int16_t script);

} // namespace platform
