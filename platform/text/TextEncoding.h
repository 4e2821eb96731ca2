#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

/// The number of an 8-bit encoding: 0 Roman, 1 Japanese, 3 Korean ... The number 2 stands for UTF-8.
using TextEncoding = uint32_t;

constexpr TextEncoding kCFStringEncodingUTF8 = 0x08000100;
constexpr int16_t kSystemScript = -1;

/// Convert between UTF-16 and an 8-bit encoding. What the other side can't say takes its fallback
/// there, else "?" or U+FFFD. An unknown encoding gives an empty text.
std::string ConvertFromUnicodeToText(std::u16string_view text, TextEncoding encoding);
std::u16string ConvertFromTextToUnicode(std::string_view text, TextEncoding encoding);

/// The encoding of file names and of the host's texts: UTF-8.
TextEncoding CFStringGetSystemEncoding();
/// The encoding that speaks for the application's language: Roman.
TextEncoding GetApplicationTextEncoding();
/// The encoding without its variant and format.
TextEncoding GetTextEncodingBase(TextEncoding encoding);
TextEncoding UpgradeScriptInfoToTextEncoding(int16_t script);

} // namespace platform
