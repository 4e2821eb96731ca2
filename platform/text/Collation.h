#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

constexpr uint32_t kUCCollateWidthInsensitive = 0x4;
constexpr uint32_t kUCCollateCaseInsensitive = 0x8;
constexpr uint32_t kUCCollateDiacritInsensitive = 0x10;

/// Compares two UTF-16 texts as a person sorts them: -1, 0 or 1. Punctuation counts, and a
/// letter equals its decomposed form. Any thread may call these.
///
/// The first follows the rules of the user's language, the second is the same for every user.
int UCCompareTextDefault(uint32_t options, std::u16string_view first, std::u16string_view second);
int UCCompareTextNoLocale(uint32_t options, std::u16string_view first, std::u16string_view second);

} // namespace platform
